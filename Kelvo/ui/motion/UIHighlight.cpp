/*
 * Creates a highlight below a node when it is first switched on and afterwards only activates or
 * deactivates it. The UIHighlight component on the node remembers the created object between
 * calls.
 */
#include "Kelvo/ui/motion/UIHighlight.h"

#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"

namespace Kelvo {

void UIHighlight::Set(Node& src, bool val) {
  if (!val) {
    // Switching off never adds the component or loads the template.
    auto highlight = src.get<UIHighlight>();
    if (highlight && highlight->obj_) highlight->obj_->setActive(false);
    return;
  }
  if (!src.rect()) return;
  auto& highlight = SceneHelper::GetOrAddComponent<UIHighlight>(src);
  if (highlight.obj_) return highlight.obj_->setActive(true);
  if (!AssetLoader::Instance) return;
  highlight.obj_ = AssetLoader::Instance->LoadUI(ResourcePath("Ui/Highlight"), src, false);
  // Without an object the next call tries to load it again.
  if (!highlight.obj_) return;
  highlight.obj_->setPos({});
  highlight.obj_->setScale(Vector3::one);
  // The size is copied only here, so a later change of the node's size doesn't reach the
  // highlight.
  for (auto& rect : highlight.obj_->getBelow<Rect>(true)) rect->setSize(src.rect()->size());
}

void UIHighlightEffect::plain(Node& node) {
  auto& shine = PlainParts::addBackground(node, {look.title.r, look.title.g, look.title.b, 0.3f});
  shine.hitTarget = false;
  node.add<FitContent>();  // keeps it from getting the plain look of a control
}

}  // namespace Kelvo
