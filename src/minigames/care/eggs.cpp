#include "minigames/care/eggs.h"

#include "toolkit/effects/refuse.h"
#include "toolkit/layout/stand_upright.h"

namespace lumo::Care {

REGISTER_TYPE(ItemProduct_Egg)
REGISTER_TYPE(ItemEggHelper)
REGISTER_TYPE(ItemChar_Eggs)
REGISTER_TYPE(ItemMessageBox_Eggs)
REGISTER_TYPE(MiniGame_Eggs1)

// ---- the game

void MiniGame_Eggs1::OnFirstFrame() {
  SC_ChildHelper->CallBackHelpNeeded.Set(this, &MiniGame_Eggs1::ShowHint);
  Shuffle(arrayHelloVoice);
  Shuffle(arraySpriteChars);
  for (size_t i = 0; i < arrayChars.size(); ++i) {
    arrayChars[i]->SR_Body->sprite = arraySpriteChars.at(i);
    StandUpright(arrayChars[i]->SR_Body);
  }
  SC_ProgressIndicator->SetActive(false);
  ManagerSounds::PlayBackground("music_ducks");
  StartRoutine(CreateLevel(0.65f));
}

Routine MiniGame_Eggs1::CreateLevel(float delay) {
  co_await Seconds(delay);
  Shuffle(arraySpriteEggs);
  for (size_t i = 0; i < arrayItemProducts.size(); ++i) arrayItemProducts[i]->SetData(arraySpriteEggs.at(i));
  _wanted = RandomElement(arrayItemProducts);
  SC_Message->SetEgg(_wanted->SR_Body->sprite);
  if (_levelIndex == 0) {
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    SC_ProgressIndicator->SetTotalCount(static_cast<int>(arrayChars.size()), true);
  }
  for (size_t i = 0; i < arrayItemProducts.size(); ++i) {
    arrayItemProducts[i]->MoveIn();
    ManagerSounds::PlayEffect("fx_colortune" + std::to_string(i + 1));
    co_await Seconds(0.18f);
  }
  co_await Seconds(0.9f);
  SC_Message->Show();
  ManagerSounds::PlayEffect("fx_show1");
  _farmer->Say(ManagerSounds::PlayEffect("fx_tx_eggs_find"));
  _animOn = false;
  SC_ChildHelper->Playing();
}

void MiniGame_Eggs1::OnUpdate() {
  for (Vec2 tap : NewTaps()) {
    Ref<Collider> hit = _animOn ? nullptr : Query::At(tap);
    Ref<ItemProduct_Egg> egg = hit ? hit->Get<ItemProduct_Egg>() : nullptr;
    if (!egg || !egg->isReady) continue;
    SC_ChildHelper->Playing();
    if (egg == _wanted) {
      StartRoutine(Hatch());
      return;
    }
    ManagerSounds::PlayEffect("fx_wrong7");
    egg->Shake();
  }
}

Routine MiniGame_Eggs1::Hatch() {
  _animOn = true;
  _wanted->Open();
  SC_Message->Hide();
  SC_ChildHelper->Upgrade();
  _farmer->Play("clap");
  _farmer->LookAt(SC_ItemEggHelper->transform, 7);
  After(this, 0.46f, [] { PlayGoodJob(); });
  After(this, 0.6f, [this] { DropProducts(); });
  co_await SC_ItemEggHelper->Rise(_wanted->SR_Body->sprite, _wanted->Position());
  Ref<ItemChar_Eggs> hatchling = arrayChars.at(_levelIndex);
  co_await SC_ItemEggHelper->Break();
  hatchling->PopOut(SC_ItemEggHelper->Position());
  _farmer->Play("happy");
  co_await Seconds(0.68f);
  ManagerSounds::PlayEffect(arrayHelloVoice[_levelIndex % arrayHelloVoice.size()]);
  co_await Seconds(1.52f);
  SayNameOf(hatchling->SR_Body->sprite->name);
  StartRoutine(SC_ItemEggHelper->FadeAway());
  co_await Seconds(0.2f);
  hatchling->BackToPlace();
  SC_ProgressIndicator->AddPoint();
  if (++_levelIndex == arrayChars.size()) co_return End(SC_ProgressIndicator);
  StartRoutine(CreateLevel(2));
}

void MiniGame_Eggs1::DropProducts() {
  for (auto& egg : arrayItemProducts)
    if (egg != _wanted) egg->MoveOut();
  ManagerSounds::PlayEffect("fx_smoke1");
}

void MiniGame_Eggs1::ShowHint() {
  if (!_animOn) SC_ChildHelper->Activate(_wanted->Position() + Vec3{0.4f, -1.2f});
}

// ---- an egg

void ItemProduct_Egg::SetData(const Ref<Sprite>& sprite) {
  SetActive(false);
  SR_Body->SetActive(true);
  SR_Body->sprite = sprite;
  SR_Body->order = 5;
  transform->SetAngle(0);
}

void ItemProduct_Egg::MoveIn() {
  PopUp(this, 0.2f, Ease::OutBounce);
  After(this, 0.2f, [this] { Wobble(); });
}

void ItemProduct_Egg::Wobble() {
  isReady = true;
  float angle = 3.0f * static_cast<float>(Utils::RandomDirection());
  // A first swing of any length keeps the eggs out of step.
  Tween::Rotate(this, {0, 0, angle}, Random::Range(0.05f, 0.3f)).OnComplete(this, [this, angle] {
    Tween::Rotate(this, {0, 0, -angle}, 0.6f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  });
}

void ItemProduct_Egg::Open() {
  isReady = false;
  Tween::KillTarget(this);
  SR_Body->SetActive(false);
}

void ItemProduct_Egg::MoveOut() {
  Open();
  SC_Smoke->Play();
}

void ItemProduct_Egg::Shake() {
  Tween::KillTarget(this);
  transform->SetAngle(0);
  Refuse(this, {SR_Body}).OnComplete(this, &ItemProduct_Egg::Wobble);
}

// ---- the big egg

Routine ItemEggHelper::Rise(Ref<Sprite> egg, Vec3 from) {
  SR_EggTop->sprite = SR_EggBottom->sprite = SR_EggSimple->sprite = egg;
  SetPosition(from);
  transform->SetLocalScale(1);
  SetActive(true);
  SR_EggSimple->SetActive(true);
  SC_ParticleSystemSelected->Play();
  ManagerSounds::PlayEffect("fx_correct7");
  SR_Glow->SetAlpha(0.5f);
  Tween::Fade(SR_Glow, 1, 0.4f).SetLoops(-1, LoopType::Yoyo);
  co_await Seconds(1.3f);
  Tween::Move(this, Point_Center->Position(), 1);
  Tween::Scale(this, 2.0f, 1);
  co_await Seconds(2);
}

// Ends as the halves fly apart.
Routine ItemEggHelper::Break() {
  SR_EggSimple->SetActive(false);
  EggBreaker->SetActive(true);
  ManagerSounds::PlayEffect("fx_break2");
  co_await Seconds(1.2f);
  ManagerSounds::PlayEffect("fx_correct1");
  Tween::KillTarget(SR_Glow);
  Tween::Fade(SR_Glow, 0.3f, 0.2f);
  SR_RoundGlow->SetAlpha(1);
  PopUp(SR_RoundGlow, 0.4f);
  Tween::Rotate(SR_RoundGlow, {0, 0, 359}, 8.3f, TurnMode::Add);
}

Routine ItemEggHelper::FadeAway() {
  Tween::Fade(SR_RoundGlow, 0, 0.4f);
  co_await Tween::Fade(SR_Glow, 0, 0.4f);
  Tween::KillTarget(SR_RoundGlow->transform);
  SR_RoundGlow->SetActive(false);
  EggBreaker->SetActive(false);
  SetActive(false);
}

// ---- a hatchling and the bubble

void ItemChar_Eggs::PopOut(Vec3 egg) {
  _defaultPosition = transform->LocalPosition();
  SetPosition(egg - Vec3{0, 2});
  PopUp(this, 0.3f);
  SwingForEver(SR_Body->transform, 0.7f, Ease::InOutSine, [body = SR_Body](float side, float seconds) {
    return Tween::RotateLocal(body, {0, 0, 4 * side}, seconds);
  });
}

void ItemChar_Eggs::BackToPlace() {
  ManagerSounds::PlayEffect("fx_bounce1");
  Tween::JumpLocal(this, _defaultPosition, {.power = 4, .duration = 0.4f});
  Tween::Scale(this, 0.7f, 0.4f).OnComplete(this, [this] { GO_Shadow->SetActive(true); });
}

void ItemMessageBox_Eggs::Show() {
  PopUp(this, 0.3f);
  for (auto& picture : GetAllInChildren<SpriteRenderer>()) picture->SetAlpha(1);
  _floating->StartFloatingInTheAir();
}

void ItemMessageBox_Eggs::Hide() {
  _floating->StopFloatingInTheAir(true);
  Sequence fade;
  for (auto& picture : GetAllInChildren<SpriteRenderer>()) fade.Insert(0, Tween::Fade(picture, 0, 0.1f));
  fade.OnComplete(this, [this] { SetActive(false); });
}

}  // namespace lumo::Care
