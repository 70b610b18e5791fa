#include "educational/maths/comparing/amounts.h"

#include "educational/framework/items/motions.h"
#include "educational/maths/classic/picture_group.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(ItemAmount)
REGISTER_TYPE(ItemObjectCountText)
REGISTER_TYPE(ItemCard)

std::pair<int, int> DrawUnequalCounts(int least, int most) {
  int first = Random::Range(least, most + 1);
  std::vector<int> seconds;
  for (int count = least; count <= most; ++count) seconds.push_back(std::min(count, 10 - first));
  std::erase(seconds, first);
  return {first, Random::Element(seconds)};
}

Lines Comparison(int count, int other) {
  return {Sounds::Number(count), count > other ? "fx_tx_is_more_than" : "fx_tx_is_less_than", Sounds::Number(other)};
}

Lines PraiseWithReason(int count, int other) {
  return Utils::GetMergedArray(Lines{Sounds::Praise()}, Comparison(count, other));
}

// ---- pictures to count

void ItemAmount::SetData(int count, const Ref<Sprite>& sprite) {
  for (auto& picture : std::exchange(Pictures, {})) Destroy(Ref<SceneObject>(picture->object));
  auto layout = std::ranges::find(_layouts, count, [](auto& each) { return std::ssize(each.LocationsList); });
  if (layout == _layouts.end()) throw DataError(Name() + " has no layout for " + std::to_string(count));
  for (Vec2 location : layout->LocationsList) {
    auto& picture = Pictures.emplace_back(Copy(_pictureTemplate, transform));
    picture->SetSprite(sprite);
    picture->transform->SetLocalPosition(location);
    picture->transform->SetAngle(-transform->LocalAngles().z);  // only their places turn
    picture->transform->SetLocalScale(0);
  }
}

Routine ItemAmount::ScaleOneByOne(float scale, Pace pace, Sounds::Sound sound) {
  for (int i = 0; i < Count(); ++i) {
    Tween::Scale(Pictures[i], scale, pace.duration);
    if (IsSounded(i, pace.soundRate)) Sounds::Play(sound);
    co_await Seconds(pace.delay);
  }
}

void ItemAmount::Hide(float duration) {
  for (auto& picture : Pictures) Tween::Scale(picture, 0.0f, duration);
}

// ---- the count

static constexpr float kCountTime = 0.25f;

void ItemObjectCountText::OnWake() {
  _correctFontSize = _correctText->fontSize;
  _wrongFontSize = _wrongText->fontSize;
}

void ItemObjectCountText::SetData(const std::string& text, bool isCorrect) {
  _correctText->SetActive(isCorrect);
  _wrongText->SetActive(!isCorrect);
  _shown = isCorrect ? _correctText : _wrongText;
  _shown->text = text;
  _shown->fontSize = 0;
  Tween::FontSize(_shown, isCorrect ? _correctFontSize : _wrongFontSize, kCountTime);
}

void ItemObjectCountText::Hide() {
  Tween::FontSize(_shown, 0, kCountTime).OnComplete(this, [label = _shown] { label->SetActive(false); });
}

// ---- the card

static constexpr float kCardTime = 0.35f, kPictureTime = 0.15f, kRestingScale = 0.85f, kCorrectScale = 0.9f;

void ItemCard::SetData(int count, const Ref<Sprite>& sprite) {
  SetNormal();
  if (_countText) _countText->text = std::to_string(count);
  transform->SetLocalScale(0);
  _amount->SetData(count, sprite);
}

Routine ItemCard::StartAnimationSequence() {
  Pop(this, kRestingScale, kCardTime, "fx_page15");
  co_await Seconds(kCardTime);
  co_await _amount->ScaleOneByOne(1, {kPictureTime, kPictureTime}, "fx_page17");
}

void ItemCard::PlayCorrectAnimation() {
  SetCorrect();
  Tween::Scale(this, kCorrectScale, kPictureTime);
  HopInTurn({_amount->Pictures.begin(), _amount->Pictures.end()}, {.height = 0.6f, .hop = 0.25f, .beat = 0.1f});
}

void ItemCard::PlayFinishAnimation() {
  _amount->Hide(kCardTime);
  Pop(this, 0, kCardTime, "fx_page15");
}

}  // namespace lumo::Educational::Maths
