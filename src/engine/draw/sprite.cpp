/*
 * Makes sprites and textures, either by name from the content's index of pictures or from pictures
 * in memory. The two loaders at the end of the unnamed namespace serve Assets: a sprite is found
 * by its name and asks Assets for the texture of its file. The index is read at the first request
 * for a content folder and kept. Pictures in memory go through Texture::From, which gives the new
 * texture to Assets and returns a Ref to it.
 */
#include "engine/draw/sprite.h"

#include <map>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/draw/texture_store.h"
#include "engine/phases.h"

namespace lumo {

namespace {

struct NamedPicture {
  std::string file;
  Rect rect;
  Vec2 pivot{0.5f, 0.5f};
  std::vector<float> border;  // left, bottom, right, top
  float pixelsPerUnit = 100;
  std::vector<std::string> labels;
  RECORD(file, rect, pivot, border, pixelsPerUnit, labels)
};

// All pictures of the content, as its build listed them.
struct PictureIndex {
  // byFile points into byName, so an index has to stay where it was built, as it does in `known`;
  // a copy would still point into the first one.
  std::map<std::string, NamedPicture> byName;
  std::map<std::string, const NamedPicture*> byFile;  // some have several names

  PictureIndex() {
    ReadContext context;
    context.file = "sprites.json";
    // Without the file the index stays empty and is kept like that, so lookups in it find nothing
    // until ReloadPictures clears it.
    if (!Assets::FileExists(context.file)) {
      Log::Error("the content has no pictures: it isn't built yet");
      return;
    }
    const Data index = Data::Parse(Assets::ReadFile(context.file), context.file);
    ValueCodec<decltype(byName)>::Read(byName, index, context);
    // Of several names for one file the last in alphabetical order wins, and LoadTexture takes its
    // rect.
    for (auto& [name, picture] : byName) byFile[picture.file] = &picture;
  }
  static const PictureIndex& Get() {
    // The [] builds the index when the path is new; later runs with the same content find it
    // there.
    if (!current) current = &known[Assets::FullPath("sprites.json")];
    return *current;
  }
  static inline std::map<std::string, PictureIndex> known;  // by file: a run may have other content than the last one
  static inline PerRun<const PictureIndex*> current;
};

std::unique_ptr<Asset> LoadSprite(const std::string& name) {
  const auto& pictures = PictureIndex::Get().byName;
  const auto found = pictures.find(name);
  if (found == pictures.end()) return nullptr;
  const NamedPicture& picture = found->second;
  auto sprite = std::make_unique<Sprite>();
  sprite->texture = Assets::Find<Texture>(picture.file);
  // The texture is just the part cut out of the file, so a picture of 64 by 32 at 40, 20 starts at
  // 0, 0 here.
  sprite->pixels = {0, 0, picture.rect.width, picture.rect.height};
  sprite->pivot = picture.pivot;
  sprite->pixelsPerUnit = picture.pixelsPerUnit;
  // With any other count of numbers the sprite keeps its own default borders.
  if (picture.border.size() == 4) {
    sprite->left = picture.border[0];
    sprite->bottom = picture.border[1];
    sprite->right = picture.border[2];
    sprite->top = picture.border[3];
  }
  return sprite;
}

std::unique_ptr<Asset> LoadTexture(const std::string& file) {
  const auto& files = PictureIndex::Get().byFile;
  const auto found = files.find(file);
  if (found == files.end()) return nullptr;
  const Rect& part = found->second->rect;  // the rest of the file is empty
  auto texture = std::make_unique<Texture>();
  texture->width = static_cast<int>(part.width);
  texture->height = static_cast<int>(part.height);
  // While the app doesn't draw there is no backend, and the size is enough for layout. Otherwise
  // the backend gets the file and where the part starts; no pixels are read here.
  if (!texture->backend) return texture;
  texture->backend->file = file;
  texture->backend->fileX = static_cast<int>(part.x);
  texture->backend->fileY = static_cast<int>(part.y);
  return texture;
}

std::vector<std::string> SpritesWithLabel(std::string_view label) {
  std::vector<std::string> names;
  for (auto& [name, picture] : PictureIndex::Get().byName)
    if (std::ranges::find(picture.labels, label) != picture.labels.end()) names.push_back(name);
  return names;
}

// Runs while the program's statics are set up, so it just registers the functions and leaves the
// index unread.
const bool isRegistered = [] {
  RegisterAssetLoader(typeid(Sprite), LoadSprite, SpritesWithLabel);
  RegisterAssetLoader(typeid(Texture), LoadTexture);
  return true;
}();

}  // namespace

void ReloadPictures() {
  // This pointer leads into `known` and would dangle after the clear.
  PictureIndex::current = nullptr;
  PictureIndex::known.clear();
}

Texture::Texture() {
  if (App::Options().draws) backend = std::make_unique<TextureBackend>();
}
Texture::~Texture() = default;

Ref<Texture> Texture::From(std::unique_ptr<Picture> picture, std::string name) {
  auto texture = std::make_unique<Texture>();
  // Taken before the move into Assets, after which `texture` is null.
  Ref<Texture> made = texture.get();
  made->name = std::move(name);
  // The border doesn't count: 104 pixels with a border of 2 make a width of 100. Both sizes are
  // read before the picture is moved away; without a backend its pixels are freed on return.
  made->width = picture->Width() - 2 * picture->Border();
  made->height = picture->Height() - 2 * picture->Border();
  if (made->backend) made->backend->picture = std::move(picture);
  Assets::Add(std::move(texture));
  return made;
}

Ref<Texture> Texture::FromPixels(int width, int height, std::vector<uint8_t> rgba, std::string name) {
  // Both factors are widened first, so that the product can't overflow an int. Surplus bytes are
  // let through.
  if (rgba.size() < static_cast<size_t>(width) * static_cast<size_t>(height) * 4)
    throw std::out_of_range("too few pixels");
  return From(std::make_unique<Picture>(Pixels::From(width, height, std::move(rgba))), std::move(name));
}

Ref<Texture> Texture::FromFile(std::string_view bytes, std::string name) {
  try {
    // The name is copied, not moved, because the message below still needs it.
    return From(std::make_unique<Picture>(Pixels::Decode(bytes)), name);
  } catch (const std::runtime_error& error) {
    Log::Error("the picture \"" + name + "\" can't be read: " + error.what());
    return nullptr;
  }
}

Ref<Sprite> Sprite::Create(const Ref<Texture>& texture, Rect pixels, Vec2 pivot, float pixelsPerUnit) {
  auto sprite = std::make_unique<Sprite>();
  // As in Texture::From, the Ref has to be taken before Assets gets the pointer.
  Ref<Sprite> kept = sprite.get();
  sprite->texture = texture;
  sprite->pixels = pixels;
  sprite->pivot = pivot;
  sprite->pixelsPerUnit = pixelsPerUnit;
  Assets::Add(std::move(sprite));
  return kept;
}

}  // namespace lumo
