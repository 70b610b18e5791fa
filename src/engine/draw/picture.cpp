/*
 * Turns image files into pixels and back, and builds the premultiplied chain of smaller versions
 * for the card. Either way of decoding first takes the size from the head of the file and refuses
 * one that is unknown or too large before a decoder runs. A Picture fills its level 0 inside the
 * border, by premultiplying Pixels or straight from WebP, and its public constructors end with
 * Finish(), which needs those pixels complete. Pixels share ownership of their bytes, so a copy of
 * them keeps the decoded memory alive.
 */
#include "engine/draw/picture.h"

#include <SDL2/SDL_image.h>
#include <sys/mman.h>
#include <webp/decode.h>

#include <cstring>
#include <stdexcept>

#include "engine/draw/card_places.h"

namespace lumo {

namespace {

struct Size {
  uint64_t width = 0, height = 0;
};

// A number of the file, whose last byte counts least or most.
uint64_t BigEndian(std::string_view file, size_t at, size_t bytes) {
  uint64_t number = 0;
  // The cast matters where char is signed: a byte from 0x80 on would otherwise spread its sign
  // over the whole number. The bytes 01 02 give 1 << 8 | 2 = 258.
  for (char byte : file.substr(at, bytes)) number = number << 8 | static_cast<uint8_t>(byte);
  return number;
}
uint64_t LittleEndian(std::string_view file, size_t at, size_t bytes) {
  // Goes from the last byte to the first, so 01 02 gives 0x0201 = 513.
  uint64_t number = 0;
  while (bytes-- > 0) number = number << 8 | static_cast<uint8_t>(file[at + bytes]);
  return number;
}

// Of segments, each with its kind and length, those of the kinds "start of frame" tell the size.
Size SizeOfJpeg(std::string_view file) {
  // Starts behind the two bytes that open the file. The furthest byte read is at + 8, which the
  // condition keeps inside; a file that ends before its frame yields no size.
  for (size_t at = 2; at + 9 <= file.size();) {
    const auto kind = static_cast<uint8_t>(file[at + 1]);
    if (static_cast<uint8_t>(file[at]) != 0xFF || kind == 0) break;
    // C4, C8 and CC lie in the same range but start no frame.
    const bool isFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    // The height is stored ahead of the width.
    if (isFrame) return {BigEndian(file, at + 7, 2), BigEndian(file, at + 5, 2)};
    const bool isFilling = kind == 0xFF, isAlone = kind == 0x01 || (kind >= 0xD0 && kind <= 0xD7);
    // A segment's length counts its own two bytes but not the two of the marker: a length of 16
    // moves on by 18. Each case advances by at least 1, so the loop ends.
    at += isFilling ? 1 : isAlone ? 2 : 2 + BigEndian(file, at + 2, 2);
  }
  return {};
}

Size SizeOfWebp(std::string_view file) {
  const std::string_view kind = file.substr(12, 4);
  // Here and in VP8L the file stores each side less one. The last byte read is 29, which is why
  // SizeOf asks for 30.
  if (kind == "VP8X") return {LittleEndian(file, 24, 3) + 1, LittleEndian(file, 27, 3) + 1};
  // The low 14 bits are the side, the two above them a scaling hint.
  if (kind == "VP8 ") return {LittleEndian(file, 26, 2) & 0x3FFF, LittleEndian(file, 28, 2) & 0x3FFF};
  // Two sides of 14 bits each, packed with the width lowest: 100 x 50 is 99 | 49 << 14 = 802915.
  const uint64_t bits = LittleEndian(file, 21, 4);
  return kind == "VP8L" ? Size{(bits & 0x3FFF) + 1, (bits >> 14 & 0x3FFF) + 1} : Size{};
}

// As the head of the file tells it; nothing when it is none of the three kinds.
Size SizeOf(std::string_view file) {
  if (file.starts_with("\x89PNG\r\n\x1A\n") && file.size() >= 24)
    return {BigEndian(file, 16, 4), BigEndian(file, 20, 4)};
  if (file.starts_with("\xFF\xD8")) return SizeOfJpeg(file);
  if (file.starts_with("RIFF") && file.size() >= 30 && file.substr(8, 4) == "WEBP") return SizeOfWebp(file);
  return {};
}

// A small file can stand for gigabytes.
Size SizeUnlessStrange(std::string_view file) {
  constexpr uint64_t most = 1 << 25;  // pixels; the largest screens have fewer
  const Size size = SizeOf(file);
  if (!size.width || !size.height) throw std::runtime_error("this is no PNG, JPEG or WebP file");
  // 8192 x 4096 is exactly the limit and passes. Whatever passes has sides that fit an int and
  // needs at most 128 MB at four bytes a pixel.
  if (size.width > most || size.height > most || size.width * size.height > most)
    throw std::runtime_error("a picture of " + std::to_string(size.width) + " x " + std::to_string(size.height) +
                             " pixels is too large");
  return size;
}

}  // namespace

Pixels Pixels::Decode(std::string_view file) {
  // Called for its exceptions alone; the decoder finds the size again by itself.
  SizeUnlessStrange(file);
  SDL_RWops* reader = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  // The 1 lets IMG_Load_RW close the reader, even when it fails.
  std::shared_ptr<SDL_Surface> surface(reader ? IMG_Load_RW(reader, 1) : nullptr, SDL_FreeSurface);
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32) {
    // The conversion runs before reset() lets go of the old surface. If it fails, the pointer
    // becomes null and the check below reports it.
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
  }
  if (!surface) throw std::runtime_error(IMG_GetError());
  // The pointer leads to the pixels but owns the surface, which is freed with the last copy of it.
  // The pitch is kept because rows may be padded.
  return {surface->w, surface->h, static_cast<size_t>(surface->pitch),
          std::shared_ptr<const uint8_t>(surface, static_cast<const uint8_t*>(surface->pixels))};
}

