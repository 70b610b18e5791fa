#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace lumo {

// Encrypts short texts with a key of this installation, kept in a file that only its owner can read.
class SecretBox {
 public:
  explicit SecretBox(std::filesystem::path keyFile) : keyFile_(std::move(keyFile)) {}

  // Both answer false without a key: one that can't be made, or the one that `sealed` was made with.
  bool Seal(std::string_view text, std::string& sealed);
  bool Open(std::string_view sealed, std::string& text);

 private:
  bool NeedKey(bool mayMake);

  std::filesystem::path keyFile_;
  std::string key_;
};

}  // namespace lumo
