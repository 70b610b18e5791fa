#include "colouring/painting/elements.h"

#include "toolkit/painting/game_utility.h"

namespace lumo::Colouring {

REGISTER_TYPE(ItemSingleLayer)
REGISTER_TYPE(GlowPaintLayer)
REGISTER_TYPE(ItemMultiLayer)
REGISTER_TYPE(ItemArtboard)
REGISTER_TYPE(ArtboarGenerator)

constexpr int kGalleryOnlyLayer = 9, kCopyOnlyLayer = 11;
constexpr Rect kEverywhere{-100, -100, 200, 200};

void ItemColoringBase::CreateTextures(int width, int height) {
  currentTexture = RenderTexture::Create(this, width, height);
  baseTexture = RenderTexture::Create(this, width, height);
  for (const auto& texture : {currentTexture, baseTexture}) texture->Fill(Ground());
  _brushMesh = GameUtility::GenerateMesh(1, true);
  MarkChanged(kEverywhere);
}

void ItemColoringBase::ClearTextures() {
  if (!_hasPaint) return;
  baseTexture->Fill(Ground());
  _hasPaintBelow = false;
  for (Place& place : _places) place.isPaintedBelow = false;
  CopyLastToActiveTexture();
}

// It keeps its memory: most of the strokes come back at once, or the child paints anew.
void ItemColoringBase::CopyLastToActiveTexture() {
  if (_hasPaintBelow) {
    currentTexture->CopyFrom(baseTexture);
  } else {
    CommandList blank;
    blank.Fill(Ground());
    blank.Run(currentTexture, {}, kEverywhere);
  }
  for (Place& place : _places) place.isPainted = place.isPaintedBelow;
  MarkChanged(kEverywhere);
  _nextCopied = Time::Frame() + 1;
}

void ItemColoringBase::TakePaintOff(const RenderData& region) {
  const Rect pixels = region.renderPositionInRenderTexture;
  const Vec2 pixel{1 / currentTexture->Size().x, 1 / currentTexture->Size().y};
  const Ref<Mesh> part = GameUtility::GenerateMesh(1, true);
  for (Vec2& corner : part->uv) corner = (pixels.Min() + corner * pixels.Size()) * pixel;
  const Ref<Material> paste = Material::Create("sprite");
  CommandList commands;
  commands.SetViewport(pixels);
  commands.DrawMesh(part, {}, paste, {}, baseTexture);
  commands.Run(currentTexture, {}, {-1, -1, 2, 2});
  for (Place& place : _places)
    if (place.layer == region.dataID) place.isPainted = place.isPaintedBelow;
  MarkChanged(region.spritePositionMatrix);
  _nextCopied = Time::Frame() + 1;
}

void ItemColoringBase::HideHiddenElement() {
  for (const Layer& layer : arrayLayers) {
    if (!layer.isHidden) continue;
    MarkChanged(layer.renderer->WorldBounds());
    layer.renderer->SetActive(false);
  }
}

const Layer* ItemColoringBase::OverlapPoint(Vec2 point) const {
  const Layer* front = nullptr;
  for (const Layer& layer : arrayLayers)
    if (layer.isClickable && layer.collider->Contains(point) &&
        (!front || layer.renderer->order > front->renderer->order))
      front = &layer;
  return front;
}

RenderData ItemColoringBase::GetRenderData(const Layer& layer) const {
  const Sprite& sprite = *layer.renderer->sprite;
  Rect pixels = sprite.pixels;
  pixels.y = static_cast<float>(sprite.texture->height) - pixels.Max().y;
  return {layer.renderer->WorldBounds(), pixels, static_cast<size_t>(&layer - arrayLayers.data())};
}

// Inside the call, so the stroke shows in the frame of the touch.
void ItemColoringBase::Render(const Stamps& stamps, const RenderData& region, const Ref<RenderTexture>& target) {
  if (stamps.batches.empty()) return;
  CommandList commands;
  commands.SetViewport(region.renderPositionInRenderTexture);
  for (const StampBatch& batch : stamps.batches) {
    for (const Affine& pose : batch.poses) {
      const Rect stamp = BoundsOf(pose, {-1, -1, 2, 2}), &seen = region.spritePositionMatrix;
      if (target == currentTexture && stamp.Overlaps(seen)) MarkChanged(stamp.Intersection(seen));
    }
    if (batch.pattern) batch.material->textures["_PattTex"] = batch.pattern->texture;
    commands.DrawStamps(_brushMesh, batch.poses, batch.material, batch.colors,
                        batch.shape ? batch.shape->texture : nullptr);
  }
  commands.Run(target, {}, region.spritePositionMatrix);
  _hasPaint = true;
  _hasPaintBelow |= target == baseTexture;
  CoverPlaces(stamps, region.dataID, target == currentTexture ? &Place::isPainted : &Place::isPaintedBelow);
}

// Too small for one of them, a region needn't be painted; nor need one that will be missing.
void ItemColoringBase::FindPlaces(const Rect& area) {
  constexpr float kStep = 0.6f;
  for (float y = area.y + kStep / 2; y < area.Max().y; y += kStep)
    for (float x = area.x + kStep / 2; x < area.Max().x; x += kStep)
      if (const Layer* layer = OverlapPoint({x, y}); layer && !layer->isHidden)
        _places.push_back({{x, y}, GetRenderData(*layer).dataID});
}

void ItemColoringBase::CoverPlaces(const Stamps& stamps, size_t layer, bool Place::* paint) {
  constexpr float kDense = 0.8f;  // of a stamp's radius
  auto covers = [](const Affine& pose, Vec2 at) { return Distance(pose.origin, at) < kDense * pose.axisX.Length(); };
  for (Place& place : _places) {
    if (place.layer != layer || place.*paint) continue;
    place.*paint = std::ranges::any_of(stamps.batches, [&](const StampBatch& batch) {
      return std::ranges::any_of(batch.poses, [&](const Affine& pose) { return covers(pose, place.at); });
    });
  }
}

float ItemColoringBase::PaintedShare() const {
  return static_cast<float>(std::ranges::count(_places, true, &Place::isPainted)) /
         static_cast<float>(std::max<size_t>(_places.size(), 1));
}

void ItemSingleLayer::Init(Vec2 size, float pixelsPerUnit) {
  CreateTextures(static_cast<int>(size.x * pixelsPerUnit), static_cast<int>(size.y * pixelsPerUnit));
  const Vec2 pixels = currentTexture->Size();
  const Ref<Sprite> sheet = Sprite::Create(currentTexture, {0, 0, pixels.x, pixels.y}, {0.5f, 0.5f}, pixelsPerUnit);
  Get<SpriteRenderer>()->sprite = Get<SpriteMask>()->sprite = sheet;
  Get<BoxCollider>()->size = sheet->Size();
  arrayLayers = {{Get<SpriteRenderer>(), Get<BoxCollider>()}};
}

void ItemMultiLayer::Init(const LayeredPicture& picture, const Rect& sheet) {
  const Ref<Texture> shapes = picture.regions.at(0).sprite->texture;
  CreateTextures(shapes->width, shapes->height);
  const Ref<Material> elementMaterial = Material::Create("colouring_element");
  elementMaterial->textures["_PaintTex"] = currentTexture;
  for (const auto& renderer : picture.Assemble(transform, LayeredPicture::Look::Blank).regions) {
    const LayeredPicture::Region& region = picture.regions.at(arrayLayers.size());
    renderer->material = elementMaterial;
    arrayLayers.push_back({renderer, renderer->Get<Collider>(), region.isClickable, region.isHidden});
  }
  _parts = GetAllInChildren<Renderer>();
  Rect bounds = _parts.front()->WorldBounds();
  for (const auto& part : _parts) {
    part->object->layer = kGalleryOnlyLayer;
    bounds = bounds.Union(part->WorldBounds());
  }
  for (const Layer& layer : arrayLayers)
    if (layer.isHidden) layer.renderer->object->layer = kCopyOnlyLayer;
  CreateCopy(bounds.Intersection(sheet));
  FindPlaces(sheet);
  _hero = object->Add<Hero>();
  _hero->Init(picture, _copy);
}

// Its pixels lie on those of the screen.
void ItemMultiLayer::CreateCopy(const Rect& bounds) {
  const Camera& camera = *Camera::Main();
  const float pixelsPerUnit = camera.PixelSize().y / camera.View().height;
  const Vec2 corner = camera.WorldToScreen(bounds.Min()), size = bounds.Size() * pixelsPerUnit;
  const Ref<RenderTexture> texture =
      RenderTexture::Create(this, static_cast<int>(size.x) + 2, static_cast<int>(size.y) + 2);
  _copy = SceneObject::Create("Copy", transform->Parent())->Add<SpriteRenderer>();
  _copy->sprite = Sprite::Create(texture, {0, 0, texture->Size().x, texture->Size().y}, {0, 0}, pixelsPerUnit);
  _copy->SetPosition(camera.ScreenToWorld({std::floor(corner.x), std::floor(corner.y)}));
  _copy->SetEnabled(false);
  MarkChanged(_copy->WorldBounds());
  _nextCopied = Time::Frame() + 1;
  _wipe = Material::Create("sprite");
  _wipe->blend = Blend::Erase;
}

// Of a page that is new or white again half is drawn in a frame, and the rest in the next one.
std::optional<Rect> ItemMultiLayer::TakeChanged() {
  if (!_changed) return {};
  const Rect all = _copy->WorldBounds();
  Rect changed = std::exchange(_changed, std::nullopt)->Intersection(all);
  const bool isMuch = changed.width * changed.height > all.width * all.height / 2;
  _isHalfDrawn = isMuch && !_isHalfDrawn;
  if (_isHalfDrawn) {
    changed.height /= 2;
    _changed = Rect{changed.x, changed.y + changed.height, changed.width, changed.height};
  }
  return changed;
}

// One pixel at least: pictures that aren't drawn leave the card, and the next stroke would wait for them.
void ItemMultiLayer::OnLateUpdate() {
  if (Time::Frame() < _nextCopied) return;
  const Rect all = _copy->WorldBounds();
  const float pixelsPerUnit = _copy->sprite->pixelsPerUnit;
  Rect pixels{0, 0, 1, 1};
  const auto changed = TakeChanged();
  if (!_changed) _copy->SetEnabled(true);
  if (changed) {
    const Vec2 from = (changed->Min() - all.Min()) * pixelsPerUnit, size = changed->Size() * pixelsPerUnit;
    const Rect whole{std::floor(from.x) - 2, std::floor(from.y) - 2, std::ceil(size.x) + 5, std::ceil(size.y) + 5};
    if (whole.Overlaps(_copy->sprite->pixels)) pixels = whole.Intersection(_copy->sprite->pixels);
  }
  CommandList commands;
  commands.SetViewport(pixels);
  commands.Cover(_wipe);
  for (const auto& part : _parts)
    if (part->IsActiveAndEnabled()) commands.DrawRenderer(part);
  commands.Run(_copy->sprite->texture.As<RenderTexture>(), {}, PlaceOf(pixels, *_copy));
  if (changed) _hero->CutOut(pixels);
}

std::array<Vec2, 8> PlacesAround(Vec2 point, float distance) {
  std::array<Vec2, 8> places;
  for (size_t i = 0; i < places.size(); ++i)
    places[i] = point + Rotated({distance, 0}, 360 * static_cast<float>(i) / static_cast<float>(places.size()));
  return places;
}

void ItemArtboard::Init(Vec2 size, float pixelsPerUnit) {
  constexpr float kRim = 0.64f;  // with the shadow
  backGround->Init(size, pixelsPerUnit);
  _rim->size = size + Vec2{kRim, kRim};
  arrayElements = {backGround};
}

void ItemArtboard::Clear() {
  for (const auto& element : arrayElements) element->ClearTextures();
}

void ItemArtboard::HideHiddenElements() const {
  for (const auto& element : arrayElements) element->HideHiddenElement();
}

bool ItemArtboard::IsOnLine(Vec2 point) const {
  constexpr float kHalfLine = 0.12f;
  const ItemColoringBase& page = *arrayElements.back();
  const Layer* layer = page.OverlapPoint(point);
  return std::ranges::any_of(PlacesAround(point, kHalfLine),
                             [&](Vec2 place) { return page.OverlapPoint(place) != layer; });
}

// An eye or a nose at the edge of a region belongs to none: then the nearest one is meant.
static const Layer* Near(const ItemColoringBase& element, Vec2 point) {
  if (const Layer* layer = element.OverlapPoint(point)) return layer;
  for (const float distance : {0.1f, 0.25f, 0.5f})
    for (const Vec2 place : PlacesAround(point, distance))
      if (const Layer* layer = element.OverlapPoint(place)) return layer;
  return nullptr;
}

std::optional<Target> ItemArtboard::OverlapPoint(Vec2 point) const {
  if (!OverlapBackGround(point)) return {};
  std::optional<Target> target;
  int bestOrder = 0;
  for (const auto& element : arrayElements) {
    const Layer* layer = Near(*element, point);
    if (!layer || (target && layer->renderer->order <= bestOrder)) continue;
    bestOrder = layer->renderer->order;
    target = {element, element->GetRenderData(*layer)};
  }
  return target;
}

// In steps of a half, it is no sharper than the screen: a small one would carry four times the pixels that it shows.
float ArtboarGenerator::PixelsPerUnit() const {
  constexpr float kSharpest = 100;
  const float seen = Camera::Main()->PixelSize().y / Camera::Main()->View().height;
  return kSharpest / static_cast<float>(1 << (scaleFactor + (2 * seen <= kSharpest ? 1 : 0)));
}

Ref<ItemArtboard> ArtboarGenerator::GetArtboard(const Rect& area) {
  const Ref<ItemArtboard> artboard = CopyAt(SC_ItemArtboard, Vec3(area.Center()), transform);
  const bool isMirrored = transform->WorldScale().x < 0;  // for a left hand, but not the picture
  if (isMirrored) artboard->transform->SetLocalScale(Vec3{-1, 1, 1});
  artboard->Init(area.Size(), PixelsPerUnit());
  return artboard;
}

void ArtboarGenerator::AddPage(ItemArtboard& artboard, const LayeredPicture& page, float scale, Vec2 offset) {
  const Ref<ItemMultiLayer> element = SceneObject::Create("Page", artboard.transform)->Add<ItemMultiLayer>();
  element->transform->SetLocalPosition(offset);
  element->transform->SetLocalScale(scale);
  element->Init(page, artboard.Bounds());
  artboard.object->name = page.name;
  artboard.arrayElements.push_back(element);
  artboard.backGround->arrayLayers.front().isClickable = false;  // nobody would see the paint behind the page
}

}  // namespace lumo::Colouring
