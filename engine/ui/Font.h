#pragma once
#include <memory>

#include "engine/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class AssetFile;

// Font file, with one style of letters. Labels take a Font, which also knows where to find what a file lacks.
class FontFace : public Object {
 public:
  explicit FontFace(Bytes file);        // TrueType or OpenType; throws
  explicit FontFace(const char* path);  // the same, and only what is used of it takes memory
  ~FontFace() override;

  bool has(char32_t letter) const;

  // How much of each pixel a glyph covers, rows from the top.
  struct Picture {
    int width = 0, height = 0;
    int left = 0, top = 0;  // of its upper left corner, seen from the base of the glyph: x right, y up
    Bytes cover;
  };
  // With letters of that many pixels, and the glyph moved to the right by a part of one.
  Picture picture(uint32_t glyph, float pixels, float moved) const;

 private:
  friend class Font;
  struct Tables;
  std::unique_ptr<Tables> tables_;
};

// A letter with its marks, or several letters that are drawn as one. Lengths are shares of the font size.
struct Glyph {
  Ref<const FontFace> face;
  uint32_t id = 0;    // its picture in the face; 0 stands for a letter that no font has
  int start = 0;      // of its letters in the text, in bytes
  float advance = 0;  // to the next one
  Vector2 offset;     // of the picture
};

// Letters for labels. What its file lacks comes from the built-in faces, which have Latin, Korean, Chinese and Thai.
class Font : public Object {
 public:
  static const Ref<Font>& builtIn();
  explicit Font(Ref<FontFace> own);  // none for the built-in ones alone

  // The glyphs of a part of the text, from left to right. What stands around it decides how letters join.
  List<Glyph> shape(std::string_view text, int start, int end) const;

  float ascent() const { return ascent_; }    // of a line, over its base
  float descent() const { return descent_; }  // below it
  float height() const { return ascent_ + descent_; }

 private:
  const Ref<FontFace>& faceOf(char32_t letter, const Ref<FontFace>& before) const;
  List<Ref<FontFace>> faces_ = empty;
  float ascent_, descent_;
};

void loadFontFile(AssetFile& file);  // the loader of ".ttf", ".otf" and ".ttc"

// The letters of a text, with the place of each in bytes. What is no UTF-8 reads as U+FFFD.
struct Letter {
  char32_t code;
  int start;
};
List<Letter> lettersOf(std::string_view text);

}  // namespace engine
