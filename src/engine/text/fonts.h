#pragma once

#include <memory>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct hb_font_t;

namespace lumo {

// One opened font file: for shaping, in units of `unitsPerEm`, and for drawing glyphs.
struct Font {
  std::string bytes;
  FT_FaceRec_* face = nullptr;
  hb_font_t* shaping = nullptr;
  float unitsPerEm = 1;
  float scale = 1;  // makes its small letters look as large as Latin ones of the same em

  Font(FT_LibraryRec_* library, std::string fileBytes);
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;
  bool Has(char32_t character) const;
};

// The app's fonts in the order in which a character is looked for; each file is opened when first needed.
class Fonts {
 public:
  static Fonts& Get();
  ~Fonts();

  // `preferred` is asked first; -1 when no font has the character.
  int Find(char32_t character, bool bold, int preferred = -1);
  const Font& At(int index) { return *files_[static_cast<size_t>(index)].font; }
  FT_LibraryRec_* Library() const { return library_; }

  // Of a line of text, as shares of the em.
  float Ascent() const { return ascent_; }
  float Descent() const { return descent_; }

 private:
  struct File {
    std::string path;
    bool bold;
    std::unique_ptr<Font> font;
    bool broken = false;
  };
  Fonts();
  const Font* Open(File& file);

  FT_LibraryRec_* library_ = nullptr;
  std::vector<File> files_;
  float ascent_ = 0.97f, descent_ = 0.24f;
};

}  // namespace lumo
