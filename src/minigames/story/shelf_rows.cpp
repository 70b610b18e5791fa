#include "minigames/story/shelf_rows.h"

#include "toolkit/effects/any_of.h"
#include "toolkit/effects/refuse.h"

namespace lumo::Story {

REGISTER_TYPE(ShelfProduct)
REGISTER_TYPE(ItemChar_Fridge2)
REGISTER_TYPE(MiniGame_Fridge2)
REGISTER_TYPE(ItemChar_Travel)
REGISTER_TYPE(MiniGame_Travel)

static constexpr float kRowEnd = 8;  // to each side; the cupboard hides the ends
static constexpr int kFridgeOrders = 6, kTravelOrders = 8;
static constexpr const char* kInstruction = "fx_tx_shelf_tap_the_bears_wish";

// ---- the rules of both games

void ShelfRowsGame::Begin(const Ref<ShelfCustomer>& customer) {
  _customer = customer;
  StartUp(arrayItemProducts, std::array{customer});
}

void ShelfRowsGame::CreateLevel() {
  Shuffle(arrayItemProducts);
  for (auto& product : arrayItemProducts) {
    _orders.push_back(product->SR_Body->sprite);
    float y = product->transform->LocalPosition().y;
    _rows[y > 1 ? 0 : y > -1 ? 1 : 2].products.push_back(product);
  }
  Shuffle(_orders);
  _customer->SetData(_orders[0]);
  _rows[0].space = productSpace1;
  _rows[1].space = productSpace2;
  _rows[2].space = productSpace3;
  _rows[1].direction = -1;
  for (size_t i = 0; i < _rows.size(); ++i) StartRoutine(DelayGrow(_rows[i], 0.3f * static_cast<float>(i)));
  After(1.7f, [this] {
    for (auto& row : _rows) row.moves = true;
  });
}

Routine ShelfRowsGame::DelayGrow(ShelfRow& row, float delay) {
  co_await Seconds(delay);
  for (size_t i = 0; i < row.products.size(); ++i) {
    row.products[i]->SetActive(true);
    float place = kRowEnd / 2 - row.Spacing() * static_cast<float>(i);
    Tween::MoveLocalX(row.products[i], place * row.direction, 0.6f).SetFrom(-10 * row.direction).SetEase(Ease::OutSine);
    if (i > 0) ManagerSounds::PlayEffect("fx_pop1");
    co_await Pause(0.13f);
  }
}

bool ShelfRowsGame::NextOrder(size_t total) {
  if (++_itemCount >= total) return false;
  After(0.15f, [this] {  // the last wish fades first
    _customer->SetData(_orders.at(_itemCount));
    _customer->MoveIn(0.85f);
  });
  return true;
}

Ref<ShelfProduct> ShelfRowsGame::Wanted() const {
  for (auto& product : arrayItemProducts)
    if (_customer->canTake && product->objectID == _customer->placeID) return product;
  return nullptr;
}

void ShelfRowsGame::OnUpdate() {
  if (!_customer) return;
  for (Vec2 point : NewTaps())
    if (SR_Cupboard->WorldBounds().Contains(point)) ClickIt(point);
  if (ShowDueHint() && _rowsWaitForHint) return;
  for (auto& row : _rows)
    if (row.moves) row.Advance(productSpeed * Time::Delta());
}

// In the middle; or, where the shelves go on, at the side from which it stays in sight until the hint is over.
bool ShelfRowsGame::CanHintAtWanted() const {
  Ref<ShelfProduct> wanted = Wanted();
  if (!wanted) return false;
  auto row = std::ranges::find_if(_rows, [&](auto& one) { return Utils::Contains(one.products, wanted); });
  float ahead = wanted->transform->LocalPosition().x * row->direction;
  return _rowsWaitForHint ? std::abs(ahead) < 3 : ahead > -4 && ahead < -2.4f;
}

// A hint that is due waits for its thing. True while it shows.
bool ShelfRowsGame::ShowDueHint() {
  if (childHelper->timeWaitValue > 0 || !CanHintAtWanted()) return false;
  if (!childHelper->ShownHint()) childHelper->Trigger_Help();
  return true;
}

void ShelfRowsGame::ClickIt(Vec2 world) {
  Ref<Collider> hit = _customer->canTake ? Query::At(world) : nullptr;
  Ref<ShelfProduct> product = hit ? hit->Get<ShelfProduct>() : nullptr;
  if (!product || product->state != ShelfProduct::kRiding) return;
  childHelper->Upgrade();
  childHelper->Playing();
  if (product->objectID != _customer->placeID) return product->ShakeAndBack();
  PlayRightTap();
  SayWhatIsRight(product->objectID);
  SC_KanfetiLittle->SetPosition(product->Position());
  SC_KanfetiLittle->Play();
  SC_ProgressIndicator->AddPoint();
  TakeFromRow(product);
}

void ShelfRowsGame::TakeFromRow(const Ref<ShelfProduct>& product) {
  ShelfRow* row = &*std::ranges::find_if(_rows, [&](auto& one) { return Utils::Contains(one.products, product); });
  row->moves = false;
  float gap = product->transform->LocalPosition().x;
  auto closeUp = [this, row, product, gap] {
    row->Remove(product, gap);
    After(0.21f, [this, row] {
      Caught(_count++);
      row->moves = true;
    });
  };
  _customer->Catch(product, {this, closeUp});
}

// ---- a row, and what rides on it

static void PutAt(const Ref<ShelfProduct>& product, float x) {
  product->transform->SetLocalPosition(Vec3{x, product->transform->LocalPosition().y});
}

float ShelfRow::Spacing() const {
  return space > 0 ? space : 2 * kRowEnd / static_cast<float>(std::max<size_t>(products.size(), 1));
}

void ShelfRow::Advance(float distance) {
  if (products.empty()) return;
  float ahead = products[0]->transform->LocalPosition().x * direction + distance;
  if (ahead > kRowEnd) {
    std::ranges::rotate(products, products.begin() + 1);
    ahead -= Spacing();
  }
  for (auto& product : products) {
    PutAt(product, ahead * direction);
    ahead -= Spacing();
  }
}

void ShelfRow::Remove(const Ref<ShelfProduct>& product, float gap) {
  auto place = static_cast<float>(std::ranges::find(products, product) - products.begin());
  std::erase(products, product);
  space = 0;
  if (products.size() < 2) return;
  float ahead = gap * direction + (place - 0.5f) * Spacing();
  ahead = std::min(ahead, kRowEnd);  // from beyond it the first would come back in sight
  for (auto& other : products) {
    Tween::MoveLocalX(other, ahead * direction, 0.2f);
    ahead -= Spacing();
  }
}

void ShelfProduct::ShakeAndBack() {
  SetState(kShaking);
  ManagerSounds::PlayEffect("fx_wrong7");
  Refuse(this, {SR_Body}).OnComplete(this, [this] { SetState(kRiding); });
}

// It never leaves its row.
void ShelfProduct::ToBack(bool anim) {
  constexpr int onTheShelf = 24;
  if (anim) return ShakeAndBack();
  SetState(kRiding);
  SR_Body->order = onTheShelf;
  Hide(false);
}

// ---- who wishes

void ShelfCustomer::SetData(const Ref<Sprite>& sprite) {
  placeID = sprite->name;
  SR_IconProduct->sprite = sprite;
  SR_MessageBox->SetActive(false);
}

void ShelfCustomer::MoveIn(float timeDelay) {
  CallBack.Raise(Told::kIn, this);
  ManagerTime::Delay(timeDelay, {this, [this] { ShowWish(); }});
}

void ShelfCustomer::ShowWish() {
  SR_MessageBox->SetActive(true);
  SR_MessageBox->color = SR_IconProduct->color = Color::White;
  SR_MessageBox->transform->SetLocalScale(0);
  MiniGameBase::childHelper->Playing();
}

void ShelfCustomer::FadeWish() {
  Tween::Fade(SR_IconProduct, 0, 0.1f);
  Tween::Fade(SR_MessageBox, 0, 0.1f);
}

void ShelfCustomer::Catch(const Ref<ItemDrag>& product, Callback<> onLeavesRow) {
  canTake = false;
  product->SetState(ShelfProduct::kCaught);
  product->SR_Body->mask = MaskInteraction::None;
  product->SR_Body->order = _zIndexProducts++;
  Anim_Char->LookAt(product->transform);
  Tween::Scale(product, 1.3f, 0.15f);
  ManagerTime::Delay(0.35f, {this, [this, product, onLeavesRow] {
                               onLeavesRow();
                               ManagerTime::Delay(0.6f, {this, [this] { CallBack.Raise(Told::kOut, this); }});
                               Tween::Rotate(product, {0, 0, 360}, 0.3f, TurnMode::Add);
                               Fly(product);
                             }});
}

// ---- the bear at the fridge

Routine MiniGame_Fridge2::Intro() {
  Begin(SC_ItemChar);
  co_await Pause(0.8f);
  MixShelves();
  CreateLevel();
  ManagerSounds::PlayEffect("fx_tx_lets_start");
  SC_ProgressIndicator->SetTotalCount(kFridgeOrders, true);
  co_await SC_ItemChar->MoveInFirst(2);
  co_await Seconds(1);
  if (SC_ProgressIndicator->AddedCount() == 0) ManagerSounds::PlayEffect(kInstruction);
}

void MiniGame_Fridge2::MixShelves() {
  std::vector<Vec3> places;
  for (auto& product : arrayItemProducts) places.push_back(product->Position());
  for (auto& product : arrayItemProducts) product->SetPosition(Utils::GetRandomElementAndRemove(places));
}

void MiniGame_Fridge2::PlayRightTap() {
  ManagerSounds::PlayEffect("fx_correct9");
  Ref<Transform> next = arrayFriends.at(static_cast<size_t>(SC_ProgressIndicator->AddedCount()));
  next->GetInChildren<SpriteRenderer>(true)->sprite = whoLikes.at(SC_ItemChar->placeID);
}

void MiniGame_Fridge2::Caught(int before) {
  SC_fountian->Play();
  if (before % 2 == 0) SC_ItemChar->Anim_Char->Say(ManagerSounds::PlayEffect("fx_tx_bear_thankyou1"));
}

void MiniGame_Fridge2::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (NextOrder(kFridgeOrders)) return;
  StartRoutine(Feast());
  After(0.6f, [] { PlayGoodJob(); });
  Win();
}

