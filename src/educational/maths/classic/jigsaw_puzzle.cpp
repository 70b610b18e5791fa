#include "educational/maths/classic/jigsaw_puzzle.h"

#include "educational/framework/items/scene_objects_animator.h"
#include "engine/draw/mesh.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_JigsawPuzzle)
REGISTER_TYPE(JigsawPuzzleStartData)

static constexpr float kReach = 4, kPopTime = 0.5f, kLookTime = 1.5f, kBackTime = 0.3f;
static constexpr float kPiece = 4.4f;  // units
static constexpr Vec2 kPicture{3 * kPiece, 2 * kPiece};

static std::string HeroOf(const std::string& picture, size_t number) {
  return picture + "_hero_" + std::to_string(number);
}

void Game_JigsawPuzzle::Warmup(const StartData& startData) {
  auto& data = StartDataAs<JigsawPuzzleStartData>(startData);
  const int all = static_cast<int>(data.JigsawPuzzleDataList.size());
  const int rounds = data.PuzzlesPerPlay > 0 ? data.PuzzlesPerPlay : all;
  for (int round = 0; round < rounds; ++round) {
    const auto each = static_cast<size_t>(Random::Range(round * all / rounds, (round + 1) * all / rounds));
    _gameplaySequence.push_back(data.JigsawPuzzleDataList[each]);
    if (!data.SpokenNames.empty()) _spokenNames.push_back(data.SpokenNames.at(each));
    _waysOut.push_back(data.Heroes.empty() ? std::vector<std::string>() : data.Heroes.at(each));
  }
  _heroNames = data.HeroNames;
  _roundsToPlay = static_cast<int>(_gameplaySequence.size());
  std::vector<std::string> sprites = _gameplaySequence;
  for (size_t i = 0; i < _gameplaySequence.size(); ++i) {
    if (!_waysOut[i].empty()) sprites.push_back(_gameplaySequence[i] + "_ground");
    for (size_t hero = 1; hero <= _waysOut[i].size(); ++hero) sprites.push_back(HeroOf(_gameplaySequence[i], hero));
  }
  _loadSpritesHandle = Assets::Load<Sprite>(sprites);
}

void Game_JigsawPuzzle::Activate(const StartData& startData) {
  SetData(kReach, Assets::Find<AudioClip>("fx_sparklesdrag"), Assets::Find<AudioClip>("fx_correct2"),
          Assets::Find<AudioClip>("fx_wrong7"));
  EducationalDraggingGameBase::Activate(startData);
  RefreshDraggables();
  CutPieces();
}

Routine Game_JigsawPuzzle::RoundStartSequence() {
  OnRoundStartSequenceStarted();
  _faintPicture->sprite = nullptr;
  _puzzleOutline->SetActive(true);
  Tween::Scale(_puzzleOutline, 1, kPopTime);
  co_await Seconds(kPopTime);
  Ref<Sprite> picture = Assets::Find<Sprite>(PictureName());
  for (auto& piece : _draggableItemBasesList) {
    piece->SetDefualtVariables();
    piece->GetInChildren<MeshRenderer>()->texture = picture->texture;
  }
  _dragItemsPanel->SetData(_draggableItemBasesList);
  SceneObjectsAnimator::AnimateObjects(this, _draggableItemBasesList, {1, 1, 1}, kPopTime,
                                       _tweaker.GSPuzzleAnimationSound);
  NamePicture(static_cast<size_t>(_roundsPlayed));
  co_await Seconds(kLookTime);
  _faintPicture->sprite = picture;
  for (auto& piece : _draggableItemBasesList) piece->ScaleDown();
  _dragItemsPanel->ReturnAllItemsToInitialLocations();
  Sounds::Play(_tweaker.GSPuzzlePartsAnimationSound);
  co_await Seconds(kPopTime);  // until they lie on the tray
  co_await EducationalDraggingGameBase::RoundStartSequence();
}

void Game_JigsawPuzzle::NamePicture(size_t round) {
  if (!_spokenNames.empty())
    for (auto& line : _spokenNames.at(round)) Sounds::Play(line);
}

static void ComeBack(const Ref<SpriteRenderer>& hero) {
  if (hero->transform->LocalPosition() == Vec3{}) return;  // it has never left
  Tween::KillTarget(hero->transform);
  hero->transform->SetLocalPosition(Vec3{});
  Tween::Fade(hero, 1, kBackTime).SetFrom(0.0f);
}

Routine Game_JigsawPuzzle::RoundFinishSequence() {
  OnRoundFinishedSequenceStarted();
  _puzzleOutline->SetActive(false);
  if (_heroNames.empty()) NamePicture(static_cast<size_t>(_roundsPlayed));
  _faintPicture->sprite = nullptr;
  co_await Seconds(0.6f);  // until the last piece lies
  const float lastLeaves = WakePicture();
  for (auto& piece : _draggableItemBasesList) piece->transform->SetLocalScale(0);  // behind it
  if (IsLastRound()) ShowGallery();
  co_await Seconds(std::max(1.4f, lastLeaves + 1.1f));
  co_await Speech::Silence();  // until all that it shows was named
  if (_roundsPlayed + 1 < _roundsToPlay) {
    const std::vector<std::string>& ways = _waysOut.at(static_cast<size_t>(_roundsPlayed));
    for (size_t i = 0; i < ways.size(); ++i) _heroes[i]->SetActive(ways[i] == "bounce");  // the others have left
    Tween::Scale(_wholePicture, 0.0f, kPopTime);
  } else {
    Sounds::Play("fx_tx_lumo_well_done");
    for (auto& hero : _heroes) ComeBack(hero);  // for the exhibition
    co_await Seconds(kBackTime);
    for (auto& hero : _heroes) hero->SetActive(false);
    _wholePicture->sprite = Assets::Find<Sprite>(PictureName());
  }
  SceneObjectsAnimator::AnimateObjects(this, _draggableItemBasesList, {}, kPopTime, "fx_pop1");
  co_await EducationalDraggingGameBase::RoundFinishSequence();
}

