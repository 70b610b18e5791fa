#include "framework/ui/popups/pop_up_base.h"

namespace lumo {

void PopUpBase::Init() {
  SetActive(false);
  if (!_popUpCanvas) _popUpCanvas = Get<Canvas>();
  if (Image_Back) _alphaBackDefault = Image_Back->Alpha();
  if (TR_Content) _scaleDefault = TR_Content->LocalScale().y;
  _isInitialized = true;
}

void PopUpBase::Show(bool anim) {
  _closing.Kill();  // reopened while it still closes: it stays open
  if (_popupParentGO) _popupParentGO->SetActive(true);
  SetActive(true);
  if (Image_Back) {
    Image_Back->SetActive(true);
    Image_Back->SetAlpha(anim ? 0 : _alphaBackDefault);
    if (anim) Tween::Fade(Image_Back, _alphaBackDefault, showTime).SetDelay(_delayBeforeStart);
  }
  TR_Content->SetActive(true);
  TR_Content->SetLocalScale(anim ? _startAnimationScale : _scaleDefault);
  if (!anim) return;
  Tween opening = Tween::Scale(TR_Content, _scaleDefault, showTime).SetDelay(_delayBeforeStart);
  if (_useAnimationCurve) {
    opening.SetEase(_animationCurve);
  } else {
    opening.SetEase(easing);
  }
  opening.OnComplete(this, [this] { CallBack_OnScaleEnds(); });
  // A game's end kills all tweens; the pop-up must be seen then, too.
  opening.OnEndedOrKilled(this, [this, content = TR_Content] {
    if (Image_Back) Image_Back->SetAlpha(_alphaBackDefault);
    content->SetLocalScale(_scaleDefault);
  });
}

void PopUpBase::Hide(bool anim) {
  if (!anim) return HideObjects();
  if (_closing.IsActive()) return;
  Sequence closing;
  closing.Append(Tween::Scale(TR_Content, 0.0f, hideTime));
  if (Image_Back) closing.Join(Tween::Fade(Image_Back, 0, hideTime));
  // A game's end kills all tweens; the pop-up must be gone then, too.
  closing.OnEndedOrKilled(this, &PopUpBase::HideObjects);
  _closing = closing;
}

void PopUpBase::HideObjects() {
  if (Image_Back) Image_Back->SetActive(false);
  TR_Content->SetActive(false);
  SetActive(false);
}

}  // namespace lumo
