#include "minigames/care/number_balloons.h"

namespace lumo::Care {

REGISTER_TYPE(ItemBalloon_NumberBalloons)
REGISTER_TYPE(BalloonSystem_NumberBalloons)
REGISTER_TYPE(MiniGame_NumberBalloons)

void MiniGame_NumberBalloons::OnFirstFrame() {
  SC_ProgressIndicator->SetActive(false);
  ManagerSounds::PlayBackground("back_forest2");
  ManagerSounds::PlayBackground("fx_bubbling", 0, 0, 0.5f);
  SC_BalloonSystem->Activate();
}

void BalloonSystem_NumberBalloons::Activate() {
  SetActive(true);
  _spawnPlaces.Build();
  _creationCounter = Random::Range(minCreationValue, maxCreationValue);
}

void BalloonSystem_NumberBalloons::OnUpdate() {
  Ref<Camera> camera = Camera::Main();
  for (const Touch& touch : Input::Touches())
    if (camera && IsSweeping(touch)) HitPoint(camera->ScreenToWorld(touch.position));
  for (auto& balloon : std::vector(_arrayBalloonLive)) {
    balloon->EnterFrame(ItemBalloon::Direction::DOWN);
    if (balloon->Position().y < TR_PointTop->Position().y && balloon->GetState() != ItemBalloon::kDone) continue;
    balloon->Hide();
    std::erase(_arrayBalloonLive, balloon);
    arrayBalloonLibs.push_back(balloon);
  }
  _spawnPlaces.EnterFrame();
  spawnTimer.EnterFrame();
  if (spawnTimer.Done() && _spawnPlaces.HasFree() && !arrayBalloonLibs.empty()) CreateBalloon();
}

void BalloonSystem_NumberBalloons::HitPoint(Vec2 p) {
  Ref<Collider> hit = Query::At(p);  // only those in flight can be touched
  if (auto balloon = hit ? hit->Get<ItemBalloon_NumberBalloons>() : nullptr) balloon->Pop();
}

void BalloonSystem_NumberBalloons::CreateBalloon() {
  constexpr int highestNumber = 9;
  constexpr float blockedSeconds = 0.8f;
  Ref<ItemBalloon_NumberBalloons> balloon = _arrayBalloonLive.emplace_back(arrayBalloonLibs.front());
  arrayBalloonLibs.erase(arrayBalloonLibs.begin());
  if (--_creationCounter <= 0) {
    _creationCounter = Random::Range(minCreationValue, maxCreationValue);
    _indexValue = _indexValue % highestNumber + 1;
    balloon->SetBalloonValue(_indexValue, Utils::GetRandomElement(arrayValueColors));
  } else {
    balloon->SetPicture(Utils::GetRandomElement(arrayIcons));
  }
  balloon->Activate({_spawnPlaces.Free().p1.x, TR_PointLeft->Position().y}, Random::Range(speedMin, speedMax));
  spawnTimer.Reset();
  _spawnPlaces.UseFree(blockedSeconds);
}

void ItemBalloon_NumberBalloons::SetBalloonValue(int number, Color color) {
  value = number;
  Text_Value->text = std::to_string(number);
  SR_Icon->sprite = nullptr;
  SG->order = 1;  // no picture hides a number
  SetBodyData(color);
  audioClip = "fx_balloons3";
}

void ItemBalloon_NumberBalloons::SetPicture(const Ref<Sprite>& picture) {
  value = 0;
  Text_Value->text = "";
  SR_Icon->sprite = picture;
  SG->order = 0;
  SetBodyData(Color::White);
  audioClip = "fx_page17";
}

void ItemBalloon_NumberBalloons::Pop() {
  Blow();
  After(this, 0.3f, [number = value, picture = SR_Icon->sprite] {
    if (number > 0) {
      ManagerSounds::PlayEffect("fx_tx_" + std::to_string(number));
    } else {
      MiniGameBase::SayNameOf(picture->name);
    }
  });
}

}  // namespace lumo::Care
