#pragma once

#include <stdlib.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "engine/player/player.h"

// A folder of the test's own, gone when the test is over.
class TestFolder {
 public:
  TestFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "lumo-XXXXXX").string();
    path = mkdtemp(name.data());
    std::filesystem::create_directory(path / "content");
  }
  ~TestFolder() { std::filesystem::remove_all(path); }
  TestFolder(const TestFolder&) = delete;
  TestFolder& operator=(const TestFolder&) = delete;

  void Write(const std::string& file, const std::string& text) const {
    std::filesystem::create_directories((path / file).parent_path());
    std::ofstream(path / file, std::ios::binary) << text;
  }
  std::string Read(const std::string& file) const {
    std::ifstream stream(path / file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
  }

  // For an app of its own, that finds "content/" here before that of the project and keeps its "data/" here.
  lumo::AppOptions Quiet() const {
    lumo::AppOptions options = lumo::Player::Quiet();
    options.contentFolder = path / "content";
    options.dataFolder = path / "data";
    return options;
  }

  std::filesystem::path path;
};
