#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class GuildBasicWidget : public WidgetBase {
 public:
  // A union that the player has just asked for, or ended: the answer runs the action once.
  static inline bool onUnionRequest = false, onUnionRequestCancel = false, onUnionDestroy = false;
  static inline Callback<> onClickAction;
};

}  // namespace Kelvo
