#include "Kelvo/Classes.h"

#include "Kelvo/screens/social/SimpleTextWidget.h"
#include "Kelvo/screens/social/SystemLogItem.h"

namespace Kelvo {

void addSocialClasses() {
  addComponentClasses({
      &componentClass<SimpleTextWidget>(),
      &componentClass<SystemLogItem>(),
      &componentClass<TextSizeElement>(),
  });
}

}  // namespace Kelvo
