/*
 * Collects textured polygons in memory and draws many of them with one call. add() splits each fan
 * into indexed triangles and notes in its corners which texture unit they sample. flush() uploads
 * both lists, binds the textures in that same order and empties everything, so slot numbers hold
 * only until the next flush. Shapes added last don't appear until flush() is called.
 */
#include "engine/view/gl/ShapeBatch.h"

#include <algorithm>
#include <cstddef>

namespace engine {

namespace {

constexpr auto vertexShader = R"(
in vec4 pos;
in vec2 place;
in vec4 colour;
in vec4 look;
out vec2 at;
out vec4 tint;
flat out int slot;
flat out vec2 grey;
void main() {
  gl_Position = pos;
  at = place;
  tint = colour;
  slot = int(look.x);
  grey = look.yz / 255.0;
}
)";

// A `grey` of 255 replaces the colour by its brightness, but by no less than `white`: pure red
// becomes 0.3 on all channels, or about 0.5 with a `white` of 128.
constexpr auto pixelShader = R"(
uniform sampler2D pictures[8];
in vec2 at;
in vec4 tint;
flat in int slot;
flat in vec2 grey;
out vec4 result;
void main() {
  vec4 colour;
  switch (slot) {
    case 0: colour = texture(pictures[0], at); break;
    case 1: colour = texture(pictures[1], at); break;
    case 2: colour = texture(pictures[2], at); break;
    case 3: colour = texture(pictures[3], at); break;
    case 4: colour = texture(pictures[4], at); break;
    case 5: colour = texture(pictures[5], at); break;
    case 6: colour = texture(pictures[6], at); break;
    default: colour = texture(pictures[7], at); break;
  }
  colour *= tint;
  colour.rgb = mix(colour.rgb, vec3(max(dot(colour.rgb, vec3(0.3, 0.59, 0.11)), grey.y)), grey.x);
  result = colour;
}
)";

}  // namespace

ShapeBatch::ShapeBatch() : shader_(vertexShader, pixelShader, {"pos", "place", "colour", "look"}) {
  shader_.use();
  // Sampler i reads texture unit i, which is where flush() binds textures_[i].
  for (int i = 0; i < int(slots); ++i) gl.Uniform1i(shader_[("pictures[" + std::to_string(i) + "]").c_str()], i);
  gl.BindVertexArray(array_.id());
  gl.BindBuffer(GL_ARRAY_BUFFER, corners_.id());
  // The vertex array remembers this binding, so flush() reaches order_ without binding it again.
  gl.BindBuffer(GL_ELEMENT_ARRAY_BUFFER, order_.id());
  attribute<Corner>(0, 4, GL_FLOAT, false, offsetof(Corner, pos));
  attribute<Corner>(1, 2, GL_FLOAT, false, offsetof(Corner, u));
  attribute<Corner>(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Corner, colour));
  // Not normalized, unlike the colour: slot 3 must arrive as 3.0 for the switch in the pixel
  // shader.
  attribute<Corner>(3, 4, GL_UNSIGNED_BYTE, false, offsetof(Corner, slot));
}

void ShapeBatch::add(GLuint texture, std::span<Corner> fan) {
  auto found = std::find(textures_.begin(), textures_.end(), texture);
  if (found == textures_.end()) {
    // A ninth texture first draws the shapes of the other eight, then gets slot 0.
    if (textures_.size() == slots) flush();
    found = textures_.insert(textures_.end(), texture);
  }
  // Read after the possible flush, which empties list_ and restarts the indices at 0.
  auto first = uint32_t(list_.size());
  for (auto& corner : fan) {
    corner.slot = uint8_t(found - textures_.begin());
    list_.push_back(corner);
  }
  // Four corners from index 10 on give the triangles 10, 11, 12 and 10, 12, 13.
  for (uint32_t i = 2; i < fan.size(); ++i) triangles_.insert(triangles_.end(), {first, first + i - 1, first + i});
}

void ShapeBatch::flush() {
  if (!triangles_.empty()) {
    shader_.use();
    gl.BindVertexArray(array_.id());
    gl.BindBuffer(GL_ARRAY_BUFFER, corners_.id());
    gl.BufferData(GL_ARRAY_BUFFER, GLsizeiptr(list_.size() * sizeof(Corner)), list_.data(), GL_STREAM_DRAW);
    gl.BufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles_.size() * sizeof(uint32_t)), triangles_.data(),
                  GL_STREAM_DRAW);
    for (size_t i = 0; i < textures_.size(); ++i) {
      gl.ActiveTexture(GL_TEXTURE0 + GLenum(i));
      gl.BindTexture(GL_TEXTURE_2D, textures_[i]);
    }
    gl.ActiveTexture(GL_TEXTURE0);
    gl.DrawElements(GL_TRIANGLES, GLsizei(triangles_.size()), GL_UNSIGNED_INT, nullptr);
    ++calls;
  }
  // These lists refer to each other by index, so they have to be emptied together.
  list_.clear();
  triangles_.clear();
  textures_.clear();
}

}  // namespace engine
