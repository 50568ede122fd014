#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// An image whose sprite is set by code. The functions return whether there is an image.
class ImageMarkWidget : public Component {
 public:
  Live<Image> sprite;     // defaults to the image on the same node
  bool setNative = true;  // resizes the image to its sprite
  FIELDS(sprite, setNative)

  virtual void OnApply(const Text& /*text*/) {}  // called with the text of the tab that it marks

  bool SetNativeSize(bool on);
  bool SetSpriteTexture(const Text& texPath) { return SetSpriteTexture(texPath, setNative); }
  bool SetSpriteTexture(const Text& texPath, bool nativeSize);
  bool SetSpriteAlpha(float alpha);

  void onWake() override;
};

}  // namespace Kelvo
