#include "Kelvo/Classes.h"

#include "Kelvo/screens/enhancement/ItemSelectGrid.h"
#include "Kelvo/screens/enhancement/ItemSelectWidget.h"
#include "Kelvo/screens/enhancement/MaterialSelectGrid.h"

namespace Kelvo {

void addEnhancementClasses() {
  addComponentClasses({
      &componentClass<ItemSelectGrid>(),
      window<ItemSelectWidget>(),
      &componentClass<MaterialSelectGrid>(),
  });
}

}  // namespace Kelvo
