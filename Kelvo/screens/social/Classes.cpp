#include "Kelvo/Classes.h"

#include "Kelvo/screens/social/SimpleTextWidget.h"

namespace Kelvo {

void addSocialClasses() {
  addComponentClasses({
      &componentClass<SimpleTextWidget>(),
      &componentClass<TextSizeElement>(),
  });
}

}  // namespace Kelvo
