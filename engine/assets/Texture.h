#pragma once
#include <memory>

#include "engine/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace engine {

// A picture: four bytes for a pixel (red, green, blue, opacity), rows from the top.
class Texture : public Object {
 public:
  Texture(int width, int height, Bytes pixels);
  Texture(int width, int height);             // one that cameras draw into, and transparent before
  static Ref<Texture> decode(ByteView file);  // PNG or JPEG; throws

  int width() const { return width_; }
  int height() const { return height_; }
  bool isTarget() const { return isTarget_; }
  const Bytes& pixels() const;  // a target reads them back, which takes its time

  Bytes toPng() const;
  Bytes toJpeg(int quality) const;                   // 1 to 100; without opacity
  Ref<Texture> scaled(int width, int height) const;  // by the four pixels around each place

  mutable std::shared_ptr<void> onCard;  // its copy on the graphics card, which belongs to who draws
  static inline Bytes (*readTarget)(const Texture& target) = nullptr;  // set by who draws

 private:
  int width_, height_;
  bool isTarget_ = false;
  mutable Bytes pixels_;
};

// Screenshot of the last drawn frame; none while nothing draws.
Ref<Texture> captureScreen();
// The window that draws answers for the screen.
void setScreenCapture(Ref<Texture> (*capture)());

}  // namespace engine
