#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/assets.h"

namespace lumo {

// Data assets lie in content/data/<name>.json, in sub-folders too. The name is the file's.

// The place of a data asset, below the content folder; empty when there is none.
std::string DataAssetFile(const std::string& name);
std::vector<std::string> DataAssetsWithLabel(std::string_view label);
std::vector<std::string> DataAssetsInFolder(std::string_view folder);
void ForgetDataAssetFiles();

// Hands the new asset to `keep` before its fields are read: assets may refer to each other in a circle. Tells whether a
// field refers to a template.
bool ReadDataAsset(Data data, const std::string& file, const std::string& name,
                   const std::function<void(std::unique_ptr<Asset>)>& keep);

void FreeUnusedAssets();  // within a game: memory isn't handed back to the system, which takes half a frame

}  // namespace lumo