// The caller passes width * height * 4 bytes, with no gaps between rows.
Pixels Pixels::From(int width, int height, std::vector<uint8_t> rgba) {
  auto kept = std::make_shared<std::vector<uint8_t>>(std::move(rgba));
  return {width, height, static_cast<size_t>(width) * 4, std::shared_ptr<const uint8_t>(kept, kept->data())};
}

void Pixels::AppendTo(std::vector<uint8_t>& rgba) const {
  // Row by row, as rowBytes may be more than width * 4; the padding is left out.
  for (int y = 0; y < height; ++y) rgba.insert(rgba.end(), At(0, y), At(0, y) + static_cast<ptrdiff_t>(width) * 4);
}

Color Pixels::ColorAt(int x, int y) const {
  if (x < 0 || y < 0 || x >= width || y >= height) throw std::out_of_range("there is no such pixel");
  const uint8_t* pixel = At(x, y);
  return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

// Lets an SDL_image saver write into a string through a stream that lives on this stack. `save`
// returns 0 on success and must not close the stream.
template <class Save>
static std::string Encode(const Pixels& pixels, Save save) {
  std::string file;
  SDL_RWops writer{};
  writer.hidden.unknown.data1 = &file;
  writer.write = [](SDL_RWops* to, const void* bytes, size_t size, size_t count) {
    static_cast<std::string*>(to->hidden.unknown.data1)->append(static_cast<const char*>(bytes), size * count);
    return count;
  };
  writer.seek = [](SDL_RWops* to, Sint64, int) {  // only ever asked where it stands
    return static_cast<Sint64>(static_cast<std::string*>(to->hidden.unknown.data1)->size());
  };
  // The surface borrows the pixels, and freeing it leaves them to their owner.
  const std::shared_ptr<SDL_Surface> surface(
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.bytes.get()), pixels.width, pixels.height, 32,
                                         static_cast<int>(pixels.rowBytes), SDL_PIXELFORMAT_RGBA32),
      SDL_FreeSurface);
  if (!surface || save(surface.get(), &writer) != 0) throw std::runtime_error(IMG_GetError());
  return file;
}

std::string Pixels::ToPng() const {
  return Encode(*this, [](SDL_Surface* surface, SDL_RWops* to) { return IMG_SavePNG_RW(surface, to, 0); });
}

std::string Pixels::ToJpeg(int quality) const {
  return Encode(*this, [=](SDL_Surface* surface, SDL_RWops* to) { return IMG_SaveJPG_RW(surface, to, 0, quality); });
}

// In pages of 4 KB, of which some systems give no larger ones unasked, 17 MB would take 45 ms, not 2.
static uint8_t* NewBytes(size_t count) {
  constexpr size_t kLargePage = 2 << 20;
  void* bytes = nullptr;
  // posix_memalign wants a power of two that is a multiple of a pointer's size. Blocks from 2 MB
  // on are aligned to 2 MB so that large pages can back them. The bytes start undefined.
  if (posix_memalign(&bytes, count < kLargePage ? sizeof bytes : kLargePage, count) != 0) throw std::bad_alloc();
  // Only a hint: if it is refused, the memory works all the same.
  if (count >= kLargePage) madvise(bytes, count, MADV_HUGEPAGE);
  return static_cast<uint8_t*>(bytes);
}

// border_ is declared before width_ and height_, which are computed from it. A width of 100 with
// the border of 8 becomes 116, and the levels are 116, 58, 29 and 14 wide.
Picture::Picture(int width, int height)
    : border_(NeedsBorder(width, height) ? kBorder : 0), width_(width + 2 * border_), height_(height + 2 * border_) {
  for (int level = 0; level < kLevels; ++level)
    levels_[level].reset(NewBytes(static_cast<size_t>(Width(level) * Height(level)) * 4));
}

