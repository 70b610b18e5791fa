/*
 * Builds an item from its layered picture and gives the puzzles what they need to colour, touch
 * and animate it. Instantiate copies a template and runs InitializeElements, which fills
 * arrayLayers, the list that the colour, material, renderer and collider methods all walk through.
 * A layer's index is its colour slot, so layers with the same slot change together. The bounds
 * measured from the silhouette serve for placing the picture, for Bounds and for spreading dirt.
 */
#include "puzzles/items/item_object.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Puzzles {

REGISTER_TYPE(ItemObject)

Ref<ItemObject> ItemObject::Instantiate() const {
  Ref<ItemObject> copy = CopyAt(Ref<SceneObject>(object), Vec3(position))->Get<ItemObject>();
  copy->object->name = Name();
  // The template is remembered because the items of a theme are found through its parent, not the
  // copy's.
  copy->_original = Get<ItemObject>();
  copy->InitializeElements();
  copy->SetActive(true);
  return copy;
}

void ItemObject::InitializeElements() {
  std::vector<Vec3> corners;
  for (auto& ring : picture->silhouette)
    for (Vec2 corner : ring) corners.emplace_back(corner);
  _seen = BoundsOf(corners);
  // Puts the middle of the picture's lower edge at the parent's origin. Bounds from x -1 to 3 with
  // the bottom at y -2 give a shift of (-1, 2).
  TR_Picture->SetLocalPosition(Vec2{-_seen.Center().x, -_seen.y});
  center->SetLocalPosition(Vec2{0, _seen.height / 2});
  // The shadow's size follows from its sprite: 0.85 of the item's width and 1.3 high. For an item
  // 4 wide and a sprite 2 wide, the x scale is 1.7.
  if (SR_Shadow)
    SR_Shadow->transform->SetLocalScale(
        {0.85f * _seen.width / SR_Shadow->DrawnSize().x, 1.3f / SR_Shadow->DrawnSize().y, 1});

  LayeredPicture::Objects layers = picture->Assemble(TR_Picture, LayeredPicture::Look::Blank);
  for (size_t i = 0; i < layers.regions.size(); ++i)
    arrayLayers.push_back({layers.regions[i], layers.regions[i]->Get<Collider>(), picture->regions[i].slot});
  // The details have no collider, so touches pass them by, and they take their colour from slot 0.
  arrayLayers.push_back({layers.details, nullptr, 0});
  _outline = layers.outline;
  // Needs _outline, and SetOriginalColor needs the full list of layers, so both come at the end.
  SetOutlineActive(false);
  SetOriginalColor();
}

std::vector<Ref<ItemObject>> ItemObject::OthersOfItsTheme() const {
  // These are templates, not copies, and the item's own is removed. Only works on an item made by
  // Instantiate, which sets _original.
  std::vector<Ref<ItemObject>> theme = _original->transform->Parent()->GetAllInChildren<ItemObject>(true);
  std::erase(theme, _original);
  return theme;
}

ElementData ItemObject::Cuts() const {
  ElementData cuts;
  ReadContext context;
  context.file = "cuts/" + picture->name + ".json";
  ValueCodec<ElementData>::Read(cuts, Data::Parse(Assets::ReadFile(context.file), context.file), context);
  return cuts;
}

// Worked out from the picture's transform on every call, so it follows the item as it moves and
// grows.
Rect ItemObject::Bounds() const { return BoundsOf(TR_Picture->World(), _seen); }

void ItemObject::ShowShadow(bool value) {
  if (SR_Shadow) SR_Shadow->SetActive(value);
}

void ItemObject::SetOriginalColor() {
  for (Layer& layer : arrayLayers) layer.renderer->color = picture->colors.at(static_cast<size_t>(layer.index));
  SetAuto(true);
}

void ItemObject::WearChosenColors() {
  if (!chosenColors.empty()) SetOutlineActive(true);  // all in one colour, it would be a lump without it
  // Slots without a chosen colour keep what they wear.
  for (Layer& layer : arrayLayers)
    if (auto chosen = chosenColors.find(layer.index); chosen != chosenColors.end())
      layer.renderer->color = chosen->second;
}

void ItemObject::PaintBody(Color color) {
  SetOutlineActive(false);
  // Takes off any earlier paint first, so that only the body differs from the picture's own
  // colours.
  SetOriginalColor();
  for (Layer& layer : arrayLayers)
    if (layer.index == BodySlot()) layer.renderer->color = color;
}

void ItemObject::SetColor(Color color) {
  for (Layer& layer : arrayLayers) layer.renderer->color = color;
  SetAuto(true);
}

void ItemObject::SetAuto(bool value) {
  for (Layer& layer : arrayLayers)
    if (layer.isAuto) layer.renderer->SetActive(value);
}

