/*
 * Checks the text form and the equality of field keys, and the conversion between stage ids and
 * areas.
 */
#include "KelvoBattleLib/tables/fields/FieldKeys.h"

#include <gtest/gtest.h>

namespace KelvoBattleLib {
namespace {

TEST(FieldKeys, IdentifyDifficultiesAndAreas) {
  auto key = FieldIdWithDifficulty::MakeKey("dungeon_a", 3);
  EXPECT_EQ(toText(key), "dungeon_a:3");
  // Ids that differ only in case are different keys, so both entries stay.
  Dict<FieldIdWithDifficulty, int> rewards = {{key, 1}, {FieldIdWithDifficulty::MakeKey("Dungeon_a", 3), 2}};
  EXPECT_EQ(rewards.get(key), 1);
  EXPECT_FALSE(rewards.has(FieldIdWithDifficulty::MakeKey("dungeon_a", 1)));

  EXPECT_EQ(StageID::ToStageID(5), 900'050);
  // The last digit is dropped: (900057 - 900000) / 10 = 5.
  EXPECT_EQ(StageID::ToAreaID(900'057), 5);
  const std::pair<int, bool> stages[] = {{899'999, false}, {900'000, true}, {StageID::AllArea, true}, {999'991, false}};
  for (auto [stage, isArea] : stages) EXPECT_EQ(StageID::IsForAreaID(stage), isArea) << stage;
}

}  // namespace
}  // namespace KelvoBattleLib
