#include "engine/draw/sprite.h"

#include <map>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/draw/texture_store.h"

namespace lumo {

namespace {

struct PictureFile {
  int width = 0, height = 0;  // as far as its pictures reach
  int pictures = 0;
};

struct NamedPicture {
  std::string file;
  Rect rect;
  Vec2 pivot{0.5f, 0.5f};
  std::vector<float> border;  // left, bottom, right, top
  float pixelsPerUnit = 100;
  std::vector<std::string> labels;
  RECORD(file, rect, pivot, border, pixelsPerUnit, labels)
};

// All pictures of the content by name, as its build listed them.
struct PictureIndex {
  std::map<std::string, NamedPicture> pictures;
  std::map<std::string, PictureFile> files;

  PictureIndex() {
    ReadContext context;
    context.file = "sprites.json";
    if (!Assets::FileExists(context.file)) {
      Log::Error("the content has no pictures: it isn't built yet");
      return;
    }
    const Data index = Data::Parse(Assets::ReadFile(context.file), context.file);
    ValueCodec<decltype(pictures)>::Read(pictures, index, context);
    for (auto& [name, picture] : pictures) {
      PictureFile& file = files[picture.file];
      file.width = std::max(file.width, static_cast<int>(picture.rect.Max().x));
      file.height = std::max(file.height, static_cast<int>(picture.rect.Max().y));
      ++file.pictures;
    }
  }
  static const PictureIndex& Get() {
    static const PictureIndex index;
    return index;
  }
};

std::unique_ptr<Asset> LoadSprite(const std::string& name) {
  const auto& pictures = PictureIndex::Get().pictures;
  auto found = pictures.find(name);
  if (found == pictures.end()) return nullptr;
  const NamedPicture& picture = found->second;
  auto sprite = std::make_unique<Sprite>();
  sprite->texture = Assets::Find<Texture>(picture.file);
  sprite->pixels = picture.rect;
  sprite->pivot = picture.pivot;
  sprite->pixelsPerUnit = picture.pixelsPerUnit;
  if (picture.border.size() == 4) {
    sprite->left = picture.border[0];
    sprite->bottom = picture.border[1];
    sprite->right = picture.border[2];
    sprite->top = picture.border[3];
  }
  return sprite;
}

std::vector<std::string> SpritesWithLabel(std::string_view label) {
  std::vector<std::string> names;
  for (auto& [name, picture] : PictureIndex::Get().pictures)
    if (std::ranges::find(picture.labels, label) != picture.labels.end()) names.push_back(name);
  return names;
}

std::unique_ptr<Asset> LoadTexture(const std::string& path) {
  const auto& files = PictureIndex::Get().files;
  auto found = files.find(path);
  if (found == files.end()) return nullptr;
  const PictureFile& file = found->second;
  auto texture = std::make_unique<Texture>();
  texture->width = file.width;
  texture->height = file.height;
  if (!texture->backend) return texture;
  texture->backend->file = path;
  // A picture alone in its file may be seen up to its very edge, where a page would mix in what lies beside it.
  texture->backend->isPage = file.pictures > 1 && std::max(file.width, file.height) <= TextureStore::kPageSize;
  return texture;
}

const bool isRegistered = [] {
  RegisterAssetLoader(typeid(Sprite), LoadSprite, SpritesWithLabel);
  RegisterAssetLoader(typeid(Texture), LoadTexture);
  return true;
}();

}  // namespace

Texture::Texture() {
  if (App::Options().draws) backend = std::make_unique<TextureBackend>();
}
Texture::~Texture() = default;

static Ref<Texture> Keep(std::unique_ptr<Texture> texture, std::string name) {
  Ref<Texture> kept = texture.get();
  texture->name = std::move(name);
  Assets::Add(std::move(texture));
  return kept;
}

static std::unique_ptr<Texture> FromPicture(Picture picture) {
  auto texture = std::make_unique<Texture>();
  texture->width = picture.Width();
  texture->height = picture.Height();
  if (!texture->backend) return texture;
  texture->backend->isPage = picture.Width() == TextureStore::kPageSize && picture.Height() == TextureStore::kPageSize;
  texture->backend->picture = std::move(picture);
  texture->backend->MarkChanged(0, 0, texture->width, texture->height);
  return texture;
}

Ref<Texture> Texture::FromPixels(int width, int height, const std::vector<uint8_t>& rgba, std::string name) {
  if (rgba.size() < static_cast<size_t>(width) * static_cast<size_t>(height) * 4) throw std::out_of_range("too few pixels");
  Picture picture(width, height);
  picture.Write(0, 0, width, height, rgba.data());
  return Keep(FromPicture(std::move(picture)), std::move(name));
}

Ref<Texture> Texture::FromFile(std::string_view bytes, std::string name) {
  try {
    return Keep(FromPicture(Picture::Decode(bytes)), std::move(name));
  } catch (const std::runtime_error& error) {
    Log::Error("the picture \"" + name + "\" can't be read: " + error.what());
    return nullptr;
  }
}

void Texture::SetPixels(int x, int y, int partWidth, int partHeight, const std::vector<uint8_t>& rgba) {
  if (x < 0 || y < 0 || x + partWidth > width || y + partHeight > height ||
      rgba.size() < static_cast<size_t>(partWidth) * static_cast<size_t>(partHeight) * 4) {
    throw std::out_of_range("these pixels don't fit the texture");
  }
  if (!backend) return;
  backend->picture.Write(x, y, partWidth, partHeight, rgba.data());
  backend->MarkChanged(x, y, partWidth, partHeight);
}

Ref<Sprite> Sprite::Create(const Ref<Texture>& texture, Rect pixels, Vec2 pivot, float pixelsPerUnit) {
  auto sprite = std::make_unique<Sprite>();
  Ref<Sprite> kept = sprite.get();
  sprite->texture = texture;
  sprite->pixels = pixels;
  sprite->pivot = pivot;
  sprite->pixelsPerUnit = pixelsPerUnit;
  Assets::Add(std::move(sprite));
  return kept;
}

}  // namespace lumo
