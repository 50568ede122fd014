/*
 * Checks the rules of the battle parameters with small tables and a clock that moves only when a
 * test asks. The first test builds every registered parameter type from its code and compares it
 * with a table of expected answers, so a newly registered type fails until it gets a row. Most
 * others fill in parameters by hand and compare flags, scores or results with worked numbers,
 * including unknown teams and empty guild slots. The last one needs no tables and pins which
 * battle types BattleTypeHelper accepts.
 */
#include "KelvoBattleLib/battle/BattleParam.h"

#include "KelvoBattleLib/battle/BattleTypeHelper.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

class BattleParams : public WithTables {
 protected:
  BattleParams() {
    table<FieldTable>();
    // The tests and the table share this object, so a test can still change the rules after the
    // constructor has run.
    rules = table<GameParameters>()->castleBattle = make<CastleBattleParameters>();
  }
  static List<Ref<GuildSimpleInfo>> guilds(std::initializer_list<uint64_t> ids) {
    List<Ref<GuildSimpleInfo>> list = empty;
    for (auto id : ids) {
      // An id of 0 becomes an empty slot, so the guilds after it keep their index and thus their
      // team flag.
      auto guild = id ? make<GuildSimpleInfo>() : nullptr;
      if (guild) {
        guild->id = id;
        guild->name = format("guild{0}", id);
      }
      list.add(guild);
    }
    return list;
  }
  static Ref<CastleBattleTowerState> tower(CastleBattleTowerState::State state, int flag, uint32_t completed = 0) {
    auto tower = make<CastleBattleTowerState>();
    tower->state = state;
    tower->teamFlag = flag;
    tower->buildCompleteTime = completed;
    return tower;
  }
  FixedClock clock;
  Ref<CastleBattleParameters> rules;
};

// Current area and team flag of an unknown player, then a letter for each property that is true: (c)hannels, (v)ictory
// and (r)eady effects, (d)ungeon, (f)ield, (g)lobal.
std::string answersOf(const BattleParam& param) {
  auto text = format("{0} {1} ", param.CurArea(), param.getPlayerTeamFlag(99));
  const std::pair<char, bool> all[] = {
      {'c', param.UseChannel()}, {'v', param.showVictorySeq()}, {'r', param.showReadyStartEffect()},
      {'d', param.IsDungeon()},  {'f', param.IsField()},        {'g', param.IsGlobalDungeon()}};
  for (auto [letter, yes] : all)
    if (yes) text += letter;
  return text;
}

TEST_F(BattleParams, EachModeHasItsProperties) {
  const struct {
    int code;
    const char* name;
    // For example, -1 0 vr means area -1, team flag 0, and both the victory and the ready effect.
    const char* answers;
    const char* inField;  // properties as a dungeon inside a field; null if it can't be one
  } kinds[] = {
      {1371, "Observer", "0 -1 ", nullptr},
      {550, "Field", "0 0 cf", nullptr},
      {1120, "Tutorial", "-1 0 v", "-1 0 d"},
      {551, "Test", "0 0 ", nullptr},
      {553, "ExpDungeon", "-1 0 vr", "-1 0 d"},
      {554, "ResourceDungeon", "0 0 ", nullptr},
      {555, "NormalDungeon", "0 0 c", nullptr},
      {556, "DailyDungeon", "-1 0 vr", "-1 0 d"},
      {1471, "DatingDungeon", "-1 0 vr", "-1 0 d"},
      {557, "ChaosDungeon", "-1 0 vr", "-1 0 d"},
      {558, "InfTower", "-1 0 vr", "-1 0 d"},
      {559, "Arena", "-1 0 vr", "-1 0 d"},
      {561, "QuestDungeon", "-1 0 vr", "-1 0 d"},
      {562, "BossDungeon", "-1 0 vr", "-1 0 d"},
      {1308, "WorldBoss", "0 0 vr", "0 0 r"},
      {563, "GuildRaid", "-1 0 vr", "-1 0 d"},
      {1352, "GuildExpDungeon", "-1 0 vr", "-1 0 d"},
      {564, "Castle", "0 0 ", nullptr},
      {560, "GuildPvP", "0 -1 ", nullptr},
      {1276, "ShowDownSingle", "0 -1 ", nullptr},
      {1295, "GuildBattleField", "0 0 ", nullptr},
      {1521, "GlobalField", "0 0 g", nullptr},
  };
  EXPECT_EQ(typesOf(TypeSet::BattleParams).size(), std::size(kinds));
  for (auto& kind : kinds) {
    SCOPED_TRACE(kind.name);
    auto* type = findType(TypeSet::BattleParams, kind.code);
    ASSERT_TRUE(type);
    EXPECT_EQ(type->name, std::string(kind.name) + "BattleParam");
    EXPECT_EQ(wireError(*type), "");
    auto param = type->make().as<BattleParam>();
    EXPECT_EQ(answersOf(*param), kind.answers);
    auto dungeon = param.as<DungeonBattleParam>();
    // The table and the class hierarchy must agree: inField is null exactly for the types that
    // aren't a DungeonBattleParam.
    ASSERT_EQ(bool(dungeon), kind.inField != nullptr);
    if (!dungeon) continue;
    // The same object is asked again, so this flag alone makes the difference. ExpDungeon goes
    // from v and r to d, while WorldBoss just loses v.
    dungeon->isFieldDungeon = true;
    EXPECT_EQ(answersOf(*dungeon), kind.inField);
  }
}

