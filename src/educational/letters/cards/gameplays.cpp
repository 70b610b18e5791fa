#include "educational/letters/cards/gameplays.h"

#include "educational/letters/letter_rounds.h"
#include "framework/core/json_handler.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(Gameplay_Letters)
REGISTER_TYPE(Gameplay_Parts)
REGISTER_TYPE(GamePlay_Words)

constexpr Color kSilhouette{0.765f, 0.765f, 0.765f, 0};
// Of the pieces' outlines, so that the shape alone tells where a piece belongs.
constexpr std::array<Color, 3> kPieces{{{0.5f, 0.45f, 0.65f}, {0.95f, 0.95f, 1}, {0.72f, 0.66f, 0.85f}}};
constexpr int kLandingSounds = 3;
constexpr float kSizeOfTwoDigits = 7.2f;

static void SayWhenTapped(const Ref<ButtonPhysics>& button, const std::string& symbol, const std::string& line) {
  button->onClick.Set(&*button, [button, symbol, line] {
    ManagerSounds::PlayEffect(line);
    ParticlesController::ShowSymbol(button->Position(), symbol);
  });
  button->buttonEnabled = true;
}

void Gameplay_Base::Initialize(const DataCard& card, const Ref<HelpSystem>& help, float delayTime) {
  _card = card;
  _colors = _dataContent->DrawColorGroup();
  _help = help;
  _help->InitHelper();
  _help->CallBackHelpNeeded = {this, &Gameplay_Base::Demonstrate};
  TR_CompletedButton->onClick.Set(this, &Gameplay_Base::Trigger_ButtonClick_Complete);
  FitToScreen();
  SetUp();
  for (size_t i = 0; i < _arrayElements.size(); ++i) {
    ElementDrag& element = *_arrayElements[i];
    element.Home = element.Position();
    element.SetPosition(_arraySlots[i]->Position());
    element.fade->SetColor(i < _colors.size() ? _colors[i] : _dataContent->arrayColored.front());
    element.OnSelected = {_help, &HelpSystem::StopHelp};
    element.OnMissed = {this, [this] { _help->ResetHelpCount(); }};
    element.OnLanded = {this, &Gameplay_Base::OnLanded};
    element.transform->SetLocalScale(0);
    _arraySlots[i]->fade->FadeToNoAnim(0);
  }
  CallLater(delayTime, {this, [this] { StartRoutine(Intro()); }});
}

void Gameplay_Base::Destroy() {
  _help->StopHelp();
  SetActive(false);
  lumo::Destroy(Ref<SceneObject>(object));
}

void Gameplay_Base::HighlightSlot(const std::string& id) {
  auto waits = [&](auto& slot) { return !slot->IsCompleted && slot->ObjectID == id; };
  const auto slot = std::ranges::find_if(_arraySlots, waits);
  if (slot == _arraySlots.end()) return;
  Tween::KillTarget((*slot)->transform, true);  // it may shake already
  Tween::ShakeScale(*slot, {.duration = 0.4f, .strength = 0.25f, .randomness = 15, .fadeOut = false});
}

// Laid out for 4:3. The frame fills the safe area's width, and what is in it spreads by up to a third.
void Gameplay_Base::FitToScreen() {
  constexpr float kMargins = 1;
  const float screenWidth = 2 * Camera::Main()->View().Max().x;
  const Rect safe = Screen::SafeArea();
  const float inset = std::max(safe.Min().x, Screen::Size().x - safe.Max().x) / Screen::Size().x;
  const float width = screenWidth * (1 - 2 * inset) - kMargins;
  const float spread = std::min({Screen::Aspect() * 3 / 4, 1.33f, width / _frameSprite->size.x});
  _frameSprite->size.x = width;
  for (auto& child : transform->Children()) child->SetLocalPosition(child->LocalPosition() * Vec3{spread, 1, 1});
}

void Gameplay_Base::Spell(const std::string& text, float slotStep, float homeStep) {
  for (size_t i = text.size(); i < _arraySlots.size(); ++i) {
    _arraySlots[i]->SetActive(false);
    _arrayElements[i]->SetActive(false);
  }
  _arraySlots.resize(text.size());
  _arrayElements.resize(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    ElementSlot& slot = *_arraySlots[i];
    ElementDrag& element = *_arrayElements[i];
    slot.ObjectID = slot.text->text = element.ObjectID = element.text->text = text.substr(i, 1);
    element.Line = _card.IsNumber ? _card.Line : SymbolLine(element.ObjectID);
    const float place = i - (text.size() - 1) / 2.0f;
    slot.transform->SetLocalPosition(Vec2{place * slotStep, 0});
    element.transform->SetLocalPosition(Vec2{place * homeStep, 0});
  }
}

