#include "Kelvo/Classes.h"

#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/field/FieldSettings.h"
#include "Kelvo/world/field/FieldTriggerableObject.h"
#include "Kelvo/world/field/FieldTriggerManager.h"
#include "Kelvo/world/field/GrassMesh.h"
#include "Kelvo/world/field/LobbyCamera.h"
#include "Kelvo/world/field/MakeTerrainMesh.h"
#include "Kelvo/world/field/ObstacleTrigger.h"
#include "Kelvo/world/field/WeatherData.h"

namespace Kelvo {

void addFieldClasses() {
  addComponentClasses({
      &componentClass<DirectionIndicator>(),
      &componentClass<FieldSettingArea>(),
      &componentClass<FieldSettingFieldBoss>(),
      &componentClass<FieldSettingNpc>(),
      &componentClass<FieldSettingQuestStep>(),
      &componentClass<FieldSettingSpawn>(),
      &componentClass<FieldSettingTrigger>(),
      &componentClass<FieldTrigger>(),
      &componentClass<FieldTriggerManager>(),
      &componentClass<GrassMeshCreator>(),
      &componentClass<LobbyCamera>(),
      &componentClass<LobbyChrRotate>(),
      &componentClass<LobbyMap>(),
      &componentClass<MakeTerrainMesh>(),
      &componentClass<ObstacleTrigger>(),
      &componentClass<ObstacleTriggerManager>(),
      &componentClass<SplineControllPoint>(),
      &componentClass<TriggerableOnOff>(),
      &componentClass<WeatherData>(),
  });
}

}  // namespace Kelvo
