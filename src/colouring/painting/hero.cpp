#include "colouring/painting/hero.h"

#include "colouring/painting/elements.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Colouring {

REGISTER_TYPE(Hero)

Rect PlaceOf(const Rect& pixels, const SpriteRenderer& page) {
  const float pixelsPerUnit = page.sprite->pixelsPerUnit;
  return Rect::Around(page.WorldBounds().Min() + pixels.Center() / pixelsPerUnit, pixels.Size() / pixelsPerUnit);
}

void Hero::Init(const LayeredPicture& picture, const Ref<SpriteRenderer>& page) {
  _page = page;
  _place = picture.hero;
  _eyes = picture.eyes;
  _cuts = {MakeCut(false, *picture.behind), MakeCut(true, *picture.behind)};
  _alive = {Material::Create("colouring_eaten")};
  _alive.front()->textures["_CutTex"] = _cuts.front().picture;
  for (const Rect& eye : _eyes) {
    _alive.push_back(Material::Create("colouring_lid"));
    _alive.back()->vectors["_Eye"] = InPage(eye);
  }
}

// The middle of a place, and half its size.
Vec4 Hero::InPage(const Rect& place) const {
  const Rect all = _page->WorldBounds(), seen = BoundsOf(transform->World(), place);
  const Vec2 middle = seen.Center() - all.Min(), half = seen.Size() / 2;
  return {middle.x / all.width, middle.y / all.height, half.x / all.width, half.y / all.height};
}

// The hero alone, or the page without him. To find what lies behind him again in each frame would take longer than a
// frame has.
Hero::Cut Hero::MakeCut(bool isHero, const Sprite& behind) const {
  const Ref<Texture> whole = _page->sprite->texture;
  const Cut cut{RenderTexture::Create(_page, whole->width, whole->height), Material::Create("colouring_cut")};
  cut.material->blend = Blend::Replace;
  cut.material->numbers["_IsHero"] = isHero ? 1 : 0;
  cut.material->textures["_BehindTex"] = behind.texture;
  cut.material->vectors["_Page"] = InPage(behind.Area(behind.Size()));
  return cut;
}

void Hero::CutOut(const Rect& pixels) const {
  if (!_isAlive) return;
  for (const Cut& cut : _cuts) {
    CommandList commands;
    commands.SetViewport(pixels);
    commands.DrawRenderer(_page, cut.material);
    commands.Run(cut.picture, {}, PlaceOf(pixels, *_page));
  }
}

// A part of his picture, where it lies on the page.
Ref<SpriteRenderer> Hero::Show(const Rect& area, const Ref<Transform>& parent, int order) const {
  const float pixelsPerUnit = _page->sprite->pixelsPerUnit;
  const Rect all = _page->WorldBounds(), seen = area.Intersection(all);
  const Vec2 corner = Vec2{seen.x - all.x, all.Max().y - seen.Max().y} * pixelsPerUnit;
  const Vec2 size = seen.Size() * pixelsPerUnit;
  const Ref<SpriteRenderer> part = SceneObject::Create("Body", parent)->Add<SpriteRenderer>();
  part->sprite = Sprite::Create(_cuts.back().picture, {corner.x, corner.y, size.x, size.y}, {0.5f, 0}, pixelsPerUnit);
  part->SetPosition(Vec2{seen.Center().x, seen.y});
  part->order = _page->order + order;
  part->mask = MaskInteraction::InsideMask;
  return part;
}

// Of the colours around an eye the one that most of them are like.
static Color SkinAround(const Vec4& eye, const RenderTexture& hero) {
  std::vector<Color> around;
  for (const Vec2 place : PlacesAround({}, 1.5f))
    around.push_back(hero.ColorAt({eye[0] + place.x * eye[2], eye[1] + place.y * eye[3]}));
  return *std::ranges::min_element(around, {}, [&](const Color& color) {
    float away = 0;
    for (const Color& other : around)
      away += std::min(0.3f, std::abs(color.r - other.r) + std::abs(color.g - other.g) + std::abs(color.b - other.b));
    return away;
  });
}

// He wears the paint that is on the page.
Ref<SceneObject> Hero::Lift() {
  constexpr float kLine = 0.3f, kAroundEye = 1.2f;
  const Rect whole = BoundsOf(transform->World(), _place);
  const Rect seen = Rect::Around(whole.Center(), whole.Size() + Vec2{kLine, kLine}).Intersection(_page->WorldBounds());
  const Ref<SceneObject> hero = SceneObject::Create("Hero", _page->transform->Parent());
  hero->transform->SetPosition(Vec2{seen.Center().x, seen.y});
  const Ref<SpriteRenderer> body = Show(seen, hero->transform, 1);
  for (size_t i = 0; i < _eyes.size(); ++i) {
    const Rect eye = BoundsOf(transform->World(), _eyes[i]);
    _alive[i + 1]->colors["_Skin"] = SkinAround(InPage(_eyes[i]), *_cuts.back().picture);
    Show(Rect::Around(eye.Center(), eye.Size() * kAroundEye), body->transform, 2)->material = _alive[i + 1];
  }
  return hero;
}

void Hero::ComeAlive(const std::string& act) { StartRoutine(Live(act)); }

// Cutting the hero out takes longer than a frame has, so it is done in strips.
Routine Hero::Live(std::string act) {
  constexpr float kSeconds = 4, kStrips = 8;
  const Rect whole = _page->sprite->pixels;
  const float height = std::ceil(whole.height / kStrips);
  _isAlive = true;
  for (float y = 0; y < whole.height; y += height) {
    CutOut(Rect{0, y, whole.width, height}.Intersection(whole));
    co_await NextFrame();
  }
  const Ref<SceneObject> hero = Lift();
  const Ref<Animator> animator = hero->Add<Animator>();
  animator->controller = Assets::Find<AnimatorController>("colouring_hero");
  animator->Play(act);
  _page->material = _alive.front();
  auto grow = [alive = _alive](float age) {
    for (const auto& material : alive) material->numbers["_Age"] = age;
  };
  Tween::Value(0, kSeconds, kSeconds, grow).SetEase(Ease::Linear).SetTarget(_page).OnComplete(this, [this, hero] {
    _page->material = nullptr;
    _isAlive = false;
    for (const Cut& cut : _cuts) cut.picture->Fill(Color::Clear);  // which takes no room
    Destroy(hero);
  });
}

void Hero::BeEaten(const Rect& treat) {
  constexpr float kFirstBite = 0.8f, kChews = 1.2f;  // as in the shader
  auto munch = [] { ManagerSounds::PlayEffect("fx_eat1"); };
  _alive.front()->vectors["_Treat"] = InPage(treat);
  Sequence()
      .AppendInterval(kFirstBite)
      .AppendCallback(munch)
      .AppendInterval(kChews)
      .AppendCallback(munch)
      .SetTarget(_page);
}

}  // namespace lumo::Colouring
