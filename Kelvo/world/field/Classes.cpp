#include "Kelvo/Classes.h"

#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/field/FieldSettings.h"
#include "Kelvo/world/field/FieldTriggerManager.h"
#include "Kelvo/world/field/LobbyCamera.h"
#include "Kelvo/world/field/ObstacleTrigger.h"

namespace Kelvo {

void addFieldClasses() {
  addComponentClasses({
      &componentClass<FieldSettingArea>(),
      &componentClass<FieldSettingNpc>(),
      &componentClass<FieldSettingTrigger>(),
      &componentClass<FieldTriggerManager>(),
      &componentClass<LobbyCamera>(),
      &componentClass<LobbyChrRotate>(),
      &componentClass<LobbyMap>(),
      &componentClass<ObstacleTrigger>(),
      &componentClass<ObstacleTriggerManager>(),
  });
}

}  // namespace Kelvo
