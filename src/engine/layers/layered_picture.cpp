#include "engine/layers/layered_picture.h"

#include <algorithm>

#include "engine/draw/texture_store.h"

namespace lumo {

namespace {

// The file that tools/content/layers.js writes. A corner is the place of the top left one.
struct ImageRecord {
  std::string file;
  int width = 0, height = 0;
  Vec2 corner;
  RECORD(file, width, height, corner)
};
struct RegionRecord {
  Rect pixels;
  Vec2 corner, spot;
  int slot = 0;
  std::vector<std::vector<Vec2>> paths;
  bool isClickable = true, isHidden = false;
  RECORD(pixels, corner, spot, slot, paths, isClickable, isHidden)
};
struct PictureRecord {
  Vec2 size;
  float pixelsPerUnit = 100;
  std::vector<Color> colors;
  std::vector<RegionRecord> regions;
  std::vector<std::vector<Vec2>> silhouette;
  Rect hero;
  std::vector<Rect> eyes;
  ImageRecord sheet, details, outline, behind, thumbnail, blankThumbnail;
  RECORD(size, pixelsPerUnit, colors, regions, silhouette, hero, eyes, sheet, details, outline, behind, thumbnail,
         blankThumbnail)
};

template <class Record>
Record ReadRecord(const std::string& file) {
  Record record;
  ReadContext context;
  context.file = file;
  ValueCodec<Record>::Read(record, Data::Parse(Assets::ReadFile(file), file), context);
  return record;
}

Ref<Texture> TextureOf(const ImageRecord& image) {
  auto texture = std::make_unique<Texture>();
  const Ref<Texture> made = texture.get();
  made->width = image.width;
  made->height = image.height;
  if (made->backend) made->backend->file = image.file;
  Assets::Add(std::move(texture));
  return made;
}

Rect AllOf(const ImageRecord& image) {
  return {0, 0, static_cast<float>(image.width), static_cast<float>(image.height)};
}

Ref<Sprite> SpriteWithCornerAt(Vec2 corner, const Ref<Texture>& texture, Rect pixels, float pixelsPerUnit) {
  const Vec2 size = pixels.Size() / pixelsPerUnit;
  return Sprite::Create(texture, pixels, {-corner.x / size.x, 1 - corner.y / size.y}, pixelsPerUnit);
}

LayeredPicture::Region RegionOf(RegionRecord& record, const Ref<Texture>& sheet, float pixelsPerUnit) {
  for (auto& path : record.paths)
    for (Vec2& point : path) point = point - record.spot;
  return {SpriteWithCornerAt(record.corner - record.spot, sheet, record.pixels, pixelsPerUnit),
          record.spot,
          record.slot,
          std::move(record.paths),
          record.isClickable,
          record.isHidden};
}

std::unique_ptr<Asset> Load(const std::string& name) {
  const std::string file = "layers/" + name + ".json";
  if (!Assets::FileExists(file)) return nullptr;
  auto record = ReadRecord<PictureRecord>(file);
  auto placed = [&](const ImageRecord& image) {
    return SpriteWithCornerAt(image.corner, TextureOf(image), AllOf(image), record.pixelsPerUnit);
  };
  auto centred = [](const ImageRecord& image) { return Sprite::Create(TextureOf(image), AllOf(image)); };
  auto picture = std::make_unique<LayeredPicture>();
  const Ref<Texture> sheet = TextureOf(record.sheet);
  for (RegionRecord& region : record.regions) picture->regions.push_back(RegionOf(region, sheet, record.pixelsPerUnit));
  picture->size = record.size;
  picture->colors = std::move(record.colors);
  picture->details = placed(record.details);
  picture->outline = placed(record.outline);
  picture->thumbnail = centred(record.thumbnail);
  picture->blankThumbnail = centred(record.blankThumbnail);
  picture->silhouette = std::move(record.silhouette);
  picture->hero = record.hero;
  picture->eyes = std::move(record.eyes);
  if (!record.behind.file.empty())
    picture->behind = SpriteWithCornerAt(record.behind.corner, TextureOf(record.behind), AllOf(record.behind),
                                         record.pixelsPerUnit / 2);
  return picture;
}

std::vector<std::string> NamesWithLabel(std::string_view label) {
  auto names = ReadRecord<std::map<std::string, std::vector<std::string>>>("layer_labels.json")[std::string(label)];
  std::ranges::sort(names);
  return names;
}

const bool isRegistered = [] {
  RegisterAssetLoader(typeid(LayeredPicture), Load, NamesWithLabel);
  return true;
}();

}  // namespace

LayeredPicture::Objects LayeredPicture::Assemble(const Ref<Transform>& parent, Look look) const {
  int order = 0;
  auto addLayer = [&](const char* layerName, const Ref<Sprite>& sprite, Vec2 place) {
    Ref<SpriteRenderer> layer = SceneObject::Create(layerName, parent)->Add<SpriteRenderer>();
    layer->sprite = sprite;
    layer->order = order++;
    layer->transform->SetLocalPosition(place);
    return layer;
  };
  Objects objects;
  for (const Region& region : regions) {
    Ref<SpriteRenderer> layer = objects.regions.emplace_back(addLayer("Region", region.sprite, region.spot));
    if (look == Look::Colored) layer->color = colors.at(static_cast<size_t>(region.slot));
    layer->object->Add<PolygonCollider>()->paths = region.paths;
  }
  objects.details = addLayer("Details", details, {});
  if (look == Look::Blank) objects.outline = addLayer("Outline", outline, {});
  return objects;
}

}  // namespace lumo