Routine MiniGame_Fridge2::Feast() {
  constexpr int inFrontOfAll = 50;
  for (auto& bear : arrayFamily) {
    if (bear->object->IsActive()) continue;
    PopUp(bear, 0.3f);
    ManagerSounds::PlayEffect("fx_pop1");
    co_await Seconds(0.2f);
  }
  size_t turn = 0;
  for (auto& food : arrayItemProducts) {
    if (food->state != ShelfProduct::kCaught) continue;
    Ref<Puppet> bear = arrayFamily[turn++ % arrayFamily.size()];
    bear->Rest();  // or the food would fly to where its mouth is in a jump for joy
    co_await Seconds(0.15f);
    food->SR_Body->order = inFrontOfAll;
    Tween::Jump(food, bear->Bone("mouth")->Position(), {.power = 2, .duration = 0.45f}).OnComplete(this, [food, bear] {
      EatUp(food->transform);
      bear->PlayFor("eat", 1.2f);
      ManagerSounds::PlayEffect("fx_eat1");
    });
    co_await Seconds(0.45f);
  }
}

void MiniGame_Fridge2::ShowHint() {
  childHelper->question = kInstruction;  // a quick child hasn't heard it yet
  if (CanHintAtWanted()) childHelper->Activate(Wanted()->transform);
}

