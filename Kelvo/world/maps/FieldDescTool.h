#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct SpawnInfoData;
}  // namespace KelvoBattleLib

namespace Kelvo {

ENUM(DangerLevel, VeryEasy, Easy, Normal, Hard, VeryHard);

// Localized names and descriptions of fields.
namespace FieldDescTool {

Text buildFieldName(const Text& fieldId);
Text buildFieldWarpPointName(const Text& fieldWarpId);
Text buildFieldDesc(const Text& fieldId);
Text buildDungeonDesc(const Text& dungeonId);
Text buildDangerLevel(int recommendedBattlePower, int myBattlePower);
Text buildDungeonAreaEnter(int area);
Text buildDungeonAreaClear(int area);
// Describes how crowded the dungeon is; "-" for a negative number.
Text buildResourceDungeonStatus(int dungeonParticipants);
Text buildFieldDataRecommendLevelDesc(const List<Ptr<const SpawnInfoData>>& spawndata);  // empty if there are no spawns
Colour getDifficultyColor(int idx);  // for the difficulty of a dungeon, or a DangerLevel

}  // namespace FieldDescTool

}  // namespace Kelvo
