/*
 * Checks how two monsters regard each other in five kinds of field. The fixture turns a Side into
 * a monster in a battle, and the first test sends a table of such pairs through getRelation() of
 * each field, before and after one of the two gets the PK state. The second test covers pets and
 * guild unions, for which it sets its own checker in the static FieldData::unionChecker.
 */
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"

namespace KelvoBattleLib {
namespace {

using enum Relation;
using enum ChaoticDefinition::ChaoGrade;

struct Side {
  int team = 0;
  uint64_t teamId = 0, party = 0, guild = 0;
  ChaoticDefinition::ChaoGrade grade{};
};

class FieldRelations : public WithBattle {
 protected:
  // The checker is a local object of the union test while the pointer is static, so it is cleared
  // for the tests that follow.
  ~FieldRelations() override { FieldData::unionChecker = nullptr; }
  Monster& add(const Side& side) {
    auto info = infoOf("Crusader");
    info->Id = ++lastId;
    info->teamId = side.teamId;
    info->partyId = side.party;
    info->guildId = side.guild;
    info->chaoGrade = side.grade;
    return WithBattle::add(info, side.team);
  }
  uint64_t lastId = 100;
};

TEST_F(FieldRelations, DependOnTheTypeOfField) {
  FieldData open, killing;
  killing.pkMode = true;
  ResourceDungeonData contested;
  GuildRaidData guilds;
  GuildPvPData teams;
  constexpr int guard = 6;
  // Each row has two sides and the relation expected in each field; omitted members of a side are
  // 0. For example, team 0 and the guard are Neutral in the contested field with Step_1, but Enemy
  // with Step_2.
  const struct {
    Side one, other;
    Relation open, killing, contested, guilds, teams;
  } cases[] = {
      {{}, {}, Neutral, Neutral, Neutral, Friend, Friend},
      {{.team = 0}, {.team = 1}, Enemy, Enemy, Enemy, Friend, Enemy},
      {{.team = 1}, {.team = 1}, Neutral, Friend, Friend, Friend, Friend},
      {{.team = 1}, {.team = 2}, Neutral, Enemy, Enemy, Friend, Enemy},
      {{.team = 2}, {.team = 3}, Enemy, Enemy, Enemy, Friend, Enemy},
      {{.team = -1}, {.team = 1}, Enemy, Enemy, Enemy, Friend, Enemy},
      {{.team = 0}, {.team = guard}, Neutral, Enemy, Neutral, Friend, Enemy},
      {{.team = 0, .grade = Step_1}, {.team = guard}, Neutral, Enemy, Neutral, Friend, Enemy},
      {{.team = 0, .grade = Step_2}, {.team = guard}, Neutral, Enemy, Enemy, Friend, Enemy},
      {{.teamId = 5}, {.teamId = 5}, Neutral, Friend, Friend, Friend, Friend},
      {{.party = 5}, {.party = 5}, Friend, Friend, Friend, Friend, Friend},
      {{.party = 5}, {.party = 6}, Neutral, Neutral, Neutral, Friend, Friend},
      {{.guild = 5}, {.guild = 5}, Neutral, Friend, Friend, Friend, Friend},
      {{.guild = 5}, {.guild = 6}, Neutral, Neutral, Neutral, Enemy, Friend},
      {{.team = 1, .guild = 5}, {.team = 1, .guild = 6}, Neutral, Friend, Friend, Enemy, Friend},
  };
  for (auto& c : cases) {
    // Each row gets new monsters, so the PK state added below doesn't carry over to the next one.
    auto &one = add(c.one), &other = add(c.other);
    SCOPED_TRACE(&c - cases);
    EXPECT_EQ(open.getRelation(one, other), c.open);
    EXPECT_EQ(killing.getRelation(one, other), c.killing);
    EXPECT_EQ(contested.getRelation(one, other), c.contested);
    EXPECT_EQ(guilds.getRelation(one, other), c.guilds);
    EXPECT_EQ(teams.getRelation(one, other), c.teams);
    for (auto* field : std::initializer_list<FieldData*>{&open, &killing, &contested, &guilds, &teams})
      EXPECT_EQ(field->getRelation(one, one), Friend);

    // Where killing is allowed, a player in the PK state is an enemy of all players outside their team, party, guild
    // and union.
    ((&c - cases) % 2 ? one : other).addLegacyState({.uid = 1, .type = MonsterStateType::PK});
    // The state goes to `one` in odd rows and to `other` in even ones, as it must work from either
    // side.
    EXPECT_EQ(killing.getRelation(one, other), c.killing == Neutral ? Enemy : c.killing);
    EXPECT_EQ(open.getRelation(one, other), c.open);
  }
}

TEST_F(FieldRelations, TreatPetsLikeTheirOwnersAndUnionsLikeOneGuild) {
  auto &one = add({.guild = 5}), &other = add({.guild = 6});
  EXPECT_EQ(GuildRaidData().getRelation(addPet(one), one), Friend);
  EXPECT_EQ(GuildRaidData().getRelation(addPet(one), other), Enemy);

  struct Union : IUnionChecker {
    bool IsUnion(const Monster& m1, const Monster& m2) const override {
      // Guilds 5 and 6 add up to 11 and form a union. Guilds 5 and 7 add up to 12 and don't, so
      // the last check below stays Neutral.
      return m1.getGuildId() + m2.getGuildId() == 11;
    }
  } joined;
  FieldData::unionChecker = &joined;
  field.pkMode = true;
  EXPECT_EQ(field.getRelation(one, other), Friend);
  EXPECT_EQ(ResourceDungeonData().getRelation(one, other), Friend);
  EXPECT_EQ(field.getRelation(one, add({.guild = 7})), Neutral);
}

}  // namespace
}  // namespace KelvoBattleLib
