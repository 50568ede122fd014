#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct SpawnInfoData;
}  // namespace KelvoBattleLib

// What screens say about a field, in the player's language.
namespace Kelvo::FieldDescTool {

Text buildFieldName(const Text& fieldId);
Text buildFieldWarpPointName(const Text& fieldWarpId);
Text buildFieldDesc(const Text& fieldId);
Text buildDungeonDesc(const Text& dungeonId);
Text buildDangerLevel(int recommendedBattlePower, int myBattlePower);
Text buildDungeonAreaEnter(int area);
Text buildDungeonAreaClear(int area);
Text buildResourceDungeonStatus(int dungeonParticipants);
Text buildFieldDataRecommendLevelDesc(const List<Ptr<const SpawnInfoData>>& spawndata);
Colour getDifficultyColor(int idx);

}  // namespace Kelvo::FieldDescTool
