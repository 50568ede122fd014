#pragma once
#include <optional>

#include "engine/view/Camera.h"
#include "engine/view/gl/Gl.h"
#include "engine/view/Renderer.h"

namespace engine {

// Values of a material that the plain shaders support. Materials with other shaders are drawn with the simple one.
//
// Besides the colour, the opacity and the texture, these are:
// - _Rotation: matrix that turns the texture
// - _ClipRect, _UseClipRect: rectangle of the world outside of which flat shapes are cut off
// - _MaskTex: picture that the texture is multiplied by; only on meshes, like all below
// - _Dissolved: part that has disappeared, from 0 to 1. Dark parts of _DisTexture or _NoiseTex dissolve first
// - _RimColor, _Rimpow: light along the outline, and its strength
// - _In_Glow, _Out_Glow: light added everywhere, and at the outline. White adds nothing; alpha multiplies the opacity
struct MaterialLook {
  explicit MaterialLook(const Material* material);
  Colour colour;
  // Light that is added everywhere, and at the outline. Their alpha multiplies the opacity there.
  Colour glow{0, 0, 0, 1}, rimGlow{0, 0, 0, 1};
  float dissolved = 0;  // 1 if it has disappeared completely
  bool lit = true, adds = false, grey = false;
  // Model has complete blades, and Wave has blades shaped by the shader.
  enum class Grass { None, Model, Wave } grass{};
  std::optional<Colour> clip;  // left, lower, right and upper edge
  Material::Picture picture, mask;
  Material::Picture pattern;  // parts that are darker dissolve first; random if there is none
  // Texture coordinates of the picture: those of a corner times the first four numbers, a matrix, plus the next two.
  std::array<float, 8> pictureWay{1, 0, 0, 1};
  bool isOpaque() const { return colour.a >= 1 && glow.a >= 1 && !mask.texture && !adds; }

 private:
  void setPicture(const Material& material);
  void setGlow(const Material& material);
};

// Draws meshes in the light of the scene.
class MeshPainter {
 public:
  // `hasPictures` adds masks and patterns to the shader. They are slow without a graphics card, even for materials that
  // don't use them, so paint() creates a second painter when it first needs them.
  explicit MeshPainter(bool hasPictures = false);
  void setCamera(const Camera& camera, const Matrix& viewProjection);  // for the following paint() calls
  void paint(const MeshRenderer& renderer, int part, const MaterialLook& look);

 private:
  static constexpr int maxLights = 4, maxBones = 200;
  void setLights();
  void setTone();
  void bind(GLenum slot, const Material::Picture& picture, GLint place);
  void setBones(const MeshRenderer& renderer);

  const bool hasPictures_;
  std::unique_ptr<MeshPainter> withPictures_;  // created when it is first needed
  const Camera* camera_ = nullptr;
  Matrix viewProjection_{};
  Shader shader_;
  struct {
    GLint viewProjection, model, skinned, eyePos, colour, pictureWay, maskPart, patternPart, look, glow, rimGlow, tone,
        toneRate, toneRange, lights, ambient, fog, fogColour, lightPlaces, lightWays, lightColours, grass, wind, clump,
        copies, coarse;
  } at_;
  GpuObject bones_{GpuObject::Buffer};
  int lightLayers_[maxLights] = {};
};

}  // namespace engine
