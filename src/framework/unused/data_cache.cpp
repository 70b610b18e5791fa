/*
 * Keeps the list of pictures in step with its stored JSON: each change is saved at once, and
 * loading replaces the list in memory.
 */
#include "framework/unused/data_cache.h"

#include "framework/unused/json_file_loader.h"

namespace lumo {

void DataCache::UpdateLoadData() {
  // Loading into a separate object leaves the current list alone on failure, which is then saved
  // under the key.
  DataCache stored;
  if (JsonFileLoader::TryLoadJsonFile(_cacheImageDataID, stored)) {
    imageCount = stored.imageCount;
    arrayDataTexture = std::move(stored.arrayDataTexture);
  } else {
    SerializeData();
  }
}

void DataCache::SerializeData() const { JsonFileLoader::TrySaveJsonFile(_cacheImageDataID, *this); }

void DataCache::UpdateTime(const std::string& fileName, const DateTime& dateTime) {
  auto found = std::ranges::find(arrayDataTexture, fileName, &TextureCacheInfo::fileName);
  if (found != arrayDataTexture.end()) {
    found->_creationTime = dateTime.ToText();
  } else {
    arrayDataTexture.push_back({fileName, dateTime.ToText()});
    // The count is stored beside the list, so it must change with each insertion and removal.
    ++imageCount;
  }
  SerializeData();
}

void DataCache::RemoveImage(const std::string& fileName) {
  auto found = std::ranges::find(arrayDataTexture, fileName, &TextureCacheInfo::fileName);
  if (found == arrayDataTexture.end()) return;
  arrayDataTexture.erase(found);
  --imageCount;
  SerializeData();
}

}  // namespace lumo
