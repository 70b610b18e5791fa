#include "educational/maths/classic/jigsaw_puzzle.h"

#include <numeric>

#include "educational/framework/items/scene_objects_animator.h"
#include "educational/framework/symbol_start_data.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_JigsawPuzzle)
REGISTER_TYPE(JigsawPuzzleStartData)

static constexpr float kReach = 4, kPopTime = 0.5f, kLookTime = 1.5f;

static std::string HeroOf(const std::string& picture, size_t number) {
  return picture + "_hero_" + std::to_string(number);
}

void Game_JigsawPuzzle::Warmup(const StartData& startData) {
  auto& data = StartDataAs<JigsawPuzzleStartData>(startData);
  std::vector<size_t> picked(data.JigsawPuzzleDataList.size());
  std::iota(picked.begin(), picked.end(), 0);
  for (size_t each : PickForAPlay(picked, data.PuzzlesPerPlay)) {
    _gameplaySequence.push_back(data.JigsawPuzzleDataList[each]);
    if (!data.SpokenNames.empty()) _spokenNames.push_back(data.SpokenNames.at(each));
    _waysOut.push_back(data.Heroes.at(each));
  }
  _roundsToPlay = static_cast<int>(_gameplaySequence.size());
  std::vector<std::string> sprites = _gameplaySequence;
  for (size_t i = 0; i < _gameplaySequence.size(); ++i) {
    sprites.push_back(_gameplaySequence[i] + "_ground");
    for (size_t hero = 1; hero <= _waysOut[i].size(); ++hero) sprites.push_back(HeroOf(_gameplaySequence[i], hero));
  }
  _loadSpritesHandle = Assets::Load<Sprite>(sprites);
}

void Game_JigsawPuzzle::Activate(const StartData& startData) {
  SetData(kReach, Assets::Find<AudioClip>("fx_sparklesdrag"), Assets::Find<AudioClip>("fx_correct2"),
          Assets::Find<AudioClip>("fx_wrong7"));
  EducationalDraggingGameBase::Activate(startData);
  RefreshDraggables();
}

Routine Game_JigsawPuzzle::RoundStartSequence() {
  OnRoundStartSequenceStarted();
  _faintPicture->sprite = nullptr;
  _puzzleOutline->SetActive(true);
  Tween::Scale(_puzzleOutline, 1, kPopTime);
  co_await Seconds(kLookTime);
  Ref<Sprite> picture = Assets::Find<Sprite>(PictureName());
  for (auto& piece : _draggableItemBasesList) piece->SetData(SpritesData{.DraggableSprite = picture}, piece->ItemID);
  _dragItemsPanel->SetData(_draggableItemBasesList);
  SceneObjectsAnimator::AnimateObjects(this, _draggableItemBasesList, {1, 1, 1}, kPopTime,
                                       _tweaker.GSPuzzleAnimationSound);
  co_await Seconds(kLookTime);
  _faintPicture->sprite = picture;
  for (auto& piece : _draggableItemBasesList) piece->ScaleDown();
  _dragItemsPanel->ReturnAllItemsToInitialLocations();
  Sounds::Play(_tweaker.GSPuzzlePartsAnimationSound);
  co_await Seconds(kPopTime);  // until they lie on the tray
  co_await EducationalDraggingGameBase::RoundStartSequence();
}

Routine Game_JigsawPuzzle::RoundFinishSequence() {
  OnRoundFinishedSequenceStarted();
  _puzzleOutline->SetActive(false);
  if (!_spokenNames.empty())
    for (auto& line : _spokenNames.at(static_cast<size_t>(_roundsPlayed))) Sounds::Play(line);
  _faintPicture->sprite = nullptr;
  co_await Seconds(0.6f);  // until the last piece lies
  WakePicture();
  for (auto& piece : _draggableItemBasesList) piece->transform->SetLocalScale(0);  // behind it
  if (_roundsPlayed + 1 == _roundsToPlay) ShowGallery();
  co_await Seconds(1.4f);
  if (_roundsPlayed + 1 < _roundsToPlay)
    Tween::Scale(_wholePicture, 0.0f, kPopTime);
  else
    _wholePicture->sprite = Assets::Find<Sprite>(PictureName());  // they are back for the exhibition
  SceneObjectsAnimator::AnimateObjects(this, _draggableItemBasesList, {}, kPopTime, "fx_pop1");
  co_await EducationalDraggingGameBase::RoundFinishSequence();
}

// ---- the finished picture

static void Leave(const Ref<SpriteRenderer>& hero, const std::string& way, float delay) {
  constexpr float kTime = 1.1f, kLeap = 1.5f, kOutOfSight = 18, kPictureWidth = 13.2f;
  static const std::map<std::string, const char*> kSounds{
      {"leap", "fx_cartoonjump1"}, {"fly", "fx_page17"}, {"drive", "fx_horn2"}, {"bounce", "boing"}};
  Tween out;
  if (way == "drive")
    out = Tween::MoveLocalX(hero, -kPictureWidth, kTime).SetEase(Ease::InQuad);
  else if (way == "fly")
    out = Tween::MoveLocalY(hero, kOutOfSight, kTime).SetEase(Ease::InQuad);
  else if (way == "bounce")
    out = Tween::JumpLocal(hero, {}, {.power = 0.8f, .jumps = 3, .duration = kTime});
  else
    out = Tween::JumpLocal(hero, {0, -kOutOfSight}, {.power = 6, .duration = kLeap});
  out.SetDelay(delay).OnStart([sound = kSounds.at(way)] { Sounds::Play(sound); });
}

// Its seams are gone. What drives does so within the frame; the others come out of it.
void Game_JigsawPuzzle::WakePicture() {
  constexpr float kBetween = 0.35f;
  const std::vector<std::string>& ways = _waysOut.at(static_cast<size_t>(_roundsPlayed));
  _wholePicture->SetActive(true);
  _wholePicture->transform->SetLocalScale(1);
  _window->sprite = _wholePicture->sprite = Assets::Find<Sprite>(PictureName() + "_ground");
  for (size_t i = 0; i < _heroes.size(); ++i) {
    _heroes[i]->SetActive(i < ways.size());
    if (i >= ways.size()) continue;
    _heroes[i]->sprite = Assets::Find<Sprite>(HeroOf(PictureName(), i + 1));
    _heroes[i]->mask = ways[i] == "drive" ? MaskInteraction::InsideMask : MaskInteraction::None;
    _heroes[i]->transform->SetLocalPosition(Vec3{});
    Leave(_heroes[i], ways[i], kBetween * static_cast<float>(i));
  }
}

void Game_JigsawPuzzle::ShowGallery() {
  for (auto& picture : _gameplaySequence) _gallery->Add(Assets::Find<Sprite>(picture));
}

}  // namespace lumo::Educational::Maths
