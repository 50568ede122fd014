#include "KelvoBattleLib/messages/quests/AchievementMessages.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"

namespace KelvoBattleLib {
namespace {

TEST(AchievementAddProgressNotify, AddsUpTheProgress) {
  AchievementAddProgressNotify message;
  message.AddProgress(5, 3);
  message.AddProgress(5, 2);
  EXPECT_EQ(message.progress, (Dict<int, int>{{5, 5}}));
}

TEST(FieldGuide_UpdateCompletingCount, AddsOneByDefault) {
  EXPECT_EQ(toText(FieldGuide_UpdateCompletingCount()),
            "FieldGuide_UpdateCompletingCount: type=Hunt, tid=, addCount=1, reset=False");
}

}  // namespace
}  // namespace KelvoBattleLib
