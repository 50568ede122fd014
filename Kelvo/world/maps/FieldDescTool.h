#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct SpawnInfoData;
}  // namespace KelvoBattleLib

namespace Kelvo {

ENUM(DangerLevel, VeryEasy, Easy, Normal, Hard, VeryHard);

// Names and descriptions of fields, in the player's language.
namespace FieldDescTool {

Text buildFieldName(const Text& fieldId);
Text buildFieldWarpPointName(const Text& fieldWarpId);
Text buildFieldDesc(const Text& fieldId);
Text buildDungeonDesc(const Text& dungeonId);
Text buildDangerLevel(int recommendedBattlePower, int myBattlePower);
Text buildDungeonAreaEnter(int area);
Text buildDungeonAreaClear(int area);
Text buildResourceDungeonStatus(int dungeonParticipants);  // how crowded it is; "-" when nobody knows
Text buildFieldDataRecommendLevelDesc(const List<Ptr<const SpawnInfoData>>& spawndata);  // empty without spawns
Colour getDifficultyColor(int idx);  // of a dungeon's step, or of a danger level

}  // namespace FieldDescTool

}  // namespace Kelvo
