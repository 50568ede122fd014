/*
 * Shows a sprite as the background and switches the camera, the node and the line effects to
 * match. Sprites listed for line effects take the parent's width, and others are scaled to cover
 * the layer.
 */
#include "Kelvo/ui/windows/BGLayer.h"

#include "engine/ui/Image.h"
#include "engine/view/Camera.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BGLayer)

void BGLayer::Set(const Ref<Sprite>& sprite) {
  if (sprite && img) img->setSprite(sprite);
  SceneHelper::setActive(cam, bool(sprite));
  node().setActive(bool(sprite));
  if (!sprite || !img) return;

  auto& shape = sprite->shape();
  bool hasLines = shouldShowLineEffectSprites.contains(shape.name);
  for (auto& effect : lineEffects) SceneHelper::setActive(effect, hasLines);
  auto& rect = img->rect();
  if (hasLines) {
    if (auto parent = img->node().parent()) rect.setSize(Axis::Horizontal, Rect::of(*parent).size().x);
    return;
  }
  // Also keeps the divisions below from dividing by zero.
  if (shape.width <= 0 || shape.height <= 0) return;  // the atlas isn't loaded yet
  auto& layer = Rect::of(node()).size();
  // The larger factor covers both axes and keeps the proportions: 1000x1000 on a 1920x1080 layer
  // scales by 1.92 to 1920x1920.
  rect.setSize(Vector2(shape.width, shape.height) * std::max(layer.x / shape.width, layer.y / shape.height));
}

}  // namespace Kelvo
