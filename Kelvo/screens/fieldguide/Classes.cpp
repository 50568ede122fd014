#include "Kelvo/Classes.h"
#include "Kelvo/screens/fieldguide/FieldGuideDetailWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideListWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideNotifiers.h"
#include "Kelvo/screens/fieldguide/FieldGuideThumbnailWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideWindow.h"

namespace Kelvo {

void addFieldGuideClasses() {
  addComponentClasses({
      window<FieldGuideWindow>(),
      &componentClass<FieldGuideDetailWidget>(),
      &componentClass<FieldGuideListItem>(),
      &componentClass<FieldGuideListWidget>(),
      &componentClass<FieldguideNotifierWidget>(),
      &componentClass<FieldGuideRewardWidget>(),
      &componentClass<FieldGuideThumbnailWidget>(),
  });
}

}  // namespace Kelvo
