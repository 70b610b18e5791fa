#include "educational/letters/tracing/shapes_manager.h"

#include "educational/framework/sounds.h"
#include "educational/letters/alphabet.h"
#include "educational/letters/tracing/strokes.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(ShapesManager)

std::string ShapesManager::Entry::Clip() const { return clip.empty() ? Alphabet::Of(symbol).NameLine() : clip; }

static const Word& WordOf(const std::string& symbol) {
  const Letter& letter = Alphabet::Of(symbol);
  return letter.words[symbol == letter.upper ? 0 : 1];
}

std::string ShapesManager::Entry::WordClip() const {
  return wordClip.empty() && picture.empty() ? WordOf(symbol).Line() : wordClip;
}

void ShapesManager::Entry::PlaySound() const {
  if (picture.empty() && !WordOf(symbol).sound.empty()) Sounds::Play(WordOf(symbol).sound);
}

Ref<Sprite> ShapesManager::Entry::Picture() const {
  return picture.empty() ? WordOf(symbol).Picture() : Assets::Find<Sprite>(picture);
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

const ShapesManager::Entry& ShapesManager::GetNextShape() const {
  const int next = selectedShapeID + 1;
  return shapes.at(static_cast<size_t>(next < Count() ? next : 0));
}

void ShapesManager::RemoveEmptyShapes() {
  std::erase_if(shapes, [](const Entry& entry) {
    try {
      return ReadStrokes(entry.strokes).empty();
    } catch (const DataError& error) {
      Log::Error(error.what());
      return true;
    }
  });
}

int ShapesManager::StarsFor(float seconds) {
  constexpr float starsTimePeriod = 15;
  return std::max(3 - static_cast<int>(seconds / starsTimePeriod), 1);
}

static std::string Key(const std::string& rest) { return "Scrivlane-" + rest; }

static std::string GetMusicMuteStrKey() { return Key("-MusicMute"); }
static std::string GetSFXMuteStrKey() { return Key("-SFXMute"); }
static std::string GetTracingModeStrKey() { return Key("-TracingMode"); }

static void Save(const std::string& key, int value) {
  Preferences::SetInt(key, value);
  Preferences::Save();
}

// A stroke leads from its own number to the next one. An entry is a single shape, so its compound is number 0.
static std::string GetPathStrKey(int ID, int stroke, const ShapesManager& shapesManager) {
  return Key(shapesManager.shapePrefix + "-Shape-" + std::to_string(ID) + "-Compound-0-Path-" +
             std::to_string(stroke + 1) + "-" + std::to_string(stroke + 2));
}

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
  Save(GetStarsStrKey(ID, shapesManager), std::max(stars, GetShapeStars(ID, shapesManager)));
}

Color DataManager::GetPathColor(int ID, int stroke, Color untraced, const ShapesManager& shapesManager) {
  const int rgb = Preferences::GetInt(GetPathStrKey(ID, stroke, shapesManager), -1);
  auto channel = [rgb](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
  return rgb < 0 ? untraced : Color{channel(16), channel(8), channel(0)};
}

void DataManager::SavePathColor(int ID, int stroke, Color color, const ShapesManager& shapesManager) {
  auto byte = [](float channel) { return static_cast<int>(std::lround(channel * 255)); };
  Save(GetPathStrKey(ID, stroke, shapesManager), byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b));
}

bool DataManager::IsMusicMuted() { return Preferences::GetInt(GetMusicMuteStrKey()) == 1; }
bool DataManager::IsSFXMuted() { return Preferences::GetInt(GetSFXMuteStrKey()) == 1; }
void DataManager::SaveMusicMuteValue(int value) { Save(GetMusicMuteStrKey(), value); }
void DataManager::SaveSFXMuteValue(int value) { Save(GetSFXMuteStrKey(), value); }

void DataManager::ResetGame() {
  for (auto& catalogue : FindAll<ShapesManager>()) {
    catalogue->lastSelectedGroup = 0;
    for (int ID = 0; ID < catalogue->Count(); ++ID) {
      Preferences::Delete(GetLockedStrKey(ID, *catalogue));
      Preferences::Delete(GetStarsStrKey(ID, *catalogue));
      const auto strokes = std::ssize(ReadStrokes(catalogue->shapes[static_cast<size_t>(ID)].strokes));
      for (int stroke = 0; stroke < strokes; ++stroke) Preferences::Delete(GetPathStrKey(ID, stroke, *catalogue));
    }
  }
  for (auto& key : {GetTracingModeStrKey(), GetMusicMuteStrKey(), GetSFXMuteStrKey()}) Preferences::Delete(key);
  Preferences::Save();
}

bool DataManager::IsShapeLocked(int ID, const ShapesManager& shapesManager) {
  return ID != 0 && Preferences::GetInt(GetLockedStrKey(ID, shapesManager), 1) == 1;
}

void DataManager::SaveShapeLockedStatus(int ID, bool isLocked, const ShapesManager& shapesManager) {
  Save(GetLockedStrKey(ID, shapesManager), isLocked);
}

ShapesManager::TracingMode DataManager::GetTracingModeValue() {
  return Preferences::GetInt(GetTracingModeStrKey()) ? ShapesManager::TracingMode::LINE
                                                     : ShapesManager::TracingMode::FILL;
}

void DataManager::SaveTracingModeValue(ShapesManager::TracingMode mode) {
  Save(GetTracingModeStrKey(), static_cast<int>(mode));
}

}  // namespace lumo::Educational::Letters::Tracing
