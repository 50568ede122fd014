#include "Kelvo/Classes.h"

#include "Kelvo/world/models/Factory.h"
#include "Kelvo/world/models/Vehicle.h"

namespace Kelvo {

void addModelClasses() {
  addComponentClasses({
      &componentClass<Factory>(),
      &componentClass<Vehicle>(),
  });
}

}  // namespace Kelvo
