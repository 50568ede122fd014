/*
 * Checks goals in two ways. The tests on LocalServer send requests as a client and compare replies
 * and messages, while the others call Goals directly on a new character. Records of the running
 * server are read and changed inside host->loop, by call() if the test needs the result and by
 * post() if it goes on to wait for a message. Many tests move the clock, since daily missions,
 * daily quests and the field guide depend on the day or week.
 */
#include "host/Goals.h"

#include "host/BagChecks.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace host {

TEST_F(LocalServer, CountsGoalsAndRewardsThemOnce) {
  constexpr int monsters = 1, daily = 1001;
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  auto team = play(*client, id);
  auto ann = [&] { return host->accounts.character(id); };
  host->loop.post([&] {
    for (int i = 0; i < 110; ++i) Goals::count(*ann(), AchievementTaskType::KillMonsterAny);
  });
  // All 110 counts run in one task of the loop and share a message, so the first one received
  // already has the total.
  EXPECT_EQ(client->next<AchievementAddProgressNotify>()->progress[monsters], 110);
  auto gold = [&] { return host->loop.call([&] { return ann()->team->gold; }); };
  auto before = gold();
  ReceiveAchievementReward one;
  one.achievementId = daily;
  EXPECT_EQ(client->ask(one)->newstep, 1);
  EXPECT_GT(gold(), before);
  // The mission's reward has been taken, so asking again is refused, although 110 kills are far
  // more than the 30 that suffice below.
  EXPECT_THROW(client->ask(one), Error);
  auto all = client->ask(ReceiveAchievementRewardAll());
  // The achievement alone is left, as the daily mission was rewarded above. It rises by two steps
  // at once and gives a reward for each.
  ASSERT_EQ(all->newsteps.size(), 1);
  EXPECT_EQ(all->newsteps[0]->step, 2);
  EXPECT_EQ(all->rewards.size(), 2);
  EXPECT_TRUE(client->ask(ReceiveAchievementRewardAll())->newsteps.isEmpty());

  host->loop.call([&] {
    ann()->quest->setQuestList({make<QuestInfo>(523, 0, 0)});  // asks for a duel
    Goals::count(*ann(), AchievementTaskType::ArenaCount);
  });
  EXPECT_EQ(client->next<UpdateQuestNotify>()->quests[0]->questId, 523);

  // This entry of the field guide can be submitted once all its wolves are killed, and only in its week.
  FieldGuide_SubmitCompleted report;
  // The guide offers different entries in different weeks, so the entry to submit depends on the
  // current one.
  report.id = team->fieldGuideInfo->CheckWeek(TimeUtil::getGameDay()) == 1 ? 16 : 89;
  EXPECT_THROW(client->ask(report), Error);
  // The number may be higher than the entry needs, since countTarget() stops when a count is
  // rejected.
  host->loop.post([&] { Goals::countTarget(*ann(), FieldGuideType::Hunt, "MossWolf", 20); });
  client->next<FieldGuide_UpdateCompletingCount>();
  before = gold();
  client->ask(report);
  EXPECT_GT(gold(), before);
  EXPECT_THROW(client->ask(report), Error);

  auto clock = TimeUtil::GetTickProvider();
  // Seven days always lead to a new day and also to a new week, whatever the weekday is.
  host->loop.post([&] { clock->AddTestTick(7 * ticksPerDay); });
  host->loop.skip(1);
  EXPECT_EQ(client->next<AchievementResetDailyMission>()->day, TimeUtil::getGameDay());
  EXPECT_EQ(client->next<FieldguideStateNotify>()->phase, FieldGuideInfo::CheckWeek(TimeUtil::getGameDay()));
  EXPECT_THROW(client->ask(one), Error) << "progress must be reset in the new week";
  // After the reset the mission starts from zero, so new kills are needed, and its reward can be
  // taken once more.
  host->loop.post([&] { Goals::count(*ann(), AchievementTaskType::KillMonsterAny, 30); });
  EXPECT_EQ(client->ask(one)->newstep, 1);
  EXPECT_THROW(client->ask(report), Error);
}

// Both pets count for the general goal, but only one of them has the grade that the second goal
// asks for.
TEST(Goals, MayAskForAGrade) {
  constexpr int pets = 16, petsOfGradeRS = 27;
  loadWorld("build/world", "data/shields.json");
  auto ann = newCharacter({}, "Ann", RaceType("Crusader"), empty);
  for (auto* id : {"wolfcub", "moonwolf"}) {
    auto reward = Reward::createPet(id, false);
    takeReward(*ann, reward);
  }
  EXPECT_EQ(ann->achievement->getProgress(pets), 2);
  EXPECT_EQ(ann->achievement->getProgress(petsOfGradeRS), 1);
}

