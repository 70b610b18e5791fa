#pragma once

#include "engine/engine.h"
#include "engine/layers/layered_picture.h"

namespace lumo::Colouring {

enum class Category { NONE, JUNGLE, VEHICLES, KITCHEN, BUGS, DINO, TOY, SEA, FARM, FLOWERS, DRAWINGTOOL };

// Something to eat on a page, in units from its middle. It has no size where there is none.
struct Treat {
  Vec2 at, size;
  RECORD(at, size)
};

// What whom a page is about does when it is finished: a state of the animation "colouring_hero", and his voice.
struct Deed {
  std::string act = "Dance", voice;
  RECORD(act, voice)
};

// The pages of one theme. It holds their thumbnails while the child chooses, and one page at a time.
class DataColoringCategory : public DataAsset {
  FIELDS(DataAsset, category, arrayArtboards, spokenNames, deeds, treats, finale, openedItem, openedItemThumbnail)
  Category category = Category::NONE;
  std::vector<std::string> arrayArtboards;  // pictures in layers
  std::vector<std::string> spokenNames;     // a line for each of them, or an empty text
  std::vector<Deed> deeds;                  // one for each, or none
  std::vector<Treat> treats;                // what whom the page is about eats when it is finished; or none
  Ref<SceneObject> finale;                  // comes onto every finished page
  std::string openedItem;                   // a page that needs no load, and its thumbnail
  Ref<Sprite> openedItemThumbnail;
  std::vector<Ref<Sprite>> arrayArtboardThumbnails, coloredThumbnails;
  Ref<LayeredPicture> LoadedItemArtboard;  // none after a load that failed

  Routine LoadThumbnails();
  void UnloadThumbnails();
  const Ref<Sprite>& GetArtboardThumbnail(size_t index) const { return arrayArtboardThumbnails.at(index); }
  Routine LoadArtboard(size_t index);
  void UnloadArtboard() { LoadedItemArtboard = nullptr; }
  Ref<LayeredPicture> GetOpenedArtboard() const { return Assets::Find<LayeredPicture>(openedItem); }
  const Ref<Sprite>& GetOpenedArtboardThumbnail() const { return openedItemThumbnail; }
  std::string Title() const;  // in the language in force
  std::string SpokenNameOf(const std::string& artboard) const;
  Deed DeedOf(const std::string& artboard) const;
  Treat TreatOf(const std::string& artboard) const;

 private:
  size_t IndexOf(const std::string& artboard) const;
};

}  // namespace lumo::Colouring
