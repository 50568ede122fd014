/*
 * Plays two dungeon journeys from start to end, with the client and the server in one process.
 * Each test first prepares records on the server through its loop, then lets the client act and
 * polls until the expected scene, monster or window appears. At the end the server's records are
 * checked as well, so that both sides have to agree.
 */
#include "host/fields/MonsterSpawner.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/QuestManager.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {
namespace {

struct DungeonJourney : PlayTest {};

// The test only activates the quest. The hero completes it automatically, while the scout follows.
TEST_F(DungeonJourney, EscortQuestIsCompletedAutomatically) {
  constexpr int scout = 11;
  enter();
  auto id = Session::teamId();
  server->loop.call([&] {
    auto& team = *server->findTeam(id)->team;
    team.team->level = 40;
    // The server's record is changed directly here, and the client's copy gets the same quest
    // further down.
    team.quest->setQuest(make<QuestInfo>(scout, 0, 0));
  });
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("ridge", false, {}, {}));
  ASSERT_TRUE(wait([] { return isIn("ridge"); })) << lastLines(80);
  auto quests = Session::getTeamInfo()->quest;
  quests->setQuest(make<QuestInfo>(scout, 0, 0));
  QuestManager::instance->activateQuest(quests->findQuest(scout), false);
  ASSERT_TRUE(wait([] { return isIn("darkpass"); })) << lastLines(80);
  EXPECT_TRUE(WorldProxy::instance->sceneParam()->victory);
  // This is polled because the hero may be missing for a moment and the monster may appear later.
  // The limit on its health tells whether it has the strength expected of it.
  EXPECT_TRUE(rush([] {
    constexpr float ofHisRow = 18000;
    auto* man = hero() ? hero()->world().findMonster(75497473) : nullptr;
    return man && man->getMaxHp() > ofHisRow;
  }));
  // Completion shows in the client's own records: quest 11 disappears and its successor, 12, is
  // there.
  ASSERT_TRUE(rush([&] { return !quests->findQuest(scout); })) << lastLines(80);
  EXPECT_TRUE(quests->findQuest(scout + 1));
  EXPECT_TRUE(wait([] { return isIn("ridge"); })) << lastLines(80);
  // `own` is fetched when the lambda is created, before the server's loop runs it.
  server->loop.call([&, own = Session::getTeamInfo()] {
    auto& team = *server->findTeam(id)->team;
    EXPECT_EQ(std::pair(own->level(), own->team->exp), std::pair(team.level(), team.team->exp));
  });
}

TEST_F(DungeonJourney, GuildWinsARaid) {
  constexpr uint64_t raidId = 4711;
  enter();
  server->loop.call([&, id = Session::teamId()] {
    auto& guild = *server->guilds.all().first();
    server->guilds.add(guild, id, GuildSchema::MemberType::Member);
    auto& raids = guild.info->raids;
    // An absent list has to become an empty one before a raid can be added.
    if (raids.isAbsent()) raids = empty;
    auto& raid = *raids.add(make<GuildRaidSchema>());
    raid.Id = raidId;
    raid.fieldId = "elderthorn";
    raid.created = uint32_t(TimeUtil::GetCurrentUSec());
    // The raid begins half done. A health ratio of 0.5 passes the check for less than 0.6 below,
    // which a boss at full health would fail.
    raid.remainHp = 0.5f;
    raid.bossMaxHp = 1000;
  });
  auto request = make<EnterGuildRaidBattle>();
  request->raidId = raidId;
  NetMsgExtension::Request(request);
  ASSERT_TRUE(wait([] { return isIn("elderthorn"); })) << lastLines(80);
  auto boss = [] { return hero() ? hero()->world().findBoss() : nullptr; };
  ASSERT_TRUE(wait([&] { return boss() && boss()->getCurHpRatio() < 0.6f; })) << lastLines(80);
  server->loop.call([&, id = Session::teamId()] {
    auto& field = *server->fieldOf(id);
    // The blow is far above the 1000 health set for the raid, so one hit ends it. It is dealt in
    // the server's simulation, and the client has to learn of it.
    DamageInfo blow(AttributeType::System, 1e6f, false, false);
    field.simulation().world().findBoss()->takeDamage(field.hero(id), blow, {.byServer = true});
  });
  ASSERT_TRUE(rush([] { return bool(seen("DungeonResultWindow")); })) << lastLines(80);
  server->loop.call(
      [&, id = Session::teamId()] { EXPECT_EQ(server->guilds.of(id)->info->findMember(id)->totalContribution, 3); });
  press("Btn_Return");
  EXPECT_TRUE(wait([] { return isIn("camp") && seen("GuildWindow"); })) << lastLines(80);
}

}  // namespace
}  // namespace Kelvo
