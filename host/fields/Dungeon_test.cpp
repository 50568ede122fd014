/*
 * Plays dungeon battles up to their result and checks who wins, what is paid, and what survives a
 * reconnect. Two tests go through the host with a client and enter the host's loop to touch a
 * field; the others own a `Field` directly and read the messages that Ann has received. In both
 * kinds, an area needs time to pass, then `onReady()`, then more time, before the fight. An
 * outcome is noticed only when the field advances, so time passes again between a deed and its
 * checks.
 */
#include "host/fields/Dungeon.h"

#include "host/fields/FieldChecks.h"
#include "host/Goals.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/model/progress/AchievementLists.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardInfoUtil.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace host {

TEST_F(LocalServer, DungeonAwaitsADisconnectedPlayer) {
  auto client = guest(5);
  auto annId = create(*client, "Ann")->teamId;
  auto gold = play(*client, annId)->getPoint(RewardType::Gold);
  auto home = client->next<BattleStateNotifyToClient::Result>()->fieldId;
  client->ask(EnterBattleState());
  NormalDungeon_StartBattle entrance;
  entrance.dungeonId = "hollow";
  client->ask(entrance);
  EXPECT_EQ(client->next<BattleStateNotifyToClient::Result>()->fieldId, "hollow");
  // Signs in again as the same guest with the same team, and returns the field that the server
  // names first. It replaces `client`, so later requests go through the new connection.
  auto comeBack = [&] {
    client = guest(5);
    SelectTeam choice;
    choice.teamId = annId;
    // Far more than the short absence allows. The last check of this test expects the gold to grow
    // by less than 5000 in spite of it.
    choice.fishingPoint = 999'999;
    client->ask(choice);
    return client->next<BattleStateNotifyToClient::Result>()->fieldId;
  };
  for (int i = 0; i < 2; ++i)
    EXPECT_EQ(comeBack(), "hollow") << "the client must return to the dungeon that it hasn't loaded";
  client->ask(EnterBattleState());
  // The value must survive the reconnect. It is compared exactly below, so the hero must not
  // regenerate in between.
  host->loop.call([&] { host->fieldOf(annId)->hero(annId)->setCurHp(17); });
  EXPECT_EQ(comeBack(), "hollow");
  client->ask(EnterBattleState());
  host->loop.call([&] { EXPECT_EQ(host->fieldOf(annId)->hero(annId)->getCurHp(), 17); });
  disconnect(client, annId);
  // Half of the 60 seconds for which `Field::holdForReconnect()` keeps a player, so the hero is
  // still in the dungeon.
  pass(30, 1);
  EXPECT_EQ(comeBack(), "hollow");
  // Advances the dungeon by hand, so that the battle ends before the client sends
  // `EnterBattleState`.
  host->loop.call([&] {
    auto& dungeon = *host->fieldOf(annId)->dungeon();
    dungeon.giveUp();
    dungeon.advance();
  });
  client->ask(EnterBattleState());
  EXPECT_TRUE(client->next<NormalDungeon_Result::Result>())
      << "a battle that ended while loading must still send its result";
  EXPECT_EQ(comeBack(), home) << "a finished dungeon must not be entered again";
  EXPECT_LT(play(*client, annId)->getPoint(RewardType::Gold), gold + 5000)
      << "nobody can catch so much in the time since the last session";
}

namespace {

// Ann enters a dungeon alone.
struct DungeonCourse : QuietServer {
  // May be called repeatedly. Each call drops the old field and the old messages, so that counts
  // of messages concern one case only; Ann herself keeps her quests and achievements.
  void begin(const char* dungeon) {
    received.clear();
    field = std::make_unique<Field>(Data::row<FieldTable>(dungeon));
    enter(*field, ann);
    startArea();
  }
  void startArea() {
    pass(*field, 5);
    field->dungeon()->onReady();
    pass(*field, 3.1f);
  }
  Monster& hero() const { return *field->hero(ann->Id()); }
  Monster& unit(uint64_t id) const { return *field->simulation().world().findMonster(id); }
  // Kills whatever is found within 100 of the hero. The loop ends because dead units are no longer
  // found. The field doesn't advance meanwhile, so a further wave or area needs a `pass()` first.
  void killEnemies() const {
    while (auto* enemy = field->simulation().world().monsterList->getNearestEnemy(hero(), 100, {}))
      field->kill(*enemy, hero());
  }

