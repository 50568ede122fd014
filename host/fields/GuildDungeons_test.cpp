/*
 * Checks that raids and dungeons change the records of the guild as they should. The fixture adds
 * an open record to the guild and starts a field with the same id, which is how the dungeon finds
 * its record. The tests then compare the record with what has happened in the field.
 */
#include "host/fields/GuildDungeons.h"

#include "host/fields/FieldChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {
namespace {

constexpr uint64_t battle = 4711;

// Ann's guild has opened a dungeon.
struct GuildDungeons : QuietServer {
  template <class Schema>
  Schema& open(List<Ref<Schema>>& list, const char* fieldId) {
    if (list.isAbsent()) list = empty;
    auto& made = *list.add(make<Schema>());
    made.Id = battle;
    made.fieldId = fieldId;
    made.created = uint32_t(TimeUtil::GetCurrentUSec());
    return made;
  }
  // May be called again once the field is gone. Ann then enters a new field for the same record.
  Field& begin(const char* fieldId) {
    auto& field = host->field(fieldId, battle);
    enter(field, ann);
    pass(field, 5);
    field.dungeon()->onReady();
    pass(field, 3.1f);
    return field;
  }
  Ref<TeamInfo> ann = create("Ann", "Harbour", 60);
  // Has to be declared after ann, as members are initialized in this order and the guild is found
  // by her id.
  GuildInfo& guild = *host->guilds.of(ann->Id())->info;
};

TEST_F(GuildDungeons, RaidBossKeepsItsWounds) {
  auto& raid = open(guild.raids, "elderthorn");
  // The record holds a part of the full health, so 1 is an unhurt boss.
  raid.remainHp = 1;
  auto bossOf = [](Field& field) { return field.simulation().world().findBoss(); };
  auto& first = begin("elderthorn");
  first.onHit(*first.hero(ann->Id()), *bossOf(first), 0.25f * bossOf(first)->getMaxHp());
  EXPECT_NEAR(raid.remainHp, 0.75f, 0.01f);
  first.leave(ann->Id());
  host->advance();
  // The first field must be gone, so that the 0.75 below can only come from the record.
  ASSERT_FALSE(host->findField("elderthorn", battle));
  EXPECT_NEAR(bossOf(begin("elderthorn"))->getCurHpRatio(), 0.75f, 0.01f);
}

TEST_F(GuildDungeons, RaidIsWonByThePoisonOfAPlayerWhoHasLeft) {
  auto& raid = open(guild.raids, "elderthorn");
  raid.remainHp = 1;
  DamageInfo poison(AttributeType::System, 1e9f, true, false);
  // The damage has no attacker, so onDied() gets no killer and nobody is listed as a fighter.
  begin("elderthorn").simulation().world().findBoss()->takeDamage(nullptr, poison, {.byServer = true});
  EXPECT_TRUE(raid.isCleared());
  EXPECT_TRUE(host->guildBattles.fightersOf(battle).isEmpty());
}

TEST_F(GuildDungeons, ClearingADungeonTeachesTheGuildAndClosesIt) {
  auto& dungeon = open(guild.expDungeons, "oldcellar");
  auto& field = begin("oldcellar");
  ASSERT_TRUE(dungeon.isActive());
  int exp = guild.Exp();
  auto& hero = *field.hero(ann->Id());
  while (auto* enemy = field.simulation().world().monsterList->getNearestEnemy(hero, 100, {})) field.kill(*enemy, hero);
  pass(field, 1);
  // The 20 is the successExp of this dungeon.
  EXPECT_EQ(guild.Exp(), exp + 20);
  EXPECT_FALSE(dungeon.isActive());
}

}  // namespace
}  // namespace host
