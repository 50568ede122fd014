/*
 * Checks how guild records change with time and rank. The tests place a day, week, season or clock
 * on both sides of a limit and compare the results. The fixture supplies the GameParameters that
 * the records read, a clock that moves only when a test passes time, and a guild with the id 7,
 * which the membership test compares with.
 */
#include "KelvoBattleLib/model/people/GuildRecords.h"

#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {
namespace {

using enum GuildSchema::MemberType;

class Guilds : public WithTables {
 protected:
  Guilds() {
    put(make<GameParameters>());
    guild.Id = 7;
    guild.guildName = "Owls";
    guild.mark = 3;
  }

  FixedClock clock;
  GuildSchema guild;
};

TEST_F(Guilds, LoseActivePointsEachDay) {
  // A tenth of the stored points goes per day. Day 19 leaves 9 instead of 10, because 1 - 0.9
  // comes out slightly low in float and the fraction is dropped. Day 9 lies before the stored day
  // and changes nothing.
  for (auto [day, points] : {std::pair(9, 100), {10, 100}, {13, 70}, {19, 9}, {20, 0}, {21, 0}}) {
    guild.activePoint = 100;
    guild.activePointDay = 10;
    EXPECT_EQ(guild.GetActivePoint(day), points) << day;
    EXPECT_EQ(guild.activePoint, points);
    EXPECT_EQ(guild.activePointDay, std::max(day, 10));
  }
}

TEST_F(Guilds, StartEachSeasonWithoutScores) {
  guild.SetGuildPvPScores(5, {10, 3, 2, 1});
  // Reading another season mustn't clear the stored one, so season 5 is read afterwards.
  EXPECT_EQ(guild.GetGuildPvPScores(6), GuildSchema::GuildPvPScores());
  EXPECT_EQ(guild.GetGuildPvPScores(5), (GuildSchema::GuildPvPScores{10, 3, 2, 1}));
}

TEST_F(Guilds, CountRejectedRequestsAsMembers) {
  const struct {
    GuildSchema::MemberType type;
    bool member;
  } cases[] = {{None, false}, {Waiting, false}, {Member, true}, {Master, true}, {Rejected, true}};
  for (auto& c : cases) {
    auto state = make<GuildJoinStateSchema>(guild, 1, c.type);
    EXPECT_EQ(GuildJoinStateSchema::hasJoinedGuild(state, Member), c.member) << nameOf(c.type);
    EXPECT_EQ(GuildJoinStateSchema::hasJoinedGuild(state, Member, 7), c.member);
    EXPECT_FALSE(GuildJoinStateSchema::hasJoinedGuild(state, Member, 8));
  }
  // Even None, the lowest rank, needs a state.
  EXPECT_FALSE(GuildJoinStateSchema::hasJoinedGuild(nullptr, None));
}

TEST_F(Guilds, CountContributionsPerWeek) {
  GuildJoinStateSchema state(guild, 1, Member);
  state.AddContribution(4, 30);
  EXPECT_EQ(state.GetContribution(5), 0);
  state.AddContribution(5, 10);
  state.AddContribution(5, 1);
  EXPECT_EQ(state.GetContribution(5), 11);
  EXPECT_EQ(state.totalContribution, 41);
}

TEST_F(Guilds, DegradeInactiveOfficers) {
  auto state = make<GuildJoinStateSchema>(guild, 1, Elder);
  auto avatar = make<AvatarGuildSchema>();
  avatar->teamName = "Ann";
  // Joining and last login share one time, so both limits are reached in the same second.
  avatar->lastLoginTime = state->joined;
  GuildMemberInfo elder(state, avatar), nameless(state, nullptr);
  // The two entries above have already copied the rank Elder, so this only affects the one built
  // next.
  state->memberType = Member;
  GuildMemberInfo member(state, avatar);

  // One second short of 20 days; the limit itself already counts.
  clock.pass(20 * 86400 - 1);
  EXPECT_FALSE(state->CanDegrade() || elder.CanBeDegraded());
  clock.pass(1);
  EXPECT_TRUE(state->CanDegrade() && elder.CanBeDegraded());
  EXPECT_FALSE(member.CanBeDegraded() || nameless.CanBeDegraded());

  EXPECT_EQ(elder.GetId(), 1u);
  EXPECT_EQ(elder.GetName(), "Ann");
  EXPECT_TRUE(nameless.GetName().isAbsent());
  EXPECT_THROW(GuildMemberInfo(nullptr, avatar), Error);
}

TEST_F(Guilds, OpenANewRaidAfterTheCooldown) {
  put<FieldInfoTable>("cave\n");
  asMutable(table<FieldInfoTable>()->Get("cave")).duration = 100;
  using State = GuildRaidSchema::State;
  auto raid = make<GuildRaidSchema>();
  raid->fieldId = "cave";
  raid->created = TimeUtil::GetCurrentUSec();
  // The raid lasts 100 seconds. The last case has a shorter cooldown of 50 and is Empty although
  // time and HP are left.
  const struct {
    uint32_t cooldown;
    int passed;
    float hp;
    State state;
  } cases[] = {{200, 0, 1, State::Activated},
               {200, 0, 0, State::InCooltime},
               {200, 100, 1, State::InCooltime},
               {200, 200, 1, State::Empty},
               {50, 50, 1, State::Empty}};
  for (auto& c : cases) {
    // The creation time moves back instead of the clock moving forward, so the cases don't build
    // on each other.
    raid->created = TimeUtil::GetCurrentUSec() - c.passed;
    raid->timeLimit = raid->created + c.cooldown;
    raid->remainHp = c.hp;
    EXPECT_EQ(GuildRaidSchema::GetState(raid), c.state) << c.cooldown << " " << c.passed << " " << c.hp;
  }
  EXPECT_EQ(GuildRaidSchema::GetState(nullptr), State::Empty);
  raid->fieldId = "nowhere";
  // An unknown field has the duration 0 and no data, but doesn't throw.
  EXPECT_FALSE(raid->isActive() || raid->data());
}

TEST_F(Guilds, OpenALimitedNumberOfExperienceDungeonsPerDay) {
  put<FieldInfoTable>("cave\n");
  asMutable(table<FieldInfoTable>()->Get("cave")).duration = 100;
  using State = GuildExpDungeonSchema::State;
  auto dungeon = make<GuildExpDungeonSchema>();
  dungeon->fieldId = "cave";
  dungeon->created = TimeUtil::GetCurrentUSec();
  // No opening is left, but the dungeon that is running still counts.
  EXPECT_EQ(GuildExpDungeonSchema::GetState(dungeon, 0), State::Activated);
  clock.pass(100);
  EXPECT_EQ(GuildExpDungeonSchema::GetState(dungeon, 0), State::InCooltime);
  EXPECT_EQ(GuildExpDungeonSchema::GetState(nullptr, 1), State::Empty);
}

}  // namespace
}  // namespace KelvoBattleLib