Routine ItemChar_Fridge2::MoveInFirst(float timeDelay) {
  co_await Seconds(timeDelay);
  ManagerSounds::PlayEffect("fx_smoke1");
  SC_Smoke->Play();
  PopUp(Anim_Char, 0.2f, Ease::OutBounce);
  co_await Seconds(0.2f);
  Anim_Char->Play("wave");
  Anim_Char->Say(ManagerSounds::PlayEffect("fx_tx_bear_hello1"));
  co_await Seconds(0.7f);
  ShowWish();
}

void ItemChar_Fridge2::ShowWish() {
  ShelfCustomer::ShowWish();
  ManagerSounds::PlayEffect("fx_correctnew2");
  Tween::Scale(SR_MessageBox, 1.0f, 0.1f);
  canTake = true;
}

void ItemChar_Fridge2::Fly(const Ref<ItemDrag>& product) {
  Tween::Scale(product, 0.8f, 0.1f);
  Vec3 basket = TR_Point->Position() + Vec3{Random::Range(-0.8f, 0.8f), 0};
  Tween::Jump(product, basket, {.power = 4, .duration = 0.6f}).OnComplete(this, [this] {
    FadeWish();
    ManagerSounds::PlayEffect("fx_show5");
    Anim_Char->SetTrigger(AnyOf("Anim", 3));
    CallBack.Raise(Told::kFinished, this);
  });
}

// ---- the girl who packs

