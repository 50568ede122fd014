#pragma once
#include "Kelvo/Base.h"
#include "Kelvo/ui/SceneHelper.h"

namespace Kelvo {

// A panel that opens over a window or the main screen. Register it once, in onWake; then the back key closes it before
// anything below it:
//
//   Layer::add(node(), *this, &ItemSplitWidget::Close);
//
// Pass the node that is activated to show the panel. Windows have a Layer without a callback, since they are closed in
// their own order; see MainUI::onBackKey.
class Layer : public Component {
 public:
  template <class Owner, class F>
  static void add(Live<Node> panel, Owner& owner, F onBack) {
    if (panel) SceneHelper::GetOrAddComponent<Layer>(*panel).onBack_.add(owner, onBack);
  }
  static bool closeTop();  // returns false if a window is on top, or nothing is open

  void onEnable() override;
  void onDisable() override;

 private:
  Event<> onBack_;
  static inline List<Live<Layer>> shown_ = empty;  // oldest first
};

}  // namespace Kelvo
