/*
 * Checks the texts and colours chosen by FieldDescTool, mostly at the edges of its ranges. The
 * fixture supplies just the format for levels, so other lookups return a placeholder made of table
 * and key, which shows what key was chosen.
 */
#include "Kelvo/world/maps/FieldDescTool.h"

#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"

namespace Kelvo {
namespace {

using namespace FieldDescTool;
struct FieldTexts : KelvoTest {
  FieldTexts() { withTexts({{"itemnametext", "spawninfodatalevel", "{0} to {1}"}}); }
};

TEST_F(FieldTexts, ChooseTextsByRanges) {
  const std::pair<Text, Text> cases[] = {
      {buildDangerLevel(1000, 1010), "<<dangerlevels>>#normal"},
      {buildDangerLevel(1000, 1011), "<<dangerlevels>>#easy"},
      {buildDangerLevel(1000, 989), "<<dangerlevels>>#hard"},
      {buildResourceDungeonStatus(-1), "-"},
      {buildResourceDungeonStatus(0), "<<resourcedungeonstatus>>#1"},
      {buildResourceDungeonStatus(19), "<<resourcedungeonstatus>>#1"},
      {buildResourceDungeonStatus(20), "<<resourcedungeonstatus>>#2"},
      {buildResourceDungeonStatus(69), "<<resourcedungeonstatus>>#4"},
      {buildResourceDungeonStatus(70), "<<resourcedungeonstatus>>#5"},
      {buildResourceDungeonStatus(500), "<<resourcedungeonstatus>>#5"},
      {buildDungeonAreaEnter(3), "<<dungeonareaenter>>#3"},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(text, expected);
  // These are the nearest indices outside the table of five colours, one on each side.
  for (int idx : {-1, 5}) EXPECT_EQ(getDifficultyColor(idx), Colour());
  EXPECT_EQ(getDifficultyColor(4), Colour(1, 0, 0, 1));
}

TEST_F(FieldTexts, ShowTheLevelRangeOfAllSpawns) {
  // The list holds pointers into this array, so the array must outlive it.
  SpawnInfoData spawns[3];
  List<Ptr<const SpawnInfoData>> list = empty;
  EXPECT_EQ(buildFieldDataRecommendLevelDesc(list), "");
  for (int i = 0; i < 3; ++i) {
    // The highest level stands in the middle, so taking the first and last spawn would give 12 to
    // 18 and fail.
    spawns[i].level = std::array{12, 30, 18}[i];
    list.add(&spawns[i]);
  }
  EXPECT_EQ(buildFieldDataRecommendLevelDesc(list), "12 to 30");
}

}  // namespace
}  // namespace Kelvo
