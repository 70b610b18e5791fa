/*
 * Runs the balloon game that ends a card. BallonsController sends balloons up and checks the
 * touches; a popped letter goes first to HangUp, which flies it to the wall, and then to
 * OnBalloon, which fills a point. When the points are full, or no balloon has been popped for too
 * long, Close bursts the rising ones and reports through CallBack_Done. Balloons are pooled: one
 * leaves Free for Rising, perhaps by way of Waiting, and is Free again after its burst or above
 * the sky.
 */
#include "educational/letters/cards/scene_finish.h"

#include "educational/letters/cards/effects.h"
#include "framework/core/json_handler.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/dancing.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(ItemBallon_Finish)
REGISTER_TYPE(BallonsController)
REGISTER_TYPE(FinishPoints)
REGISTER_TYPE(SceneFinish)

using State = ItemBallon_Finish::State;
constexpr float kFirstPatience = 11, kPatienceAfterPop = 7, kFirstWaveGap = 8, kSkyTop = 12;

void SceneFinish::Activate(const std::vector<std::string>& letters) {
  FadeIn(this);
  _balloonCount = 0;
  SC_FinishPoints->SetPoints(0);
  for (auto& place : _wall) place->SetActive(false);
  SC_BallonsController->CallBackFinish = {this, &SceneFinish::OnBalloon};
  SC_BallonsController->CallBack_Letter = {this, &SceneFinish::HangUp};
  SC_BallonsController->Activate(letters);
  ManagerSounds::PlayEffect("fx_tx_pop_the_balloons", 0, 0.3f);  // after the goodbye to the card
}

void SceneFinish::Invite(const std::vector<CardPicture>& pictures) {
  constexpr float kSize = 2.8f, kRow = 17, kFloor = -6.9f, kBeat = 0.45f, kBesideTheFox = 3.1f;
  for (auto& guest : std::exchange(_guests, {})) Destroy(Ref<SceneObject>(guest->object));
  std::vector<Ref<Sprite>> sprites;
  for (auto& picture : pictures) sprites.insert(sprites.end(), picture.count, Assets::Find<Sprite>(picture.sprite));
  // Guests shrink when the row gets crowded: three have a step of 17 / 4 = 4.25 and keep size 2.8,
  // seven have a step of 17 / 8 = 2.125 and take that as their size.
  const float step = kRow / static_cast<float>(sprites.size() + 1), size = std::min(kSize, step);
  for (size_t i = 0; i < sprites.size(); ++i) {
    const Ref<Transform> guest = _guests.emplace_back(NewGuest(sprites[i], size));
    const float inRow = step * static_cast<float>(i + 1) - kRow / 2;
    guest->SetPosition(Vec2{sprites.size() > 2 ? inRow : i == 0 ? kBesideTheFox : -kBesideTheFox, kFloor});
    // Odd guests start one beat later, and a beat is also the length of a rise, so neighbours move
    // in opposite directions.
    Tween::MoveY(guest, 0.7f, kBeat)
        .SetRelative()
        .SetEase(Ease::OutQuad)
        .SetLoops(-1, LoopType::Yoyo)
        .SetDelay(i % 2 * kBeat);
  }
}

Ref<Transform> SceneFinish::NewGuest(const Ref<Sprite>& sprite, float size) {
  constexpr float kAnimalsHeight = 5;  // of most
  if (std::ranges::count(_animal->design->skins, sprite->name)) {
    const Ref<Puppet> animal = Copy(_animal, transform);
    animal->SetSkin(sprite->name);
    animal->SetActive(true);
    animal->transform->SetLocalScale(1.2f * size / kAnimalsHeight);
    return animal->transform;
  }
  // The parent is copied along with the picture, so the dance can move the place while the picture
  // keeps its own offset and scale inside it.
  const Ref<Transform> place = Copy(_guest->transform->Parent(), transform);
  const Ref<SpriteRenderer> picture = place->GetInChildren<SpriteRenderer>(true);
  picture->sprite = sprite;
  picture->transform->SetLocalScale(size / std::max(sprite->Size().x, sprite->Size().y));
  picture->transform->SetLocalPosition(Vec3{0, size / 2});
  place->SetActive(true);
  return place;
}

