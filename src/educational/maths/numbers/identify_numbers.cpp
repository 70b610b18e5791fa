#include "educational/maths/numbers/identify_numbers.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_IdentifyNumbers)

void Game_IdentifyNumbers::Activate(const StartData& startData) {
  _currentNumbers = StartDataAs<MathGamesStartData>(startData).requiredNumbersList;
  for (auto& game : arrayMinigames) {
    game->SetHelper(_helper);
    game->onCorrectAction.Set(this, [this] { onCorrectAction(); });
    game->onWrongAction.Set(this, [this] { onWrongAction(); });
    game->onComplete.Set(this, [this] { StartRoutine(LoadNextGame()); });
    game->onAlive.Set(this, &Game_IdentifyNumbers::JoinDancers);
  }
  LaunchGame();
}

void Game_IdentifyNumbers::LaunchGame() {
  size_t numberIndex = _playedGameCount / arrayMinigames.size();
  int number = _currentNumbers.at(numberIndex);
  auto visuals = std::ranges::find(SC_ArrayNumberVisuals, number, &NumberSpriteVisuals::number);
  if (visuals == SC_ArrayNumberVisuals.end()) throw DataError("nothing shows the number " + std::to_string(number));
  _currentGame = arrayMinigames[_playedGameCount++ % arrayMinigames.size()];
  for (auto& game : arrayMinigames) game->SetActive(game == _currentGame);
  PlayerTapEvent.Set(_currentGame, &MathGames_MiniGameBase::RepeatQuestion);
  onProgressUpdate(static_cast<int>(_playedGameCount), static_cast<int>(GameCount()));
  _currentGame->Begin(*visuals, numberIndex == 0);
}

void Game_IdentifyNumbers::JoinDancers(Vec3 from) {
  const Ref<Transform> dancer = _dancers->Add(nullptr, from);
  _currentGame->ShowThingsIn(*dancer->GetInChildren<PictureGroup>());
}

Routine Game_IdentifyNumbers::LoadNextGame() {
  if (_playedGameCount < GameCount()) {
    co_await Seconds(1);
    LaunchGame();
    co_return;
  }
  co_await Seconds(0.5f);
  Sounds::Play("fx_tx_lumo_well_done");
  onCelebrate();
  co_await Seconds(1);
  onComplete();
}

// ---- what its games share

void MathGames_MiniGameBase::Begin(const NumberSpriteVisuals& number, bool playIntroduction) {
  _current = number;
  StartRoutine(Introduce(playIntroduction));
  StartRoutine(IntroSequence());
}

Routine MathGames_MiniGameBase::Introduce(bool withInstruction) {
  if (std::exchange(startedFromLobby, false)) {
    onGreeting();
    co_await Seconds(Sounds::Play(AnyOf("fx_tx_lumo_hello_", 3)) + 0.2f);
  }
  if (withInstruction) Sounds::Play(gameIntroductionAudio());
}

void MathGames_MiniGameBase::ShowVisuals() {
  Sounds::Play("fx_page15");
  for (auto& group : SC_NumberVisuals) {
    group->Show(Random::Element(_current.arrayVisuals), _current.number);
    group->Wobble();
    Tween::Scale(group, 1, 0.2f).SetFrom(0.0f);
  }
}

void MathGames_MiniGameBase::ShowThingsIn(PictureGroup& other) const {
  other.Show(SC_NumberVisuals.front()->Pictures().front()->sprite, _current.number);
}

void MathGames_MiniGameBase::HideVisuals() {
  Sounds::Play("fx_page15");
  for (auto& group : SC_NumberVisuals) Tween::Scale(group, 0.0f, 0.3f);
}

// A large digit or stroke may be farther off, and still cover the middle of its place.
bool MathGames_MiniGameBase::IsOver(const DragItem& item, Vec3 place) const {
  return Reaches(item, place) || item->Get<Collider>()->WorldBounds().Contains(Vec2(place));
}

void MathGames_MiniGameBase::Accept(const DragItem& item, Vec3 place, float duration) {
  ForceStopHelper();
  Settle(item);
  Sounds::Play("fx_successhigh1");
  Tween::Move(item, place, duration);
  item->GetInChildren<ItemParticleSystem>(true)->Play();
}

static void CountOut(const PictureGroup& group) {
  const auto& things = group.Pictures();
  for (auto& thing : things) Tween::KillTarget(thing->transform);  // it wobbles
  HopInTurn({things.begin(), things.end()}, {.height = 0.9f});
}

Routine MathGames_MiniGameBase::SayTheNumber() {
  SetRoundOpen(false);
  for (auto& group : SC_NumberVisuals) CountOut(*group);
  Sounds::Play(Sounds::Number(_current.number));
  co_await Seconds(0.75f);
  Sounds::Play(Praise());
  onCorrectAction();
  co_await Seconds(1);
}

}  // namespace lumo::Educational::Maths
