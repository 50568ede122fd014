#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct StoreData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class StoreProbabilityWindow : public WidgetWindow {
 public:
  using WidgetWindow::Show;
  static void Show(Ptr<const StoreData> /*data*/, Live<WidgetWindow> /*caller*/) {}
  static void CloseWnd() {}
};

}  // namespace Kelvo
