/*
 * Turns ids and numbers of fields and dungeons into localized text and colours. Names and
 * descriptions are plain lookups by id, while danger, crowding and level range first reduce
 * numbers to a key or to arguments for a format. Nothing is kept between calls.
 */
#include "Kelvo/world/maps/FieldDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"

namespace Kelvo::FieldDescTool {

Text buildFieldName(const Text& fieldId) { return LocalStringMgr::getString("fieldnames", fieldId); }
Text buildFieldWarpPointName(const Text& id) { return LocalStringMgr::getString("fieldwarppointnames", id); }
Text buildFieldDesc(const Text& fieldId) { return LocalStringMgr::getString("fielddescs", fieldId); }
Text buildDungeonDesc(const Text& dungeonId) { return LocalStringMgr::getString("dungeondesc", dungeonId); }

Text buildDangerLevel(int recommendedBattlePower, int myBattlePower) {
  // The cast doesn't check the number, so the result of calcDangerLevel must follow the order of
  // DangerLevel. The enumerator's name then serves as the text key.
  auto level = DangerLevel(GameParameters::calcDangerLevel(recommendedBattlePower, myBattlePower));
  return LocalStringMgr::getString("dangerlevels", toText(level));
}

Text buildDungeonAreaEnter(int area) { return LocalStringMgr::getString("dungeonareaenter", std::to_string(area)); }
Text buildDungeonAreaClear(int area) { return LocalStringMgr::getString("dungeonareaclear", std::to_string(area)); }

Text buildResourceDungeonStatus(int dungeonParticipants) {
  static constexpr struct {
    int from;
    const char* key;
  } bands[] = {{70, "5"}, {60, "4"}, {40, "3"}, {20, "2"}, {0, "1"}};
  // The bands run from high to low and the first match wins: 65 fails 70 but reaches 60, so it
  // gets key "4".
  for (auto& band : bands)
    if (dungeonParticipants >= band.from) return LocalStringMgr::getString("resourcedungeonstatus", band.key);
  return "-";
}

Text buildFieldDataRecommendLevelDesc(const List<Ptr<const SpawnInfoData>>& spawndata) {
  if (spawndata.isEmpty()) return "";
  auto levelOf = [](auto& spawn) { return spawn->level; };
  return LocalStringMgr::getFormat("itemnametext", "spawninfodatalevel",
                                   {spawndata.minBy(levelOf)->level, spawndata.maxBy(levelOf)->level});
}

Colour getDifficultyColor(int idx) {
  static constexpr uint8_t colours[][3] = {{0, 255, 44}, {220, 255, 0}, {0, 86, 255}, {255, 153, 0}, {255, 0, 0}};
  // Anything outside 0 to 4 gets the default colour instead of reading past the table.
  if (idx < 0 || idx >= std::ssize(colours)) return {};
  auto& [red, green, blue] = colours[idx];
  return {float(red) / 255, float(green) / 255, float(blue) / 255, 1};
}

}  // namespace Kelvo::FieldDescTool