void Gameplay_Base::ShowPictures(size_t first) {
  for (auto& interactive : _interactives) {
    interactive->Show(_card.Pictures.at(first++));
    interactive->transform->SetLocalScale(0);
  }
  if (!_interactiveText) return;
  _interactiveText->Show(_card.Pictures.at(first - 1));
  _interactiveText->transform->SetLocalScale(0);
}

void Gameplay_Base::Grow(const Ref<Component>& thing) { Tween::Scale(thing, 1, 0.2f); }

void Gameplay_Base::NamePicture(size_t index) {
  Grow(_interactives[index]);
  _interactives[index]->SayName();
  if (_interactiveText) Grow(_interactiveText);
}

Routine Gameplay_Base::SayIsFor(float pause, float pauseAfter) {
  ManagerSounds::PlayEffect(_card.Line);
  co_await Seconds(pause);
  if (!_card.IsNumber) ManagerSounds::PlayEffect(_card.EndsItsWords ? "fx_tx_is_at_the_end_of" : "fx_tx_is_for");
  co_await Seconds(pauseAfter + (_card.EndsItsWords ? 0.4f : 0));
  NamePicture(0);
}

Routine Gameplay_Base::PlaceIn(Ref<ElementDrag> element, float delay, float fromY) {
  Tween::KillTarget(element->transform);
  element->transform->SetAngle(160);
  element->SetPosition(Vec2{0, fromY});
  co_await Seconds(delay);
  ManagerSounds::PlayEffect("fx_swoosh2");
  Tween::Move(element, element->Home, 0.8f).SetEase(Ease::OutExpo);
  Tween::Rotate(element, {}, 0.8f).SetEase(Ease::OutExpo);
  Unlock(element);
}

void Gameplay_Base::Unlock(const Ref<ElementDrag>& element) {
  element->IsCompleted = false;
  _help->ResetHelpCount();
  if (!std::exchange(_hasInstructed, true)) ManagerSounds::PlayEffect("fx_tx_cards_put_back");
}

void Gameplay_Base::Demonstrate() {
  if (std::ranges::any_of(_arrayElements, [](auto& element) { return element->IsHeld(); })) return;
  for (auto& slot : _arraySlots)
    for (auto& element : _arrayElements)
      if (!slot->IsCompleted && !element->IsCompleted && element->ObjectID == slot->ObjectID)
        return _help->StartHelp(element, slot->Position());
}

void Gameplay_Base::OnLanded() {
  ManagerSounds::PlayEffect("fx_text" + std::to_string(landedCount % kLandingSounds + 1));
  const bool wasLast = ++landedCount == _arraySlots.size();
  wasLast ? _help->StopHelp() : _help->ResetHelpCount();
  Landed(wasLast);
}

void Gameplay_Base::WakePictures() {
  const float share = static_cast<float>(landedCount) / static_cast<float>(_arraySlots.size());
  for (auto& interactive : _interactives) interactive->WakeUp(share);
}

void Gameplay_Base::SetPicturesDimmed(bool dimmed) {
  for (auto& interactive : _interactives) interactive->SetDimmed(dimmed);
  if (_interactiveText) _interactiveText->SetDimmed(dimmed);
}

void Gameplay_Base::Cheering() {
  static const std::vector<std::string> _arrayCeers = {
      "fx_tx_good_job", "fx_tx_great", "fx_tx_good_one", "fx_tx_nice", "fx_tx_smart", "fx_tx_well_done", "fx_tx_wow"};
  ManagerSounds::PlayEffect(Random::Element(_arrayCeers), 0, 0.1f);
}

void Gameplay_Base::OfferToGoOn() {
  for (auto& slot : _arraySlots) slot->fade->FadeToNoAnim(0);
  TR_CompletedButton->SetActive(true);
  Tween::Scale(TR_CompletedButton, 1, 0.2f).SetFrom(0.01f).SetEase(Ease::OutBounce);
  Tween::Scale(TR_CompletedButton, 1.15f, 0.5f).SetDelay(1).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
}

// What lies on the board makes room for the next.
void Gameplay_Base::Trigger_ButtonClick_Complete() {
  constexpr float kClearing = 0.15f;
  TR_CompletedButton->buttonEnabled = false;
  Tween::KillTarget(TR_CompletedButton);  // it would beckon on
  Tween::Scale(TR_CompletedButton, 0.0f, kClearing);
  for (auto& thing : GetAllInChildren<FadeEffect>()) Tween::Scale(thing, 0.0f, kClearing);
  CallLater(kClearing, std::exchange(onCompleted, nullptr));
}

