#pragma once
#include "engine/view/Camera.h"
#include "engine/view/gl/Gl.h"
#include "engine/view/Renderer.h"

namespace engine {

// Values of a material that the plain shaders support. Materials with other shaders are drawn with the simple one.
struct MaterialLook {
  explicit MaterialLook(const Material* material);
  Colour colour;
  float dissolved = 0;  // 1 if it has disappeared completely
  bool lit = true, adds = false, grey = false, highlight = false;
  // Model has complete blades, and Wave has blades shaped by the shader.
  enum class Grass { None, Model, Wave } grass{};
  Material::Picture picture;
  bool isOpaque() const { return colour.a >= 1 && !adds; }
};

// Draws meshes in the light of the scene.
class MeshPainter {
 public:
  MeshPainter();
  void setCamera(const Camera& camera,
                 const Matrix& viewProjection);  // sets the camera for the following paint() calls
  void paint(const MeshRenderer& renderer, int part, const MaterialLook& look);

 private:
  static constexpr int maxLights = 4, maxBones = 200;
  void setLights();
  void setBones(const MeshRenderer& renderer);

  Shader shader_;
  struct {
    GLint viewProjection, model, skinned, eyePos, colour, picturePart, look, lights, ambient, fog, fogColour,
        lightPlaces, lightWays, lightColours, grass, wind, clump, copies, coarse;
  } at_;
  GpuObject bones_{GpuObject::Buffer};
  int lightLayers_[maxLights] = {};
};

}  // namespace engine
