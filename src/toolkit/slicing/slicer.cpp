/*
 * Cuts a picture into pieces. RenderItemElement prepares a texture of the element, Cut makes one
 * hidden place for each shape, and DrawAtlas packs all the pieces into one outlined texture and
 * returns a quad for each. Drawing is not done in these calls but queued in _toDraw, in an order
 * where each entry may use the results of those before it; DrawNext runs one entry and
 * FinishDrawing all that are left. RenderOutline then shows the outlined pieces of the filled
 * places. Textures and objects made on the way are recorded, so that Release can remove them
 * before the next element.
 */
#include "toolkit/slicing/slicer.h"

namespace lumo {

REGISTER_TYPE(Slicer)

static constexpr Rect kWhole{0, 0, 1, 1};

// Adds the margin on all four sides: a box 4 wide becomes 4 + 2 * kMargin wide around the same
// centre.
static Rect Grown(const Rect& box) { return Rect::Around(box.Center(), box.Size() + Vec2{2, 2} * Slicer::kMargin); }

// As sharp as the screen, unless the texture would get too large. A window that is tiny now may be enlarged meanwhile.
static float PixelsPerUnitFor(Vec2 units) {
  constexpr float longestSide = 2048, leastSharpness = 20;
  float onScreen = std::max(leastSharpness, Screen::Size().y / Camera::Main()->View().height);
  // With 1080 pixels for a view 10 high, the screen gives 108 per unit. A picture 30 units wide is
  // held to 2048 / 30, about 68.
  return std::min(onScreen, longestSide / std::max(units.x, units.y));
}

static void CollectShown(const Ref<Transform>& root, std::vector<Ref<Renderer>>& found) {
  for (auto& renderer : root->object->GetAll<Renderer>())
    if (renderer->Enabled()) found.push_back(renderer);
  // A hidden child is left out with everything below it. The root's own state is not asked for.
  for (auto& child : root->Children())
    if (child->object->IsActive()) CollectShown(child, found);
}

void Slicer::RenderItemElement(const Ref<Transform>& element) {
  Release();
  std::vector<Ref<Renderer>> renderers;
  CollectShown(element, renderers);
  // Back to front, so that later drawings cover earlier ones; the stable sort keeps the order of
  // the hierarchy where neither is in front.
  std::ranges::stable_sort(renderers, [](auto& a, auto& b) { return IsDrawnInFront(*b, *a); });
  auto drawing = std::make_shared<CommandList>();
  // Starts from a real box, as an empty one could pull the origin into the union. at(0) throws
  // when the element shows nothing, so it needs at least one enabled renderer.
  _bounds = renderers.at(0)->WorldBounds();
  for (auto& renderer : renderers) {
    _bounds = _bounds.Union(renderer->WorldBounds());
    drawing->DrawRenderer(renderer);
  }
  Rect frame = Grown(_bounds);
  _elementTexture = MakeTexture(frame.Size() * PixelsPerUnitFor(frame.Size()));
  // The frame is fixed now but the drawing runs later: the distance moved since then is passed
  // along, and an element that is gone by then is skipped.
  _toDraw.push_back([=, this, stoodAt = element->Position()] {
    if (element) drawing->Run(_elementTexture, StampAt(element->Position() - stoodAt), frame);
  });
  _grayQuad = MakeQuad("gray render quad", frame, kGrayOrder, _elementTexture, kWhole);
  _grayQuad->material = Assets::Find<Material>("grayscale");
  _grayQuad->color = grayColor;
  _paneQuad = MakeRenderer("pane render quad", {}, kPaneOrder);
}

static void AddQuad(Mesh& mesh, const Rect& area, const Rect& uv) {
  // Lets several quads share one mesh: the second starts at vertex 4 and gets the triangles 4, 5,
  // 6 and 4, 6, 7.
  const int first = static_cast<int>(mesh.vertices.size());
  for (Vec2 corner : CornersOf({}, area)) mesh.vertices.push_back(corner);
  for (Vec2 corner : CornersOf({}, uv)) mesh.uv.push_back(corner);
  for (int corner : {0, 1, 2, 0, 2, 3}) mesh.triangles.push_back(first + corner);
}

// A part of a picture through a material, into the same part of another.
static void DrawPart(const Ref<RenderTexture>& source, const Rect& uv, const Ref<Material>& through,
                     const Ref<RenderTexture>& target) {
  const Ref<Mesh> part = Mesh::Create();
  // The same rectangle serves as area and as uv, so the part lands where it came from.
  AddQuad(*part, uv, uv);
  CommandList drawing;
  drawing.DrawMesh(part, {}, through, {}, source);
  drawing.Run(target, {}, kWhole);
}

Ref<RenderTexture> Slicer::OutlinedElement(const Ref<Material>& look) {
  Ref<Material> outline = Material::For(*this, look);
  // Turns the width from units into pixels of this texture: at 1000 pixels for 10 units, a size of
  // 0.1 becomes 10.
  outline->numbers["_OutlineDist"] = size * _elementTexture->Size().x / Grown(_bounds).width;
  outline->SetColor(outlineColor);
  Ref<RenderTexture> outlined = MakeTexture(_elementTexture->Size());
  // Each strip is an entry of its own, which spreads the outline over four calls of DrawNext.
  // Strip 1 covers the heights from 0.25 to 0.5.
  constexpr int strips = 4;
  for (int i = 0; i < strips; ++i) {
    const Rect strip{0, static_cast<float>(i) / strips, 1, 1.0f / strips};
    _toDraw.push_back([=, this] { DrawPart(_elementTexture, strip, outline, outlined); });
  }
  // Still undrawn: it holds the outline only once the queue has got through the four strips.
  return outlined;
}

Slicer::Ring Slicer::RingOn(const Ref<Transform>& element, Ring points, Vec2 createPosition) {
  for (Vec2& point : points) point = element->ToWorld(Vec3(point - createPosition));
  return points;
}

// From the ring's point, away from what it holds, so that all its sides move by one.
static Vec2 StepOutwards(const Slicer::Ring& ring, size_t i, bool isHole) {
  constexpr float kSharpest = 0.3f;  // a sharper corner is cut
  auto side = [&](size_t from) {
    const Vec2 way = (ring[(from + 1) % ring.size()] - ring[from]).Normalized();
    // The normal to the right of the direction of travel, which points outwards on a
    // counter-clockwise ring.
    return Vec2{way.y, -way.x};
  };
  float turns = 0;
  // Adds up to twice the signed area, positive for a counter-clockwise ring, so rings may come in
  // either direction.
  for (size_t k = 0; k < ring.size(); ++k) turns += Cross(ring[k], ring[(k + 1) % ring.size()]);
  const Vec2 before = side((i + ring.size() - 1) % ring.size()), after = side(i);
  // At a right angle the normals (0, -1) and (1, 0) give (1, -1), which moves both sides by
  // exactly 1. On a straight line the result is the normal itself. The sign turns round for a
  // clockwise outline and for a counter-clockwise hole.
  return (before + after) / std::max(kSharpest, 1 + Dot(before, after)) * ((turns > 0) == isHole ? -1 : 1);
}

// Nothing else smooths a mesh's edge: around the rings it fades out.
static void FillRings(Mesh& mesh, const std::vector<Slicer::Ring>& rings, float fading) {
  // The triangles index the points of all rings in sequence, so the vertices must be added in that
  // same order to an empty mesh.
  mesh.triangles = Triangulate(rings);
  for (const Slicer::Ring& ring : rings) mesh.vertices.insert(mesh.vertices.end(), ring.begin(), ring.end());
  const int count = static_cast<int>(mesh.vertices.size());
  mesh.alpha.assign(mesh.vertices.size(), 1);
  for (const Slicer::Ring& ring : rings) {
    // Every earlier ring has added one outer vertex per point, so the surplus over count is this
    // ring's first index. With rings of 4 and 3 points, count is 7 and the second ring starts at
    // 11 - 7 = 4.
    const int first = static_cast<int>(mesh.vertices.size()) - count, size = static_cast<int>(ring.size());
    for (int i = 0; i < size; ++i) {
      const int here = first + i, next = first + (i + 1) % size;
      // The first ring is the outline and the others are holes, whose edges fade towards their
      // inside.
      mesh.vertices.push_back(ring[i] + StepOutwards(ring, i, &ring != &rings[0]) * fading);
      mesh.alpha.push_back(0);
      // Two triangles join a side to its transparent twin; the twin of vertex k is count + k. The
      // last side wraps round to the first point.
      mesh.triangles.insert(mesh.triangles.end(), {here, next, count + next, here, count + next, count + here});
    }
  }
}

Ref<SlicePlace> Slicer::Cut(std::vector<Ring> rings) {
  Vec2 centroid;
  // The mean of the outline's corners, not of its area. It becomes the object's position, and the
  // rings are then made relative to it.
  for (Vec2 point : rings.at(0)) centroid += point / static_cast<float>(rings[0].size());
  Ref<MeshRenderer> picture = MakeRenderer("simple slice", centroid, kPlaceOrder);
  Rect frame = Grown(_bounds);
  for (Ring& ring : rings)
    for (Vec2& point : ring) point -= centroid;
  // The fading edge is one pixel of the element's texture wide.
  FillRings(*picture->mesh, rings, 1 / PixelsPerUnitFor(frame.Size()));
  for (Vec2 corner : picture->mesh->vertices) {
    // Undoes the shift by the centroid to find the vertex in the element's frame: in a frame from
    // (-2, -2) that measures 4 by 4, the point (1, 0) gets the uv (0.75, 0.5). The frame must be
    // the one the texture was drawn with.
    const Vec2 place = corner + centroid - frame.Min();
    picture->mesh->uv.push_back({place.x / frame.width, place.y / frame.height});
  }
  picture->texture = _elementTexture;
  picture->SetEnabled(false);
  picture->object->Add<PolygonCollider>()->paths = std::move(rings);
  _places.push_back(picture->object->Add<SlicePlace>());
  // The object is active but its renderer stays off: the place is unseen until it turns grey or is
  // filled.
  picture->SetActive(true);
  return _places.back();
}

// Three to a row, rows upwards. Gives the size of them all.
static Vec2 GeneratePartitions(std::vector<Rect>& cells) {
  Vec2 all, next;
  for (size_t i = 0; i < cells.size(); ++i) {
    // A new row starts above the tallest cell so far. Cells of 2x1, 2x3, 1x1 and 4x1 put the
    // fourth at (0, 3) and give 5 by 4 in all.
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
  const Vec2 all = GeneratePartitions(cells);
  const float pixelsPerUnit = PixelsPerUnitFor(all);
  // Both have the same size, so one uv rectangle fits the plain pieces and their outlined copies.
  Ref<RenderTexture> plain = MakeTexture(all * pixelsPerUnit), atlas = MakeTexture(plain->Size());
  auto parts = std::make_shared<CommandList>();
  for (size_t i = 0; i < cells.size(); ++i) {
    Ref<MeshRenderer> part = _places[i]->Picture();
    // Keeps the piece's position within its frame: with a cell at (5, 0), a frame at (1, 1) and a
    // piece at (2, 3), it is drawn at (6, 2).
    Vec2 inCell = cells[i].Min() + (Vec2(part->Position()) - frames[i].Min());
    parts->DrawMesh(part->mesh, StampAt(inCell), nullptr, {}, _elementTexture);
  }
  _toDraw.push_back([=] { parts->Run(plain, {}, {0, 0, all.x, all.y}); });

  Ref<Material> outline = Material::For(*this, Assets::Find<Material>("outline"));
  outline->numbers["_OutlineDist"] = size * pixelsPerUnit;
  outline->SetColor(outlineColor);
  std::vector<Ref<MeshRenderer>> pictures;
  for (size_t i = 0; i < cells.size(); ++i) {
    const Rect uv{cells[i].x / all.x, cells[i].y / all.y, cells[i].width / all.x, cells[i].height / all.y};
    _toDraw.push_back([=] { DrawPart(plain, uv, outline, atlas); });
    // Entry i belongs to place i, which RenderOutline relies on, so all cuts have to be made
    // before the atlas.
    _outlined.emplace_back(frames[i], uv);
    pictures.push_back(MakeQuad("Outlined Slices" + std::to_string(i), frames[i], SlicePiece::kRestOrder, atlas, uv));
  }
  // Queued last, because the outline entries before it still read this texture.
  _toDraw.push_back([=] { plain->Destroy(); });
  _paneQuad->texture = atlas;
  return pictures;
}

void Slicer::DrawNext() {
  if (_toDraw.empty()) return;
  // Taken out of the queue before it runs, so that the drawing may change or clear the queue
  // without destroying itself.
  const std::function<void()> draw = std::move(_toDraw.front());
  _toDraw.pop_front();
  draw();
}

void Slicer::FinishDrawing() {
  while (!_toDraw.empty()) DrawNext();
}

// The pieces, with their own lines, behind their places: those hide the lines between them.
void Slicer::RenderOutline() {
  // Built afresh from the places filled by now, so it has to be called again when more are filled.
  // The frames are world areas and fit because the pane was placed at the origin.
  const Ref<Mesh> pieces = Mesh::Create();
  for (size_t i = 0; i < _places.size(); ++i)
    if (_places[i]->IsFilled()) AddQuad(*pieces, _outlined.at(i).first, _outlined[i].second);
  _paneQuad->mesh = pieces;
  _paneQuad->SetActive(true);
}

void Slicer::Release() {
  // The lists are emptied before their contents go. An entry may be gone already, as the plain
  // atlas texture is once its queue has run.
  for (auto& made : std::exchange(_made, {}))
    if (made) Destroy(made);
  for (auto& texture : std::exchange(_textures, {}))
    if (texture) texture->Destroy();
  _places.clear();
  _outlined.clear();
  // Entries left over would draw with textures that have just been destroyed.
  _toDraw.clear();
}

Ref<RenderTexture> Slicer::MakeTexture(Vec2 pixels) {
  // Fractions of a pixel are cut off, so the texture can be slightly smaller than asked for.
  _textures.push_back(RenderTexture::Create(this, static_cast<int>(pixels.x), static_cast<int>(pixels.y)));
  return _textures.back();
}

Ref<MeshRenderer> Slicer::MakeRenderer(std::string name, Vec2 at, int order) {
  _made.push_back(SceneObject::Create(std::move(name), transform));
  // Stays inactive while it is put together; whoever wants it seen has to activate it.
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
  // The corners are relative to the centre, where the object stands, so the quad moves and scales
  // about its middle.
  AddQuad(*quad->mesh, Rect::Around({}, area.Size()), uv);
  quad->texture = texture;
  return quad;
}

}  // namespace lumo
