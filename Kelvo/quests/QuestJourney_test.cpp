/*
 * Plays quests from the first tap to the reward by pressing the widgets of the client while a
 * server answers. Replies arrive later, so the tests press a button and then wait until the
 * records of the session have changed. Where a test needs progress that would take too long to
 * play, it hands a call to the server's loop or changes the team on both sides, so that client and
 * server agree.
 */
#include "engine/ui/TestTexts.h"
#include "host/fields/Field.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestWidgetList.h"
#include "Kelvo/quests/QuestWindow.h"
#include "Kelvo/screens/items/gathering/HarvestWidget.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"

namespace Kelvo {
namespace {

struct QuestJourney : PlayTest {
  static int storyAt() { return Session::getTeamInfo()->quest->mainQuestId(); }
  // The hero acts on its own; only dialogs are skipped.
  bool reaches(const std::function<bool()>& isSo) {
    // Skipping is part of the polled condition, because a dialog may open at any point of the way
    // and would hold up the hero.
    return wait(
        [&] {
          auto& talk = *MainUI::instance->dialog;
          if (talk.isPlaying()) talk.onSkip();
          return isSo();
        },
        90);
  }
};

TEST_F(QuestJourney, OneTapMakesTheHeroTalkTravelAndFight) {
  enter();
  // Hiding and showing the list first proves that its rows still react to a tap afterwards.
  for (auto* button : {"questlist/hide", "questlist/show", "questlist/Item_00"}) press(button);
  EXPECT_TRUE(reaches([] { return storyAt() == 2; })) << lastLines(80);
  EXPECT_TRUE(reaches([] { return isIn("forest"); })) << lastLines(80);
  EXPECT_TRUE(reaches([] { return hero() && hero()->isEnemy(hero()->mainTarget()); })) << lastLines(80);
  EXPECT_EQ(QuestManager::instance->activeQuest(), Session::getTeamInfo()->quest->mainQuest());
}

TEST_F(QuestJourney, DailyQuestIsAcceptedDroppedAndRewardedByTouch) {
  constexpr int wolves = 501;
  enter();
  auto quests = [] { return Session::getTeamInfo()->quest; };
  WindowManager::open<QuestWindow>(true, QuestCategory::Daily);
  ASSERT_TRUE(wait([] { return bool(seen("questList/Item_00")); }));
  auto row = screenPlace(*seen("questList/Item_00"));
  press("questList/Item_00");
  ASSERT_TRUE(wait([] { return bool(seen("Btn_Accept")); }));
  EXPECT_EQ(screenPlace(*seen("questList/Item_00")), row) << "the row must not move";
  // The last press accepts the quest again, since the rest of the test needs it in the list.
  for (auto* button : {"Btn_Accept", "Btn_Drop", "Btn_Accept"}) {
    press(button);
    // The string_view makes this a comparison of texts; two plain pointers would be compared by
    // address.
    bool isTaken = button == std::string_view("Btn_Accept");
    EXPECT_TRUE(wait([&] { return bool(quests()->findQuest(wolves)) == isTaken; })) << lastLines();
  }
  WindowManager::open<MainMenuWindow>(true);
  // The id is read here, before the call is handed over, and captured by value because the lambda
  // runs later on the server's loop.
  server->loop.post([this, id = Session::teamId()] {
    auto isHunt = [](const QuestInfo& quest, const QuestTask&) {
      return quest.questId == wolves && quest.taskIdx == 0;
    };
    // The filter accepts task 0 only, so the loop can't also advance task 1, which the test waits
    // for next.
    while (server->field("camp").advanceQuests(id, isHunt)) {
    }
  });
  ASSERT_TRUE(wait([&] { return bool(quests()->findQuest(wolves, 1)); })) << lastLines();
  auto gold = Session::getTeamInfo()->getPoint(RewardType::Gold);
  press("questlist/Item_01");
  press("receive");
  EXPECT_TRUE(wait([&] { return quests()->completeds.has(wolves); })) << lastLines();
  EXPECT_GT(Session::getTeamInfo()->getPoint(RewardType::Gold), gold);

  WindowManager::open<QuestWindow>(true, QuestCategory::Daily);
  press("questList/Item_00");
  // Moves the clock by a whole day, after which the server has to take the quest out of the
  // completed ones.
  server->loop.post([] { TimeUtil::GetTickProvider()->AddTestTick(ticksPerDay); });
  ASSERT_TRUE(wait([&] { return !quests()->completeds.has(wolves); })) << "the quest must be offered every day";
  press("Btn_Accept");
  EXPECT_TRUE(wait([&] { return bool(quests()->findQuest(wolves)); })) << lastLines();
}

TEST_F(QuestJourney, ScrollsAreUsedUpByTheirQuests) {
  constexpr int bounty = 701;
  enter();
  // Client and server keep separate records of the team, so both get the scrolls. Accepting the
  // quest uses one of them, which must leave 2 - 1 = 1 on each side.
  onBothSides([](TeamInfo& team) { team.scrollQuest->Add(bounty, 2); });
  WindowManager::open<QuestWindow>(true);
  for (auto* button : {"Btn_Scrolls", "ScrollsWindow/Btn_Accept"}) press(button);
  ASSERT_TRUE(wait([] { return bool(Session::getTeamInfo()->quest->findQuest(bounty)); })) << lastLines();
  auto left = [](const TeamInfo& team) { return team.scrollQuest->GetCount(bounty); };
  EXPECT_EQ(left(*Session::getTeamInfo()), 1);
  EXPECT_EQ(server->loop.call([&, id = Session::teamId()] { return left(*server->accounts.character(id)); }), 1);
}

TEST_F(QuestJourney, TapOnAnNpcStartsTheQuestAcceptedInTheJournal) {
  constexpr int hook = 601;
  enter();
  WindowManager::open<QuestWindow>(true, QuestCategory::NpcQuest);
  for (auto* button : {"questList/Item_00", "Btn_Accept"}) press(button);
  auto fisher = WorldProxy::instance->findNpc("fisher");
  ASSERT_TRUE(wait([&] { return bool(fisher->questForNpc()); })) << lastLines();
  WindowManager::open<MainMenuWindow>(true);
  fisher->onClick();
  // There is no wait after the click: the quest must be active as soon as onClick() returns.
  ASSERT_TRUE(QuestManager::instance->activeQuest());
  EXPECT_EQ(QuestManager::instance->activeQuest()->questId, hook);
}

TEST_F(QuestJourney, PeopleOfTheCampTakePart) {
  enter();
  // Replaces the whole quest list, so that the given task alone decides who is shown. No server
  // message announces this change, so the NPCs are updated by calling fireQuestChanged() directly.
  auto begin = [&](int quest, int task) {
    onBothSides([&](TeamInfo& team) { team.quest->setQuestList({make<QuestInfo>(quest, task, 0)}); });
    QuestManager::fireQuestChanged(false);
  };
  auto isThere = [](const char* npc) { return WorldProxy::instance->findNpc(npc)->isShow(); };
  begin(5, 1);  // needs sunleaf, because a wolf has bitten the guard
  EXPECT_TRUE(wait([&] { return isThere("guard_bitten") && !isThere("guard"); }));

  begin(602, 2);  // picks flowers with the gardener, which takes some seconds
  EXPECT_TRUE(wait([&] { return isThere("guard") && !isThere("guard_bitten"); }));
  press("questlist/Item_00");
  EXPECT_TRUE(wait([] { return bool(find<HarvestWidget>()); })) << lastLines();
}

// A card has room for two short lines beside the counter.
TEST_F(QuestJourney, EveryTaskFitsItsCard) {
  enter();
  auto card = seen("questlist/Item_00")->get<QuestWidget>();
  // English comes last, so the client is left in English when the loop ends.
  for (auto language : {LanguageType::Spanish, LanguageType::Portuguese, LanguageType::Thai, LanguageType::English}) {
    LocalData::Instance->changeNationFlag(language);
    for (auto [id, quest] : Data::table<QuestTable>()->GetAll())
      for (int task = 0; task < quest->tasks.size(); ++task) {
        card->Set(make<QuestInfo>(id, task, 0));
        // One step lets the card lay out its new texts before they are measured.
        engine.step(0.01f);
        for (auto& fault : unreadableTexts(card->node())) ADD_FAILURE() << toText(language) << ": " << fault;
      }
  }
}

}  // namespace
}  // namespace Kelvo
