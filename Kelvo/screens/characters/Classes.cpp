#include "Kelvo/Classes.h"

#include "Kelvo/screens/characters/ChaoMarkWidget.h"
#include "Kelvo/screens/characters/NationWidget.h"

namespace Kelvo {

void addCharacterClasses() {
  addComponentClasses({
      &componentClass<ChaoMarkWidget>(),
      &componentClass<NationWidget>(),
  });
}

}  // namespace Kelvo
