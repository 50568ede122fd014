#pragma once
#include "Kelvo/Base.h"
#include "Kelvo/ui/SceneHelper.h"

namespace Kelvo {

// Panel that opens over a window or over the main screen. It says so once, in its onWake, and from then on the back key
// closes it before what it lies over, however the player came there:
//
//   Layer::add(node(), *this, &ItemSplitWidget::Close);
//
// The node is what is switched on and off. Windows have one without a handler: they are closed in their own order, see
// MainUI::onBackKey.
class Layer : public Component {
 public:
  template <class Owner, class F>
  static void add(Live<Node> panel, Owner& owner, F onBack) {
    if (panel) SceneHelper::GetOrAddComponent<Layer>(*panel).onBack_.add(owner, onBack);
  }
  static bool closeTop();  // false when a window, or nothing, is what came last

  void onEnable() override;
  void onDisable() override;

 private:
  Event<> onBack_;
  static inline List<Live<Layer>> shown_ = empty;  // the oldest first
};

}  // namespace Kelvo
