#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/view/Camera.h"
#include "engine/view/gl/Gl.h"
#include "engine/view/ImageEffect.h"

namespace engine {

// Draws image effects. They blur small copies of the image, because soft shapes don't need many pixels.
class EffectPainter {
 public:
  EffectPainter();
  // Draws over the current viewport, which the camera has just filled.
  void paint(const ImageEffect::Blur& blur, const Camera& camera, const Surface& surface);
  void endFrame();  // frees the largest buffer if this frame hasn't used it

 private:
  struct Shaders {
    explicit Shaders(const std::string& options);
    Shader copy, mix;
  };
  struct Copies {
    explicit Copies(int size) : first(size, size), second(size, size) {}
    Surface first, second;
  };
  // Distances of all pixels of a surface.
  struct Depths {
    Depths(int width, int height);
    int width, height;
    GpuObject frame{GpuObject::Frame}, picture{GpuObject::Picture};
  };
  void copyDepths(const Surface& surface);

  GpuObject corners_{GpuObject::Array};  // empty, since the vertex shader computes the corners
  Shader spread_;
  std::map<std::string, Shaders> shaders_;  // by their options
  std::map<int, Copies> copies_;            // by their size in pixels
  std::optional<Depths> depths_;
  bool usesDepths_ = false;  // in this frame
};

}  // namespace engine