// A full bag must not use up the reward. The first request is answered without one, and the same
// request succeeds when there is room.
TEST_F(LocalServer, RewardOfAGoalWaitsWhileTheBagIsFull) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  host->loop.call([&] {
    auto& ann = *host->accounts.character(id);
    Goals::count(ann, AchievementTaskType::KillMonsterAny, 10);
    ann.inventory->stackables.clear();  // the potions would be added to those in the bag
    fillWithBelts(ann);
  });
  ReceiveAchievementReward request;
  request.achievementId = 1;
  EXPECT_FALSE(client->ask(request)->reward);
  host->loop.call([&] { host->accounts.character(id)->inventory->items.clear(); });
  EXPECT_TRUE(client->ask(request)->reward);
}

TEST_F(LocalServer, FieldGuideHasASpecialRewardForManyEntries) {
  constexpr auto type = FieldGuideType::Hunt;
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  FieldGuide_GetSpecialReward finale;
  finale.type = type;
  int needed = 0;
  // Runs in the loop and fills finale and needed by reference, which is possible because call()
  // returns only after the task is done.
  auto entries = host->loop.call([&] {
    auto& ann = *host->accounts.character(id);
    ann.team->level = 60;  // lower levels see fewer entries
    auto& guide = *ann.fieldGuideInfo;
    auto special = Data::table<FieldGuideTable>()->getSpecialReward(type, guide.weeks);
    finale.id = special->id;
    needed = special->specialrewardcollectcutline;
    // Prepares the seed data for this character's phase and level before the offered entries are
    // read.
    FieldGuideInfo::UpdateSeedData(guide.seasonInfo.phase, ann.fieldguideStartLevel());
    return FieldGuideInfo::GetOffered(type, guide.weeks);
  });
  for (int i = 0; i < needed; ++i) {
    // The special reward must be refused until enough entries are submitted. If 3 are needed, it
    // is refused after 0, 1 and 2 of them, and given after the third.
    EXPECT_THROW(client->ask(finale), Error) << i;
    auto& entry = entries[i];
    host->loop.call([&] {
      // An entry may have several targets, and each has to reach its own count before the entry
      // can be submitted.
      for (auto& target : entry->thumbnails)
        Goals::countTarget(*host->accounts.character(id), type, target->tid, target->count);
    });
    FieldGuide_SubmitCompleted report;
    report.id = entry->id;
    client->ask(report);
  }
  EXPECT_EQ(client->ask(finale)->reward->materials.size(), 1);
  EXPECT_THROW(client->ask(finale), Error);
}

TEST(FieldGuide, CountsForOneWeek) {
  loadWorld("build/world", "data/shields.json");
  FixedClock clock;
  auto pass = [&](int days) { clock.pass(days * 24 * 60 * 60); };
  // From day 10, for example, 4 days are passed, which leads to day 14, and 14 is divisible by 7.
  // On day 14 itself it would be a whole week.
  pass(7 - TimeUtil::getGameDay() % 7);  // to the first day of a week
  auto ann = newCharacter({}, "Ann", RaceType("Crusader"), empty);
  // Each round passes 6 + 1 days, so the second one also starts on the first day of a week. The
  // counts must survive the sixth day and be gone on the seventh.
  for (auto* nextDay : {Goals::updateDay, Goals::begin}) {  // for players who are online, and those who return
    Goals::begin(*ann);
    Goals::countTarget(*ann, FieldGuideType::Hunt, "MossWolf", 3);
    pass(6);
    nextDay(*ann);
    EXPECT_FALSE(ann->fieldGuideInfo->completing.isEmpty());
    pass(1);
    nextDay(*ann);
    EXPECT_TRUE(ann->fieldGuideInfo->completing.isEmpty());
  }
}

