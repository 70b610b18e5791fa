#include "balloon/ride/finale.h"

#include "balloon/content/ride_data.h"
#include "balloon/utils.h"

namespace lumo::BalloonAdventure::Finale {

struct Place {
  Vec3 at;
  float width;  // up to the next one
};

// In two rows when they are many. The upper one begins beside the way out.
static Place PlaceInSky(size_t index, size_t count, bool fromRight) {
  constexpr size_t kInOneRow = 13;
  constexpr float kTop = 5.9f, kWayOut = 1.7f, kArc = 0.5f;
  const bool inTwoRows = count > kInOneRow;
  const float widest = inTwoRows ? 1.8f : 2.1f;  // who flies has room below them on a phone, too
  const size_t perRow = inTwoRows ? (count + 1) / 2 : count, row = index / perRow;
  const size_t inThisRow = std::min(perRow, count - row * perRow);
  const float width = std::min(widest, 2 * (Utils::ScreenBounds2D().extents.x - kWayOut) / static_cast<float>(perRow));
  const float fromMiddle = static_cast<float>(index % perRow) - static_cast<float>(inThisRow - 1) / 2;
  const float share = 2 * fromMiddle / static_cast<float>(inThisRow);
  const float x = (fromRight ? -fromMiddle : fromMiddle) * width;
  return {{x, kTop - 1.38f * width * static_cast<float>(row) - kArc * share * share, 0}, width};
}

// White letters, numbers and shapes can be read on each of these, before any sky.
static Color ColorFor(size_t index) {
  static const Color kColors[] = {{0.93f, 0.25f, 0.27f}, {0.96f, 0.5f, 0.1f},  {0.2f, 0.66f, 0.3f},
                                  {0.14f, 0.5f, 0.93f},  {0.52f, 0.32f, 0.9f}, {0.92f, 0.28f, 0.6f}};
  return kColors[index % std::size(kColors)];
}

static void Dance(const Ref<Transform>& balloon, Vec3 place) {
  constexpr float kUp = 0.35f, kBeat = 0.4f;
  Sequence dance;
  dance.SetTarget(balloon);
  dance.Append(Tween::Move(balloon, place + Vec3{0, kUp, 0}, kBeat).SetEase(Ease::InOutSine))
      .Append(Tween::Move(balloon, place, kBeat).SetEase(Ease::InOutSine))
      .SetLoops(-1);
}

void FillSky(const Pictures& pictures, bool fromRight) {
  constexpr float kOneByOne = 0.01f, kGather = 0.45f;
  constexpr Vec2 kPicture = {1.2f, 1.2f};
  const Ref<SceneObject> original = FindTemplate("FeastBalloon");
  for (size_t i = 0; i < pictures.size(); ++i) {
    const Ref<Transform> picture = pictures[i]->transform;
    const Ref<Transform> balloon = CopyAt(original, picture->Position(), picture->Parent())->transform;
    const Ref<SpriteRenderer> body = balloon->Find("Body")->Get<SpriteRenderer>();
    const bool isColor = pictures[i]->sprite == body->sprite;  // a colour is a balloon already
    body->color = isColor ? pictures[i]->color : ColorFor(i);
    picture->SetActive(!isColor);
    picture->SetParent(balloon->Find("Picture"));
    picture->SetLocalPosition(Vec3());
    ShowFitted(pictures[i], pictures[i]->sprite, kPicture);
    const Place place = PlaceInSky(i, pictures.size(), fromRight);
    const float start = kOneByOne * static_cast<float>(i);
    Tween::Scale(balloon, place.width / 2.05f, kGather).SetFrom(0.3f).SetEase(Ease::OutBack).SetDelay(start);
    Tween::Move(balloon, place.at, kGather).SetEase(Ease::OutSine).SetDelay(start).OnComplete(&*body, [balloon, place] {
      Dance(balloon, place.at);
    });
  }
}

}  // namespace lumo::BalloonAdventure::Finale
