#pragma once
#include <span>
#include <vector>

#include "engine/view/gl/Gl.h"

namespace engine {

// Draws flat shapes in the order in which they are added, many of them in one draw call.
class ShapeBatch {
 public:
  struct Corner {
    std::array<float, 4> pos;  // in clip space
    float u, v;                // texture coordinates from the upper left corner
    std::array<uint8_t, 4> colour;
    uint8_t slot = 0, grey = 0, white = 0, spare = 0;  // `white` only counts if the colour is grey
  };
  ShapeBatch();
  void add(GLuint texture, std::span<Corner> fan);
  void flush();
  int calls = 0;  // number of draw calls since it was last reset to 0

 private:
  static constexpr size_t slots = 8;
  Shader shader_;
  GpuObject array_{GpuObject::Array}, corners_{GpuObject::Buffer}, order_{GpuObject::Buffer};
  std::vector<Corner> list_;
  std::vector<uint32_t> triangles_;
  std::vector<GLuint> textures_;
};

}  // namespace engine
