#include "educational/shapes/sizes/cups.h"

#include "toolkit/effects/effects.h"

namespace lumo::Educational::Shapes::Sizes {

REGISTER_TYPE(Game_Cups)
REGISTER_TYPE(ItemSizes_Cup)
REGISTER_TYPE(ItemJug)

// ---- the rules

void Game_Cups::SetData() {
  UseFirst(_itemCupList);
  _drink = Utils::GetRandomElementAndRemove(_liquidColorList);
  for (auto& cup : _itemCupList) cup->Prepare(_drink);
  SetFillValues();
}

void Game_Cups::SetFillValues() {
  const bool isLeftFull = Utils::IsEven(Random::Range(1, 10));
  for (auto& cup : _itemCupList) {
    const bool isFull = (cup == _itemCupList[0]) == isLeftFull;
    cup->SetID(isFull ? kBig : kSmall);
    cup->SetFillPercentage(isFull ? Random::Range(0.9f, 0.95f) : Random::Range(0.2f, 0.3f));
  }
}

Routine Game_Cups::StartGameSequence() {
  const CupsTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  Sounds::Play(td.JugSpawnSound);
  _itemJug->Spawn(_drink, td.JugSpawnTime, td.JugSpawnEase);
  co_await Seconds(td.DelayAfterJugSpawn);
  co_await SpawnAll(td.CupSpawnSound, td.CupSpawnTime, td.CupSpawnEase, td.DelayAfterCupSpawn, false, false);
  co_await Seconds(td.DelayBeforeFillingSequence);
  for (auto& cup : _itemCupList) {
    _itemJug->Jump(cup->GetJumpPos(), td);
    co_await Seconds(td.DelayBeforeFillingCup);
    cup->FillLiquid(td.CupFillTime, td.CupFillEase);
    co_await Seconds(td.DelayAfterCupFilled);
  }
  co_await Seconds(td.DelayBeforeJugHide);
  _itemJug->FadeOut(td.JugHideTime);
  co_await Seconds(td.JugHideTime);
  _itemJug->SetActive(false);
  co_await AskQuestion();
  SetRoundOpen(true);
}

// The guest gets the right cup, and drinks it up.
Routine Game_Cups::RoundEndSequence() {
  constexpr float kLook = 0.3f, kFlight = 0.5f, kSize = 0.36f;
  const CupsTD& td = _tweaker;
  Ref<ItemSizes_Cup> cup = CorrectItem().As<ItemSizes_Cup>();
  Vec3 place = cup->Position();
  co_await Seconds(kLook);
  Sounds::Play("fx_page17");
  const Vec3 brim{0, cup->PictureSize().y * kSize};
  Tween::Jump(cup, _guest->Bone("mouth")->Position() - brim, {.power = 1.2f, .duration = kFlight});
  cup->Scale(kSize, kFlight, Ease::OutSine);
  co_await Seconds(kFlight);
  _guest->Play("eat");
  cup->Drain(td.DelayBeforeRoundEnd - kLook - kFlight);
  co_await Seconds(td.DelayBeforeRoundEnd - kLook - kFlight);
  if (auto layer = _rainbow->Add()) layer->Get<SpriteRenderer>()->color = _drink;
  co_await HideAll(td.CupHideSound, td.CupHideTime, td.CupHideEase, td.DelayAfterCupHide);
  cup->SetPosition(place);
  co_await LeaveRound(td.DelayAfterRoundEnd);
}

// ---- cup and jug

void ItemSizes_Cup::Prepare(Color drink) {
  _liquidRenderer->color = _liquidTop->color = _stream->color = drink;
  _liquidRenderer->SetActive(false);
}

void ItemSizes_Cup::FillLiquid(float time, Ease ease) {
  constexpr float kFullWidth = 1.018f, kFullHeight = 1.19f, kNarrow = 0.8f;
  Sounds::Play("fx_pourwater");
  _stream->SetActive(true);
  _liquidRenderer->SetActive(true);
  Tween::Scale(_liquidRenderer, {kFullWidth, kFullHeight * _filledPercentage, 1}, time).SetFrom(0.0f).SetEase(ease);
  // The surface rides on the drink, and is to stay as thick however flat that is.
  const float width = _filledPercentage < kNarrow ? kNarrow : 1;
  Vec3 surface{_liquidTopSize.x * width, _liquidTopSize.y / _filledPercentage, 1};
  Tween::Scale(_liquidTop, surface, time).SetFrom(_liquidTopSize).SetEase(ease).OnComplete(this, [this] {
    Sounds::Stop("fx_pourwater");
    _stream->SetActive(false);
  });
}

void ItemSizes_Cup::Drain(float time) {
  Sounds::Play("fx_drink1");
  Tween::ScaleY(_liquidRenderer, 0.01f, time).OnComplete(this, [this] { _liquidRenderer->SetActive(false); });
}

void ItemJug::Spawn(Color drink, float time, Ease ease) {
  _liquidRenderer->color = drink;
  Get<SpriteRenderer>()->color = Color::White;
  SetPosition(_home->Position());
  transform->SetAngle(0);
  PopUp(this, time, ease);
}

void ItemJug::Jump(Vec3 jumpPos, const CupsTD& td) {
  constexpr float kReach = 4;
  Tween::Rotate(this, {0, 0, 90}, td.JugRotationTime).SetEase(td.JugRotationEase);
  Tween::Jump(this, jumpPos + Vec3(kReach, 0), {.power = td.JugJumpPower, .duration = td.JugJumpTime})
      .SetEase(td.JugJumpEase);
}

// It keeps its size.
void ItemJug::FadeOut(float time) {
  for (auto& picture : GetAllInChildren<SpriteRenderer>()) Tween::Fade(picture, 0, time);
}

}  // namespace lumo::Educational::Shapes::Sizes
