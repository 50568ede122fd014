/*
 * Tests the two calculations behind the reward view without opening a window: item stacks go
 * through the merge, and view widths close to the limits go through the row layout.
 */
#include "Kelvo/screens/tower/ResultRewards.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {
namespace {

TEST(ResultRewards, MergedStacksComeFirst) {
  struct {
    std::vector<std::pair<int, int>> before;  // type and number
    const char* after;
  } cases[] = {
      {{{1, 2}, {2, 1}, {1, 3}, {2, 4}}, "2x5 1x5 "},
      {{{1, 1}, {2, 1}, {3, 1}}, "1x1 2x1 3x1 "},
      {{{1, 1}, {2, 1}, {3, 1}, {2, 1}}, "2x2 1x1 3x1 "},
      {{}, ""},
  };
  for (auto& c : cases) {
    List<Ref<MaterialSchema>> reward = empty;
    for (auto [type, num] : c.before) reward.add(make<MaterialSchema>(7, ItemType(type), num));
    std::string shown;
    for (auto& stack : ResultRewards::SumSameMaterials(reward))
      shown += format("{0}x{1} ", int(stack->type()), stack->num);
    EXPECT_EQ(shown, c.after);
    for (int i = 0; i < reward.size(); ++i)
      EXPECT_EQ(reward[i]->num, c.before[i].second) << "must not change the given items";
  }
}

TEST(ResultRewards, LongRowStartsAtTheLeft) {
  // Three cells of 100 take 300, so a width of 360 leaves 60 for two gaps, 30 each. At 340 there
  // is room for 20, but 18 is expected, so not every spacing is allowed. 300 + 2 * 18 = 336 is the
  // narrowest centred row; at 335 it no longer fits.
  for (auto [width, spacing, isCentred] :
       {std::tuple(360, 30, true), {340, 18, true}, {336, 18, true}, {335, 18, false}}) {
    auto row = ResultRewards::RewardGridSort(3, 100, float(width));
    EXPECT_EQ(std::pair(row.spacing, row.isCentred), std::pair(float(spacing), isCentred)) << width;
  }
}

}  // namespace
}  // namespace Kelvo
