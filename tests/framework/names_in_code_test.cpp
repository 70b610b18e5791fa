#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "engine/player/player.h"

// A sound, a text, a picture or a template that isn't there is missed only when its moment comes.

namespace lumo {
namespace {

bool IsSound(const std::string& name) {
  auto has = [](const std::string& sound) { return Assets::FindAny(sound, typeid(AudioClip)) != nullptr; };
  return has(name) || has(name + "1") || has(name + "_1");  // one of several
}

bool IsInContent(const std::string& name, std::string_view before) {
  if (name.ends_with('_')) return true;  // more is added to it
  if (name.starts_with("fx_") || name.starts_with("music_")) return IsSound(name);
  if (name.starts_with("TEXT_")) return Texts::Has(name);
  if (before.ends_with("Find<Sprite>(")) return Assets::FindAny(name, typeid(Sprite)) != nullptr;
  if (before.ends_with("FindTemplate(")) return Assets::FileExists("templates/" + name + ".json");
  return true;
}

TEST(NamesInCode, AreThoseOfTheContent) {
  Player player;
  std::vector<std::string> missing;
  for (auto& file : std::filesystem::recursive_directory_iterator("src")) {
    std::ifstream text(file.path());
    int number = 1;
    for (std::string line; std::getline(text, line); ++number) {
      std::vector<std::string> parts;  // by turns code and what stands in quotes
      std::istringstream rest(line.substr(0, line.find("//")));
      for (std::string part; std::getline(rest, part, '"');) parts.push_back(part);
      parts.resize(parts.size() + 3);
      for (size_t i = 1; i + 3 < parts.size(); i += 2) {
        const std::string& after = parts[i + 1] == " : " ? parts[i + 3] : parts[i + 1];
        const bool isPart = after.starts_with(" +") || after.starts_with(") +");
        if (isPart || IsInContent(parts[i], parts[i - 1])) continue;
        missing.push_back(file.path().string() + ":" + std::to_string(number) + ": " + parts[i]);
      }
    }
  }
  EXPECT_THAT(missing, testing::IsEmpty());
}

}  // namespace
}  // namespace lumo
