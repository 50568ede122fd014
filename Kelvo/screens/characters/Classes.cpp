#include "Kelvo/Classes.h"

#include "Kelvo/screens/characters/ChaoMarkWidget.h"
#include "Kelvo/screens/characters/NationWidget.h"
#include "Kelvo/screens/characters/SkillIconWidget.h"

namespace Kelvo {

void addCharacterClasses() {
  addComponentClasses({
      &componentClass<ChaoMarkWidget>(),
      &componentClass<NationWidget>(),
      &componentClass<SkillIconWidget>(),
  });
}

}  // namespace Kelvo
