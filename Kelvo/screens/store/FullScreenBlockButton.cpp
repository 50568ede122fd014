/*
 * Covers the screen with an invisible plate that swallows touches while a block is set. SetBlock()
 * stores a callback and activates the plate, a click on it runs the callback, and ClearBlock()
 * hides it again.
 */
#include "Kelvo/screens/store/FullScreenBlockButton.h"

#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FullScreenBlockButton)

void FullScreenBlockButton::plain(Node& node) {
  PlainParts::coverScreen(node);
  auto& cover = PlainParts::addPlate(node, "cover", {0, 0, 0, 0});
  cover.hitTarget = true;
  cover.node().setActive(false);
  node.get<FullScreenBlockButton>()->fullScreenBlockButton = cover.node();
}

void FullScreenBlockButton::onWake() {
  GUIHelper::AddButtonHandler(fullScreenBlockButton, *this, [](FullScreenBlockButton& self) {
    // Runs a copy, since the action may itself call SetBlock() and replace onBlockClick_.
    if (auto action = self.onBlockClick_) action();
  });
}

void FullScreenBlockButton::SetBlock(Callback<> onBlockClick) {
  onBlockClick_ = std::move(onBlockClick);
  SceneHelper::setActive(fullScreenBlockButton, true);
}

void FullScreenBlockButton::ClearBlock() { SceneHelper::setActive(fullScreenBlockButton, false); }

}  // namespace Kelvo