// It flies out of everybody's face and dances on the wall.
void SceneFinish::HangUp(Vec2 from, std::string letter) {
  constexpr float kFlight = 0.6f, kHop = 0.5f;
  auto free = std::ranges::find_if(_wall, [](auto& place) { return !place->object->IsActive(); });
  // With the wall full the letter isn't hung up, but its point still counts, since PopAt reports
  // that separately.
  if (free == _wall.end()) return;
  (*free)->SetActive(true);
  const Ref<Label> label = (*free)->GetInChildren<Label>();
  label->text = std::move(letter);
  const Ref<Transform> picture = label->transform;
  Tween::KillTarget(picture);  // it still hops for the last card
  // The flight is local to the place on the wall: it starts at the balloon's position converted to
  // that space and ends at zero, the place itself.
  Tween::MoveLocal(picture, Vec3(), kFlight)
      .SetFrom((*free)->ToLocal(Vec3(from)))
      .SetEase(Ease::OutQuad)
      .OnComplete(&*label, [picture] { KeepHopping(picture, kHop); });
}

void SceneFinish::Hide() {
  StopRoutines();  // it may be closing by itself
  FadeOut(this);
}

void SceneFinish::OnBalloon(bool finish) {
  const size_t points = SC_FinishPoints->points;
  // Balloons can still be popped in the moment before Close bursts them. Once the count is full
  // such calls are ignored, so Close is started once per game.
  if (_balloonCount == points) return;
  _balloonCount = finish ? points : _balloonCount + 1;
  SC_FinishPoints->SetPoints(_balloonCount);
  if (_balloonCount == points) StartRoutine(Close());
}

Routine SceneFinish::Close() {
  co_await Seconds(0.1f);
  SC_BallonsController->BlowAll();
  co_await Seconds(0.9f);
  ManagerSounds::PlayEffect("fx_tx_bye_bye");
  ManagerSounds::PlayBackground("background_menu", 0.2f);
  CallBack_Done(false);
}

void SceneFinish::Trigger_ButtonClick_Home() {
  if (object->IsActive()) CallBack_Done(true);
}

void FinishPoints::SetTotalPoints(size_t count) {
  points = count;
  for (size_t i = 0; i < Sprites.size(); ++i) Sprites[i]->SetActive(i < points);
}

void FinishPoints::SetPoints(size_t filled) {
  for (size_t i = 0; i < Sprites.size(); ++i) Sprites[i]->color = i < filled ? enabledColor : disabledColor;
}

void BallonsController::Activate(const std::vector<std::string>& letters) {
  _arrayLetters = letters;
  // The added entries are empty strings, so two letters become six entries, four of them blank.
  // Send draws from this list, and a blank balloon brings no point.
  _arrayLetters.resize(3 * letters.size());
  _timeToClose = kFirstPatience;
  _timeMax = Random::Range(0.7f, 1.1f);
  _timeCount = _timeMax + 0.3f;
  _borderV = Camera::Main()->View().Max();
  for (auto& balloon : arrayBallons) balloon->Hide();
  // Gives the child something to pop before the first wave. With a half width of 13 the limit is
  // 26 / 8, cut to 3, so two balloons start at x = -5 and 3.
  for (int i = 1; i < static_cast<int>(2 * _borderV.x / kFirstWaveGap); ++i)
    Send(kFirstWaveGap * i - _borderV.x, Random::Range(0.1f, 0.6f));
}

void BallonsController::OnUpdate() {
  // Zero or less means the game is off: no touches, no waves. It also keeps the finish below from
  // being reported again on the next frame.
  if (_timeToClose <= 0) return;
  if ((_timeToClose -= Time::Delta()) <= 0) return CallBackFinish(true);
  for (const Touch& touch : Input::Touches())
    if (touch.phase == TouchPhase::Began) PopAt(Camera::Main()->ScreenToWorld(touch.position));
  if ((_timeCount -= Time::Delta()) <= 0) SendWave();
}

void BallonsController::PopAt(Vec2 point) {
  Ref<Collider> hit = Query::At(point);
  Ref<ItemBallon_Finish> balloon = hit ? hit->GetInParents<ItemBallon_Finish>() : nullptr;
  if (!balloon || balloon->state != State::Rising) return;
  if (const std::string& letter = balloon->Text->text; !letter.empty()) {
    CallBack_Letter(balloon->Position(), letter);
    CallBackFinish(false);
  }
  // A blank balloon renews the patience too, since popping it shows that the child is still
  // playing.
  _timeToClose = kPatienceAfterPop;
  balloon->Blow(false);
}

