/*
 * Blurs the part of a surface inside the current viewport, or makes its bright parts glow. The
 * image is reduced to a small square copy with weights in alpha, spread horizontally and then
 * vertically, and finally blended over the surface. If the effect depends on distance, the depths
 * are copied first for the shaders to read. Shaders and small copies are kept for later calls,
 * while endFrame releases the depths once a frame passes without them. The viewport is restored in
 * the end, but depth test, culling and scissor test stay off and blending stays on.
 */
#include "engine/view/gl/EffectPainter.h"

#include <utility>

namespace engine {

namespace {

// Options of the shaders: GLOWS for a glow, BY_DISTANCE if the share of the copy depends on the distance.

// A triangle that covers the viewport.
constexpr auto vertexShader = R"(
out vec2 at;
#ifdef GLOWS
uniform sampler2D picture;
flat out float strength;
#endif
void main() {
  at = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
  gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
#ifdef GLOWS
  float bright = 0.0;  // share of the image that glows
  for (int i = 0; i < 64; ++i) bright += textureLod(picture, (vec2(i % 8, i / 8) + 0.5) / 8.0, 0.0).a / 64.0;
  strength = max(1.0 - 3.0 * bright, 0.0);  // otherwise, snow would make everything white
#endif
}
)";

// Goes before both copyShader and mixShader, which use its declarations. shareAt turns a depth
// into a distance z and the distance into a share of at most 1. With planes at 1 and 101, a depth
// of 0.5 is z = 51 for an orthographic camera, but 101 / 51 = 1.98 in perspective. Without
// BY_DISTANCE, the share is the base alone.
constexpr auto blurValues = R"(
uniform sampler2D picture;
uniform highp sampler2D depths;
uniform vec4 part;  // lower left corner and size of the viewport in the surface
uniform vec3 lens;  // near plane, far plane, 1 for an orthographic camera
uniform vec4 blur;  // base, slope, inverse and threshold of ImageEffect::Blur
in vec2 at;
out vec4 result;
float shareAt(vec2 place) {
#ifdef BY_DISTANCE
  float depth = texture(depths, place).r, range = lens.y - lens.x;
  float z = lens.z > 0.5 ? lens.x + depth * range : lens.x * lens.y / (lens.y - depth * range);
  return min(abs(blur.x + blur.y * z + blur.z / z), 1.0);
#else
  return blur.x;
#endif
}
)";

// Alpha is the weight of a colour, because sharp objects mustn't spread into blurred ones.
constexpr auto copyShader = R"(
uniform ivec2 samples;  // for each pixel of the copy
uniform float pixel;  // of the copy
void main() {
  result = vec4(0.0);
  for (int y = 0; y < samples.y; ++y)
    for (int x = 0; x < samples.x; ++x) {
      vec2 place = part.xy + part.zw * (at + pixel * ((vec2(x, y) + 0.5) / vec2(samples) - 0.5));
      vec3 colour = texture(picture, place).rgb;
#ifdef GLOWS
      float weight = smoothstep(blur.w, 1.0, max(max(colour.r, colour.g), colour.b));
#else
      float weight = shareAt(place);
#endif
      result += vec4(colour * weight, weight);
    }
  result /= float(samples.x * samples.y);
}
)";

// Blurs in one direction, with the weights of a normal distribution. Samples between two pixels read both.
constexpr auto spreadShader = R"(
uniform sampler2D picture;
uniform vec2 deviation;
in vec2 at;
out vec4 result;
void main() {
  vec2 near = deviation * 0.846, far = deviation * 1.974;
  result = 0.227 * texture(picture, at) + 0.3162 * (texture(picture, at + near) + texture(picture, at - near)) +
           0.0703 * (texture(picture, at + far) + texture(picture, at - far));
}
)";

// A blur divides by alpha to undo the weights: colour 0.8 with weight 0.5 was stored as 0.4 and
// 0.5, and becomes 0.8 again. The lower limit avoids a division by 0. A glow stays weighted, and
// is dimmed by strength: if 0.2 of the image is bright, 0.4 of the glow remains, and from a third
// on nothing does.
constexpr auto mixShader = R"(
#ifdef GLOWS
flat in float strength;
#endif
void main() {
  result = texture(picture, at);
#ifdef GLOWS
  result.rgb *= strength;
#else
  result.rgb /= max(result.a, 0.004);
#endif
  result.a = shareAt(part.xy + part.zw * at);
}
)";

}  // namespace

// The weights of spreadShader add up to 1, so spreading doesn't change the overall brightness.
EffectPainter::EffectPainter() : spread_(vertexShader, spreadShader, {}) {}

// The options must come first, because the sources test them with #ifdef. The copy has the plain
// vertex shader, since strength is measured on the finished copy and only mixShader reads it.
EffectPainter::Shaders::Shaders(const std::string& options)
    : copy(vertexShader, (options + blurValues + copyShader).c_str(), {}),
      mix((options + vertexShader).c_str(), (options + blurValues + mixShader).c_str(), {}) {}

