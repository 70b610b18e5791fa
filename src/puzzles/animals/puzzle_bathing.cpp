#include "puzzles/animals/puzzle_bathing.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/effects.h"

namespace lumo::Puzzles {

REGISTER_TYPE(Puzzle_Bathing)

void Puzzle_Bathing::Init() {
  CarePuzzle::Init();
  _IWB_A_wishBubble->Init();
  _MD_dirtManager->Init();
}

void Puzzle_Bathing::StartPuzzle(const Ref<ItemObject>& itemObject, bool isFirstPuzzle) {
  CarePuzzle::StartPuzzle(itemObject, isFirstPuzzle);
  _IWB_A_wishBubble->SetPosition(itemObject->WishBubblePosition);
  itemObject->SetDirtParticles(_MD_dirtManager->ID_arrayDirt);
  _MD_dirtManager->SetDirtAll();
}

Routine Puzzle_Bathing::Play() {
  Tween::Scale(_tub, 1, 0.5f).SetEase(Ease::OutBack);
  if (_firstDelay) co_await Seconds(1.2f);
  ManagerSounds::PlayEffect("fx_tx_bath_time", 0, 0.2f);
  co_await Seconds(1.5f);
  co_await AskFor("soap");
  co_await SoapAnimation();
  co_await PlayActionAfterSequence();
  co_await AskFor("water");
  co_await WaterAnimation();
  co_await PlayActionAfterSequence();
  co_await AskFor("towel");
  co_await TowelAnimation();
  co_await PlayActionAfterSequence();
  ManagerSounds::PlayEffect("fx_tx_pets_so_clean", 0, 0.5f);
  CallBack_PuzzleDone(0, false);
}

Routine Puzzle_Bathing::AskFor(std::string id) {
  co_await BringIn(_array_PC_bathingContent);
  auto wish = std::ranges::find(_array_PC_bathingContent, id, &PuzzleContent::Content_ID);
  ManagerSounds::PlayEffect("fx_tx_animal_care_" + id);
  co_await _IWB_A_wishBubble->Show(wish->S_contentSprite);
  co_await AwaitDrop(id);
  _IWB_A_wishBubble->Hide();
}

// Soap and towel work on the middle of the animal, whatever its size.
Routine Puzzle_Bathing::JumpTo(Ref<Transform> place, Vec2 offset) {
  constexpr float seconds = 0.5f;
  currentObject->PlayActionAnimation();
  place->SetPosition(currentObject->center->Position());
  Tween::Scale(_given, place->WorldScale(), 0.2f);
  Tween::Jump(_given, place->Position() + offset, {.power = 4, .duration = seconds}).SetEase(Ease::InOutSine);
  co_await Seconds(seconds);
}

Routine Puzzle_Bathing::SoapAnimation() {
  constexpr int circles = 3;
  co_await JumpTo(_T_soapTr, {-0.5f, -0.2f});
  _given->transform->SetParent(_T_soapTr);
  ManagerSounds::PlayEffect("fx_bubble_burst5");
  co_await Seconds(0.2f);

  _MD_dirtManager->UnsetDirt(0.5f, circles);
  ManagerSounds::PlayEffect("fx_bubbling");
  _IPS_bubbles->Play();
  // The soap turns against its anchor, and so circles upright.
  for (auto [turned, degrees] : {std::pair<Mover, float>{_given, -360}, {_T_soapTr, 360}})
    Tween::RotateLocal(turned, {0, 0, degrees}, 1, TurnMode::Add)
        .SetEase(Ease::InOutSine)
        .SetLoops(circles, LoopType::Incremental);
  co_await Seconds(circles);

  ManagerSounds::StopSound("fx_bubbling");
  _IPS_bubbles->Stop(true);
  _given->ShrinkAway(0.5f);
  currentObject->PlayIdleAnimation();
  co_await Seconds(1);
}

Routine Puzzle_Bathing::WaterAnimation() {
  constexpr float showerTime = 5;
  _given->ShrinkAway(0.4f);
  Tween::Jump(_given, _T_cloudTr->Position(), {.power = 2, .duration = 0.3f}).SetEase(Ease::InOutSine);
  co_await Seconds(0.4f);

  PopUp(_T_cloudTr, 0.5f, Ease::InOutSine);
  ManagerSounds::PlayEffect("fx_cartoonslip", 0, 0.2f);
  co_await Seconds(0.7f);

  _MD_dirtManager->UnsetDirt(0, showerTime);
  _IPS_Shower->Play();
  ManagerSounds::PlayEffect("fx_bath_water", 0, 0, true, {}, 0.6f);
  co_await Seconds(showerTime);

  ManagerSounds::StopSound("fx_bath_water");
  _IPS_Shower->Stop(true);
  ManagerSounds::PlayEffect("fx_page17", 0, 0.2f);
  Tween::Scale(_T_cloudTr, 0, 0.5f).SetEase(Ease::InOutSine);
  co_await Seconds(1);
  _T_cloudTr->SetActive(false);
  _MD_dirtManager->SetDirtParent();
}

Routine Puzzle_Bathing::TowelAnimation() {
  constexpr Vec2 stroke{0.55f, 0.85f};
  constexpr float strokeTime = 0.5f;
  constexpr int strokes = 6;
  co_await JumpTo(_T_towelTr, {});
  _given->SetActive(false);
  _T_towelTr->SetActive(true);
  co_await Seconds(0.6f);

  ManagerSounds::PlayEffect("fx_towel1", 0, 0, true, {}, 0.5f);
  const Vec3 middle = _T_towelTr->Position();
  co_await Tween::Move(_T_towelTr, middle + stroke, strokeTime);
  co_await Tween::Move(_T_towelTr, middle - stroke, strokeTime).SetLoops(strokes, LoopType::Yoyo);

  ManagerSounds::StopSound("fx_towel1");
  _T_towelTr->SetActive(false);
  _given->SetActive(true);
  _given->ShrinkAway(0.5f);
  currentObject->PlayIdleAnimation();
  co_await Seconds(1);
}

void Puzzle_Bathing::Hide() {
  CarePuzzle::Hide();
  Tween::KillTarget(_tub);
  Tween::Scale(_tub, 0, 0.3f);
}

void Puzzle_Bathing::Clear() {
  CarePuzzle::Clear();
  _IWB_A_wishBubble->Kill();
  for (auto& dirt : _MD_dirtManager->ID_arrayDirt) Tween::KillTarget(dirt);  // or the next bath's mud would fade
  _MD_dirtManager->SetDirtParent();
  for (auto& place : {_T_soapTr, _T_cloudTr, _T_towelTr}) Tween::KillTarget(place);
  _T_cloudTr->SetActive(false);
  _T_towelTr->SetActive(false);
  _IPS_bubbles->Hide();
  _IPS_Shower->Hide();
  for (const char* sound : {"fx_bubbling", "fx_bath_water", "fx_towel1"}) ManagerSounds::StopSound(sound);
}

}  // namespace lumo::Puzzles
