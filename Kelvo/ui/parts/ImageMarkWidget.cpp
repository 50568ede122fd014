/*
 * Sets the sprite, size and transparency of one image, and reports through the return value
 * whether that image exists. A size change follows the new sprite, because the native size depends
 * on it.
 */
#include "Kelvo/ui/parts/ImageMarkWidget.h"

#include "engine/ui/Image.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ImageMarkWidget)

void ImageMarkWidget::onWake() {
  // An image assigned beforehand keeps its size; only one found here is resized on waking.
  if (sprite) return;
  sprite = node().get<Image>();
  SetNativeSize(setNative);
}

bool ImageMarkWidget::SetNativeSize(bool on) {
  if (sprite && on) sprite->setNativeSize();
  return bool(sprite);
}

bool ImageMarkWidget::SetSpriteTexture(const Text& texPath, bool nativeSize) {
  if (!sprite) return false;
  GUIHelper::setSprite(sprite, TexturePath(texPath), true);
  return SetNativeSize(nativeSize);
}

bool ImageMarkWidget::SetSpriteAlpha(float alpha) {
  GUIHelper::setAlpha(sprite, alpha);
  return bool(sprite);
}

}  // namespace Kelvo