TEST_F(BattleParams, FieldsUseChannelsUnlessInPkMode) {
  for (bool pk : {true, false}) {
    auto field = make<FieldData>();
    field->id = pk ? "wild" : "calm";
    field->pkMode = pk;
    table<FieldTable>()->Add(field);
  }
  FieldBattleParam param;
  for (auto [id, channels] : {std::pair{"wild", false}, {"calm", true}, {"nowhere", true}}) {
    param.fieldId = id;
    EXPECT_EQ(param.UseChannel(), channels) << id;
  }
}

TEST_F(BattleParams, ObserverHasThePropertiesOfTheWatchedBattle) {
  ObserverBattleParam observer;
  auto watched = make<ExpDungeonBattleParam>();
  watched->curArea = 3;
  observer.targetParam = watched;
  // By itself the watched battle answers v and r. The observer takes over its area 3 and the ready
  // effect, but keeps its own flag -1 and shows no victory.
  EXPECT_EQ(answersOf(observer), "3 -1 r");
}

TEST_F(BattleParams, StartAndEndFollowCalendarTime) {
  auto soon = TimeUtil::GetCurrentTick() + ticksPerSecond;
  CastleBattleParam castle;
  GuildPvPBattleParam duel;
  ShowDownSingleBattleParam showDown;
  GuildBattleFieldBattleParam battleField;
  castle.startTick = duel.startTick = showDown.startTick = battleField.startTick = soon;
  // Starts are one second away and ends two, so each pass(1) lands exactly on a limit. Reaching
  // the tick is enough to count.
  castle.limitTick = battleField.endTick = soon + ticksPerSecond;
  auto phases = [&] {
    return std::array{castle.started(),      duel.started(), showDown.started(),
                      battleField.started(), castle.ended(), battleField.ended()};
  };
  EXPECT_EQ(phases(), (std::array{false, false, false, false, false, false}));
  clock.pass(1);
  EXPECT_EQ(phases(), (std::array{true, true, true, true, false, false}));
  clock.pass(1);
  EXPECT_EQ(phases(), (std::array{true, true, true, true, true, true}));
}

TEST_F(BattleParams, TowersEarnScoreWhileHeld) {
  rules->tickTimeToEarnScore = 1.5f;
  // At 1.5 points a period, 1000 to 1125 holds two full periods of 60 and earns 3, while 1059 is
  // one short of the first period. The other rows give 0: no completion time, an end before
  // completion, and periods of 0 and -1, which must not reach the division.
  const struct {
    uint32_t completed, end;
    int period;
    uint32_t score;
  } cases[] = {
      {1000, 1125, 60, 3}, {1000, 1059, 60, 0}, {0, 1125, 60, 0}, {1001, 1000, 60, 0},  // end before start
      {1000, 1125, 0, 0},  {1000, 1125, -1, 0},
  };
  for (auto& c : cases) {
    rules->scorePerTickTime = c.period;
    EXPECT_EQ(tower(CastleBattleTowerState::State::Captured, 0, c.completed)->GetScore(c.end), c.score)
        << c.completed << ' ' << c.end << ' ' << c.period;
  }
}

