#include "toolkit/minigame/mini_game_base.h"

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "toolkit/effects/effects.h"

namespace lumo {

REGISTER_TYPE(MiniGameBase)

static PerRun<std::vector<std::string>> arrayGoodJobSounds{
    {"fx_tx_good_job", "fx_tx_great", "fx_tx_nice", "fx_tx_smart", "fx_tx_well_done", "fx_tx_wow"}};
static PerRun<std::vector<std::string>> arrayGoodJobSoundsSimple{
    {"fx_tx_good_job", "fx_tx_great", "fx_tx_well_done", "fx_tx_wow"}};
static PerRun<size_t> indexGoodJob = 0, indexGoodJobSimple = 0;

void MiniGameBase::Init() {
  _instance = this;
  Speech::ForgetMistakes();  // a mistake in another game silences no praise here
  if (!gameCamera) gameCamera = FindFirst<Camera>(true);
  if (!SC_ChildHelper) SC_ChildHelper = FindFirst<ChildHelper>(true);
  childHelper = SC_ChildHelper;
}

void MiniGameBase::RemoveGame() {
  _itemDragForHelp = nullptr;
  Tween::KillAll();
  ManagerTime::StopRoutines();
  StopRoutines();
  SetActive(false);
  ManagerSounds::UnloadTempAudio();
}

RandomGenerator& MiniGameBase::SharedGenerator() {
  static PerRun<std::optional<RandomGenerator>> _rng;
  return _rng ? *_rng : _rng.emplace(Random::NewSeed());
}

void MiniGameBase::PlaceTrail(Vec2 point) {
  if (SC_ParticleTrail) SC_ParticleTrail->SetPosition(Vec3(point));
}

void MiniGameBase::TouchDownProduct(Vec2 point, const Ref<ItemDrag>& itemDrag) {
  if (!_instance) return;
  _instance->_itemDragForHelp = nullptr;
  _instance->PlaceTrail(point);
  if (_instance->SC_ParticleTrail) _instance->SC_ParticleTrail->Play();
  if (itemDrag) itemDrag->takenAt = point;  // another hand may take the next one meanwhile
  _instance->TouchDownProductDetails(point);
  if (itemDrag) _instance->NameThing(*itemDrag);
  if (!childHelper) return;
  childHelper->Upgrade();
  childHelper->Playing();
}

void MiniGameBase::TouchMoveProduct(Vec2 point, const Ref<ItemDrag>& itemDrag) {
  if (!_instance) return;
  _instance->PlaceTrail(point);
  _instance->TouchTry(itemDrag);
}

void MiniGameBase::TouchTry(const Ref<ItemDrag>& itemDrag) {
  if (!itemDrag) return;
  constexpr int mostOverlaps = 20;
  _touchSet.clear();
  Ref<ItemPlaceBase> nearest;
  float best = 1e9f;
  // Looked up anew each time: a place that lights up may call the game, and that the referee.
  auto findLit = [&] { return std::ranges::find(_touchedItems, itemDrag, &LitPlace::first); };
  for (auto& collider : Query::Overlapping(itemDrag->colliderProduct, {.limit = mostOverlaps})) {
    Ref<ItemPlaceBase> place = collider->Get<ItemPlaceBase>();
    if (!place) continue;
    if (isDistanceBasedTouch) {
      float distance = Distance(itemDrag->Position(), place->Position());
      if (distance < best) {
        best = distance;
      } else {
        place = nearest;
      }
    }
    if (!Utils::Contains(_touchSet, place)) _touchSet.push_back(place);
    if (findLit() == _touchedItems.end()) {
      _touchedItems.emplace_back(itemDrag, place);
      place->Touching();
    }
    nearest = place;
  }
  auto lit = findLit();
  if (lit == _touchedItems.end() || Utils::Contains(_touchSet, lit->second)) return;
  Ref<ItemPlaceBase> left = lit->second;
  _touchedItems.erase(lit);
  if (left) left->TouchingOut(true);
}

void MiniGameBase::TouchClear() {
  for (auto& [item, place] : std::exchange(_touchedItems, {}))
    if (place) place->TouchingOut(true);
  _touchSet.clear();
}

void MiniGameBase::EndDrag() {
  TouchClear();
  if (childHelper) childHelper->Playing();
  if (SC_ParticleTrail) SC_ParticleTrail->Stop(true);
  _itemDragForHelp = nullptr;
}

int MiniGameBase::TouchUpProduct(const Ref<ItemDrag>& itemDrag) {
  constexpr float longestTap = 0.4f;  // units an item moves under a finger that only taps
  if (!_instance) return kNoGame;
  _instance->EndDrag();
  if (Distance(itemDrag->takenAt, itemDrag->Position()) >= longestTap) return kDrop;
  _instance->_itemDragForHelp = itemDrag;
  if (childHelper) childHelper->Trigger_Help();
  return kTap;
}

void MiniGameBase::TouchUpSimpleProduct() {
  Speech::ForgetMistakes();
  if (childHelper) childHelper->StopRoutines();  // who is right needn't be told any more what to do
  if (_instance) _instance->EndDrag();
}

void MiniGameBase::SayOnce(const std::string& instruction) {
  ManagerSounds::PlayEffect(instruction);
  Speech::ForgetQuestion();
}

void MiniGameBase::SayWhatIsRight(const std::string& id) {
  if (_instance && !_instance->rightLines.empty()) ManagerSounds::PlayEffect(_instance->rightLines + id);
}

static bool IsColor(std::string_view word) {
  return Assets::Find<AudioClip>("fx_tx_color_" + std::string(word)) != nullptr;
}

static bool IsNumber(std::string_view word) {
  return std::ranges::all_of(word, [](char c) { return std::isdigit(c); });
}

// The longest end of the picture's name that is a thing's spoken name, too. A "heart_red" is a heart.
static std::string SpokenNameOf(std::string_view picture) {
  constexpr size_t shortest = 3;  // shorter ones are letters and numbers
  const std::string_view last = picture.substr(picture.rfind('_') + 1);
  if (last.size() < picture.size() && (IsNumber(last) || IsColor(last))) {
    std::string thing = SpokenNameOf(picture.substr(0, picture.size() - last.size() - 1));
    if (!thing.empty()) return thing;
  }
  while (picture.size() >= shortest) {
    std::string line = "fx_tx_" + std::string(picture);
    const Ref<AudioClip> clip = Assets::Find<AudioClip>(line);
    if (clip && clip->kind == "name") return line;
    const size_t word = picture.find('_');
    if (word == std::string_view::npos) break;
    picture.remove_prefix(word + 1);
  }
  return "";
}

void MiniGameBase::SayNameOf(const std::string& picture) {
  if (Speech::IsSpeaking()) return;
  if (const std::string line = SpokenNameOf(picture); !line.empty()) ManagerSounds::PlayEffect(line);
}

// A card with a number on it is that number, whatever its shape.
static bool ShowsItsNumber(const ItemDrag& item) {
  const Ref<Label> label = item.object->GetInChildren<Label>(true);
  return label && !item.objectID.empty() && label->text == item.objectID && IsNumber(item.objectID);
}

void MiniGameBase::NameThing(const ItemDrag& item) const {
  if (!namesThings || !rightLines.empty()) return;
  if (ShowsItsNumber(item)) {
    if (!Speech::IsSpeaking()) ManagerSounds::PlayEffect("fx_tx_" + item.objectID);
    return;
  }
  const bool hasPicture = item.SR_Body && item.SR_Body->sprite && !SpokenNameOf(item.SR_Body->sprite->name).empty();
  SayNameOf(hasPicture               ? item.SR_Body->sprite->name
            : IsColor(item.objectID) ? "color_" + item.objectID
                                     : item.objectID);
}

// Praise comes a moment after the right answer: by then the child may have been wrong.
static void PlayNextPraise(std::vector<std::string>& sounds, size_t& index) {
  if (Speech::IsLastAnswerWrong()) return;
  ManagerSounds::PlayEffect(sounds[index]);
  if (++index < sounds.size()) return;
  index = 0;
  Utils::ShuffleAgain(sounds);
}

void MiniGameBase::PlayGoodJob(const std::string& name) {
  if (!name.empty()) {
    ManagerSounds::PlayEffect(name);
    return;
  }
  PlayNextPraise(arrayGoodJobSounds, indexGoodJob);
}

void MiniGameBase::PlayGoodJobSimple() { PlayNextPraise(arrayGoodJobSoundsSimple, indexGoodJobSimple); }

void MiniGameBase::End(const Ref<Component>& stars) {
  constexpr float lastStarSeen = 1.2f;
  if (stars) ManagerTime::Delay(lastStarSeen, {this, [stars] { PopAway(stars); }});
  childHelper->Kill();
  CallBack_OnGameEnd.Raise(kWin);
}

void MiniGameBase::CelebrateWin(const Ref<Component>& stars, const Ref<ItemParticleSystem>& confetti) {
  confetti->Play();
  ManagerSounds::PlayEffect("fx_correct1");
  End(stars);
}

void MiniGameBase::DisableCamera() {
  if (gameCamera) gameCamera->SetActive(false);
}

}  // namespace lumo
