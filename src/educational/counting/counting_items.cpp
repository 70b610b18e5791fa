/*
 * Animates the answers and the countable things, and keeps their state right when animations
 * overlap or are cut short. Answers pulse or rock while their plate flashes, and get their old
 * colour back afterwards. A countable reports a tap through its event, and the game replies with
 * SetNumber, which ends its counting until ResetCountable. Init records the resting position, so
 * it must run before anything moves.
 */
#include "educational/counting/counting_items.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(ItemCountingClickable)
REGISTER_TYPE(Item_Answer)
REGISTER_TYPE(ItemCountable)
REGISTER_TYPE(FloatingRope)

static Tween Tilt(const Mover& target, float degrees, float seconds = 0.1f) {
  return Tween::Rotate(target, {0, 0, degrees}, seconds);
}

void JumpInFromBelow(const Ref<Transform>& jumper, Vec3 home, float power, float time, Ease ease) {
  // Placed before it is activated, so it isn't seen at its old spot; it starts 5 below home.
  jumper->SetPosition(home - Vec3(0, 5));
  jumper->SetActive(true);
  Tween::Jump(jumper, home, {.power = power, .duration = time}).SetEase(ease);
}

Tween GrowIn(const Ref<Transform>& thing, float scale, float time, Ease ease) {
  // Zero size comes before activation, or the thing would show at full size for a moment. The
  // tween is returned so that callers can add what happens next.
  thing->SetLocalScale(0);
  thing->SetActive(true);
  return Tween::Scale(thing, scale, time).SetEase(ease);
}

void SingInTurn(const std::vector<Ref<Transform>>& row, const std::vector<bool>& isLow, float hop) {
  constexpr size_t kLow = 0, kHigh = 4;
  // `isLow` needs an entry for each member of the row, or at() throws. {true, false} sings note 0,
  // then note 4.
  HopInTurn({row.begin(), row.end()}, {.height = hop, .hop = kBeat, .beat = kBeat},
            [&](size_t i) { return Sounds::Note(isLow.at(i) ? kLow : kHigh); });
}

void ShrinkAway(const Ref<Transform>& thing, float scale, float time, Ease ease, Callback<> whenHidden) {
  Tween::Scale(thing, scale, time).SetEase(ease).OnComplete(&*thing, [thing, whenHidden] {
    // Hidden before the callback runs, so the callback may move it or show it again.
    thing->SetActive(false);
    whenHidden();
  });
}

// ---- answers

void ItemCountingClickable::DoScaleObject(float time, Ease easeIN, Ease easeOut, Callback<> scaleCompleteEvent) {
  // Without a content part of its own, the whole answer pulses. It takes `time` to grow and `time`
  // again to shrink, so 0.4 makes 0.8 in all.
  if (!_contentTr) _contentTr = transform;
  Tween::Scale(_contentTr, _defScale * 1.2f, time).SetEase(easeIN).OnComplete(this, [=, this] {
    Tween::Scale(_contentTr, _defScale, time).SetEase(easeOut).OnComplete(scaleCompleteEvent);
  });
}

void ItemCountingClickable::Hide(float time, float scale, Ease ease, Callback<> AfterHideAction) {
  ShrinkAway(transform, scale, time, ease, std::move(AfterHideAction));
}

void ItemCountingClickable::SetNumber(int number) {
  // The id is the number as text, the form in which _correctAnswer is looked up among the answers.
  SetID(std::to_string(number));
  if (_answerText) SetText(GetID());
}

void Item_Answer::SetSprite(const Ref<Sprite>& sprite) {
  if (_itemSpriteSizer) _itemSpriteSizer->SetSprite(sprite);
}

void Item_Answer::SetContentSize(float size) {
  if (_itemSpriteSizer) _itemSpriteSizer->transform->SetLocalScale(size);
}

void Item_Answer::SetColor(const std::string& colorHtml) {
  Color color;
  if (!Color::TryParse(colorHtml, color)) return;
  // With _useSprite the picture takes the colour, and its sizer must be set; otherwise the text
  // does, with a darker outline. A colour that can't be read changes nothing.
  if (_useSprite) return _itemSpriteSizer->SetColor(color);
  _answerText->color = color;
  _answerText->outlineColor = Darker(color, 0.2f);
}

