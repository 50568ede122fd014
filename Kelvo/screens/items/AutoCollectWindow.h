#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct NpcPointData;
}

namespace Kelvo {

// The player chooses where the hero gathers by himself.
class AutoCollectWindow : public WidgetWindow {
 public:
  using Points = List<Ref<const NpcPointData>>;
  bool shouldBeReset = true;  // reads the field anew when it opens
  virtual void Set(const Text& fieldId, Callback<const Points&> onConfirm, bool reset) = 0;
};

}  // namespace Kelvo
