#include "Kelvo/Classes.h"

#include "Kelvo/assets/ReusableResource.h"
#include "Kelvo/assets/UITemplatePool.h"

namespace Kelvo {

void addAssetClasses() {
  addComponentClasses({
      &componentClass<ReusableResource>(),
      &componentClass<UITemplatePool::UIPooledObject>(),
  });
}

}  // namespace Kelvo