Picture::Picture(const Pixels& pixels) : Picture(pixels.width, pixels.height) {
  for (int y = 0; y < pixels.height; ++y) {
    const uint8_t* from = pixels.At(0, y);
    uint8_t* to = Row(y);
    for (int x = 0; x < pixels.width; ++x, to += 4, from += 4) {
      const unsigned alpha = from[3];
      // Adding 127 rounds to the nearest: 200 at alpha 100 gives 20127 / 255 = 78, where the exact
      // value is 78.4.
      for (int i = 0; i < 3; ++i) to[i] = static_cast<uint8_t>((from[i] * alpha + 127) / 255);
      to[3] = from[3];
    }
  }
  Finish();
}

static void DecodeWebp(std::string_view file, int width, int height, uint8_t* to, size_t rowBytes) {
  WebPDecoderConfig config;
  if (!WebPInitDecoderConfig(&config)) throw std::runtime_error("the WebP library is another one");
  config.output.colorspace = MODE_rgbA;  // premultiplied
  config.output.is_external_memory = 1;
  // The last row counts only up to its last pixel, since Row(0) starts inside the border and a
  // full row more would reach past what belongs to the picture.
  config.output.u.RGBA = {to, static_cast<int>(rowBytes),
                          rowBytes * static_cast<size_t>(height - 1) + static_cast<size_t>(width) * 4};
  if (WebPDecode(reinterpret_cast<const uint8_t*>(file.data()), file.size(), &config) != VP8_STATUS_OK)
    throw std::runtime_error("it is damaged");
}

Picture::Picture(std::string_view webp, int x, int y, int width, int height) : Picture(width, height) {
  const Size whole = SizeUnlessStrange(webp);
  const auto [fullWidth, fullHeight] = std::pair(static_cast<int>(whole.width), static_cast<int>(whole.height));
  if (x + width > fullWidth || y + height > fullHeight)
    throw std::runtime_error("it is smaller than the list of pictures says");
  if (width == fullWidth && height == fullHeight) {
    DecodeWebp(webp, width, height, Row(0), RowBytes());
  } else {
    // A part needs the whole file decoded into a buffer of its own first, from which its rows are
    // then copied.
    const size_t rowBytes = whole.width * 4;
    std::vector<uint8_t> all(rowBytes * whole.height);
    DecodeWebp(webp, fullWidth, fullHeight, all.data(), rowBytes);
    const uint8_t* from = &all[rowBytes * static_cast<size_t>(y) + 4 * static_cast<size_t>(x)];
    for (int row = 0; row < height; ++row, from += rowBytes)
      std::memcpy(Row(row), from, static_cast<size_t>(width) * 4);
  }
  Finish();
}

void Picture::Finish() {
  // The border comes first because the smaller levels are made from level 0 with its border.
  if (border_ > 0) FillBorder();
  for (int level = 1; level < kLevels; ++level) Shrink(level);
}

void Picture::FillBorder() {
  const size_t rowBytes = RowBytes();
  auto row = [&](int y) { return &levels_[0][static_cast<size_t>(y) * rowBytes]; };
  // The sides come before top and bottom: the rows copied below then bring their filled ends
  // along, which makes the corners.
  for (int y = border_; y < height_ - border_; ++y) {
    uint8_t* pixels = row(y);
    for (int x = 0; x < border_; ++x) {
      std::memcpy(pixels + 4 * x, pixels + 4 * border_, 4);
      std::memcpy(pixels + 4 * (width_ - 1 - x), pixels + 4 * (width_ - 1 - border_), 4);
    }
  }
  for (int y = 0; y < border_; ++y) {
    std::memcpy(row(y), row(border_), rowBytes);
    std::memcpy(row(height_ - 1 - y), row(height_ - 1 - border_), rowBytes);
  }
}

// Each pixel becomes the mean of four of the level before.
void Picture::Shrink(int level) {
  const int fromWidth = Width(level - 1), fromHeight = Height(level - 1);
  const uint8_t* from = levels_[level - 1].get();
  uint8_t* to = levels_[level].get();
  for (int y = 0; y < Height(level); ++y) {
    const uint8_t* upper = from + static_cast<size_t>(2 * y * fromWidth) * 4;
    // Sizes are halved rounding down, so of 29 rows 14 come out and the last is not read. Only a
    // level one pixel high lacks a lower row, and there the upper one counts twice; the same goes
    // for columns.
    const uint8_t* lower = 2 * y + 1 < fromHeight ? upper + static_cast<size_t>(fromWidth) * 4 : upper;
    for (int x = 0; x < Width(level); ++x) {
      const int left = 8 * x, right = 2 * x + 1 < fromWidth ? left + 4 : left;
      // Adding 2 rounds to the nearest: 1, 1, 0, 0 gives 1. Since colours are premultiplied, clear
      // pixels bring no colour of their own into the mean.
      for (int i = 0; i < 4; ++i) {
        *to++ = static_cast<uint8_t>((upper[left + i] + upper[right + i] + lower[left + i] + lower[right + i] + 2) / 4);
      }
    }
  }
}

}  // namespace lumo
