/*
 * Registers the window of the field guide and the components it is built from; a new class of this
 * screen has to be added to the call for its kind.
 */
#include "Kelvo/Classes.h"
#include "Kelvo/screens/fieldguide/FieldGuideDetailWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideListWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideNotifiers.h"
#include "Kelvo/screens/fieldguide/FieldGuideThumbnailWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideWindow.h"

namespace Kelvo {

void addFieldGuideClasses() {
  addWindows<FieldGuideWindow>();
  addComponents<FieldGuideDetailWidget, FieldGuideListItem, FieldGuideListWidget, FieldguideNotifierWidget,
                FieldGuideRewardWidget, FieldGuideThumbnailWidget>();
}

}  // namespace Kelvo
