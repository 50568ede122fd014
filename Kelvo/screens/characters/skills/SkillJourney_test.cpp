/*
 * Plays through the skill window as a user would, by pressing named buttons, and checks the
 * outcome in the team, the slots and the hero in the field. Each step builds on the one before, so
 * a failed wait for a learned skill ends the test.
 */
#include "host/ClientSession.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/PlayTest.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"

namespace Kelvo {
namespace {

struct SkillJourney : PlayTest {
  SkillJourney() : PlayTest({.fullBags = true}) {}
  static TeamInfo& team() { return *Session::getTeamInfo(); }

  // Gives 0 for a slot without a unit, which the check after the reset relies on.
  static int slotAt(int number) {
    auto unit = ShortcutSlotDataMgr::Instance->getDataUnit(ShortcutSlotIdx(number));
    return unit ? unit->targetId : 0;
  }
};

TEST_F(SkillJourney, SkillsAreLearnedEquippedAndReset) {
  constexpr int shieldBash = 2, blazingVow = 3;
  enter();
  onBothSides([](TeamInfo& team) { team.team->level = 20; });
  press("tabMainMenu");
  press("Btn_Skill");
  // Starts at 2 because the skill is at level 1 already. Waiting for each level keeps the next
  // press from overtaking the reply.
  for (int level = 2; level <= 5; ++level) {
    press("Btn_LevelUp");
    ASSERT_TRUE(wait([&] { return team().getSkillLevel(shieldBash) == level; })) << lastLines();
  }
  press("BlazingVow");
  press("Btn_LevelUp");
  // No slot was pressed yet, so learning alone must have filled this one.
  ASSERT_TRUE(wait([] { return slotAt(101) == blazingVow; })) << lastLines();
  EXPECT_TRUE(wait([] { return hero()->findSkill(blazingVow) != nullptr; }))
      << "the hero in the field must have the skill";
  press("Slot_4");
  EXPECT_TRUE(wait([] { return slotAt(103) == blazingVow; }));

  press("Tab_Masteries");
  press("Btn_LevelUp");
  EXPECT_TRUE(wait([] { return team().skillInfo->GetMasteryLevel(0) == 1; })) << lastLines();

  press("Btn_ForgetAll");
  press("Btn_Yes");
  EXPECT_TRUE(wait([] { return team().getSkillPoint() == 20; })) << lastLines();
  EXPECT_EQ(slotAt(103), 0);
  EXPECT_EQ(server->loop.call([&] { return server->sessions.front()->team->getSkillPoint(); }), 20)
      << "server and client must have the same number of points";
}

}  // namespace
}  // namespace Kelvo