// ---- the pieces

// From a corner to the next. A tab goes out into the neighbour or in, as the white lines in art/jigsaw_edge_N do.
static void AddSide(std::vector<Vec2>& outline, Vec2 outwards, float tab) {
  constexpr int kSteps = 8;
  auto add = [&](float along, float out) {
    outline.push_back(outwards * (kPiece / 2 + out) + Vec2{-outwards.y, outwards.x} * along);
  };
  add(-kPiece / 2, 0);
  for (int i = -kSteps; i <= kSteps && tab != 0; ++i) {
    const float s = static_cast<float>(std::abs(i)) / kSteps, t = 1 - s;
    const float along = 0.5f * s * s * s + 0.15f * s * s * t + 2.7f * s * t * t;
    add(i < 0 ? -along : along, tab * t * t * (3 * s + t));
  }
}

// Around its own middle. By turns, pieces have their tabs beside them, and above and below.
static std::vector<Vec2> OutlineOf(Vec2 place, bool hasTabsBeside) {
  constexpr float kTab = 0.88f;
  std::vector<Vec2> outline;
  for (int side = 0; side < 4; ++side) {
    const Vec2 outwards = Rotated({1, 0}, 90.0f * static_cast<float>(side)), neighbour = place + outwards * kPiece;
    const bool isRim = std::abs(neighbour.x) > kPicture.x / 2 || std::abs(neighbour.y) > kPicture.y / 2;
    const bool hasTab = (side % 2 == 0) == hasTabsBeside;
    AddSide(outline, outwards, isRim ? 0 : hasTab ? kTab : -kTab);
  }
  return outline;
}

// Masks would do the same, but cost each frame a tenth of its time.
void Game_JigsawPuzzle::CutPieces() {
  bool hasTabsBeside = true;
  for (auto& piece : _draggableItemBasesList) {
    const Vec2 place = piece->transform->LocalPosition();
    const std::vector<Vec2> outline = OutlineOf(place, std::exchange(hasTabsBeside, !hasTabsBeside));
    const Ref<Mesh> mesh = piece->GetInChildren<MeshRenderer>()->mesh = Mesh::Create();
    mesh->triangles = Triangulate({outline});
    for (const Vec2 point : outline) {
      mesh->vertices.push_back(point);
      mesh->uv.push_back({(place.x + point.x) / kPicture.x + 0.5f, (place.y + point.y) / kPicture.y + 0.5f});
    }
  }
}

// ---- the finished picture

static Tween Leave(const Ref<SpriteRenderer>& hero, const std::string& way) {
  constexpr float kTime = 1.1f, kLeap = 1.5f, kOutOfSight = 18, kPictureWidth = 13.2f;
  if (way == "drive") return Tween::MoveLocalX(hero, -kPictureWidth, kTime).SetEase(Ease::InQuad);
  if (way == "fly") return Tween::MoveLocalY(hero, kOutOfSight, kTime).SetEase(Ease::InQuad);
  if (way == "bounce") return Tween::JumpLocal(hero, {}, {.power = 0.8f, .jumps = 3, .duration = kTime});
  return Tween::JumpLocal(hero, {0, -kOutOfSight}, {.power = 6, .duration = kLeap});
}

// Its seams are gone. What drives does so within the frame; the others come out of it.
float Game_JigsawPuzzle::WakePicture() {
  static const std::map<std::string, const char*> kSounds{
      {"leap", "fx_cartoonjump1"}, {"fly", "fx_page17"}, {"drive", "fx_horn2"}, {"bounce", "boing"}};
  const float between = _heroNames.empty() ? 0.35f : 0.6f;
  const std::vector<std::string>& ways = _waysOut.at(static_cast<size_t>(_roundsPlayed));
  _wholePicture->SetActive(true);
  _wholePicture->transform->SetLocalScale(1);
  _window->sprite = _wholePicture->sprite = Assets::Find<Sprite>(PictureName() + (ways.empty() ? "" : "_ground"));
  for (size_t i = 0; i < _heroes.size(); ++i) {
    _heroes[i]->SetActive(i < ways.size());
    if (i >= ways.size()) continue;
    _heroes[i]->sprite = Assets::Find<Sprite>(HeroOf(PictureName(), i + 1));
    _heroes[i]->mask = ways[i] == "drive" ? MaskInteraction::InsideMask : MaskInteraction::None;
    _heroes[i]->transform->SetLocalPosition(Vec3{});
    Leave(_heroes[i], ways[i])
        .SetDelay(between * static_cast<float>(i))
        .OnStart([sound = kSounds.at(ways[i]), name = i < _heroNames.size() ? _heroNames[i] : ""] {
          Sounds::Play(sound);
          Sounds::Play(name);
        });
  }
  auto nameAll = [this, round = static_cast<size_t>(_roundsPlayed)] { NamePicture(round); };
  if (!_heroNames.empty()) CallLater(between * static_cast<float>(ways.size()), {this, nameAll});
  return between * (static_cast<float>(ways.size()) - 1);
}

void Game_JigsawPuzzle::ShowGallery() {
  for (auto& picture : _gameplaySequence) _gallery->Add(Assets::Find<Sprite>(picture));
}

}  // namespace lumo::Educational::Maths
