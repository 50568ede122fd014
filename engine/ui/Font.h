#pragma once
#include <memory>

#include "engine/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class AssetFile;

// A single font file. Labels use a Font, which adds fallbacks for letters that the file lacks.
class FontFace : public Object {
 public:
  explicit FontFace(Bytes file);        // TrueType or OpenType; throws if it isn't a font
  explicit FontFace(const char* path);  // same, but only the used parts of the file take up memory
  ~FontFace() override;

  bool has(char32_t letter) const;

  // Rendered glyph: coverage of each pixel, in rows from the top.
  struct Picture {
    int width = 0, height = 0;
    int left = 0, top = 0;  // position of the upper left corner relative to the glyph's origin; y points up
    Bytes cover;
  };
  // Renders a glyph at a font size in pixels, shifted to the right by a fraction of a pixel.
  Picture picture(uint32_t glyph, float pixels, float moved) const;

 private:
  friend class Font;
  struct Tables;
  std::unique_ptr<Tables> tables_;
};

// A letter with its marks, or several letters drawn as one. Lengths are relative to the font size.
struct Glyph {
  Ref<const FontFace> face;
  uint32_t id = 0;    // index in the face; 0 if no font has the letter
  int start = 0;      // byte offset of its letters in the text
  float advance = 0;  // distance to the next glyph
  Vector2 offset;     // offset of the image
};

// Font of a label. The built-in faces add Latin, Korean, Chinese and Thai letters that its file lacks.
class Font : public Object {
 public:
  static const Ref<Font>& builtIn();
  explicit Font(Ref<FontFace> own);  // null uses only the built-in faces

  // Returns the glyphs between two byte offsets, from left to right. The surrounding text affects how letters join.
  List<Glyph> shape(std::string_view text, int start, int end) const;

  float ascent() const { return ascent_; }    // height of a line above its baseline
  float descent() const { return descent_; }  // height of a line below its baseline
  float height() const { return ascent_ + descent_; }

 private:
  const Ref<FontFace>& faceOf(char32_t letter, const Ref<FontFace>& before) const;
  List<Ref<FontFace>> faces_ = empty;
  float ascent_, descent_;
};

void loadFontFile(AssetFile& file);  // loads ".ttf", ".otf" and ".ttc" files

// A letter of a text with its byte offset. Invalid UTF-8 is read as U+FFFD.
struct Letter {
  char32_t code;
  int start;
};
List<Letter> lettersOf(std::string_view text);

}  // namespace engine
