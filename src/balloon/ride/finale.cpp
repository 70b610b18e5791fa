#include "balloon/ride/finale.h"

#include "balloon/utils.h"

namespace lumo::BalloonAdventure::Finale {

using CharAnimName = ItemChar::CharAnimName;

static float ScaleFor(const Ref<SpriteRenderer>& picture, float height) {
  return picture->transform->LocalScale().y * height / picture->WorldBounds().height;
}

// Letters and shapes are white; for the feast they put on the rainbow.
static Tween DressUp(const Ref<SpriteRenderer>& picture, float share) {
  constexpr float kSoft = 0.55f, kRedToPink = 0.9f;
  Color color = picture->color == Color::White ? Color::FromHsv(share * kRedToPink, kSoft, 1) : picture->color;
  return Tween::Color(picture, color, 0.3f);
}

void BringHome(const Pictures& pictures, const Ref<VehicleBase>& vehicle, Vec3 hold) {
  constexpr float kFirst = 0.8f, kAllIn = 1.4f, kHop = 0.6f;  // seconds
  vehicle->EnterBackToScene({&*vehicle, [vehicle] { vehicle->PlayDriverAnimation(CharAnimName::happy); }});
  float pause = kAllIn / static_cast<float>(pictures.size()), start = kFirst;
  for (auto& picture : pictures) {
    float large = ScaleFor(picture, 1.5f);
    Sequence hop;
    hop.Insert(kFirst / 2, DressUp(picture, (start - kFirst) / kAllIn));
    hop.Insert(start, Tween::Jump(picture, hold, {.power = 2, .duration = kHop}).SetEase(Ease::InSine));
    hop.Insert(start, Tween::Scale(picture, large, kHop / 2));
    hop.Insert(start + kHop * 0.7f, Tween::Scale(picture, large / 2, kHop * 0.3f));
    hop.OnComplete(&*picture, [picture] { picture->SetActive(false); });
    start += pause;
  }
  vehicle->CallLater(start + kHop, [vehicle] { vehicle->PlayDriverAnimation(CharAnimName::happy); });
}

// In two arcs when they are many.
static Vec3 PlaceInSky(size_t index, size_t count) {
  constexpr size_t kInOneArc = 13;
  size_t perArc = count > kInOneArc ? (count + 1) / 2 : count, arc = index / perArc;
  size_t inThisArc = std::min(perArc, count - arc * perArc);
  float share = (static_cast<float>(index % perArc) + 0.5f) / static_cast<float>(inThisArc) * 2 - 1;  // -1 to 1
  float halfWidth = std::min(Utils::ScreenBounds2D().extents.x - 0.5f, static_cast<float>(inThisArc));
  return {share * halfWidth, 4.6f - 2.4f * static_cast<float>(arc) - 1.6f * share * share, 0};
}

void Parade(const Pictures& pictures) {
  constexpr float kGather = 0.6f, kWave = 0.045f;  // seconds; the latter from one to the next
  float start = 0;
  for (size_t i = 0; i < pictures.size(); ++i, start += kWave) {
    Vec3 place = PlaceInSky(i, pictures.size());
    Sequence dance;
    dance.Insert(0, DressUp(pictures[i], static_cast<float>(i) / static_cast<float>(pictures.size())));
    dance.Insert(0, Tween::Move(pictures[i], place, kGather).SetEase(Ease::OutBack));
    dance.Insert(0, Tween::Scale(pictures[i], ScaleFor(pictures[i], 1.5f), kGather));
    dance.Insert(kGather + start, Tween::Jump(pictures[i], place, {.power = 1, .jumps = 2, .duration = 0.8f}));
    dance.Insert(kGather + start, Tween::Rotate(pictures[i], {0, 0, 360}, 0.8f, TurnMode::Add));
  }
}

}  // namespace lumo::BalloonAdventure::Finale