TEST_F(BattleParams, CastleCountsTowersAndScoresByGuild) {
  using enum CastleBattleTowerState::State;
  using Counts = std::vector<std::pair<uint64_t, int>>;
  // Turns the map into a list of pairs, so the comparison also covers the order of the guilds.
  auto listed = [](const Dict<uint64_t, int>& map) {
    Counts counts;
    for (auto [guild, count] : map) counts.emplace_back(guild, count);
    return counts;
  };
  rules->scorePerTickTime = 60;
  rules->tickTimeToEarnScore = 2;
  // 125 back with a period of 60 makes two periods at 2 points, so each captured tower is worth 4.
  auto completed = TimeUtil::GetCurrentUSec() - 125;
  CastleBattleParam castle;
  castle.guilds = guilds({10, 0, 20});
  // Only the first tower counts, for guild 20. The second is in state Building, and the flags -1,
  // 1 and 9 lead to no guild: one is below the list, one is the empty slot and one is past the
  // end.
  castle.towerStates = {tower(Captured, 2, completed), tower(Building, 0, completed), tower(Captured, -1, completed),
                        tower(Captured, 1, completed), tower(Captured, 9, completed)};
  // Keyed by team flag, not by guild id. Guild 10 keeps its 5, and guild 20 gets 1 + 4 = 5.
  castle.scores = {{0, 5}, {2, 1}};
  EXPECT_EQ(listed(castle.GetTowerCounts()), (Counts{{10, 0}, {20, 1}}));
  EXPECT_EQ(listed(castle.GetScoreCounts()), (Counts{{10, 5}, {20, 5}}));
  EXPECT_EQ(castle.getTeamFlag(20), 2);
  EXPECT_EQ(castle.getTeamFlag(30), -1);

  castle.guilds.add(castle.guilds[2]);  // a guild that is listed twice
  // The second listing has index 3, but flag 2 is the first match, so nothing is counted twice.
  EXPECT_EQ(listed(castle.GetTowerCounts()), (Counts{{10, 0}, {20, 1}}));
  EXPECT_EQ(listed(castle.GetScoreCounts()), (Counts{{10, 5}, {20, 5}}));

  CastleBattleParam held;
  held.id = 7;
  held.fieldId = "castle";
  castle.limitTick = 5;
  held.CopyFrom(castle);
  EXPECT_EQ(held.limitTick, 5);
  EXPECT_EQ(held.id, 7);
  EXPECT_EQ(held.fieldId, "castle");
  EXPECT_EQ(listed(held.GetScoreCounts()), listed(castle.GetScoreCounts()));
  // The change is made after the copy, and held sees it because both lists refer to the same
  // tower.
  castle.towerStates[0]->towerId = 4;
  EXPECT_EQ(held.GetTowerState(4), castle.towerStates[0]);
  EXPECT_FALSE(held.GetTowerState(5));
}

TEST_F(BattleParams, GuildDuelFindsTeamsAndCountsScores) {
  GuildPvPBattleParam duel;
  duel.guilds = guilds({10, 0});
  EXPECT_EQ(duel.GetGuildName(0), "guild10");
  // Slot 1 is empty and 5 is past the end, so both fall back to the name of the flag.
  EXPECT_EQ(duel.GetGuildName(1), "blue");
  EXPECT_EQ(duel.GetGuildName(5), "observer");
  EXPECT_EQ(duel.getTeamByTeamFlag(0), 0);

  TeamTable team;
  team.Id = 7;
  team.photoUid = 3;
  auto state = make<GuildJoinStateSchema>();
  state->guildId = 10;
  state->guildName = "guild10";
  state->memberType = GuildSchema::MemberType::Member;
  duel.redTeams = {BattleTeamInfo::create(team, state)};
  // create() has already taken the values for red, so the same record can serve for the blue team.
  team.Id = 8;
  duel.blueTeams = {BattleTeamInfo::create(team, nullptr)};
  EXPECT_EQ(duel.redTeams[0]->guildName, "guild10");
  EXPECT_EQ(duel.redTeams[0]->photoUid, 3);
  EXPECT_EQ(duel.blueTeams[0]->guildId, 0);
  // Red is 0, blue is 1, and a team on neither side is an observer with -1.
  for (auto [id, flag] : {std::pair{7, 0}, {8, 1}, {9, -1}}) EXPECT_EQ(duel.getPlayerTeamFlag(id), flag);
  for (auto [flag, id] : {std::pair{0, 7}, {1, 8}, {2, 0}, {-1, 0}}) EXPECT_EQ(duel.getTeamByTeamFlag(flag), id);

  EXPECT_EQ(duel.addScore(0), 1);
  EXPECT_EQ(duel.addScore(0), 2);
  // Any flag other than red counts for blue, so this is blue's first point.
  EXPECT_EQ(duel.addScore(-1), 1);
  EXPECT_EQ(duel.blueScore, 1);
}

