/*
 * Seals texts with libsodium's secretbox under a key that NeedKey reads from its file, or makes
 * when Seal finds none. The sealed form is Base64 of a random nonce, then the authentication tag
 * and the encrypted text. Only Seal may make a key, as a new one could not open what an earlier
 * one has sealed.
 */
#include "engine/storage/secrets.h"

#include <sodium.h>

#include "engine/core/base64.h"
#include "engine/core/log.h"
#include "engine/storage/disk.h"

namespace lumo {

namespace {

unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

}  // namespace

bool SecretBox::NeedKey(bool mayMake) {
  if (sodium_init() < 0) return false;
  if (key_.size() == crypto_secretbox_KEYBYTES) return true;
  if (ReadDiskFile(keyFile_, key_) && key_.size() == crypto_secretbox_KEYBYTES) return true;
  if (!mayMake) return false;
  key_.resize(crypto_secretbox_KEYBYTES);
  crypto_secretbox_keygen(Bytes(key_));
  std::string error;
  if (WriteDiskFile(keyFile_, key_, &error, true)) return true;
  Log::Error("no key for secrets: " + error);
  // A key that isn't on the disk must not be used: what it seals could not be opened in the next
  // run.
  key_.clear();
  return false;
}

bool SecretBox::Seal(std::string_view text, std::string& sealed) {
  if (!NeedKey(true)) return false;
  // A text of 10 bytes gives a box of 24 + 16 + 10 = 50 bytes.
  std::string box(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + text.size(), '\0');
  randombytes_buf(box.data(), crypto_secretbox_NONCEBYTES);
  crypto_secretbox_easy(Bytes(box) + crypto_secretbox_NONCEBYTES, Bytes(text), text.size(), Bytes(box), Bytes(key_));
  sealed = ToBase64(box);
  return true;
}

bool SecretBox::Open(std::string_view sealed, std::string& text) {
  std::string box = FromBase64(sealed);
  constexpr size_t kExtra = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
  // The length is checked first, or the subtraction below would wrap round.
  if (box.size() < kExtra || !NeedKey(false)) return false;
  text.resize(box.size() - kExtra);
  return crypto_secretbox_open_easy(Bytes(text), Bytes(box) + crypto_secretbox_NONCEBYTES,
                                    box.size() - crypto_secretbox_NONCEBYTES, Bytes(box), Bytes(key_)) == 0;
}

}  // namespace lumo
