#pragma once

#include <stdio.h>
#include <stdlib.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/player/player.h"

// What a command of the shell says.
inline std::string OutputOf(const std::string& command) {
  std::unique_ptr<FILE, int (*)(FILE*)> pipe(popen(command.c_str(), "r"), pclose);
  std::string said;
  for (int c; (c = fgetc(pipe.get())) != EOF;) said += static_cast<char>(c);
  return said;
}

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
  // A file of the project's content with other texts in it.
  void WriteChanged(const std::string& file, const std::vector<std::pair<std::string, std::string>>& changes) const {
    std::ifstream original("content/" + file);
    std::string text{std::istreambuf_iterator<char>(original), {}};
    for (auto& [from, to] : changes) {
      size_t at = text.find(from);
      if (at == std::string::npos) throw std::runtime_error(file + " has no " + from);
      for (; at != std::string::npos; at = text.find(from, at + to.size())) text.replace(at, from.size(), to);
    }
    Write("content/" + file, text);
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
