#include "modules/occupations/occupations_lobby.h"

#include "engine/input/finger.h"
#include "framework/ui/audio/manager_sounds.h"
#include "modules/occupations/audio_player.h"
#include "modules/occupations/occupations_controller.h"
#include "toolkit/interaction/asks_again.h"

namespace lumo::Occupations {

REGISTER_TYPE(OccupationsLobby)
REGISTER_TYPE(ScenePopulatorLogic)
REGISTER_TYPE(ParallaxBackLogic)
REGISTER_TYPE(CharacterLogic)
REGISTER_TYPE(IntroMainCanvasHandler)
REGISTER_TYPE(MainSceneUIHandler)

void OccupationsLobby::OnFirstFrame() {
  AsksAgain::Of(object, {_instruction})->PointWith(_hand, [this]() -> Ref<Transform> {
    const Ref<CharacterLogic>& inTheMiddle = Get<ParallaxBackLogic>()->SelectedCharacter();
    return inTheMiddle && !OccupationsSceneLoader::IsChanging() ? inTheMiddle->transform : nullptr;
  });
}

Routine OccupationsLobby::Welcome() {
  AudioPlayer::speaker = nullptr;
  AudioPlayer::StartBackgroundMusic();
  co_await Seconds(1.2f);  // the farewell ends first
  if (!OccupationsSceneLoader::IsChanging()) AudioPlayer::Say(_instruction);
}

void OccupationsLobby::OnCharacterSelectionButtonClick(std::string characterType) {
  CharacterType type{};
  if (!TryParseEnum(characterType, type) || !Trades::Of(type)) return Log::Error("Couldnt find character");
  if (OccupationsSceneLoader::IsChanging()) return;
  PrefManager::SetValue(PrefManager::kCharacter, type);
  AudioPlayer::StopAudioPLayer();
  OccupationsSceneLoader::UnloadScene({}, kCharacterScene, {this, [this] { SetActive(false); }});
}

void ScenePopulatorLogic::ClearCharacters() {
  for (auto& character : _characters) Destroy(Ref<SceneObject>(character->object));
  _characters.clear();
}

void ScenePopulatorLogic::CreateCharacters() {
  ClearCharacters();
  const std::vector<Ref<CharacterModel>> models = Trades::All();
  const float width = characterTemplate->Get<BoxCollider>()->size.x, spacing = _characterSpacing;
  const float leftX = -static_cast<float>(models.size() / 2) * (width + spacing) - (models.size() % 2 ? width / 2 : 0);
  float cursor = leftX + spacing;
  for (auto& model : models) {
    const Ref<CharacterLogic>& character = _characters.emplace_back(Copy(characterTemplate, transform));
    character->transform->SetLocalPosition(Vec2{cursor + width / 2, 0});
    character->Init(model);
    cursor += width + spacing;
  }
  EventController::OnIntroLeftXCalculated.TriggerEvent(leftX + spacing / 2);
  EventController::OnIntroRightXCalculated.TriggerEvent(cursor - 1.5f * spacing);
}

void ParallaxBackLogic::Listen(bool listens) {
  EventController::OnIntroLeftXCalculated.Listen(listens, this, &ParallaxBackLogic::SetLeftX);
  EventController::OnIntroRightXCalculated.Listen(listens, this, &ParallaxBackLogic::SetRightX);
}

void ParallaxBackLogic::OnUpdate() {
  constexpr float unitsAcrossTheScreen = 20, slip = 0.25f;
  if (!_selectedCharacter) _viewX = PlaceOfLastChosen();
  const float way = Finger::Now().delta.x / Screen::Size().x * unitsAcrossTheScreen;
  if (!Finger::IsUp() && (!IsSecondTap() || std::abs(way) > slip)) _calledCharacter = nullptr;
  _viewX = std::clamp(_viewX - way, _minX, _maxX);
  if (Finger::IsUp()) ComeToRest();
  for (auto& [layer, speed] : _layers) layer->SetLocalPosition(Vec2{-_viewX * speed, layer->LocalPosition().y});
  SearchForMiddleCharacter();
}

float ParallaxBackLogic::PlaceOfLastChosen() const {
  for (auto& character : GetAllInChildren<CharacterLogic>())
    if (character->model == Trades::Selected()) return character->transform->LocalPosition().x;
  return _viewX;
}

void ParallaxBackLogic::Call(const Ref<CharacterLogic>& character) {
  if (IsSecondTap()) return;
  _calledCharacter = character;
  _lastCall = Time::Now();
}

// The row may be let go between two trades or beyond its last one: somebody always ends up in the spotlight.
void ParallaxBackLogic::ComeToRest() {
  constexpr float partASecond = 8;
  const Ref<CharacterLogic>& next = _calledCharacter ? _calledCharacter : _selectedCharacter;
  if (!next) return;
  const float distance = next->transform->LocalPosition().x - _viewX;
  _viewX += distance * std::min(1.0f, partASecond * Time::Delta());
  if (std::abs(distance) < 0.1f) Introduce(next);
}

void ParallaxBackLogic::Introduce(const Ref<CharacterLogic>& character) {
  const Ref<CharacterLogic> before = std::exchange(_introducedCharacter, character);
  if (!before || before == character) return;  // at first the child is told what to do
  ManagerSounds::StopSound(before->model->clipName, 0.1f);
  character->SayWho();
}

void ParallaxBackLogic::SearchForMiddleCharacter() {
  for (auto& collider : Query::AllAt(Vec2{0, -1})) {
    Ref<CharacterLogic> character = collider->Get<CharacterLogic>();
    if (!character || character == _selectedCharacter) continue;
    if (_selectedCharacter) _selectedCharacter->SetSelected(false);
    _selectedCharacter = character;
    character->SetSelected(true);
  }
}

void CharacterLogic::Init(const Ref<CharacterModel>& characterModel) {
  model = characterModel;
  _animator->Dress(*model);
  Get<InputHandler>()->onClick = {this, &CharacterLogic::OnClick};
}

void CharacterLogic::OnClick() {
  if (!_isSelected) {
    _animator->PlayRandomAnimation();
    return GetInParents<ParallaxBackLogic>()->Call(this);
  }
  GetInParents<OccupationsLobby>()->OnCharacterSelectionButtonClick(std::string(EnumName(model->_type)));
}

void CharacterLogic::SayWho() { _animator->puppet->Say(ManagerSounds::PlayEffect(model->clipName)); }

void CharacterLogic::SetSelected(bool selected) {
  _isSelected = selected;
  Tween::KillTarget(_animator->transform);
  Tween::Scale(_animator, selected ? 1.1f : 1, 0.3f);
  _animator->TryPlayAnimation(selected ? CharacterAnimState::Greeting : CharacterAnimState::Idle);
}

void IntroMainCanvasHandler::OnBackClicked() {
  if (OccupationsSceneLoader::IsChanging()) return;
  AudioPlayer::StopAudioPLayer();
  OccupationsSceneLoader::LoadScene(SceneName::Pw_Main_Scene);
}

Routine MainSceneUIHandler::Invite() {
  constexpr float pulseSeconds = 2;
  AudioPlayer::StartBackgroundMusic();
  AudioPlayer::Say(_instruction);
  for (bool grows = true;; grows = !grows) {
    Tween::KillTarget(_occupationsButtonTransform);
    Tween::Scale(_occupationsButtonTransform, grows ? 1.04f : 1, pulseSeconds).SetEase(Ease::Linear);
    co_await Seconds(2 * pulseSeconds);
  }
}

void MainSceneUIHandler::OccupationsClicked() {
  if (OccupationsSceneLoader::IsChanging()) return;
  AudioPlayer::StopAudioPLayer();
  OccupationsSceneLoader::LoadScene(SceneName::Pw_Occupations_Intro);  // it switches this page off, once covered
}

}  // namespace lumo::Occupations
