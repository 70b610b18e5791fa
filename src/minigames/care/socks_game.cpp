#include "minigames/care/socks_game.h"

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/floating_item.h"
#include "toolkit/effects/refuse.h"
#include "toolkit/minigame/taps.h"

namespace lumo::Care {

REGISTER_TYPE(ItemProduct_Sock)
REGISTER_TYPE(ItemBasket_Socks)
REGISTER_TYPE(ItemChar_Socks)
REGISTER_TYPE(ItemMessageBox_Socks)
REGISTER_TYPE(MiniGame_Socks)

static constexpr int kLevels = 4;
static constexpr float kGreeted = 3;  // seconds
static constexpr size_t kSocksOnLines = 10, kSocksOnALine = 5;

// ---- the game

void MiniGame_Socks::OnFirstFrame() {
  SC_ProgressIndicator->SetActive(false);
  TR_WinGlow->SetActive(false);
  for (auto& rope : {TR_Rope1, TR_Rope2}) rope->SetLocalScale(Vec3{0, 1, 1});
  CreateLevel(true);
  ManagerSounds::PlayBackground("music_christmas6");
  ManagerTime::Delay(0.2f, {this, [this] {
                              if (!_isFirstClicked) SC_ChildHelper->Activate(Vec3{0, -2});
                            }});
  SC_Char->Activate();
  ManagerTime::Delay(kGreeted, {this, [this] {
                                  if (!_isFirstClicked) ManagerSounds::PlayEffect("fx_tx_tap_to_start");
                                }});
}

void MiniGame_Socks::CreateLevel(bool isFirst) {
  if (_levelIndex == kLevels - 1) {
    PlayGoodJob();
    return End(SC_ProgressIndicator);
  }
  _animOn = true;
  ++_levelIndex;
  auto first = arrayItemProducts.begin() + _levelIndex * static_cast<int>(kSocksOnLines);
  _arrayLiveProducts.assign(first, first + static_cast<int>(kSocksOnLines));
  for (auto& sock : _arrayLiveProducts) {
    sock->Init();
    if (isFirst) arrayPoints.push_back(sock->Position());
  }
  Shuffle(_arrayLiveProducts);
  if (isFirst) return;
  HangSocks();
  StartRoutine(DelayGlow(0.65f));
}

void MiniGame_Socks::HangSocks() {
  for (size_t i = 0; i < _arrayLiveProducts.size(); ++i) _arrayLiveProducts[i]->SetData(arrayPoints[i]);
}

void MiniGame_Socks::Trigger_ButtonClick_StartGame() {
  if (std::exchange(_isFirstClicked, true)) return;
  SC_Char->Jump();
  SC_ChildHelper->Kill();
  HangSocks();
  ManagerTime::Delay(1, {this, [this] { SC_Basket->Anim(ItemBasket_Socks::kComeUp); }});
  ManagerTime::Delay(2, {this, &MiniGame_Socks::BeginGame});
}

void MiniGame_Socks::BeginGame() {
  ManagerSounds::PlayEffect("fx_tx_lets_start");
  Tween::ScaleX(TR_Rope1, -0.999375f, 0.2f);
  Tween::ScaleX(TR_Rope2, 1.012187f, 0.2f);
  ManagerSounds::PlayEffect("fx_drag2");
  SC_Char->PlayJump({-4.93f, -7.23f, 0});
  StartRoutine(DelayGlow(1.3f));
}

Routine MiniGame_Socks::DelayGlow(float delay) {
  co_await Seconds(delay);
  if (std::exchange(_isFirst, false)) SC_ProgressIndicator->SetTotalCount(kLevels, true);
  for (size_t line = 0; line < kSocksOnLines; line += kSocksOnALine) {
    if (line > 0) co_await Seconds(0.7f);
    ManagerSounds::PlayEffect("fx_pop1");
    for (size_t i = line; i < line + kSocksOnALine; ++i) _arrayLiveProducts[i]->ShowHanger();
    co_await Seconds(0.2f);
    ManagerSounds::PlayEffect("fx_page11");
    for (size_t i = line; i < line + kSocksOnALine; ++i) _arrayLiveProducts[i]->ShowBody();
  }
  for (auto& sock : _arrayLiveProducts) sock->SwingBody();
  co_await Seconds(0.9f);
  ManagerSounds::PlayEffect("fx_show1");
  if (_levelIndex == 0) ManagerSounds::PlayEffect("fx_tx_socks_find_a_pair");
  _animOn = false;
  StartTutorial();
}

Routine MiniGame_Socks::DelayTutorial() {
  co_await Seconds(4);
  SC_Message->SetDataAndShow(_arrayLiveProducts.at(0)->SR_Body->sprite);
}

void MiniGame_Socks::StopTutorial() {
  SC_Message->Hide();
  _tutorialDelay.Stop();
}

void MiniGame_Socks::OnUpdate() {
  if (_locked || _animOn) return;
  for (Vec2 tap : NewTaps()) {
    Ref<Collider> hit = Query::At(tap);
    Ref<ItemProduct_Sock> sock = hit ? hit->Get<ItemProduct_Sock>() : nullptr;
    if (sock && sock->state == ItemProduct_Sock::kTappable && Tap(sock)) return;
  }
}

bool MiniGame_Socks::Tap(const Ref<ItemProduct_Sock>& sock) {
  constexpr double doubleTap = 0.7;  // seconds; else who taps everything twice never has a sock in the hand
  const bool isSecondTap = sock == _tapped && Time::Now() < _tapTime + doubleTap;
  // Who drums on a sock keeps it in the hand; after a wrong pair it gets there.
  if (!isSecondTap || sock == _selectedProduct) _tapped = sock, _tapTime = Time::Now();
  ManagerSounds::PlayEffect("fx_take1");
  if (isSecondTap) return false;
  if (!_selectedProduct) {
    _selectedProduct = sock;
    // The bubble shows the first; so whoever follows it finds the pair of the sock in hand.
    std::swap(_arrayLiveProducts.front(), *std::ranges::find(_arrayLiveProducts, sock));
    SC_Message->SetData(sock->SR_Body->sprite);
    sock->Select(arrayGlows[0]);
    const std::string& look = sock->SR_Body->sprite->name;  // "one_sock_dots_red"
    SayNameOf("color" + look.substr(look.rfind('_')));
    return false;
  }
  if (sock == _selectedProduct || sock->SR_Body->sprite != _selectedProduct->SR_Body->sprite) {
    ManagerSounds::PlayEffect("fx_wrong7");
    _selectedProduct->Deselect();
    _selectedProduct->Shake();
    sock->Shake();
    _selectedProduct = nullptr;
    return false;
  }
  _locked = true;
  sock->Select(arrayGlows[1]);
  std::erase(_arrayLiveProducts, sock);
  std::erase(_arrayLiveProducts, _selectedProduct);
  StopTutorial();
  ManagerTime::Delay(0.2f, {this, [this, sock] { PairFound(sock); }});
  return true;
}

void MiniGame_Socks::PairFound(Ref<ItemProduct_Sock> tapped) {
  Ref<ItemProduct_Sock> picked = _selectedProduct;
  ManagerSounds::PlayEffect("fx_correct9");
  Vec3 center = Point_Center->Position();
  tapped->Correct(center + Vec3{1, 0}, {});
  picked->Correct(center - Vec3{1, 0}, {this, [this, tapped, picked] { PairMeets(tapped, picked); }});
  for (auto& sock : {tapped, picked}) Tween::Scale(sock->TR_Body, sock->DefaultScale() * 1.2f, 0.2f);
}

void MiniGame_Socks::PairMeets(Ref<ItemProduct_Sock> tapped, Ref<ItemProduct_Sock> picked) {
  if (Utils::IsEven(_countGoodJob++)) {
    PlayGoodJob();
  } else {
    const bool hasStripes = picked->SR_Body->sprite->name.find("stripes") != std::string::npos;
    ManagerSounds::PlayEffect(hasStripes ? "fx_tx_socks_stripes" : "fx_tx_socks_dots");
  }
  PS_ParticlesCorrect->Play();
  TR_WinGlow->SetActive(true);
  Tween::Fade(TR_WinGlow, 1, 0.2f);
  Tween::RotateLocal(TR_WinGlow, {0, 0, 359}, 8.3f, TurnMode::Add);
  _selectedProduct = nullptr;
  ManagerSounds::PlayEffect("fx_swoosh1");
  ManagerTime::Delay(0.8f, {this, [this, tapped, picked] {
                              tapped->GoToBasket(0, {}, {});
                              Tween::Fade(TR_WinGlow, 0, 0.2f);
                              picked->GoToBasket(1, TR_Basket->Position(),
                                                 {this, [this, picked] { InBasket(picked); }});
                            }});
}

void MiniGame_Socks::InBasket(Ref<ItemProduct_Sock> sock) {
  SC_Basket->AddItem(sock);
  _locked = false;
  if (!_arrayLiveProducts.empty()) return;
  SC_ProgressIndicator->AddPoint();
  _animOn = true;
  StartRoutine(DelayTryNext());
}

Routine MiniGame_Socks::DelayTryNext() {
  co_await Seconds(0.3f);
  SC_ParticleDone->Play();
  ManagerSounds::PlayEffect("fx_correct2");
  co_await Seconds(1.2f);
  CreateLevel(false);
}

// ---- a sock

void ItemProduct_Sock::Init() {
  _defaultScale = TR_Body->LocalScale();
  SetActive(false);
}

void ItemProduct_Sock::SetData(Vec3 point) {
  SetActive(true);
  TR_Hanger->SetActive(false);
  TR_Body->SetActive(false);
  TR_Body->SetAngle(Random::Range(-5.0f, 5.0f));
  TR_Hanger->SetAngle(Random::Range(-5.0f, 5.0f));
  state = kBusy;
  TR_Body->SetLocalScale(0);
  SetPosition(point);
}

void ItemProduct_Sock::ShowHanger() {
  TR_Hanger->SetActive(true);
  TR_Body->SetActive(false);
}

void ItemProduct_Sock::ShowBody() {
  TR_Body->SetActive(true);
  Tween::Scale(TR_Body, _defaultScale, 0.2f).SetEase(Ease::OutBounce).OnComplete(this, [this] { state = kTappable; });
}

void ItemProduct_Sock::SwingBody() {
  Tween::RotateLocal(TR_Body, {0, 0, -6}, 0.5f).OnComplete(this, [this] {
    Tween::RotateLocal(TR_Body, {0, 0, 6}, 0.5f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  });
}

void ItemProduct_Sock::Select(const Ref<SpriteRenderer>& glow) {
  SR_Glow = glow;
  glow->SetActive(true);
  Tween::KillTarget(glow);
  Tween::Scale(this, 1.2f, 0.1f);
  glow->transform->SetParent(transform);
  glow->transform->SetLocalScale(0.6095386f);
  glow->SetPosition(TR_PointCenter->Position());
  Tween::Fade(glow, 0.7f, 0.1f);
}

void ItemProduct_Sock::Deselect() {
  Ref<SpriteRenderer> glow = std::exchange(SR_Glow, nullptr);
  if (!glow) return;
  Tween::Scale(this, 1.0f, 0.1f);
  glow->transform->SetParent(transform->Parent());
  Tween::KillTarget(glow);
  Tween::Fade(glow, 0, 0.1f).OnComplete(&*glow, [glow] { glow->SetActive(false); });
}

void ItemProduct_Sock::Shake() {
  Refuse(TR_Body, {SR_Body}).SetTarget(this).OnComplete(this, [this] { state = kTappable; });
}

void ItemProduct_Sock::Correct(Vec3 goPoint, Callback<> callback) {
  state = kBusy;
  TR_Hanger->SetActive(false);
  SR_Body->order += 5;
  Tween::KillTarget(this);  // it may still shake after a wrong pair, and would be tappable at the end
  Tween::KillTarget(TR_Body);
  Tween::Move(this, goPoint - TR_PointCenter->LocalPosition(), 0.5f);
  Tween::RotateLocal(TR_Body, {}, 0.4f).OnComplete(std::move(callback));
}

void ItemProduct_Sock::GoToBasket(int type, Vec3 goPoint, Callback<> callback) {
  Deselect();  // the glows wait for the next pair
  Tween::KillTarget(TR_Body);
  TR_Body->SetAngle(0);
  if (type == 0) {
    PopAway(this, 0.1f);
    return;
  }
  Tween::Scale(this, 0.95f, 0.2f);
  Tween::RotateLocal(this, {0, 0, 80}, 0.2f);
  Vec3 landing = goPoint + Vec3{Random::Range(-1.5f, 0.1f), 0};
  Tween::Jump(this, landing, {.power = 2, .jumps = 1, .duration = 0.2f}).OnComplete(std::move(callback));
}

// ---- the basket

void ItemBasket_Socks::OnFirstFrame() { TR_Content->SetActive(false); }

void ItemBasket_Socks::AddItem(const Ref<ItemProduct_Sock>& sock) {
  SC_ParticleBasket->Play();
  ManagerSounds::PlayEffect("fx_impact2");
  sock->transform->SetParent(TR_Content);
  Anim(Random::Range(1, 4));
}

void ItemBasket_Socks::Anim(int kind) {
  Sequence steps;
  steps.SetTarget(this);
  if (kind == kHop) {
    steps.Append(Tween::MoveLocalY(TR_Content, 0.7f, 0.2f));
    steps.Append(Tween::MoveLocalY(TR_Content, 0, 0.2f));
    return;
  }
  if (kind != kComeUp) {
    steps.Append(Tween::RotateLocal(TR_Content, {0, 0, kind == kTiltLeft ? 8.0f : -8.0f}, 0.2f));
    steps.Append(Tween::RotateLocal(TR_Content, {}, 0.2f));
    return;
  }
  steps.AppendInterval(0.3f);
  steps.AppendCallback(this, [this] {
    ManagerSounds::PlayEffect("fx_swoosh3");
    TR_Content->SetActive(true);
    TR_Content->SetLocalPosition(Vec3{0, -4});
  });
  steps.Append(Tween::MoveLocalY(TR_Content, 3, 0.5f).SetEase(Ease::InSine));
  steps.AppendCallback(this, [this] {
    GO_Shadow->SetActive(true);
    ManagerSounds::PlayEffect("fx_drop1");
  });
  steps.Append(Tween::MoveLocalY(TR_Content, 0, 0.2f).SetEase(Ease::OutBounce));
}

// ---- who starts the game

void ItemChar_Socks::Activate() {
  SetActive(true);
  GO_Message->SetActive(false);
  StartRoutine(Greet());
}

Routine ItemChar_Socks::Greet() {
  co_await Seconds(0.3f);
  AN_Char->SetTrigger("Jump");
  boy->Play("happy");
  co_await Seconds(1.5f);
  SayHello();
}

void ItemChar_Socks::SayHello() {
  GlobalBehaviours::PopupTalkBox(GO_Message->transform, 0.3f);
  boy->Play("wave");
  boy->Say(ManagerSounds::PlayEffect("fx_txnew_hello4_boy"));
}

void ItemChar_Socks::Jump() {
  StopRoutines();  // no greeting once the game is on
  GO_Message->SetActive(false);
  Button_Play->SetActive(false);
  ManagerSounds::PlayEffect("fx_smoke1");
  AN_Char->SetTrigger("Go");
  boy->Play("jump");
  PS_ParticleJump->Play();
}

void ItemChar_Socks::PlayJump(Vec3 point) {
  SetPosition(point);
  PopUp(this, 0.25f);
  StartRoutine(BeIdle());
}

Routine ItemChar_Socks::BeIdle() {
  while (true) {
    AN_Char->SetTrigger("Simple");
    boy->Play("smile");
    co_await Seconds(Random::Range(2.0f, 3.0f));
  }
}

// ---- the bubble that shows which sock to look for

void ItemMessageBox_Socks::SetDataAndShow(const Ref<Sprite>& sprite) {
  SetActive(true);
  SetData(sprite);
  SC_Content->SetAlpha(0);
  SC_Content->FadeTo(1, 0.2f);
}

}  // namespace lumo::Care
