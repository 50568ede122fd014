#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct StoreData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class WidgetWindow;

// Asks before something is bought.
class StoreConfirmWindow : public WidgetBase {
 public:
  using WidgetBase::Show;
  static void Show(Ptr<const StoreData> /*data*/, Live<WidgetWindow> /*caller*/) {}
};

}  // namespace Kelvo
