#pragma once

#include "framework/core/date_time.h"

namespace lumo {

// One downloaded picture and when it was last fetched or used.
struct TextureCacheInfo {
  std::string fileName;
  std::string _creationTime;
  int version = 0;
  std::optional<DateTime> dateTime() const { return DateTime::Parse(_creationTime); }

  template <class Visitor>
  static void Fields(Visitor& visitor) {
    visitor.template Field<&TextureCacheInfo::fileName>("fn");
    visitor.template Field<&TextureCacheInfo::_creationTime>("_creationTime");
    visitor.template Field<&TextureCacheInfo::version>("version");
  }
};

// The list of all downloaded pictures, kept under a preference key.
class DataCache {
 public:
  DataCache() = default;
  explicit DataCache(std::string cacheImageDataID) : _cacheImageDataID(std::move(cacheImageDataID)) {}
  size_t Count() const { return arrayDataTexture.size(); }
  const TextureCacheInfo& operator[](size_t index) const { return arrayDataTexture.at(index); }

  void UpdateLoadData();
  void SerializeData() const;
  void UpdateTime(const std::string& fileName, const DateTime& dateTime);
  void RemoveImage(const std::string& fileName);
  RECORD(imageCount, arrayDataTexture)

 private:
  int imageCount = 0;
  std::vector<TextureCacheInfo> arrayDataTexture;
  std::string _cacheImageDataID;
};

}  // namespace lumo
