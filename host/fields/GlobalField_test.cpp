/*
 * Checks the ranking of nations and the end of the shared field with players of chosen nations.
 * The tests report hits directly to the field, then let time pass so that it can send its ranking
 * or reach its limit.
 */
#include "host/fields/GlobalField.h"

#include "host/fields/FieldChecks.h"
#include "host/fields/MonsterSpawner.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/tables/content/Nationality.h"

namespace host {
namespace {

struct BorderField : QuietServer {
  Ref<TeamInfo> join(const char* name, Nationality nation) {
    auto team = create(name);
    // Set before the player enters, since onHit() reads the nation from the avatar in the field.
    team->team->nation = int8_t(nation);
    enter(host->field("borderland"), team);
    return team;
  }
};

TEST_F(BorderField, RanksNationsByDamage) {
  auto ann = join("Ann", Nationality::Thai), ben = join("Ben", Nationality::Spanish),
       bea = join("Bea", Nationality::Spanish);
  auto& field = host->field("borderland");
  auto& boss = *field.simulation().world().findBoss();
  for (auto& [team, damage] : {std::pair(ann, 50.f), {ben, 30.f}, {bea, 40.f}})
    field.onHit(*field.hero(team->Id()), boss, damage);
  pass(field, 3);
  auto ranking = of<DamageRanking>(ann);
  ASSERT_EQ(ranking.size(), 1u);
  auto& rows = ranking[0]->elems;
  ASSERT_EQ(rows.size(), 2);
  // Rows of this ranking hold a nation in teamId. Ben's 30 and Bea's 40 add up to 70, which puts
  // their nation ahead of Ann's with 50.
  EXPECT_EQ(rows[0]->teamId, uint64_t(Nationality::Spanish));
  EXPECT_EQ(rows[0]->dmg, 70);
  EXPECT_EQ(rows[1]->teamId, uint64_t(Nationality::Thai));
}

TEST_F(BorderField, EndsForAllPlayersAndBeginsAnew) {
  auto ann = join("Ann", Nationality::Thai), ben = join("Ben", Nationality::Thai);
  auto& field = host->field("borderland");
  // Ann is dead when the field ends, so the last check on her also covers the revival in end().
  field.kill(*field.hero(ann->Id()), *field.hero(ben->Id()));
  field.param().as<GlobalFieldBattleParam>()->limitTimeUtc = TimeUtil::Now().addTicks(ticksPerSecond).utc();
  pass(field, 0.9f);
  EXPECT_TRUE(of<GlobalField_Result>(ben).empty());
  pass(field, 2);
  for (auto& team : {ann, ben}) EXPECT_EQ(of<GlobalField_Result>(team).size(), 1u);
  auto& hero = *field.hero(ben->Id());
  // This takes as much health as Ben has left, so he only survives if the field protects its units
  // after the end.
  hero.addDot(nullptr, make<Dot>(0, 1, AttributeType::System, hero.getCurHp(), 1.f, 100));
  pass(field, 5);
  for (auto& team : {ann, ben}) EXPECT_FALSE(field.hero(team->Id())->IsDead());

  auto cora = join("Cora", Nationality::Thai);
  auto& next = host->field("borderland");
  EXPECT_NE(&next, &field);
  EXPECT_FALSE(next.isOver());
  EXPECT_EQ(next.players(), std::vector{cora->Id()});
  EXPECT_EQ(host->fieldOf(ann->Id()), &field) << "stays there until the client has shown the result";
}

}  // namespace
}  // namespace host
