#include "Kelvo/Classes.h"

#include "Kelvo/platform/BatterySaveModeOnUI.h"
#include "Kelvo/platform/ErrorReportUI.h"
#include "Kelvo/platform/KelvoWebWindow.h"

namespace Kelvo {

void addPlatformClasses() {
  addComponentClasses({
      {&componentClass<BatterySaveModeOnUI>(), "Ui/Templates/BatterySaveModeOnUI"},
      {&componentClass<ErrorReportUI>(), "ui/ErrorReportUI"},
      {&componentClass<KelvoWebWindow>(), "ui/KelvoWebWindow"},
  });
}

}  // namespace Kelvo
