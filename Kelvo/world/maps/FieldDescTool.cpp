#include "Kelvo/world/maps/FieldDescTool.h"

namespace Kelvo::FieldDescTool {

Text buildFieldName(const Text&) { return {}; }
Text buildFieldWarpPointName(const Text&) { return {}; }
Text buildFieldDesc(const Text&) { return {}; }
Text buildDungeonDesc(const Text&) { return {}; }
Text buildDangerLevel(int, int) { return {}; }
Text buildDungeonAreaEnter(int) { return {}; }
Text buildDungeonAreaClear(int) { return {}; }
Text buildResourceDungeonStatus(int) { return {}; }
Text buildFieldDataRecommendLevelDesc(const List<Ptr<const SpawnInfoData>>&) { return {}; }
Colour getDifficultyColor(int) { return {}; }

}  // namespace Kelvo::FieldDescTool
