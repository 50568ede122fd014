/*
 * Shows a second sprite through a child image, which is created for the first path that isn't
 * empty and then reused. An empty path only hides the child, and creates nothing.
 */
#include "Kelvo/ui/parts/SubImgHolder.h"

#include "engine/ui/Image.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SubImgHolder)

void SubImgHolder::SetSprite(Image& image, const TexturePath& subTex) {
  auto holder = image.node().get<SubImgHolder>();
  if (!subTex.isAbsent())
    (holder ? *holder : DoCreate(image)).DoSetSprite(subTex);
  else if (holder)
    holder->Clear();
}

SubImgHolder& SubImgHolder::DoCreate(Image& image) {
  auto& node = create(image.node().name, &image.node());
  node.layer = image.node().layer;
  // As the first child, it is drawn beneath the image's other children.
  node.setIndex(0);
  Rect::of(node).fill();
  auto& child = node.add<Image>();
  // The look is copied once, so later changes to the parent image don't reach the child.
  child.colour = image.colour;
  child.material = image.material;
  child.hitTarget = image.hitTarget;
  child.fillKind = image.fillKind;
  child.fill = image.fill;
  auto& holder = image.node().add<SubImgHolder>();
  holder.childImg = child;
  return holder;
}

void SubImgHolder::DoSetSprite(const TexturePath& subTex) {
  SceneHelper::setActive(childImg, true);
  GUIHelper::setSprite(childImg, subTex);
}

void SubImgHolder::Clear() { SceneHelper::setActive(childImg, false); }

}  // namespace Kelvo