void Item_Answer::Flash(Color color) {
  if (!_answerRenderer) return;
  // Saved only once: if a green flash starts during a red one, the saved colour is still that of
  // the plate, not red.
  if (!_plateColor) _plateColor = _answerRenderer->color;
  _answerRenderer->color = color;
}

void Item_Answer::EndFlash() {
  // Emptied as it is used, so a second end of the same flash does nothing.
  if (_plateColor) _answerRenderer->color = *std::exchange(_plateColor, std::nullopt);
}

void Item_Answer::CorrectAction() {
  Flash({0, 1, 0, 1});
  DoScaleObject(0.4f, Ease::InCirc, Ease::OutCirc, {this, &Item_Answer::EndFlash});
}

void Item_Answer::ShakeObject(Callback<> afterRotatingAction) {
  Flash({1, 0, 0, 1});
  // The plate gets its colour back even if the rocking is killed; afterRotatingAction waits for
  // its completion.
  Rock(transform, 10).OnComplete(std::move(afterRotatingAction)).OnEndedOrKilled(this, &Item_Answer::EndFlash);
}

// ---- what is counted

void ItemCountable::Init() {
  _defPosition = Position();
  if (_floatingItem) _floatingItem->Init();
}

void ItemCountable::EnableCollider(bool enabled) {
  // A call from outside overrules a running shake: if the round closes in the middle of it, the
  // flag is gone and `settle` leaves the collider off.
  _isPausedForShake = false;
  _collider2D->SetEnabled(enabled);
}

void ItemCountable::OnPointerClick(PointerEvent&) {
  if (!_registerClick) return;
  if (_shouldRotate) ShakeContent();
  // A countable that shows its number may still shake when tapped, but isn't counted again.
  if (!_isNumberShown) ItemCountableClickEvent(this);
}

void ItemCountable::ShakeContent() {
  EnableCollider(false);
  // Must follow EnableCollider, which clears the flag. The content tilts to -5, then 5, and taps
  // are taken again as it turns back to 0.
  _isPausedForShake = true;
  auto settle = [this] {
    Tilt(_contentTR, 0);
    if (_isPausedForShake) EnableCollider(true);
  };
  Tilt(_contentTR, -5).OnComplete(this, [this, settle] { Tilt(_contentTR, 5).OnComplete(this, settle); });
}

void ItemCountable::SetNumber(const std::string& number) {
  // The first number stays; later ones are ignored until ResetCountable.
  if (std::exchange(_isNumberShown, true)) return;
  _numberText->text = number;
  _numberTextGO->SetActive(true);
}

void ItemCountable::ResetCountable() {
  _isNumberShown = false;
  _numberTextGO->SetActive(false);
}

void ItemCountable::ScaleOverTime(float scaleVal, bool anim, float time, Ease ease, Callback<> AfterScaleEvent) {
  // Without `anim` the size is set at once and AfterScaleEvent isn't called.
  if (!anim) return transform->SetLocalScale(scaleVal);
  Tween::Scale(this, scaleVal, time).SetEase(ease).OnComplete(std::move(AfterScaleEvent));
}

void ItemCountable::GoToPosition(Vec3 pos, bool anim, float time, Ease ease, bool isGoingToDefaultPosition) {
  // For the way home `pos` is ignored, and the position recorded by Init is used.
  Vec3 target = isGoingToDefaultPosition ? _defPosition : pos;
  if (!anim) return SetPosition(target);
  Tween::Move(this, target, time).SetEase(ease);
}

void ItemCountable::RotateContent(float rotateMin, float rotateMax, float oneRotationTime) {
  constexpr const char* kSway = "rotatingContent";
  Tween::KillTarget(_contentTR);
  // The first turn leads from the present angle to rotateMin; only then does the endless swing
  // begin. With -5 and 5 it goes to -5, then to 5 and back, over and over.
  Tilt(_contentTR, rotateMin, oneRotationTime).SetId(kSway).OnComplete(this, [=, this] {
    Tilt(_contentTR, rotateMax, oneRotationTime).SetLoops(-1, LoopType::Yoyo).SetId(kSway);
  });
}

void ItemCountable::StopRotatingContent() {
  // Killed before the angle is cleared, as the endless swing would overwrite it.
  Tween::KillTarget(_contentTR);
  _contentTR->SetAngles({});
}

void FloatingRope::Init() {
  _defPosition = transform->LocalPosition();
  // Unlike that of a countable, the _floatingItem of a rope must be set.
  _floatingItem->Init();
}

}  // namespace lumo::Educational::Counting
