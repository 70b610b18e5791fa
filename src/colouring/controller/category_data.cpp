#include "colouring/controller/category_data.h"

#include "framework/core/localization_manager.h"

namespace lumo::Colouring {

REGISTER_TYPE(DataColoringCategory)

Routine DataColoringCategory::LoadThumbnails() {
  AssetLoad<LayeredPicture> load = Assets::Load<LayeredPicture>(arrayArtboards);
  co_await load;
  UnloadThumbnails();
  if (!load.Succeeded()) Log::Error("The pages of " + name + " can't be loaded: " + load.Error());
  for (const auto& page : load.Results()) {
    arrayArtboardThumbnails.push_back(page->blankThumbnail);
    coloredThumbnails.push_back(page->thumbnail);
  }
  load.Release();
}

void DataColoringCategory::UnloadThumbnails() {
  arrayArtboardThumbnails.clear();
  coloredThumbnails.clear();
}

Routine DataColoringCategory::LoadArtboard(size_t index) {
  UnloadArtboard();
  AssetLoad<LayeredPicture> load = Assets::Load<LayeredPicture>(std::string_view(arrayArtboards.at(index)));
  co_await load;
  if (!load.Succeeded()) Log::Error("A page of " + name + " can't be loaded: " + load.Error());
  LoadedItemArtboard = load.Result();
  load.Release();
}

std::string DataColoringCategory::Title() const {
  return LocalizationManager::GetTranslation("TEXT_COLOURING_" + std::string(EnumName(category)));
}

size_t DataColoringCategory::IndexOf(const std::string& artboard) const {
  return static_cast<size_t>(std::ranges::find(arrayArtboards, artboard) - arrayArtboards.begin());
}

std::string DataColoringCategory::SpokenNameOf(const std::string& artboard) const {
  const size_t index = IndexOf(artboard);
  return index < spokenNames.size() ? spokenNames[index] : "";
}

Deed DataColoringCategory::DeedOf(const std::string& artboard) const {
  const size_t index = IndexOf(artboard);
  return index < deeds.size() ? deeds[index] : Deed();
}

Treat DataColoringCategory::TreatOf(const std::string& artboard) const {
  const size_t index = IndexOf(artboard);
  return index < treats.size() ? treats[index] : Treat();
}

}  // namespace lumo::Colouring