  Ref<TeamInfo> ann = create("Ann", "", 60);
  std::unique_ptr<Field> field;
};

TEST_F(DungeonCourse, OnlyAVictoryIsRewarded) {
  const struct {
    const char* situation;
    std::function<void()> happens;
    bool won = false;
  } cases[] = {{"all monsters are dead",
                [&] {
                  // This dungeon is won only after a second area, which has to be started like the
                  // first.
                  killEnemies();
                  startArea();
                  killEnemies();
                },
                true},
               {"the hero is dead", [&] { field->kill(hero(), hero()); }},
               {"the time is up", [&] { clock.pass(300); }},
               {"the player gives up", [&] { field->dungeon()->giveUp(); }}};
  for (auto& [situation, happens, won] : cases) {
    SCOPED_TRACE(situation);
    begin("trial0");
    happens();
    pass(*field, 3);
    auto results = of<ExpDungeon_Result::Result>(ann);
    ASSERT_EQ(results.size(), 1u);
    // Flag 0 is the side of the players, so a defeat is reported as a victory of side 1.
    EXPECT_EQ(results[0]->winTeamFlag, won ? 0 : 1);
    EXPECT_EQ(RewardInfoUtil::IsEmpty(results[0]->reward), !won);
    // Not all cases need to send this message, so it is checked only if it came. The victory ends
    // two areas, of which the last one counts.
    if (auto areas = of<AreaEndedNotify>(ann); !areas.empty()) EXPECT_EQ(areas.back()->winTeamFlag, won ? 0 : 1);
  }
}

TEST_F(DungeonCourse, QuestDungeonsHaveTheirOwnGoals) {
  constexpr uint64_t herbalist = 75497474, oldThorn = 109051907;
  const struct {
    const char* dungeon;
    int quest;
    const char* situation;
    std::function<void()> happens;
    // No value means that the battle is still undecided, so that no result may arrive and the
    // quest must stay in the list.
    std::optional<bool> won;
  } cases[] = {
      {"oldshrine", 12, "the herbalist is dead", [&] { field->kill(unit(herbalist), hero()); }, false},
      {"oldshrine", 12, "the attackers are dead", [&] { killEnemies(); }},
      {"oldshrine", 12, "the herbalist has survived", [&] { clock.pass(40); }, true},
      {"thornheart", 13, "the boss is wounded", [&] { unit(oldThorn).setCurHp(0.4f * unit(oldThorn).getMaxHp()); }},
      {"thornheart", 13, "the boss is weak", [&] { unit(oldThorn).setCurHp(0.2f * unit(oldThorn).getMaxHp()); }, true}};
  for (auto& [dungeon, quest, situation, happens, won] : cases) {
    SCOPED_TRACE(situation);
    // Set anew for each case, since a victory removes the quest from the list.
    ann->quest->setQuestList({make<QuestInfo>(quest, 0, 0)});
    begin(dungeon);
    happens();
    pass(*field, 3);
    auto results = of<QuestDungeon_Result::Result>(ann);
    ASSERT_EQ(results.size(), won.has_value());
    if (won) EXPECT_EQ(results[0]->winTeamFlag, *won ? 0 : 1);
    EXPECT_EQ(bool(ann->quest->findQuest(quest)), !won.value_or(false));
  }
}

TEST_F(DungeonCourse, DamageNoLongerCountsOnceTheOutcomeIsDecided) {
  const struct {
    const char* dungeon;
    const char* situation;
    std::function<void()> happens;
  } cases[] = {{"hollow", "the boss is dead", [&] { field->kill(*hero().world().findBoss(), hero()); }},
               {"tower", "the time is up", [&] { clock.pass(900); }},
               {"trial0", "the player gives up", [&] { field->dungeon()->giveUp(); }}};
  for (auto& [dungeon, situation, happens] : cases) {
    SCOPED_TRACE(situation);
    begin(dungeon);
    happens();
    // One short step lets the dungeon notice the outcome before the damage below begins.
    pass(*field, 0.1f);
    float health = hero().getCurHp();
    // As strong as the hero's whole current health, so that it would show clearly if it still
    // counted.
    hero().addDot(nullptr, make<Dot>(0, 1, AttributeType::System, health, 1.f, 100));
    pass(*field, 70);
    EXPECT_TRUE(field->isOver());
    // Not an exact comparison, because the hero may regenerate during the 70 seconds.
    EXPECT_GE(hero().getCurHp(), health);
  }
}

TEST_F(DungeonCourse, OnlyVictoryInTheChaosDungeonCountsForQuests) {
  auto isVictory = [](auto& deed) { return deed.type == AchievementTaskType::ChaosDungeonWin; };
  for (bool wins : {false, true}) {
    begin("chaoscave");
    // Discards the deeds so far, so that the check below sees only those of this round.
    Goals::takeDeeds();
    wins ? killEnemies() : field->dungeon()->giveUp();
    pass(*field, 3);
    EXPECT_EQ(std::ranges::any_of(Goals::takeDeeds(), isVictory), wins);
  }
}

TEST_F(DungeonCourse, WorldBossFightsOnWhileHeroesAreDead) {
  constexpr int fieldBosses = 2, worldBosses = 5, oldThorn = 30;
  begin("thornwood");
  auto& boss = *field->simulation().world().findBoss();
  // Reports a hit without taking health from the boss, so that the ranking must show exactly 50.
  field->onHit(hero(), boss, 50);
  field->kill(hero(), boss);
  pass(*field, 3);
  ASSERT_EQ(of<DamageRanking>(ann).size(), 1u);
  EXPECT_EQ(of<DamageRanking>(ann)[0]->elems[0]->dmg, 50);
  field->revive(ann->Id(), hero().getPos());
  pass(*field, 3);
  // The hero was dead for three seconds, which would have lost an ordinary dungeon.
  EXPECT_FALSE(field->dungeon()->isOver());
  field->kill(boss, hero());
  pass(*field, 5);
  EXPECT_TRUE(of<WorldBoss_Result>(ann).empty()) << "the loot comes first";
  // The result is held back until the roll is over; Ann is the only player, so her roll settles
  // it.
  field->dungeon()->dice().roll(ann->Id(), of<DiceStartNotify>(ann).at(0)->diceId);
  pass(*field, 3);
  EXPECT_EQ(of<WorldBoss_Result>(ann).size(), 1u);
  EXPECT_EQ(ann->achievement->getProgress(worldBosses), 1);
  EXPECT_EQ(ann->achievement->getProgress(oldThorn), 1);
  EXPECT_EQ(ann->achievement->getProgress(fieldBosses), 0);
}

TEST_F(DungeonCourse, AllFloorsOfTheTowerShareOneTimeLimit) {
  constexpr int limit = 900;
  begin("tower");
  ann->quest->setQuestList({make<QuestInfo>(524, 0, 0)});  // asks for one floor
  // Five waves make up one floor. The short step after each lets the dungeon spawn the next wave,
  // or end the area after the last.
  for (int wave = 0; wave < 5; ++wave) {
    killEnemies();
    pass(*field, 0.1f);
  }
  EXPECT_EQ(of<AreaEndedNotify>(ann).size(), 1u);
  EXPECT_EQ(ann->quest->quests[0]->taskIdx, 1);
  // 450 seconds pass on each side of the new floor, and `startArea()` adds about 8, which makes
  // more than 900 in total. If the second floor had its own limit, only some 450 would have
  // passed, and no result would come.
  clock.pass(limit / 2);
  startArea();
  clock.pass(limit / 2);
  pass(*field, 3);
  EXPECT_EQ(of<InfTower_Result::Result>(ann).size(), 1u);
}

}  // namespace

