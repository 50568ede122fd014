/*
 * Hands the component types used on field maps to addComponents in one call. They are template
 * arguments, so each has to be declared by an included header: a new component type needs its
 * header here as well as its entry in the list.
 */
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
  addComponents<DirectionIndicator, FieldSettingArea, FieldSettingFieldBoss, FieldSettingNpc, FieldSettingQuestStep,
                FieldSettingSpawn, FieldSettingTrigger, FieldTrigger, FieldTriggerManager, GrassMeshCreator,
                LobbyCamera, LobbyChrRotate, LobbyMap, MakeTerrainMesh, ObstacleTrigger, ObstacleTriggerManager,
                SplineControllPoint, TriggerableOnOff, WeatherData>();
}

}  // namespace Kelvo
