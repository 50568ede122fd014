#include "TovakCoreLib/util/NameOrder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <vector>

namespace TovakCoreLib {

TEST(NameOrder, IsAlphabetical) {
  const std::vector<Text> ordered = {Text(),  "",      "7th",   "Adam", "adam", "Émile",
                                     "emily", "Łukas", "Marta", "Žana", "Zoe",  "가람"};
  auto names = ordered;
  std::ranges::shuffle(names, std::mt19937(1));
  std::ranges::sort(names, [](auto& a, auto& b) { return compareNames(a, b) < 0; });
  EXPECT_EQ(names, ordered);
}

}  // namespace TovakCoreLib
