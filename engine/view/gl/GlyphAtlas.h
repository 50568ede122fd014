#pragma once
#include <unordered_map>

#include "engine/ui/Font.h"
#include "engine/view/gl/Gl.h"

namespace engine {

// The pictures of all letters that have been drawn lately, on one texture. Its first pixel is covered whole, so that
// plain shapes can be drawn from it, too.
class GlyphAtlas {
 public:
  static constexpr int size = 2048;
  struct Place {
    int x, y, width, height;
    int left, top;  // as FontFace::Picture has them
  };
  GlyphAtlas();
  GLuint picture() const { return texture_.id(); }
  // None when there is no room left.
  const Place* find(const Glyph& glyph, float pixels, int quarter);
  void clear();

 private:
  struct Key {
    const FontFace* face;
    uint32_t glyph, size;  // in quarters of a pixel, with the quarter that it is moved
    friend bool operator==(const Key&, const Key&) = default;
  };
  struct Hash {
    size_t operator()(const Key& key) const {
      return size_t(key.face) ^ (uint64_t(key.glyph) << 32 | key.size) * 0x9E3779B97F4A7C15;
    }
  };
  OnCard texture_{OnCard::Picture};
  std::unordered_map<Key, Place, Hash> places_;
  List<Ref<const FontFace>> faces_ = empty;  // keeps their addresses taken
  int x_ = 0, y_ = 0, row_ = 0;              // where the next one goes, and how high its row is
};

}  // namespace engine
