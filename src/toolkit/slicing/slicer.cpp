#include "toolkit/slicing/slicer.h"

namespace lumo {

REGISTER_TYPE(Slicer)

static constexpr Rect kWhole{0, 0, 1, 1};
static constexpr int kSmoothSamples = 8;  // or as many as the driver has

static Rect Grown(const Rect& box) { return Rect::Around(box.Center(), box.Size() + Vec2{2, 2} * Slicer::kMargin); }

// As sharp as the screen, unless the texture would get too large.
static float PixelsPerUnitFor(Vec2 units) {
  constexpr float longestSide = 2048;
  float onScreen = Screen::Size().y / Camera::Main()->View().height;
  return std::min(onScreen, longestSide / std::max(units.x, units.y));
}

static void CollectShown(const Ref<Transform>& root, std::vector<Ref<Renderer>>& found) {
  for (auto& renderer : root->object->GetAll<Renderer>())
    if (renderer->Enabled()) found.push_back(renderer);
  for (auto& child : root->Children())
    if (child->object->IsActive()) CollectShown(child, found);
}

void Slicer::RenderItemElement(const Ref<Transform>& element) {
  Release();
  std::vector<Ref<Renderer>> renderers;
  CollectShown(element, renderers);
  std::ranges::stable_sort(renderers, [](auto& a, auto& b) { return IsDrawnInFront(*b, *a); });
  CommandList drawing;
  _bounds = renderers.at(0)->WorldBounds();
  for (auto& renderer : renderers) {
    _bounds = _bounds.Union(renderer->WorldBounds());
    drawing.DrawRenderer(renderer);
  }
  Rect frame = Grown(_bounds);
  _elementTexture = MakeTexture(frame.Size() * PixelsPerUnitFor(frame.Size()));
  drawing.Run(_elementTexture, {}, frame);
  _grayQuad = MakeQuad("gray render quad", frame, kGrayOrder, _elementTexture, kWhole);
  _grayQuad->material = Assets::Find<Material>("grayscale");
  _grayQuad->color = grayColor;
  _paneQuad = MakeQuad("pane render quad", frame, kPaneOrder, nullptr, kWhole);
}

Ref<RenderTexture> Slicer::OutlinedElement(const Ref<Material>& look) {
  Ref<Material> outline = Material::For(*this, look);
  outline->numbers["_OutlineDist"] = size * _elementTexture->Size().x / Grown(_bounds).width;
  outline->SetColor(outlineColor);
  Ref<RenderTexture> outlined = MakeTexture(_elementTexture->Size());
  outlined->CopyFrom(_elementTexture, outline);
  return outlined;
}

Slicer::Ring Slicer::RingOn(const Ref<Transform>& element, Ring points, Vec2 createPosition) {
  for (Vec2& point : points) point = element->ToWorld(Vec3(point - createPosition));
  return points;
}

Ref<SlicePlace> Slicer::Cut(std::vector<Ring> rings) {
  Vec2 centroid;
  for (Vec2 point : rings.at(0)) centroid += point / static_cast<float>(rings[0].size());
  Ref<MeshRenderer> picture = MakeRenderer("simple slice", centroid, kPlaceOrder);
  Rect frame = Grown(_bounds);
  for (Ring& ring : rings) {
    for (Vec2& point : ring) {
      picture->mesh->uv.push_back({(point.x - frame.x) / frame.width, (point.y - frame.y) / frame.height});
      point -= centroid;
      picture->mesh->vertices.push_back(point);
    }
  }
  picture->mesh->triangles = Triangulate(rings);
  picture->texture = _elementTexture;
  picture->SetEnabled(false);
  picture->object->Add<PolygonCollider>()->paths = std::move(rings);
  _places.push_back(picture->object->Add<SlicePlace>());
  picture->SetActive(true);
  return _places.back();
}

// Three to a row, rows upwards. Gives the size of them all.
static Vec2 GeneratePartitions(std::vector<Rect>& cells) {
  Vec2 all, next;
  for (size_t i = 0; i < cells.size(); ++i) {
    if (i % 3 == 0) next = {0, all.y};
    cells[i].x = next.x;
    cells[i].y = next.y;
    next.x += cells[i].width;
    all = {std::max(all.x, next.x), std::max(all.y, next.y + cells[i].height)};
  }
  return all;
}

std::vector<Ref<MeshRenderer>> Slicer::DrawAtlas() {
  std::vector<Rect> frames;
  for (auto& place : _places) frames.push_back(Grown(place->Picture()->WorldBounds()));
  std::vector<Rect> cells = frames;
  Vec2 all = GeneratePartitions(cells);
  CommandList drawing;
  for (size_t i = 0; i < cells.size(); ++i) {
    Ref<MeshRenderer> part = _places[i]->Picture();
    Vec2 inCell = cells[i].Min() + (Vec2(part->Position()) - frames[i].Min());
    drawing.DrawMesh(part->mesh, StampAt(inCell), nullptr, {}, _elementTexture);
  }
  float pixelsPerUnit = PixelsPerUnitFor(all);
  Ref<RenderTexture> plain = MakeTexture(all * pixelsPerUnit, kSmoothSamples);
  drawing.Run(plain, {}, {0, 0, all.x, all.y});
  Ref<RenderTexture> atlas = Outlined(plain, pixelsPerUnit, true);

  std::vector<Ref<MeshRenderer>> pictures;
  for (size_t i = 0; i < cells.size(); ++i) {
    Rect uv{cells[i].x / all.x, cells[i].y / all.y, cells[i].width / all.x, cells[i].height / all.y};
    pictures.push_back(MakeQuad("Outlined Slices" + std::to_string(i), frames[i], SlicePiece::kRestOrder, atlas, uv));
  }
  return pictures;
}

void Slicer::RenderOutline() {
  CommandList drawing;
  for (auto& place : _places)
    if (place->IsFilled()) drawing.DrawRenderer(place->Picture());
  Rect frame = Grown(_bounds);
  Ref<RenderTexture> filled = MakeTexture(_elementTexture->Size(), kSmoothSamples);
  drawing.Run(filled, {}, frame);
  if (_paneTexture) _paneTexture->Destroy();
  _paneQuad->texture = _paneTexture = Outlined(filled, filled->Size().x / frame.width, false);
  _paneQuad->SetActive(true);
}

// Uses the plain one up.
Ref<RenderTexture> Slicer::Outlined(const Ref<RenderTexture>& plain, float pixelsPerUnit, bool withPicture) {
  Ref<Material> outline = Material::For(*this, Assets::Find<Material>("outline"));
  outline->numbers = {{"_OutlineDist", size * pixelsPerUnit}, {"_Picture", withPicture ? 1.0f : 0.0f}};
  outline->SetColor(outlineColor);
  Ref<RenderTexture> outlined = MakeTexture(plain->Size());
  outlined->CopyFrom(plain, outline);
  plain->Destroy();
  return outlined;
}

void Slicer::Release() {
  for (auto& made : std::exchange(_made, {}))
    if (made) Destroy(made);
  for (auto& texture : std::exchange(_textures, {}))
    if (texture) texture->Destroy();
  _places.clear();
}

Ref<RenderTexture> Slicer::MakeTexture(Vec2 pixels, int samples) {
  _textures.push_back(RenderTexture::Create(this, static_cast<int>(pixels.x), static_cast<int>(pixels.y), samples));
  return _textures.back();
}

Ref<MeshRenderer> Slicer::MakeRenderer(std::string name, Vec2 at, int order) {
  _made.push_back(SceneObject::Create(std::move(name), transform));
  _made.back()->SetActive(false);
  Ref<MeshRenderer> renderer = _made.back()->Add<MeshRenderer>();
  renderer->SetPosition(at);
  renderer->mesh = Mesh::Create();
  renderer->layer = layer;
  renderer->order = order;
  return renderer;
}

Ref<MeshRenderer> Slicer::MakeQuad(std::string name, const Rect& area, int order, const Ref<Texture>& texture,
                                   const Rect& uv) {
  Ref<MeshRenderer> quad = MakeRenderer(std::move(name), area.Center(), order);
  for (Vec2 corner : CornersOf({}, Rect::Around({}, area.Size()))) quad->mesh->vertices.push_back(corner);
  for (Vec2 corner : CornersOf({}, uv)) quad->mesh->uv.push_back(corner);
  quad->mesh->triangles = {0, 1, 2, 0, 2, 3};
  quad->texture = texture;
  return quad;
}

}  // namespace lumo
