#include "educational/letters/tracing/shapes_manager.h"

#include "educational/letters/alphabet.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(ShapesManager)

std::string ShapesManager::Entry::Clip() const { return clip.empty() ? Alphabet::Of(symbol).NameLine() : clip; }

Ref<Sprite> ShapesManager::Entry::Picture() const {
  if (!picture.empty()) return Assets::Find<Sprite>(picture);
  const Letter& letter = Alphabet::Of(symbol);
  return letter.words[symbol == letter.upper ? 0 : 1].Picture();
}

Ref<ShapesManager> ShapesManager::Named(const std::string& name) {
  for (auto& catalogue : FindAll<ShapesManager>())
    if (catalogue->Name() == name) return catalogue;
  return nullptr;
}

Ref<ShapesManager> ShapesManager::GetCurrentShapesManager() {
  Ref<ShapesManager> current = Named(shapesManagerReference);
  if (!current) Log::Error("Tracing shape manager is null with id " + shapesManagerReference);
  return current;
}

int ShapesManager::IndexOf(const std::string& symbol) const {
  auto found = std::ranges::find(shapes, symbol, &Entry::symbol);
  return found == shapes.end() ? -1 : static_cast<int>(found - shapes.begin());
}

int ShapesManager::StarsFor(float seconds) {
  constexpr float starsTimePeriod = 15;
  return std::max(3 - static_cast<int>(seconds / starsTimePeriod), 1);
}

static std::string Key(const std::string& rest) { return "Scrivlane-" + rest; }

static std::string GetLockedStrKey(int ID, const ShapesManager& shapesManager) {
  return Key(shapesManager.shapePrefix + "-Shape-" + std::to_string(ID) + "-isLocked");
}

static std::string GetStarsStrKey(int ID, const ShapesManager& shapesManager) {
  return Key(shapesManager.shapePrefix + "-Shape-" + std::to_string(ID) + "-Stars");
}

int DataManager::GetShapeStars(int ID, const ShapesManager& shapesManager) {
  return Preferences::GetInt(GetStarsStrKey(ID, shapesManager));
}

void DataManager::SaveShapeStars(int ID, int stars, const ShapesManager& shapesManager) {
  Preferences::SetInt(GetStarsStrKey(ID, shapesManager), std::max(stars, GetShapeStars(ID, shapesManager)));
  Preferences::Save();
}

void DataManager::ResetGame() {
  for (auto& catalogue : FindAll<ShapesManager>()) {
    catalogue->lastSelectedGroup = 0;
    for (int ID = 0; ID < catalogue->Count(); ++ID) {
      Preferences::Delete(GetLockedStrKey(ID, *catalogue));
      Preferences::Delete(GetStarsStrKey(ID, *catalogue));
    }
  }
  Preferences::Delete(Key("-TracingMode"));
  Preferences::Save();
}

bool DataManager::IsShapeLocked(int ID, const ShapesManager& shapesManager) {
  return ID != 0 && Preferences::GetInt(GetLockedStrKey(ID, shapesManager), 1) == 1;
}

void DataManager::SaveShapeLockedStatus(int ID, bool isLocked, const ShapesManager& shapesManager) {
  Preferences::SetInt(GetLockedStrKey(ID, shapesManager), isLocked);
  Preferences::Save();
}

ShapesManager::TracingMode DataManager::GetTracingModeValue() {
  return Preferences::GetInt(Key("-TracingMode")) ? ShapesManager::TracingMode::LINE : ShapesManager::TracingMode::FILL;
}

void DataManager::SaveTracingModeValue(ShapesManager::TracingMode mode) {
  Preferences::SetInt(Key("-TracingMode"), static_cast<int>(mode));
  Preferences::Save();
}

}  // namespace lumo::Educational::Letters::Tracing
