#pragma once
#include <memory>

#include "engine/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace engine {

// An image with four bytes per pixel (red, green, blue, alpha), in rows from the top.
class Texture : public Object {
 public:
  Texture(int width, int height, Bytes pixels);
  Texture(int width, int height);  // render target for cameras; transparent at first
  static constexpr int maxSide = 16384;
  // Decodes a PNG or JPEG file. Throws if it is invalid, or if a side has more than `limit` pixels, since even a small
  // file can need a lot of memory.
  static Ref<Texture> decode(ByteView file, int limit = maxSide);

  int width() const { return width_; }
  int height() const { return height_; }
  bool isTarget() const { return isTarget_; }
  const Bytes& pixels() const;  // slow for a render target, which reads them from the graphics card

  Bytes toPng() const;
  Bytes toJpeg(int quality) const;                   // quality is 1 to 100; the alpha channel is lost
  Ref<Texture> scaled(int width, int height) const;  // with bilinear interpolation

  mutable std::shared_ptr<void> gpuCopy;                               // managed by the painter
  static inline Bytes (*readTarget)(const Texture& target) = nullptr;  // set by the window that draws

 private:
  int width_, height_;
  bool isTarget_ = false;
  mutable Bytes pixels_;
};

// Returns a screenshot of the last drawn frame, or null if there is no window.
Ref<Texture> captureScreen();
// The window that draws sets the function that takes screenshots.
void setScreenCapture(Ref<Texture> (*capture)());

}  // namespace engine