void BallonsController::SendWave() {
  _timeCount = _timeMax;
  int count = MaxAvailableBallons();
  if (count > 1) count = Random::Range(2, std::min(count, 5));
  // The balloons are spread evenly and then shifted by up to half a gap. With a half width of 10
  // and four balloons the gap is 20 / 5 = 4, so they start around -6, -2, 2 and 6, each up to 2 to
  // the side.
  const float width = std::trunc(2 * _borderV.x / (count + 1));
  for (int i = 1; i <= count; ++i) Send(i * width - _borderV.x + Random::Range(-width, width) / 2, 0);
}

static bool IsFree(const Ref<ItemBallon_Finish>& balloon) { return balloon->state == State::Free; }

int BallonsController::MaxAvailableBallons() const { return std::ranges::count_if(arrayBallons, IsFree); }

Ref<ItemBallon_Finish> BallonsController::GetFreeBalloon() const {
  auto free = std::ranges::find_if(arrayBallons, IsFree);
  return free == arrayBallons.end() ? nullptr : *free;
}

void BallonsController::Send(float x, float delay) {
  Ref<ItemBallon_Finish> balloon = GetFreeBalloon();
  // With every balloon in use, this one is simply left out.
  if (!balloon) return;
  const Vec2 start{x, -Random::Range(1.4f, 1.7f) * _borderV.y};
  balloon->SetData(Random::Element(arrayColors), start, delay, Random::Element(_arrayLetters));
}

void BallonsController::BlowAll() {
  _timeToClose = 0;
  for (auto& balloon : arrayBallons)
    if (balloon->state == State::Rising) balloon->Blow(true);
}

void ItemBallon_Finish::SetData(const DataColorBalloon& look, Vec2 position, float delay, const std::string& letter) {
  constexpr int kLastOrder = 80;
  Get<SortingGroup>()->order = _ballonIndexes;
  // The counter is shared by the balloons and steps through the even orders: 2, 4 and so on to 80,
  // where 80 % 80 + 2 brings it back to 2.
  _ballonIndexes = _ballonIndexes % kLastOrder + 2;
  Text->text = StringUtils::InUpperCase(letter);
  speedY = Random::Range(5.2f, 6.0f);
  _defaultX = position.x;
  SR_Main->sprite = look.Sp;
  PS_Blow->colors = {look.color};
  SetPosition(position);
  SetActive(true);
  SR_Main->SetActive(true);
  state = delay > 0 ? State::Waiting : State::Rising;
  // A balloon that starts at once gets a random phase, so those sent together don't swing in step;
  // one that waits begins its swing at zero.
  _t = delay > 0 ? delay : Random::Range(2.0f, 5.0f);
}

void ItemBallon_Finish::OnUpdate() {
  // Here _t counts down. A popped balloon is freed when it runs out, a waiting one begins to rise
  // in the same frame.
  if (state != State::Rising) {
    if ((_t -= Time::Delta()) > 0) return;
    _t = 0;
    if (state == State::Popped) return Hide();
    state = State::Rising;
  }
  // The sideways place is worked out anew from _defaultX, so the swing can't drift, whereas the
  // height adds up from frame to frame.
  SetPosition(Vec2{_defaultX + swingPower * std::sin(swingSpeed * _t), Position().y + speedY * Time::Delta()});
  transform->SetAngle(std::sin(1.3f * _t) * 10);
  // swingSpeed counts twice, here and inside the sine: at 1.3 the sway advances by 1.3 * 1.3 =
  // 1.69 radians a second.
  _t += Time::Delta() * swingSpeed;
  if (Position().y > kSkyTop) Hide();
}

void ItemBallon_Finish::Blow(bool noSound) {
  state = State::Popped;
  // The object stays active for two more seconds, with just its picture hidden, so the burst can
  // play out before Hide returns it to the pool.
  _t = 2;
  SR_Main->SetActive(false);
  PS_Blow->Play();
  ManagerSounds::PlayEffect("fx_balloons" + std::to_string(Random::Range(1, 4)));
  // noSound spares the sparks and the spoken letter; the pop above is heard either way.
  if (noSound || Text->text.empty()) return;
  ParticlesController::ShowSymbol(Position(), "");  // only its sparks
  ManagerSounds::PlayEffect(SymbolLine(Text->text), 0, 0.1f);
}

void ItemBallon_Finish::Hide() {
  state = State::Free;
  SetActive(false);
}

}  // namespace lumo::Educational::Letters
