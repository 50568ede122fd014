#include "Kelvo/Classes.h"

#include "Kelvo/screens/items/GetItemPopUp.h"

namespace Kelvo {

void addItemClasses() {
  addComponentClasses({
      &componentClass<GetItemPopUp>(),
      &componentClass<GetItemPopupController>(),
  });
}

}  // namespace Kelvo
