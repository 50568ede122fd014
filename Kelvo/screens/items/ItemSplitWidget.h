#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct MaterialSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Asks how many of a stack.
class ItemSplitWidget : public WidgetBase {
 public:
  using Confirm = Callback<const Ref<MaterialSchema>&, int>;
  void Set(const Ref<MaterialSchema>& /*material*/, int /*defVal*/, int /*maxVal*/, Confirm /*onConfirm*/) {}
};

}  // namespace Kelvo