TEST_F(BattleParams, ShowDownTracksResultsAndKills) {
  ShowDownSingleBattleParam showDown;
  for (uint64_t team = 1; team <= 10; ++team)
    showDown.members.add(make<ShowDownSingleBattleParam::Member>())->showdown = make<ShowDownSingleTeamSchema>(team);
  // Among 10 members the first place earns 10 and the tenth 1. Without the range check, position
  // 12 would wrap to a huge number instead of giving 0.
  const std::pair<uint32_t, uint32_t> points[] = {{1, 10}, {10, 1}, {11, 0}, {12, 0}};
  for (auto [position, point] : points) EXPECT_EQ(showDown.GetRewardPoint(position), point) << position;

  // Team 11 isn't a member, so its result and its kill must be ignored without an error.
  for (uint64_t team : {3, 11}) {
    auto result = make<ShowDownSingle_Result>();
    result->newInfo = make<ShowDownSingleTeamSchema>(team);
    result->position = 10;
    showDown.SetResult(result);
    showDown.AddKillCount(team);
  }
  EXPECT_EQ(showDown.GetRemainTeamCount(), 9);
  EXPECT_EQ(showDown.FindMember(3)->GetPosition(), 10);
  EXPECT_EQ(showDown.FindMember(3)->killCount, 1);
  EXPECT_EQ(showDown.FindMember(4)->GetPosition(), 0);
  EXPECT_FALSE(showDown.FindMember(11));
}

TEST_F(BattleParams, ArenaReturnsOwnAndOpposingSide) {
  ArenaBattleParam arena;
  auto red = arena.redInfo = make<ArenaOpponentInfo>(7, 0);
  auto blue = arena.blueInfo = make<ArenaOpponentInfo>(8, 0);
  arena.redMonster = make<MonsterInfo>();
  arena.blueMonster = make<MonsterInfo>();
  // Team 9 belongs to neither side: its flag is -1, yet it gets blue as its own side and red as
  // the other.
  const struct {
    uint64_t team;
    int flag;
    Ref<ArenaOpponentInfo> mine, other;
  } cases[] = {{7, 0, red, blue}, {8, 1, blue, red}, {9, -1, blue, red}};
  for (auto& c : cases) {
    EXPECT_EQ(arena.getTeamFlag(c.team), c.flag);
    EXPECT_EQ(arena.getInfo(c.team, true), c.mine);
    EXPECT_EQ(arena.getInfo(c.team, false), c.other);
    EXPECT_EQ(arena.getMonster(c.team, true), c.mine == red ? arena.redMonster : arena.blueMonster);
  }
}

TEST(BattleTypeHelper, ClassifiesBattleTypes) {
  std::string partyTypes, openTypes, invitableTypes;
  // Goes through all listed values of the enum, so the expected texts also fix which types the
  // helpers refuse. IsFieldOrQuestDungeon accepts 300, for example, but isInvitable doesn't.
  for (auto& entry : enumNames<BattleType>().entries()) {
    auto type = BattleType(entry.value);
    if (BattleTypeHelper::needParty(type)) partyTypes += format("{0} ", entry.value);
    if (BattleTypeHelper::IsFieldOrQuestDungeon(type)) openTypes += format("{0} ", entry.value);
    if (BattleTypeHelper::isInvitable(type)) invitableTypes += format("{0} ", entry.value);
  }
  EXPECT_EQ(partyTypes, "3 5 ");
  EXPECT_EQ(openTypes, "2 300 1000 1001 1002 1003 ");
  EXPECT_EQ(invitableTypes, "2 1000 1001 1002 1003 ");
}

}  // namespace
}  // namespace KelvoBattleLib