void Gameplay_Letters::SetUp() {
  const bool isWide = _card.Text == "Ww" || _card.Text == "Mm";
  Spell(_card.Text, isWide ? 4.1f : _card.IsNumber ? 2.6f : 3.3f, -7);
  ShowPictures(0);
}

Routine Gameplay_Letters::Intro() {
  for (auto& element : _arrayElements) Grow(element);
  co_await SayIsFor(0.73f, 1.2f);
  if (_interactives.size() > 1) {
    co_await Seconds(0.65f);
    ManagerSounds::PlayEffect(_card.EndsItsWords ? "fx_tx_word_and" : "fx_tx_and_for");
    co_await Seconds(1);
    NamePicture(1);
  }
  co_await Seconds(1.1f);
  for (size_t i = 0; i < _arrayElements.size(); ++i) StartRoutine(Fall(i));
}

Routine Gameplay_Letters::IntroduceAgain() {
  ManagerSounds::PlayEffect(_arrayElements.front()->Line);
  co_await Seconds(1);
  _interactives.front()->Interact();
}

Routine Gameplay_Letters::Fall(int index) {
  Ref<ElementDrag> element = _arrayElements[index];
  _arraySlots[index]->fade->FadeToNoAnim(0.65f);
  co_await Seconds(index * 0.15f);
  Tween::RotateLocal(element, {0, 0, 5}, 0.1f);
  co_await Seconds(0.2f);
  co_await Tween::RotateLocal(element, {0, 0, -5}, 0.2f);
  co_await Seconds(index * 0.3f + 0.2f);
  ParticlesController::ShowSpriteParticle(element->Position(), 1.17f);
  co_await Seconds(0.15f);
  co_await Tween::MoveY(element, -14, 1).SetEase(Ease::OutBack);
  element->SetPosition(Vec2{element->Home.x, -16});
  element->transform->SetAngle(0);
  co_await Seconds(0.56f);
  ManagerSounds::PlayEffect("fx_swoosh2");
  co_await Tween::Move(element, element->Home, 0.5f).SetEase(Ease::OutSine);
  Unlock(element);
}

void Gameplay_Letters::Landed(bool wasLast) {
  if (!wasLast) return;
  Cheering();
  CallLater(0.9f, {this, &Gameplay_Letters::Solve});
}

void Gameplay_Letters::Solve() {
  ManagerSounds::PlayEffect("fx_correctnew8");
  ParticlesController::ShowParticle(_frameSprite->Position(), "ConfettiExp", 1.4f);
  for (auto& slot : _arraySlots)
    SayWhenTapped(slot->Get<ButtonPhysics>(), _card.IsNumber ? _card.Text : slot->ObjectID, _card.Line);
  if (_card.IsNumber) _interactives.front()->Count();
  OfferToGoOn();
}

// The whole symbol, without what is nearer to another piece than to this one.
static void ShowPiece(const Ref<Label>& symbol, const std::vector<Vec2>& pieces, size_t piece) {
  symbol->transform->SetLocalPosition(-pieces[piece]);
  size_t other = 0;
  for (auto& cut : symbol->transform->Parent()->GetAllInChildren<SpriteMask>()) {
    if (other == piece) ++other;
    const Vec2 way = pieces.at(other++) - pieces[piece];
    cut->transform->SetLocalPosition(way / 2);
    cut->transform->SetAngle(std::atan2(way.y, way.x) * kRadToDeg);
  }
}

void Gameplay_Parts::SetUp() {
  const std::string symbol = StringUtils::InUpperCase(_card.Symbols.front());
  SC_InteractableChar->GetInChildren<Label>()->text = symbol;
  const std::vector<Vec2>& pieces = _dataContent->PiecesOf(symbol);
  if (symbol.size() > 1) {
    SC_InteractableChar->GetInChildren<Label>()->fontSize = kSizeOfTwoDigits;
    for (size_t i = 0; i < _arraySlots.size(); ++i)
      _arraySlots[i]->text->fontSize = _arrayElements[i]->text->fontSize = kSizeOfTwoDigits;
  }
  _colorParts = Random::Element(_colors);
  SC_InteractableChar->SetColor(_colorParts);
  SC_InteractableChar->transform->SetLocalScale(0);
  for (size_t i = 0; i < _arraySlots.size(); ++i) {
    _arraySlots[i]->text->text = _arrayElements[i]->text->text = symbol;
    _arraySlots[i]->transform->SetLocalPosition(pieces.at(i));
    ShowPiece(_arraySlots[i]->text, pieces, i);
    ShowPiece(_arrayElements[i]->text, pieces, i);
    _arraySlots[i]->fade->SetColor(kPieces.at(i));
  }
  ShowPictures(_card.Pictures.size() - 1);
}