TEST(FieldGuide, CountsEachItemOfAStack) {
  loadWorld("build/world", "data/shields.json");
  auto ann = newCharacter({}, "Ann", RaceType("Crusader"), empty);
  Goals::begin(*ann);
  auto reward = make<RewardInfo>();
  Reward::addItemReward(parseEnum<ItemType>("Wolf_Pelt"), *reward, 3);
  takeReward(*ann, reward);
  auto& counts = ann->fieldGuideInfo->completing;
  ASSERT_FALSE(counts.isEmpty());
  // The stack has 3 pelts, and countGoods() counts materials by their number. Counting the stack
  // as one item would store 1 here.
  for (auto [id, count] : counts) EXPECT_TRUE(count.contains(3)) << id;
}

TEST_F(LocalServer, DailyQuestsEndWhileThePlayerIsAwayUnlessTheRewardWaits) {
  constexpr int begun = 501, done = 502, favour = 601;
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  // Signs in, copies the quests and leaves again, so that each call goes through Goals::begin().
  // Main quests are left out, since the character may have some from the start.
  auto questsAfterSignIn = [&] {
    client->others.clear();
    auto quests = play(*client, id)->quest->quests;
    client->ask(GoToSelectChr());
    std::vector<int> ids;
    for (auto& quest : quests)
      if (quest->category() != QuestCategory::Main) ids.push_back(quest->questId);
    return ids;
  };
  // This first sign-in also stores the current day, so the next one isn't a new day and keeps the
  // quests that are added now.
  EXPECT_EQ(questsAfterSignIn(), std::vector<int>());
  host->loop.call([&] {
    auto& quests = *host->accounts.character(id)->quest;
    // The first quest is daily and still at its first task, the second has reached its reward, and
    // the third isn't daily. Only the first may disappear on the next day.
    for (auto [quest, task] : {std::pair(begun, 0), {done, 1}, {favour, 0}}) quests.AddQuest(quest, task, 0);
  });
  EXPECT_EQ(questsAfterSignIn(), std::vector({begun, done, favour}));
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(ticksPerDay); });
  EXPECT_EQ(questsAfterSignIn(), std::vector({done, favour}));
}

// Such as when a siege ends without them.
TEST_F(LocalServer, SavesGoalsOfOfflinePlayers) {
  constexpr int monsters = 1;
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  disconnect(client, id);
  host->loop.call([&] { Goals::count(*host->accounts.character(id), AchievementTaskType::KillMonsterAny, 3); });
  // No reply is sent that would save the records, so a regular step of the server has to do it
  // before the restart.
  host->loop.call([&] { host->advance(); });
  restart();
  EXPECT_EQ(host->loop.call([&] { return host->accounts.character(id)->achievement->getProgress(monsters); }), 3);
}

TEST_F(LocalServer, EnhancingItemsCountsForGoals) {
  constexpr int times = 13, highest = 14, daily = 1004;
  // Has to be set before the restart, which applies it, so that the new character's bag contains a
  // weapon to enhance.
  options.fullBags = true;
  restart();
  auto client = guest(5);
  auto team = play(*client, create(*client, "Ann")->teamId);
  StrengthenItem request;
  request.stone = ItemType::StrengthenStone_Weapon_01;
  request.itemId = (*team->inventory->items.find([](auto& item) {
                     return item->strengthen.value == 0 && item->data()->isWeapon();
                   }))->Id;
  EXPECT_EQ(client->ask(request)->result, StrengthenItem::EResult::Success) << "the first level is certain";
  // One deed advances an achievement and a daily mission, and both arrive in the same message. The
  // highest level is set instead of added, so it has a message of its own.
  auto counted = client->next<AchievementAddProgressNotify>()->progress;
  EXPECT_EQ(std::pair(counted[times], counted[daily]), std::pair(1, 1));
  EXPECT_EQ(client->next<AchievementSetProgressNotify>()->progress[highest], 1);
}

TEST_F(LocalServer, PlayedMinutesOfADayAddUp) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  // Keeps the whole test within one day, as a new day would clear the minutes stored so far.
  skipToNextDay();
  ReceiveAchievementReward halfHour;
  halfHour.achievementId = 1005;
  auto playFor = [&](int minutes) {
    play(*client, id);
    host->loop.call([=] { TimeUtil::GetTickProvider()->AddTestTick(minutes * 60 * ticksPerSecond); });
  };
  playFor(20);
  EXPECT_THROW(client->ask(halfHour), Error);
  client->ask(GoToSelectChr());
  client->others.clear();
  // Neither 20 nor 11 minutes are enough alone. The first 20 were stored on leaving, and together
  // with the current 11 they make 31.
  playFor(11);
  EXPECT_EQ(client->ask(halfHour)->newstep, 1);
}

}  // namespace host
