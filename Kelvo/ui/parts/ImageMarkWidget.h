#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A picture that code chooses. Each function tells whether there is an image.
class ImageMarkWidget : public Component {
 public:
  Live<Image> sprite;     // its own one when there is none
  bool setNative = true;  // as large as its picture
  FIELDS(sprite, setNative)

  virtual void OnApply(const Text& /*text*/) {}  // of the tab that it marks

  bool SetNativeSize(bool on);
  bool SetSpriteTexture(const Text& texPath) { return SetSpriteTexture(texPath, setNative); }
  bool SetSpriteTexture(const Text& texPath, bool nativeSize);
  bool SetSpriteAlpha(float alpha);

  void onWake() override;
};

}  // namespace Kelvo
