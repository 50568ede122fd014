#pragma once
#include "engine/view/Camera.h"
#include "engine/view/gl/Gl.h"
#include "engine/view/Renderer.h"

namespace engine {

// Look of a material, as far as the plain shaders know it. Others get the simple one.
struct MaterialLook {
  explicit MaterialLook(const Material* material);
  Colour colour;
  float dissolved = 0;  // 1 for what has gone
  bool lit = true, adds = false, grey = false, highlight = false;
  enum class Grass { None, Model, Wave } grass{};  // blades that are finished, or that the shader shapes
  Material::Picture picture;
  bool isOpaque() const { return colour.a >= 1 && !adds; }
};

// Paints meshes in the light of the scene.
class MeshPainter {
 public:
  MeshPainter();
  void look(const Camera& camera, const Matrix& eye);  // before the meshes that it sees
  void paint(const MeshRenderer& renderer, int part, const MaterialLook& look);

 private:
  static constexpr int mostLights = 4, mostBones = 200;
  void takeLights();
  void takeBones(const MeshRenderer& renderer);

  Shader shader_;
  struct {
    GLint eye, model, skinned, eyePos, colour, picturePart, look, lights, ambient, fog, fogColour, lightPlaces,
        lightWays, lightColours, grass, wind, clump, copies;
  } at_;
  OnCard bones_{OnCard::Buffer};
  int lightLayers_[mostLights] = {};
};

}  // namespace engine
