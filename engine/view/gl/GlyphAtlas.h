#pragma once
#include <unordered_map>

#include "engine/ui/Font.h"
#include "engine/view/gl/Gl.h"

namespace engine {

// Texture with the images of recently drawn letters. Its first pixels are white, so that plain shapes can use it, too.
class GlyphAtlas {
 public:
  static constexpr int size = 2048;
  struct Slot {
    int x, y, width, height;
    int left, top;  // as in FontFace::Picture
  };
  GlyphAtlas();
  GLuint picture() const { return texture_.id(); }
  // Returns null if there is no room left.
  const Slot* find(const Glyph& glyph, float pixels, int quarter);
  void clear();

 private:
  struct Key {
    const FontFace* face;
    uint32_t glyph, size;  // size in quarter pixels, combined with the horizontal shift
    friend bool operator==(const Key&, const Key&) = default;
  };
  struct Hash {
    size_t operator()(const Key& key) const {
      return size_t(key.face) ^ (uint64_t(key.glyph) << 32 | key.size) * 0x9E3779B97F4A7C15;
    }
  };
  GpuObject texture_{GpuObject::Picture};
  std::unordered_map<Key, Slot, Hash> slots_;
  List<Ref<const FontFace>> faces_ = empty;  // kept alive, since the keys contain their addresses
  int x_ = 0, y_ = 0, row_ = 0;              // position of the next image, and the height of its row
};

}  // namespace engine
