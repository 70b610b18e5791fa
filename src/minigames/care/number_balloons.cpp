#include "minigames/care/number_balloons.h"

namespace lumo::Care {

REGISTER_TYPE(ItemBalloon_NumberBalloons)
REGISTER_TYPE(BalloonSystem_NumberBalloons)
REGISTER_TYPE(MiniGame_NumberBalloons)

void MiniGame_NumberBalloons::OnFirstFrame() {
  SC_ProgressIndicator->SetActive(false);
  ManagerSounds::PlayBackground("back_forest2");
  ManagerSounds::PlayBackground("fx_bubbling", 0, 0, 0.5f);
  After(this, 1, [] { ManagerSounds::PlayEffect("fx_tx_number_balloons_pop"); });
  _unlit = pennants.front()->color;
  SC_BalloonSystem->onPopped.Add(this, &MiniGame_NumberBalloons::Light);
  SC_BalloonSystem->Activate();
  AskForNext();
}

void MiniGame_NumberBalloons::Light(const Ref<ItemBalloon_NumberBalloons>& balloon) {
  if (balloon->value == 0) return;
  Ref<SpriteRenderer> pennant = pennants.at(balloon->value - 1);
  _asking.Kill();
  Tween::Color(pennant, balloon->SR_Body->color, 0.2f);
  Tween::Scale(pennant, 1, 0.4f).SetFrom(1.5f).SetEase(Ease::OutBack);
  for (auto& child : audience) child->Play("clap");
  StartRoutine(Release(balloon->value, Vec2(balloon->Position())));
  _lit.insert(balloon->value);
  if (_lit.size() < pennants.size()) return AskForNext();
  StartRoutine(Cheer());
}

// The nearest free one, or the one that has been taken longest.
MiniGame_NumberBalloons::Perch& MiniGame_NumberBalloons::FindPerch(float x) {
  auto distance = [x](const Perch& perch) { return std::abs(perch.x - x); };
  auto isTaken = [](const Perch& perch) { return perch.takenUntil > Time::Now(); };
  if (std::ranges::all_of(_perches, isTaken)) return *std::ranges::min_element(_perches, {}, &Perch::takenUntil);
  return *std::ranges::min_element(_perches, {},
                                   [&](auto& perch) { return std::pair(isTaken(perch), distance(perch)); });
}

// They come one by one and wait in rows, to be counted. Who needs the place sends them off.
Routine MiniGame_NumberBalloons::Release(int number, Vec2 from) {
  constexpr int perRow = 3;
  constexpr std::array<float, perRow> widths{0.45f, 0.7f, 1};  // of the cloud, for so many in its longest row
  constexpr float step = 1.8f, highest = 3.8f, wayOut = 16, arrival = 0.1f, stay = 2, flight = 1;
  Perch& perch = FindPerch(from.x);
  const double leave = Time::Now() + static_cast<float>(number) * arrival + stay;
  perch.takenUntil = leave + flight / 2;
  const int visit = ++perch.visits;
  const int rows = (number + perRow - 1) / perRow;
  const Ref<SpriteRenderer> cloud = Copy(SR_Cloud, transform);
  cloud->SetActive(true);
  cloud->SetPosition(Vec3{perch.x, highest - static_cast<float>(rows - 1) * step / 2});
  const Vec3 size{widths.at(static_cast<size_t>(std::min(number, perRow) - 1)), 0.15f + 0.3f * static_cast<float>(rows),
                  1};
  Tween::Scale(cloud, size, 0.3f).SetFrom(Vec3()).SetEase(Ease::OutBack);
  std::vector<Ref<SpriteRenderer>> swarm{cloud};
  for (int i = 0; i < number; ++i) {
    const int row = i / perRow, inRow = std::min(perRow, number - row * perRow);
    const float x = static_cast<float>(i % perRow) - static_cast<float>(inRow - 1) / 2;
    Ref<SpriteRenderer> flyer = swarm.emplace_back(Copy(SR_Flyer, transform));
    flyer->sprite = flyers.at(static_cast<size_t>(number) - 1);
    flyer->SetPosition(Vec3(from));
    Tween::Move(flyer, Vec3{perch.x + x * step, highest - static_cast<float>(row) * step}, 0.4f).SetEase(Ease::OutBack);
    PopUp(flyer, 0.3f);
    co_await Seconds(arrival);
  }
  co_await Until([&perch, visit, leave] { return perch.visits != visit || Time::Now() >= leave; });
  for (auto& flyer : swarm) {
    Tween::KillTarget(flyer->transform);
    Tween::MoveY(flyer, flyer->Position().y + wayOut, flight).SetEase(Ease::InSine).OnComplete(this, [flyer] {
      Destroy(flyer->object);
    });
  }
}

void MiniGame_NumberBalloons::AskForNext() {
  int next = 1;
  while (_lit.contains(next)) ++next;
  _asking.Kill();
  _asking = Tween::Scale(pennants.at(next - 1), 1.2f, 0.5f).SetFrom(1.0f).SetEase(Ease::InOutSine);
  _asking.SetLoops(-1, LoopType::Yoyo);
}

Routine MiniGame_NumberBalloons::Cheer() {
  _lit.clear();
  co_await Seconds(1);  // until the last number is said
  PS_Cheer->Play();
  ManagerSounds::PlayEffect("fx_children_chear2");
  for (auto& child : audience) child->Play("happy");
  co_await Seconds(2.5f);
  for (size_t i = 0; i < pennants.size(); ++i)
    if (!_lit.contains(static_cast<int>(i) + 1)) Tween::Color(pennants[i], _unlit, 0.3f);
  AskForNext();
}

void BalloonSystem_NumberBalloons::Activate() {
  SetActive(true);
  _spawnPlaces.Build();
  _creationCounter = Random::Range(minCreationValue, maxCreationValue);
}

void BalloonSystem_NumberBalloons::OnUpdate() {
  Ref<Camera> camera = Camera::Main();
  for (const Touch& touch : Input::Touches())
    if (camera && touch.phase <= TouchPhase::Moved) HitPoint(camera->ScreenToWorld(touch.position));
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
  auto balloon = hit ? hit->Get<ItemBalloon_NumberBalloons>() : nullptr;
  if (!balloon) return;
  balloon->Pop();
  onPopped.Raise(balloon);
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
