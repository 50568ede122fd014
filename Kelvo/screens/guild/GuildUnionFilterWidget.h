#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Which allies the player wants to hear.
class GuildUnionFilterWidget : public WidgetBase {
 public:
  void Clear() {}
};

}  // namespace Kelvo