Routine MiniGame_Travel::Intro() {
  Begin(SC_ItemChar);
  co_await ShowTitle();
  co_await Pause(0.8f);
  ManagerSounds::PlayEffect("fx_cartoonslip");
  Tween::MoveX(TR_Shelfs, 4.2f, 0.6f);
  co_await Pause(1);
  ManagerSounds::PlayEffect("fx_cartoonblinkone");
  Tween::MoveX(SC_ItemChar, -8.62f, 0.6f);
  co_await Pause(0.9f);
  SC_ItemChar->SayHello();
  co_await Pause(1.3f);
  CreateLevel();
  co_await Pause(1.5f);
  ManagerSounds::PlayEffect("fx_tx_lets_help_pemma_with_packing");
  SC_ProgressIndicator->SetTotalCount(kTravelOrders, true);
  co_await Pause(1.8f);
  SC_ItemChar->ShowWish();
}

void MiniGame_Travel::PlayRightTap() {
  ManagerSounds::PlayEffect("fx_cartoonsuccess1");
  ManagerSounds::PlayEffect("fx_cartoonjump1");
}

void MiniGame_Travel::Caught(int before) {
  if (before % 2 == 0 && before != 4) PlayGoodJob();
}

void MiniGame_Travel::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (!NextOrder(kTravelOrders)) StartRoutine(Close());
}

Routine MiniGame_Travel::Close() {
  childHelper->Kill();
  co_await Seconds(0.6f);
  PopAway(SC_ProgressIndicator);
  ManagerSounds::PlayEffect("fx_correct1");
  SC_ParticleDone->Play();
  co_await Seconds(0.6f);
  Tween::MoveX(TR_Shelfs, 24, 0.5f);
  co_await Seconds(0.6f);
  SC_ItemChar->Finish();
  End();
}

void MiniGame_Travel::ShowHint() {
  if (CanHintAtWanted()) childHelper->Activate(Wanted()->Position());
}

void ItemChar_Travel::SayHello() {
  Anim_Char->Play("wave");
  Anim_Char->Say(ManagerSounds::PlayEffect("fx_txnew_hello1_girl"));
  PopUp(TR_Message, 0.2f);
  ManagerTime::Delay(0.8f, {this, [this] { PopAway(TR_Message); }});
}

void ItemChar_Travel::ShowWish() {
  ShelfCustomer::ShowWish();
  ManagerSounds::PlayEffect("fx_page16");
  Anim_Char->SetTrigger("think");
  Sequence pop;
  pop.Append(Tween::Scale(SR_MessageBox, 1.3f, 0.1f))
      .AppendInterval(0.2f)
      .Append(Tween::Scale(SR_MessageBox, 1.0f, 0.1f));
  pop.OnComplete(this, [this] { canTake = true; });
}

void ItemChar_Travel::Fly(const Ref<ItemDrag>& product) {
  Tween::Scale(product, 0.86f, 0.1f);
  Tween::Jump(product, TR_Point->Position(), {.power = 4, .duration = 0.75f})
      .SetEase(Ease::OutSine)
      .OnComplete(this, [this, product] {
        SC_Smoke->Play();
        ManagerSounds::PlayEffect("fx_smoke1");
        Anim_Char->SetTrigger("happy");
        product->SetActive(false);
        arrayPacked.at(_packed++)->sprite = product->SR_Body->sprite;
        FadeWish();
        CallBack.Raise(Told::kFinished, this);
      });
}

void ItemChar_Travel::Finish() {
  SR_Beach->SetActive(true);
  Tween::Fade(SR_Beach, 1, 0.8f).SetFrom(0.0f);
  PopUp(SR_Beach->GetInChildren<Puppet>());  // who waits there
  Anim_Char->SetAttachment("glasses", "sunglasses");
  Anim_Char->SetAttachment("hat", "pets_hat_straw");
  SC_Smoke->Play();
  ManagerSounds::PlayEffect("fx_smoke1");
  Anim_Char->PlayFor("happy", 4);
  Tween::MoveLocalX(Anim_Char, 2, 0.4f);  // her arms need room on a narrow screen
  GO_BoxOppened->SetActive(false);
  GO_BoxClosed->SetActive(true);
  for (auto& balloon : GO_BoxClosed->transform->Children()) PopUp(balloon);
  Tween::Move(GO_BoxClosed, {}, 0.4f);
  Tween::Rotate(GO_BoxClosed, {0, 0, 15}, 0.4f).SetDelay(0.4f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

}  // namespace lumo::Story