EffectPainter::Depths::Depths(int w, int h) : width(w), height(h) {
  gl.BindTexture(GL_TEXTURE_2D, picture.id());
  // Depths can only be blitted between equal formats, so this one has to match that of the
  // surfaces.
  gl.TexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, w, h, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, nullptr);
  // The default filter needs mipmaps, which this texture doesn't have.
  gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
  gl.BindFramebuffer(GL_FRAMEBUFFER, frame.id());
  gl.FramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, picture.id(), 0);
  GLenum none = GL_NONE;  // has no colours
  gl.DrawBuffers(1, &none);
  gl.ReadBuffer(none);
}

void EffectPainter::endFrame() {
  // Clears the flag for the next frame as it tests it, so this should run once per frame.
  if (!std::exchange(usesDepths_, false)) depths_.reset();
}

void EffectPainter::copyDepths(const Surface& surface) {
  usesDepths_ = true;
  if (!depths_ || depths_->width != surface.width() || depths_->height != surface.height())
    depths_.emplace(surface.width(), surface.height());
  auto& [width, height, frame, picture] = *depths_;
  // Needed after the emplace, which leaves the new frame bound. Only the drawing target is
  // replaced next, so the surface remains the source.
  surface.use();
  gl.BindFramebuffer(GL_DRAW_FRAMEBUFFER, frame.id());
  gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
  // Unit 1 is the one that paint sets for "depths". Unit 0 must be active again for the pictures
  // bound later.
  gl.ActiveTexture(GL_TEXTURE1);
  gl.BindTexture(GL_TEXTURE_2D, picture.id());
  gl.ActiveTexture(GL_TEXTURE0);
}

void EffectPainter::paint(const ImageEffect::Blur& blur, const Camera& camera, const Surface& surface) {
  GLint area[4];
  gl.GetIntegerv(GL_VIEWPORT, area);
  auto [left, low, width, height] = area;
  // Blending would mix the passes with old contents of the copies, and the tests could drop parts
  // of them.
  for (auto option : {GL_BLEND, GL_CULL_FACE, GL_DEPTH_TEST, GL_SCISSOR_TEST}) gl.Disable(option);
  bool glows = blur.threshold > 0, byDistance = blur.slope != 0 || blur.inverse != 0;
  surface.resolve();
  if (byDistance) copyDepths(surface);

  std::string options = glows ? "#define GLOWS\n" : "";
  if (byDistance) options += "#define BY_DISTANCE\n";
  // Shaders are built only for options not seen before, so there are at most four pairs.
  auto& [copy, mix] = shaders_.try_emplace(options, options).first->second;
  for (auto* shader : {&copy, &mix}) {
    float x = 1 / float(surface.width()), y = 1 / float(surface.height());
    shader->use();
    gl.Uniform1i((*shader)["depths"], 1);
    // For the right half of a surface, part is (0.5, 0, 0.5, 1).
    gl.Uniform4f((*shader)["part"], float(left) * x, float(low) * y, float(width) * x, float(height) * y);
    gl.Uniform3f((*shader)["lens"], camera.nearPlane, camera.farPlane, camera.orthographic);
    gl.Uniform4f((*shader)["blur"], blur.base, blur.slope, blur.inverse, blur.threshold);
  }

  gl.BindVertexArray(corners_.id());
  auto draw = [](const Shader& shader, GLuint picture, const Surface& to) {
    shader.use();
    to.use();
    gl.BindTexture(GL_TEXTURE_2D, picture);
    gl.DrawArrays(GL_TRIANGLES, 0, 3);
  };
  int size = blur.size > 0.01f ? 128 : 256;  // in pixels; a weak blur shows more details
  auto& [first, second] = copies_.try_emplace(size, size).first->second;
  gl.Viewport(0, 0, size, size);
  copy.use();
  // Rounds up, so that even a small viewport gets one sample. For size 128 the step is 512, so
  // 1920 x 1080 pixels need 4 x 3 samples.
  auto samples = [&](int pixels) {
    int step = 4 * size;  // every fourth pixel is enough, because each sample also reads its neighbours
    return (pixels + step - 1) / step;
  };
  gl.Uniform2i(copy["samples"], samples(width), samples(height));
  gl.Uniform1f(copy["pixel"], 1 / float(size));
  draw(copy, surface.picture(), first);
  spread_.use();
  // The size is a share of the height. For 0.02 at 1920 x 1080, the horizontal share is 0.01125,
  // which is 21.6 pixels in both directions.
  gl.Uniform2f(spread_["deviation"], blur.size * float(height) / float(width), 0);
  draw(spread_, first.picture(), second);
  gl.Uniform2f(spread_["deviation"], 0, blur.size);
  // Reading and writing the same picture is undefined, so the passes alternate between the two
  // copies.
  draw(spread_, second.picture(), first);

  gl.Viewport(left, low, width, height);
  gl.Enable(GL_BLEND);
  // A blur replaces the surface by its share, while a glow is added to it. The alpha of the
  // surface stays unchanged.
  gl.BlendFuncSeparate(GL_SRC_ALPHA, glows ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
  draw(mix, first.picture(), surface);
}

}  // namespace engine
