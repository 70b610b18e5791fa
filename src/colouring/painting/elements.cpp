#include "colouring/painting/elements.h"

#include "toolkit/painting/game_utility.h"

namespace lumo::Colouring {

REGISTER_TYPE(ItemSingleLayer)
REGISTER_TYPE(GlowPaintLayer)
REGISTER_TYPE(ItemMultiLayer)
REGISTER_TYPE(ItemArtboard)
REGISTER_TYPE(ArtboarGenerator)

void ItemColoringBase::CreateTextures(int width, int height) {
  currentTexture = RenderTexture::Create(this, width, height);
  baseTexture = RenderTexture::Create(this, width, height);
  _brushMesh = GameUtility::GenerateMesh(1, true);
  ClearTextures();
}

void ItemColoringBase::ClearTextures() {
  currentTexture->Fill(Ground());
  baseTexture->Fill(Ground());
}

const Layer* ItemColoringBase::OverlapPoint(Vec2 point) const {
  const Layer* front = nullptr;
  for (const Layer& layer : arrayLayers)
    if (layer.collider->Contains(point) && (!front || layer.renderer->order > front->renderer->order)) front = &layer;
  return front;
}

RenderData ItemColoringBase::GetRenderData(const Layer& layer) {
  const Sprite& sprite = *layer.renderer->sprite;
  Rect pixels = sprite.pixels;
  pixels.y = static_cast<float>(sprite.texture->height) - pixels.Max().y;
  return {layer.renderer->WorldBounds(), pixels};
}

// Inside the call, so the stroke shows in the frame of the touch.
void ItemColoringBase::Render(const Stamps& stamps, const RenderData& region, const Ref<RenderTexture>& target) const {
  if (stamps.batches.empty()) return;
  CommandList commands;
  commands.SetViewport(region.renderPositionInRenderTexture);
  for (const StampBatch& batch : stamps.batches) {
    if (batch.pattern) batch.material->textures["_PattTex"] = batch.pattern->texture;
    commands.DrawStamps(_brushMesh, batch.poses, batch.material, batch.colors,
                        batch.shape ? batch.shape->texture : nullptr);
  }
  commands.Run(target, {}, region.spritePositionMatrix);
}

void ItemSingleLayer::Init(Vec2 size, float pixelsPerUnit) {
  CreateTextures(static_cast<int>(size.x * pixelsPerUnit), static_cast<int>(size.y * pixelsPerUnit));
  const Vec2 pixels = currentTexture->Size();
  const Ref<Sprite> sheet = Sprite::Create(currentTexture, {0, 0, pixels.x, pixels.y}, {0.5f, 0.5f}, pixelsPerUnit);
  Get<SpriteRenderer>()->sprite = Get<SpriteMask>()->sprite = sheet;
  Get<BoxCollider>()->size = sheet->Size();
  arrayLayers = {{Get<SpriteRenderer>(), Get<BoxCollider>()}};
}

void ItemMultiLayer::Init(const LayeredPicture& picture) {
  const Ref<Texture> shapes = picture.regions.at(0).sprite->texture;
  CreateTextures(shapes->width, shapes->height);
  const Ref<Material> elementMaterial = Material::Create("colouring_element");
  elementMaterial->textures["_PaintTex"] = currentTexture;
  for (const auto& region : picture.Assemble(transform, LayeredPicture::Look::Blank).regions) {
    region->material = elementMaterial;
    arrayLayers.push_back({region, region->Get<Collider>()});
  }
}

void ItemArtboard::Clear() {
  for (const auto& element : arrayElements) element->ClearTextures();
}

std::optional<Target> ItemArtboard::OverlapPoint(Vec2 point) const {
  std::optional<Target> target;
  int bestOrder = 0;
  for (const auto& element : arrayElements) {
    const Layer* layer = element->OverlapPoint(point);
    if (!layer || (target && layer->renderer->order <= bestOrder)) continue;
    bestOrder = layer->renderer->order;
    target = {element, ItemColoringBase::GetRenderData(*layer)};
  }
  return target;
}

Ref<ItemArtboard> ArtboarGenerator::GetArtboard(const Ref<RectTransform>& artboardReference) {
  const Rect area = artboardReference->WorldRect();
  const Ref<ItemArtboard> artboard = CopyAt(SC_ItemArtboard, Vec3(area.Center()), transform);
  artboard->object->name = "colouring_artboard";
  artboard->backGround->Init(area.Size(), 100.0f / static_cast<float>(1 << scaleFactor));
  artboard->arrayElements = {artboard->backGround};
  return artboard;
}

void ArtboarGenerator::AddPage(ItemArtboard& artboard, const LayeredPicture& page, float scale, Vec2 offset) {
  const Ref<ItemMultiLayer> element = SceneObject::Create("Page", artboard.transform)->Add<ItemMultiLayer>();
  element->transform->SetLocalPosition(offset);
  element->transform->SetLocalScale(scale);
  element->Init(page);
  for (const auto& part : element->GetAllInChildren<Renderer>()) part->object->layer = artboard.object->layer;
  artboard.object->name = page.name;
  artboard.arrayElements.push_back(element);
}

}  // namespace lumo::Colouring
