/*
 * Plays the real game with a local server and automatic battles, to find out whether a hero of
 * each race can survive. One test follows the main quests up to a fixed point, the other enters a
 * series of dungeons at the level given for each. Both hand wait() a function that checks the hero
 * on every call but presses buttons only once a second. Since wait() also ends when the hero
 * falls, the cause is checked afterwards. The lowest HP ratio and the time are printed to help
 * with balancing.
 */
#include <atomic>
#include <iostream>

#include "host/fields/Dungeon.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestPopUp.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/TeamParameter.h"

namespace Kelvo {
namespace {

// Plays the main story automatically, with a hero of each race in its starting equipment. Run this after changing
// anything that affects battles. Each race takes a minute or two, and three can run in parallel:
//   build/dev/Kelvo_tests --gtest_also_run_disabled_tests --gtest_filter='*Story*Saint'
struct Story : PlayTest, testing::WithParamInterface<const char*> {
  // Needs a session with a team. The result can be null, which callers must check.
  static Ref<QuestInfo> quest() { return Session::getTeamInfo()->quest->mainQuest(); }
  // Also records the lowest HP ratio, so it has to be called often during a fight, not just at its
  // end. A missing hero doesn't count as fallen, and a dead one leaves the record as it is.
  bool fell() {
    auto* unit = hero();
    if (!unit) return false;
    if (!unit->IsDead()) lowest = std::min(lowest, unit->getCurHpRatio());
    return unit->IsDead();
  }
  static void stockUp(TeamInfo& team) {
    auto gift = make<RewardInfo>();
    gift->materials.add(make<MaterialSchema>(team.Id(), Data::table<TeamParameter>()->hpPotionType, 20));
    team.applyReward(gift);
  }
  float lowest = 1;  // lowest HP ratio of the hero
};

TEST_P(Story, IsWon) {
  enter(GetParam());
  rushes = true;
  int now = 0;
  // The rest of the story isn't played, since it takes until the hero has the maximum level.
  auto isTold = [] { return quest() && quest()->questId == 14 && quest()->taskIdx == 1; };
  double begun = 0, next = 0;
  auto goOn = [&] {
    // An id of 0 stands for no quest. When the id changes, the figures printed belong to the quest
    // before, so they are reset only afterwards.
    if (int id = quest() ? quest()->questId : 0; id != now) {
      if (now) std::cout << format("{0}: {1} s, HP {2:P0} at least\n", now, int(frameTime.sinceStart - begun), lowest);
      now = id;
      begun = frameTime.sinceStart;
      lowest = 1;
    }
    // Stands before the one-second limit, so that the HP is sampled on every call.
    if (isTold() || fell()) return true;
    if (frameTime.sinceStart < next) return false;
    next = frameTime.sinceStart + 1;
    TutorialMgr::skipAll();
    if (auto gift = MainUI::popups.quest; gift && gift->isActive()) gift->OnReceive();
    if (auto talk = MainUI::instance->dialog; talk && talk->isPlaying()) talk->Btn_skip->onClick.raise();
    // Activates the quest only if none is active, so that a hero already on the way isn't
    // interrupted.
    if (auto quests = QuestManager::instance; hero() && !quests->activeQuest()) quests->activateQuest(quest(), false);
    return false;
  };
  EXPECT_TRUE(wait(goOn, 280)) << lastLines(80);
  // A fall also ends the wait successfully, so only this check tells a won story from a lost one.
  EXPECT_TRUE(isTold()) << "the hero must survive the whole story, but fell in " << now;
}

TEST_P(Story, OpensNoDungeonThatIsLost) {
  const struct {
    const char* field;
    int level;  // unlock level or recommended level
  } cases[] = {{"watch_monday", 5}, {"hollow", 8},  {"trial0", 10}, {"duelhall", 10},
               {"chaoscave", 10},   {"trial1", 12}, {"trial2", 15}, {"lair_monday", 15},
               {"vault", 20},       {"trial3", 25}, {"trial4", 40}};
  enter(GetParam());
  rushes = true;
  auto id = Session::teamId();
  for (auto& [field, level] : cases) {
    // Written by a function that runs on the server's loop and read by the test.
    std::atomic<bool> isOver = false;
    server->loop.call([&] {
      auto& session = *server->findTeam(id);
      session.team->team->level = level;
      session.team->team->savedHp = 0;
      stockUp(*session.team);
      session.enterField(field);
    });
    // The client has a TeamInfo of its own, so level and potions are set there as well as on the
    // server.
    Session::getTeamInfo()->team->level = level;
    stockUp(*Session::getTeamInfo());
    ASSERT_TRUE(wait([&] { return isIn(field); })) << field << lastLines(80);
    lowest = 1;
    double begun = frameTime.sinceStart, next = begun + 1;
    auto fight = [&] {
      if (frameTime.sinceStart < next) return fell();
      next = frameTime.sinceStart + 1;
      auto& button = MainUI::heroControlWidget()->autoBattle;
      // Clicks only while automatic battle is off, because this runs again every second.
      if (!button->selected()) button->node().get<Button>()->onClick.raise();
      if (seen("AutoBattleWindow/Btn_Start")) seen("AutoBattleWindow/Btn_Start")->get<Button>()->onClick.raise();
      server->loop.call([&] {
        auto* there = server->fieldOf(id);
        // Stays false while the team is in no field or in one without a dungeon.
        isOver = there && there->dungeon() && there->dungeon()->isOver();
      });
      return isOver || fell();
    };
    EXPECT_TRUE(wait(fight, 60)) << field << lastLines(80);
    EXPECT_FALSE(fell()) << field << " is lost at level " << level;
    std::cout << format("{0}: {1} s, HP {2:P0} at least\n", field, int(frameTime.sinceStart - begun), lowest);
    server->loop.call([&] { server->findTeam(id)->enterField("camp"); });
    ASSERT_TRUE(wait([&] { return isIn("camp"); })) << field << lastLines(80);
  }
}

// GoogleTest skips names starting with DISABLED_ unless told otherwise. The function at the end
// puts the race into the test's name, which lets a filter pick one; ten races and two tests make
// 20 cases.
INSTANTIATE_TEST_SUITE_P(DISABLED_EachRace, Story,
                         testing::Values("Crusader", "Saint", "Archer", "Babarian", "SwordMaster", "Assassin",
                                         "ShadowArrow", "Panacea", "DarkMage", "DarkWizard"),
                         [](auto& test) { return std::string(test.param); });

}  // namespace
}  // namespace Kelvo