Routine Gameplay_Parts::Intro() {
  Grow(SC_InteractableChar);
  co_await SayIsFor(0.56f, 1.1f);
  co_await Seconds(1.5f);
  ManagerSounds::PlayEffect("fx_break2");
  SC_InteractableChar->FadeTo(0);
  for (auto& piece : _arrayElements) {
    piece->transform->SetLocalScale(1);
    piece->fade->FadeToNoAnim(0);
    piece->fade->FadeTo(1);
  }
  co_await Seconds(0.6f);
  Scatter();
  co_await Seconds(0.8f);
  SetPicturesDimmed(true);
  for (size_t i = 0; i < _arrayElements.size(); ++i) StartRoutine(PlaceIn(_arrayElements[i], i * 0.5f, -13));
}

void Gameplay_Parts::Scatter() {
  SC_InteractableChar->SetColor(kSilhouette);
  SC_InteractableChar->FadeTo(1);
  ParticlesController::ShowSpriteParticle(SC_InteractableChar->Position(), 1.6f);
  for (auto& slot : _arraySlots) slot->fade->FadeToNoAnim(0.5f);
  for (auto& piece : _arrayElements) {
    const Vec2 away = Vec2(piece->Position() - SC_InteractableChar->Position()).Normalized();
    Tween::Move(piece, away == Vec2{} ? Vec2{24, 0} : away * 18, 1).SetEase(Ease::OutBack);
  }
}

void Gameplay_Parts::Landed(bool wasLast) {
  WakePictures();
  Cheering();
  if (wasLast) CallLater(0.8f, {this, &Gameplay_Parts::Solve});
}

void Gameplay_Parts::Solve() {
  ManagerSounds::PlayEffect("fx_correctnew8");
  ParticlesController::ShowParticle(SC_InteractableChar->Position(), "ConfettiExp", 1.4f);
  Ref<ButtonPhysics> letter = SC_InteractableChar->Get<ButtonPhysics>();
  SayWhenTapped(letter, _arraySlots.front()->text->text, _card.Line);
  letter->OnClicked();
  SC_InteractableChar->SetColor(_colorParts);
  for (auto& piece : _arrayElements) piece->fade->FadeToNoAnim(0);
  SetPicturesDimmed(false);
  OfferToGoOn();
}

void GamePlay_Words::SetUp() {
  Spell(_inCapitals ? StringUtils::InUpperCase(_card.Text) : _card.Text, 3, 4.2f);
  std::vector<Vec3> homes;
  for (auto& letter : _arrayElements) homes.push_back(letter->Position());
  const std::vector<size_t> mixed = MixUp(_card.Text);
  for (size_t i = 0; i < homes.size(); ++i) _arrayElements[i]->SetPosition(homes[mixed[i]]);
  ShowPictures(0);
}

Routine GamePlay_Words::Intro() {
  NamePicture(0);
  co_await Seconds(1);
  for (auto& letter : _arrayElements) {
    Grow(letter);
    ManagerSounds::PlayEffect(SymbolLine(letter->ObjectID));
    co_await Seconds(0.8f);
  }
  if (_arrayElements.size() == 3) co_await Seconds(0.8f);
  SetPicturesDimmed(true);
  for (size_t i = 0; i < _arrayElements.size(); ++i) StartRoutine(DropObject(i));
  co_await Seconds(1.3f);
  for (size_t i = 0; i < _arrayElements.size(); ++i) StartRoutine(PlaceIn(_arrayElements[i], i * 0.5f, 15));
}

Routine GamePlay_Words::DropObject(int index) {
  co_await Seconds(index * 0.3f);
  ParticlesController::ShowSpriteParticle(_arrayElements[index]->Position(), 1.6f);
  _arraySlots[index]->fade->FadeToNoAnim(0.6f);
  Tween::MoveY(_arrayElements[index], -12, 1).SetRelative().SetEase(Ease::OutBack);
}

void GamePlay_Words::Landed(bool wasLast) {
  WakePictures();
  if (!wasLast) return;
  Cheering();
  CallLater(0.95f, {this, &GamePlay_Words::Solve});
}

void GamePlay_Words::Solve() {
  constexpr float kBetween = 0.15f;
  std::ranges::sort(_arrayElements, {}, [](auto& letter) { return letter->Position().x; });
  for (float delay = 0; auto& letter : _arrayElements)
    Tween::Jump(letter, letter->Position(), {.power = 1, .duration = 0.4f})
        .SetDelay(std::exchange(delay, delay + kBetween));
  _interactives.front()->Interact();
  SetPicturesDimmed(false);
  OfferToGoOn();
}

}  // namespace lumo::Educational::Letters
