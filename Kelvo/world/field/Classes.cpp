#include "Kelvo/Classes.h"

#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/field/FieldSettings.h"
#include "Kelvo/world/field/FieldTriggerManager.h"

namespace Kelvo {

void addFieldClasses() {
  addComponentClasses({
      &componentClass<FieldSettingArea>(),
      &componentClass<FieldSettingNpc>(),
      &componentClass<FieldSettingTrigger>(),
      &componentClass<FieldTriggerManager>(),
  });
}

}  // namespace Kelvo
