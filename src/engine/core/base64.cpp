/*
 * Converts bytes to base64 text and back through libsodium.
 */
#include "engine/core/base64.h"

#include <sodium.h>

namespace lumo {

static constexpr int kForm = sodium_base64_VARIANT_ORIGINAL;

std::string ToBase64(std::string_view bytes) {
  // The encoded length counts a closing zero, which libsodium writes too.
  std::string text(sodium_base64_encoded_len(bytes.size(), kForm), '\0');
  sodium_bin2base64(text.data(), text.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(),
                    kForm);
  text.pop_back();  // the closing zero
  return text;
}

std::string FromBase64(std::string_view text) {
  // Decoded bytes are fewer than their letters, so this is room enough.
  std::string bytes(text.size(), '\0');
  size_t size = 0;
  auto* start = reinterpret_cast<unsigned char*>(bytes.data());
  // With no end pointer given, leftover characters count as failure.
  if (sodium_base642bin(start, bytes.size(), text.data(), text.size(), nullptr, &size, nullptr, kForm) != 0) return {};
  bytes.resize(size);
  return bytes;
}

}  // namespace lumo
