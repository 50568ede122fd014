#include "Kelvo/Classes.h"

#include "Kelvo/platform/BatterySaveModeOnUI.h"
#include "Kelvo/platform/ErrorReportUI.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/platform/KelvoWebWindow.h"

namespace Kelvo {

void addPlatformClasses() {
  addComponentClasses({
      {&componentClass<BatterySaveModeOnUI>(), "Ui/Templates/BatterySaveModeOnUI"},
      {&componentClass<ErrorReportUI>(), "ui/ErrorReportUI"},
      &componentClass<IngamePushItem>(),
      {&componentClass<IngamePushPopUp>(), "Ui/PopUps/IngamePushPopUp.template"},
      {&componentClass<IngamePushWidget>(), "Ui/IngamePushWidget.template"},
      {&componentClass<KelvoWebWindow>(), "ui/KelvoWebWindow"},
  });
}

}  // namespace Kelvo
