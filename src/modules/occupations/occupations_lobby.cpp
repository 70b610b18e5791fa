#include "modules/occupations/occupations_lobby.h"

#include "modules/occupations/audio_player.h"
#include "modules/occupations/occupations_controller.h"

namespace lumo::Occupations {

REGISTER_TYPE(OccupationsLobby)
REGISTER_TYPE(CharacterLogic)
REGISTER_TYPE(IntroMainCanvasHandler)
REGISTER_TYPE(MainSceneUIHandler)

void OccupationsLobby::OnWake() {
  std::vector<Ref<CharacterModel>> models = Trades::All();
  Ref<CharacterModel> last = Trades::Selected();
  float step = characterTemplate->Get<BoxCollider>()->size.x + _characterSpacing;
  _rightX = step * static_cast<float>(models.size() - 1) / 2;
  _leftX = -_rightX;
  for (auto& model : models) {
    float x = _leftX + step * static_cast<float>(_characters.size());
    Ref<CharacterLogic> character = _characters.emplace_back(Copy(characterTemplate, _row));
    character->transform->SetLocalPosition(Vec2{x, 0});
    character->Init(model, {this, &OccupationsLobby::LoadCharacterScene});
    if (model == last) _viewX = x;
  }
}

Routine OccupationsLobby::Welcome() {
  _fingerX.reset();
  AudioPlayer::speaker = nullptr;
  AudioPlayer::StartBackgroundMusic();
  co_await Seconds(1.2f);  // the farewell ends first
  if (!OccupationsSceneLoader::IsChanging()) AudioPlayer::Say(_instruction);
}

void OccupationsLobby::OnUpdate() {
  _viewX = std::clamp(_viewX - Dragged(), _leftX, _rightX);
  for (auto& [layer, speed] : _layers) layer->SetLocalPosition(Vec2{-_viewX * speed, layer->LocalPosition().y});
  SearchForMiddleCharacter();
}

float OccupationsLobby::Dragged() {
  constexpr float unitsAcrossTheScreen = 20;
  std::optional<float> before = std::exchange(_fingerX, std::nullopt);
  if (!Input::PointerHeld()) return 0;
  _fingerX = Input::PointerPosition().x;
  if (!before || Input::PointerDown()) return 0;
  return (*_fingerX - *before) / Screen::Size().x * unitsAcrossTheScreen;
}

void OccupationsLobby::SearchForMiddleCharacter() {
  for (auto& character : _characters) {
    if (character == _selectedCharacter || !character->Get<Collider>()->Contains({0, -1})) continue;
    if (_selectedCharacter) _selectedCharacter->SetSelected(false);
    _selectedCharacter = character;
    character->SetSelected(true);
  }
}

void OccupationsLobby::LoadCharacterScene() {
  if (OccupationsSceneLoader::IsChanging()) return;
  PrefManager::SetValue(PrefManager::kCharacter, _selectedCharacter->model->_type);
  AudioPlayer::StopAudioPLayer();
  OccupationsSceneLoader::ChangeScene({}, kCharacterScene, {this, [this] { SetActive(false); }});
}

void CharacterLogic::Init(const Ref<CharacterModel>& characterModel, Callback<> onChosen) {
  model = characterModel;
  _animator->Dress(*model);
  Get<InputHandler>()->onClick = {this,
                                  [this, onChosen] { _isSelected ? onChosen() : _animator->PlayRandomAnimation(); }};
}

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
  OccupationsSceneLoader::LoadScene(SceneName::Pw_Occupations_Intro);
  SetActive(false);
}

}  // namespace lumo::Occupations
