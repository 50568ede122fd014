/*
 * Registers the platform screens in groups, each group with its own path prefix, and the item
 * component without one.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/platform/BatterySaveModeOnUI.h"
#include "Kelvo/platform/ErrorReportUI.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/platform/KelvoWebWindow.h"

namespace Kelvo {

void addPlatformClasses() {
  addScreens<BatterySaveModeOnUI>("ui/templates/");
  addScreens<ErrorReportUI, IngamePushWidget, KelvoWebWindow>("ui/");
  addScreens<IngamePushPopUp>("ui/popups/");
  addComponents<IngamePushItem>();
}

}  // namespace Kelvo