TEST_F(LocalServer, BossDungeonIsAsHardAndRewardingAsChosen) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  // Returns the level of a monster at this difficulty. It goes through the camp first, so that the
  // second call gets a new battle instead of the one at the former difficulty, and sets the
  // difficulty before the client enters.
  auto levelAt = [&](int difficulty) {
    lead(*client, id, "camp");
    host->loop.call([&] {
      auto& player = *host->findTeam(id);
      player.enterField("lair_monday");
      player.difficulty = difficulty;
    });
    client->ask(EnterBattleState());
    pass(5);
    host->loop.call([&] { host->fieldOf(id)->dungeon()->onReady(); });
    pass(0.1);
    return host->loop.call([&] {
      auto& hero = *host->fieldOf(id)->hero(id);
      return hero.world().monsterList->getNearestEnemy(hero, 100, {})->Level();
    });
  };
  int easy = levelAt(0);
  // The levels differ by 25.
  EXPECT_EQ(levelAt(2), easy + 40 - 15) << "as much more as the level that players need";

  auto killEnemies = [&] {
    host->loop.call([&] {
      auto& field = *host->fieldOf(id);
      auto& hero = *field.hero(id);
      while (auto* enemy = hero.world().monsterList->getNearestEnemy(hero, 100, {})) field.kill(*enemy, hero);
    });
  };
  killEnemies();
  pass(5);
  host->loop.call([&] { host->fieldOf(id)->dungeon()->onReady(); });
  pass(3.1);
  killEnemies();
  pass(20, 0.5);  // until the roll for the loot has ended
  EXPECT_EQ(client->next<BossDungeon_Result>()->reward->points->Gold(), 600);
}

}  // namespace host