void ItemObject::SetMaterial(const Ref<Material>& material) {
  for (Layer& layer : arrayLayers) layer.renderer->material = material;
}

void ItemObject::SetOutlineActive(bool value) {
  // A fade still running would go on dimming an outline that is being shown again.
  Tween::KillTarget(_outline);
  // A visible outline fades and stays active at alpha 0; showing it again sets alpha back to 1.
  // One that isn't visible is switched off at once.
  if (!value && _outline->object->IsActiveInHierarchy()) {
    Tween::Fade(_outline, 0, 0.2f);
    return;
  }
  _outline->SetAlpha(1);
  _outline->SetActive(value);
}

void ItemObject::SetRendererActive(bool value) {
  for (Layer& layer : arrayLayers) layer.renderer->SetEnabled(value);
}

void ItemObject::SetColliderActive(bool value) {
  for (Layer& layer : arrayLayers)
    if (layer.collider) layer.collider->SetEnabled(value);
}

bool ItemObject::OverlapPoint(Vec2 world) const { return LayerNear(world) != nullptr; }

const Layer* ItemObject::LayerNear(Vec2 world) const {
  constexpr float fingerRadius = 0.3f;
  // The exact point is asked first and the circle around it second, so a layer right under the
  // finger wins over a neighbour within 0.3.
  for (auto& hits : {Query::AllAt(world), Query::InCircle(world, fingerRadius)})
    for (auto& hit : hits)
      if (auto layer = std::ranges::find(arrayLayers, hit, &Layer::collider); layer != arrayLayers.end())
        return &*layer;
  return nullptr;
}

void ItemObject::SetAnimationActive(bool value) {
  AN_Main->SetEnabled(value);
  // An action asked for but not yet begun would otherwise start once the animator is enabled
  // again.
  AN_Main->ResetTrigger("Action");
  Ref<Transform> body = Company()->Parent();  // all that the clips move
  // A clip stopped halfway leaves the body moved, scaled or turned, so the rest pose is set by
  // hand.
  body->SetLocalPosition(Vec2{});
  body->SetLocalScale(1);
  body->SetAngle(0);
  if (value && object->IsActiveInHierarchy()) AN_Main->Play("bear_idle");
}

void ItemObject::PlaySurprise() {
  if (auto surprise = Company()->Get<Animator>()) surprise->SetTrigger("Surprise");
}

void ItemObject::Leave() {
  AN_Main->SetTrigger("Leave");
  if (SR_Shadow) Tween::Fade(SR_Shadow, 0, 0.5f);
}

std::string ItemObject::GetSoundName() const { return arraySounds.empty() ? "" : Random::Element(arraySounds); }

// Each mark goes to the spot on the body that is furthest from the marks before it.
void ItemObject::SetDirtParticles(const std::vector<Ref<SpriteRenderer>>& arrayDirt) {
  // Spots lie on a grid of 0.5. One counts only if the corners of a square around it, 1.4 wide,
  // are inside the first ring of the silhouette, which keeps marks off the edge.
  constexpr float step = 0.5f, depth = 0.7f;
  Area body;
  body.points = picture->silhouette.at(0);
  body.ends = {body.points.size()};
  body.Measure();
  // The top middle counts as taken from the start, which draws the first mark away from it.
  std::vector<Vec2> spots, taken{{_seen.Center().x, _seen.Max().y}};
  for (float y = _seen.y; y < _seen.Max().y; y += step)
    for (float x = _seen.x; x < _seen.Max().x; x += step)
      if (std::ranges::all_of(CornersOf({}, Rect::Around({x, y}, {2 * depth, 2 * depth})),
                              [&](Vec2 corner) { return body.Contains(corner); }))
        spots.push_back({x, y});
  auto room = [&](Vec2 spot) {
    float least = INFINITY;
    // A spot is worth its distance to the nearest taken one. With (0, 4) and (0, 0) taken, (0, 1)
    // has 1 and (0, 2) has 2, so (0, 2) is chosen.
    for (Vec2 other : taken) least = std::min(least, Distance(spot, other));
    return least;
  };
  for (auto& dirt : arrayDirt) {
    // A body too narrow for any spot gets all its marks at its centre.
    taken.push_back(spots.empty() ? _seen.Center() : std::ranges::max(spots, {}, room));
    dirt->transform->SetParent(TR_Picture);
    dirt->transform->SetLocalPosition(taken.back());
    dirt->SetActive(true);
  }
}

void ItemObject::TouchIn() {
  // Scales from _defScale, not the current size, so repeated touches don't make the item grow
  // further.
  Tween::Scale(this, _defScale * 1.15f, 0.1f);
  ManagerSounds::PlayEffect("fx_pop1");
}

void ItemObject::TouchOut() { Tween::Scale(this, _defScale, 0.1f); }

}  // namespace lumo::Puzzles
