/*
 * Tests the list of cooldowns and the gathering bar in simulated time. For the bar, `work` starts
 * gathering, `gain` sets the new total of experience and reports a success, and `pass` runs frames
 * until a known moment. The old experience must be set before `work`, because the animation starts
 * from the value shown then.
 */
#include "Kelvo/screens/items/gathering/HarvestWidget.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroTest.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "KelvoBattleLib/battle/Npc.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

TEST(HarvestManager, KeepsTheCooldownsOfGatheringPoints) {
  FixedClock clock;
  HarvestManager growth;
  growth.AddCooltime(1, 10);
  // The second call must replace the first. If the longer time were kept, or both were added, the
  // point would still be blocked after 3 seconds.
  growth.AddCooltime(1, 3);
  clock.pass(2);
  EXPECT_TRUE(growth.IsInCooltime(1));
  clock.pass(1);
  EXPECT_FALSE(growth.IsInCooltime(1)) << "must end exactly after 3 seconds";

  growth.AddCooltime(2, 10);
  auto news = make<HarvestCooltimesNotify>();
  news->cooltimes = {{3, uint32_t(TimeUtil::GetCurrentUSec()) + 5}};
  growth.OnMsg(news);
  // The message doesn't mention point 2, so its 10 seconds are dropped early.
  EXPECT_FALSE(growth.IsInCooltime(2));
  EXPECT_TRUE(growth.IsInCooltime(3));
  growth.OnMsg(make<HarvestCooltimesNotify>());
  EXPECT_FALSE(growth.IsInCooltime(3));
}

// A miner whose three levels take 100 points each.
struct HarvestBar : HeroTest {
  HarvestBar() {
    battle.put<ResourceTable>("ore,,,,10,10,,2,mine,Mining,1,5\nchest,,,,10,10,,2,search\n");
    battle.put<LevelTable>("job\n,1,100\n,2,100\n,3,100\n");
    module<AssetLoader>();
    withTexts({{"jobnames", "Mining", "Mining"}, {"toasts", "harvest.mine", "Digging"}});
    enter("town");
  }
  void work(const char* resource, float time) {
    auto point = make<NpcPointData>();
    point->id = point->resourceId = resource;
    bar.show(time, make<Npc>(simul->world(), point).get(), "");
  }
  void gain(int exp) {
    // The team must have the new experience before `hide` starts the animation that reads it.
    team->team->SetJobExp(JobType::Mining, exp);
    bar.rewardInfo = make<RewardInfo>();
    bar.rewardInfo->materials.add(make<MaterialSchema>(7, ItemType(4), 3));
    bar.hide(true, true);
  }
  void pass(float seconds) {
    // The margin absorbs rounding: five steps of 0.05 may add up to slightly less than 0.25, which
    // would otherwise cost a sixth frame.
    for (float passed = 0; passed < seconds - 0.001f; passed += 0.05f) frame(0.05f);
  }
  float exp() const { return bar.sliderJobExp->value(); }
  bool isShown() const { return bar.node().active(); }
  HarvestWidget& bar = addPlain<HarvestWidget>(create("canvas").add<Canvas>().node(), "bar");
};

TEST_F(HarvestBar, FillsWhileTheHeroWorks) {
  work("ore", 2);
  EXPECT_EQ(bar.tmpJobSystemMsg->text(), "Digging");
  EXPECT_EQ(bar.tmpJobLevel->text(), "Mining Lv.1");
  pass(1);
  // Half of the 2 seconds, give or take one frame.
  EXPECT_NEAR(bar.sliderJob->value(), 0.5f, 0.05f);
  bar.hide(false, false);
  EXPECT_FALSE(isShown());

  work("chest", 2);
  EXPECT_FALSE(bar.objJob->active());
  pass(1);
  EXPECT_NEAR(bar.sliderOther->value(), 0.5f, 0.05f);
  // Replaces the running work. With a time of 0, the bar is full at the next frame.
  bar.show(0, "At once");
  frame();
  EXPECT_EQ(bar.sliderOther->value(), 1);
  EXPECT_EQ(bar.tmpOtherSystemMsg->text(), "At once");
}

TEST_F(HarvestBar, MovesToTheNewJobExperience) {
  team->team->SetJobExp(JobType::Mining, 20);
  work("ore", 2);
  gain(50);
  EXPECT_EQ(bar.tmpItemCount->text(), "x3");
  pass(0.25f);
  // Halfway through the 0.5 seconds, the bar is halfway from 0.2 to 0.5, which is 0.35.
  EXPECT_NEAR(exp(), 0.35f, 0.05f);
  bar.hide(true, false);  // the hero's own battle world reports the end later than the server
  pass(0.3f);
  EXPECT_FLOAT_EQ(exp(), 0.5f);
  EXPECT_TRUE(isShown());
  // The animation takes 0.5 seconds and the rest 1 second, so the widget is gone after 1.65
  // seconds.
  pass(1.1f);
  EXPECT_FALSE(isShown());
}

TEST_F(HarvestBar, ShowsTheFirstJobExperience) {
  work("ore", 2);
  gain(50);
  pass(0.6f);
  // The bar starts at 0 here, and its filled part must be active once it has grown.
  EXPECT_TRUE(bar.sliderJobExp->fill->node().active());
}

TEST_F(HarvestBar, StaysHiddenAfterACutsceneHidItsParent) {
  auto& panel = *bar.node().parent();
  work("ore", 2);
  panel.setActive(false);
  // `hide` activates the widget while its parent is off and must undo that, or the widget would
  // appear together with the panel.
  gain(50);
  panel.setActive(true);
  EXPECT_FALSE(isShown());
}

TEST_F(HarvestBar, StartsOverWithTheNextLevel) {
  team->team->SetJobExp(JobType::Mining, 80);
  work("ore", 2);
  // 110 points are level 2 with 10 of 100 points, so the bar runs from 0.8 to 1 and then from 0 to
  // 0.1.
  gain(110);
  float highest = 0;
  for (int i = 0; i < 12; ++i) {
    pass(0.05f);
    highest = std::max(highest, exp());
  }
  EXPECT_EQ(highest, 1);
  EXPECT_FLOAT_EQ(exp(), 0.1f);
  EXPECT_EQ(bar.tmpJobLevel->text(), "Mining Lv.2");
  EXPECT_TRUE(isShown());

  work("ore", 2);  // new work during the animation
  EXPECT_FLOAT_EQ(exp(), 0.1f);
  gain(200);
  // An ordinary rest would be over after 1.5 seconds. The last level rests for 2 seconds, so the
  // widget must still be visible now and gone a second later.
  pass(1.8f);
  EXPECT_EQ(exp(), 1) << "the gauge must stay full at the maximum level";
  EXPECT_EQ(bar.tmpJobLevel->text(), "Mining Lv.3");
  EXPECT_TRUE(isShown());
  pass(1);
  EXPECT_FALSE(isShown());
}

}  // namespace
}  // namespace Kelvo
