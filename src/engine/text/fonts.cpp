/*
 * Opens the font files named in fonts.json with FreeType and HarfBuzz and finds one that has a
 * given character. Fonts reads the list once, regular files before bold ones, and opens a file
 * when Find gets to it. The first file is opened at once, for the ascent and descent of a line. An
 * index from Find goes to At, which needs a file that has been opened.
 */
#include "engine/text/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ft.h>
#include <hb.h>

#include "engine/assets/assets.h"
#include "engine/core/log.h"

namespace lumo {

static constexpr float kArabicScale = 1.17f;  // Latin small letters are 0.50 em high, Arabic ones without a stem 0.43

Font::Font(FT_LibraryRec_* library, std::string fileBytes) : bytes(std::move(fileBytes)) {
  // FreeType reads from this memory as long as the face lives and doesn't copy it, so `bytes` must
  // not change.
  auto* data = reinterpret_cast<const FT_Byte*>(bytes.data());
  if (FT_New_Memory_Face(library, data, static_cast<FT_Long>(bytes.size()), 0, &face)) throw DataError("not a font");
  unitsPerEm = face->units_per_EM;
  // U+0628, the Arabic letter beh, stands for the whole script here.
  if (Has(U'\u0628')) scale = kArabicScale;
  hb_face_t* tables = hb_ft_face_create_referenced(face);
  shaping = hb_font_create(tables);
  // The shaping font holds its own reference to the tables.
  hb_face_destroy(tables);
}

Font::~Font() {
  if (shaping) hb_font_destroy(shaping);
  if (face) FT_Done_Face(face);
}

bool Font::Has(char32_t character) const { return FT_Get_Char_Index(face, character) != 0; }

Fonts& Fonts::Get() {
  static Fonts fonts;
  return fonts;
}

Fonts::Fonts() {
  if (FT_Init_FreeType(&library_)) throw DataError("the font library does not start");
  try {
    Data list = Data::Parse(Assets::ReadFile("fonts.json"), "fonts.json");
    for (const char* weight : {"regular", "bold"}) {
      for (auto& file : list[weight].Items())
        files_.push_back({file.AsText(), weight == std::string_view("bold"), nullptr});
    }
  } catch (const DataError& error) {
    Log::Error(std::string("No text will be seen: ") + error.what());
  }
  if (files_.empty()) return;
  if (const Font* first = Open(files_[0])) {
    ascent_ = static_cast<float>(first->face->ascender) / first->unitsPerEm;
    descent_ = static_cast<float>(-first->face->descender) / first->unitsPerEm;
  }
}

Fonts::~Fonts() {
  // Faces must go before the library, which would free them itself and leave ~Font with dead
  // pointers.
  files_.clear();
  FT_Done_FreeType(library_);
}

const Font* Fonts::Open(File& file) {
  if (file.font || file.broken) return file.font.get();
  try {
    file.font = std::make_unique<Font>(library_, Assets::ReadFile(file.path));
  } catch (const DataError& error) {
    // Remembered, so that a bad file is tried and logged once.
    file.broken = true;
    Log::Error("Font " + file.path + ": " + error.what());
  }
  return file.font.get();
}

int Fonts::Find(char32_t character, bool bold, int preferred) {
  if (preferred >= 0 && At(preferred).Has(character)) return preferred;
  for (size_t i = 0; i < files_.size(); ++i) {
    if (files_[i].bold != bold) continue;
    const Font* font = Open(files_[i]);
    if (font && font->Has(character)) return static_cast<int>(i);
  }
  return -1;
}

}  // namespace lumo
