/*
 * Exercises GuildInfo through its public methods, with a level curve and a fixed clock supplied by
 * the GuildState fixture. Tests change the one guild of the fixture and then query it. Many
 * expectations compare references, so they also prove that the guild hands out the stored object
 * and not a copy.
 */
#include "KelvoBattleLib/model/server/GuildInfo.h"

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {
namespace {

class GuildState : public WithTables {
 protected:
  // Registers a curve with steps at 100 and 200 experience before RefreshLevel, so that the guild
  // has a level from the start.
  GuildState() {
    auto curve = make<LevelData>();
    curve->id = "guild";
    for (int64_t exp : {100, 200}) {
      auto line = make<ExpLine>();
      line->exps = {exp};
      curve->expLines.add(line);
    }
    table<LevelTable>()->Add(curve);
    guild.info = make<GuildSchema>();
    guild.info->Id = 7;
    guild.RefreshLevel();
  }
  // Returns the same reference that the guild stores, so that tests can compare query results by
  // identity.
  Ref<GuildRaidParticipant> fighter(uint64_t team, uint64_t raid, float dmg) {
    auto participant = make<GuildRaidParticipant>(team, raid);
    participant->dmg = dmg;
    guild.AddParticipant(participant);
    return participant;
  }

  // Declared before the guild, so it is constructed first and destroyed last.
  FixedClock clock;
  GuildInfo guild;
};

TEST_F(GuildState, CalculatesItsLevelAfterDeserialization) {
  // 150 lies past the step at 100 but short of the one at 200, hence level 2.
  guild.AddExp(150);
  EXPECT_EQ(guild.Level, 2);
  guild.addMaterial(3, 5);
  GuildInfo arrived;
  fromBytes(toBytes(guild), arrived);
  // Level isn't on the wire and nothing here calls RefreshLevel on the copy, so reading the bytes
  // has to restore it.
  EXPECT_EQ(arrived.Level, 2);
  EXPECT_EQ(arrived.getMaterial(3), 5);
}

TEST_F(GuildState, KeepsMaterialsAndSkillsByType) {
  // A type that the guild has never had yields null, and even a demand for 0 of it fails.
  EXPECT_FALSE(guild.removeMaterial(3, 1) || guild.hasMaterial(3, 0));
  auto material = guild.addMaterial(3, 2);
  EXPECT_EQ(guild.addMaterial(3, 1), material);
  EXPECT_TRUE(guild.hasMaterial(3, 3));
  // Removing 5 of 3 stops at 0 and keeps the entry, so the same object comes back.
  EXPECT_EQ(guild.removeMaterial(3, 5), material);
  EXPECT_EQ(guild.getMaterial(3), 0);

  auto skill = guild.findSkill(4);
  EXPECT_EQ(skill->level, 1);
  // The second call must find the skill that the first one added, not create another.
  EXPECT_EQ(guild.findSkill(4), skill);

  guild.addSkylight(10);
  guild.removeSkylight(11);
  EXPECT_EQ(guild.info->skylight, 0);
}

TEST_F(GuildState, CountsMembersAndJoinRequests) {
  using enum GuildSchema::MemberType;
  uint64_t team = 0;
  // Team ids follow the order of the list from 1, so team 2, removed below, is the plain Member.
  for (auto type : {Waiting, Member, Elder, Master, Rejected})
    guild.members.add(make<GuildJoinStateSchema>(*guild.info, ++team, type));
  EXPECT_EQ(guild.getMemberCount(), 4);
  EXPECT_EQ(guild.getWaitingCount(), 1);
  guild.RemoveMember(2);
  EXPECT_FALSE(guild.findMember(2));
  EXPECT_EQ(guild.GetSimpleInfo()->memberCount, 3);
}

TEST_F(GuildState, RanksRaidParticipantsByDamage) {
  EXPECT_TRUE(guild.GetGuildRaidParticipantsByTeam(1).isAbsent());
  fighter(1, 50, 10);
  auto best = fighter(2, 50, 30);
  fighter(3, 50, 10);
  auto again = fighter(2, 51, 1);
  // Damage 30 puts team 2 first, teams 1 and 3 share rank 2 with 10 each, and team 4 never took
  // part. Team 2's entry in raid 51 has no influence.
  for (auto [team, rank] : {std::pair(1, 2), {2, 1}, {3, 2}, {4, -1}})
    EXPECT_EQ(guild.GetGuildRaidParticipant(50, team).rank, rank) << team;
  EXPECT_EQ(guild.GetGuildRaidParticipantsByTeam(2), (GuildInfo::Participants{best, again}));
  guild.RemoveGuildRaidParticipants(50);
  EXPECT_FALSE(guild.GetGuildRaidParticipant(50, 2).participant);
}

TEST_F(GuildState, BeginsWithItsStoredChats) {
  auto older = make<GuildChatItem>(), newer = make<GuildChatItem>();
  guild.InitChat({newer, older});
  // The input is newest first, but the held lines come back oldest first.
  EXPECT_EQ(guild.GetOnHoldedChat(), (GuildInfo::Chats{older, newer}));
}

TEST_F(GuildState, ReturnsChatsToStoreOnceThereAreThree) {
  // The third line reaches ChatsToSaveAtOnce. The fourth call returns lines again because nothing
  // has cleared chatToSave in between.
  for (bool enough : {false, false, true, true}) EXPECT_EQ(!guild.AddChat(make<GuildChatItem>()).isAbsent(), enough);
  EXPECT_EQ(guild.GetOnHoldedChat().size(), 4);
}

TEST_F(GuildState, RemovesDonationsOfOtherWeeks) {
  auto donate = [&](uint64_t team, int skylight) {
    auto donation = make<GuildDonateHistory>();
    donation->teamId = team;
    donation->skylight = skylight;
    donation->time = TimeUtil::GetCurrentUSec();
    guild.AddDonateHistory(donation);
  };
  EXPECT_TRUE(guild.GetDonateHistory(1, 2).isAbsent());
  // The amount doubles as a sequence number. Donation 4 belongs to team 2, which leaves 1, 2, 3
  // and 5 for team 1, so its newest two are 5 and 3.
  for (int i = 1; i <= 5; ++i) donate(i == 4 ? 2 : 1, i);
  EXPECT_EQ(guild.GetDonateHistory(1, 2).convertAll(&GuildDonateHistory::skylight), (List<int>{5, 3}));
  EXPECT_EQ(guild.GetDonateHistory(1, 0).size(), 4);
  // Seven full days lead into another week whatever day the clock starts on. No donation follows,
  // so the query itself must leave out the old ones.
  clock.pass(7 * 86400);
  EXPECT_EQ(guild.GetDonateHistory(1, 2).size(), 0);
}

}  // namespace
}  // namespace KelvoBattleLib
