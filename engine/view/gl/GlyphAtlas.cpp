/*
 * Packs letter images into one texture, row by row from the top left, and remembers where each one
 * lies. find() returns a known slot or draws and uploads the letter; once it returns null, clear()
 * makes room again, which invalidates all slots handed out before.
 */
#include "engine/view/gl/GlyphAtlas.h"

#include <algorithm>

namespace engine {

GlyphAtlas::GlyphAtlas() {
  gl.BindTexture(GL_TEXTURE_2D, texture_.id());
  gl.TexImage2D(GL_TEXTURE_2D, 0, GL_R8, size, size, 0, GL_RED, GL_UNSIGNED_BYTE, nullptr);
  // Shaders read white with the letter's coverage as alpha.
  for (auto [name, value] : {std::pair(GL_TEXTURE_MIN_FILTER, GL_LINEAR),
                             {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                             {GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE},
                             {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE},
                             {GL_TEXTURE_SWIZZLE_R, GL_ONE},
                             {GL_TEXTURE_SWIZZLE_G, GL_ONE},
                             {GL_TEXTURE_SWIZZLE_B, GL_ONE},
                             {GL_TEXTURE_SWIZZLE_A, GL_RED}})
    gl.TexParameteri(GL_TEXTURE_2D, name, value);
  clear();
}

void GlyphAtlas::clear() {
  constexpr int white = 4;
  slots_.clear();
  faces_.clear();
  Bytes blank;
  blank.resize(size * size);
  for (int i = 0; i < white * white; ++i) blank[i / white * size + i % white] = 255;
  gl.BindTexture(GL_TEXTURE_2D, texture_.id());
  gl.PixelStorei(GL_UNPACK_ALIGNMENT, 1);
  gl.TexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, size, size, GL_RED, GL_UNSIGNED_BYTE, blank.data());
  // Starts right of the white square, with a gap of one pixel; the row height keeps the next row
  // below it.
  x_ = white + 1;
  y_ = 0;
  row_ = white + 1;
}

const GlyphAtlas::Slot* GlyphAtlas::find(const Glyph& glyph, float pixels, int quarter) {
  constexpr int gap = 1;
  // Rounds to quarter pixels: 12.3 becomes 49, or 12.25 pixels. The key keeps the shift, 0 to 3,
  // in its lowest two bits.
  auto rounded = uint32_t(pixels * 4 + 0.5f);
  Key key{glyph.face.get(), glyph.id, rounded << 2 | uint32_t(quarter)};
  if (auto found = slots_.find(key); found != slots_.end()) return &found->second;

  auto picture = glyph.face->picture(glyph.id, float(rounded) / 4, float(quarter) / 4);
  if (x_ + picture.width + gap > size) {
    x_ = 0;
    y_ += row_;
    row_ = 0;
  }
  if (y_ + picture.height + gap > size) return nullptr;
  // A letter without an image, such as a space, still gets a slot, so it isn't drawn again.
  if (picture.width > 0) {
    gl.BindTexture(GL_TEXTURE_2D, texture_.id());
    gl.PixelStorei(GL_UNPACK_ALIGNMENT, 1);
    gl.TexSubImage2D(GL_TEXTURE_2D, 0, x_, y_, picture.width, picture.height, GL_RED, GL_UNSIGNED_BYTE,
                     picture.cover.data());
  }
  if (!faces_.contains(glyph.face)) faces_.add(glyph.face);
  Slot place{x_, y_, picture.width, picture.height, picture.left, picture.top};
  x_ += picture.width + gap;
  row_ = std::max(row_, picture.height + gap);
  return &slots_.emplace(key, place).first->second;
}

}  // namespace engine
