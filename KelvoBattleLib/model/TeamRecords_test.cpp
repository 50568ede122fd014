/*
 * Checks the values derived from a stored character and the copies made of it for other players.
 * One fixture holds a bare row, and a second one fills it in and adds a guild membership, so that
 * avatars can be built and their hashes compared. Tables are filled only where a result depends on
 * them. Two tests need no character: the ranges of the shortcut slots and the search key of a
 * content lock.
 */
#include "KelvoBattleLib/model/TeamRecords.h"

#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace KelvoBattleLib {
namespace {

class Team : public WithItems {
 protected:
  TeamTable team;
};

TEST_F(Team, AddsItsOwnSlotsToTheBaseSize) {
  team.maxInventory = 5;
  team.purchaseInventory = 2;
  team.purchaseWarehouse = 1;
  auto parameters = table<GameParameters>();
  // The base size is still 0 here, so only the 5 and 2 added slots count. With a base of 60 the
  // sum is 67, and the warehouse has 40 and 1.
  EXPECT_EQ(team.CurrentInventorySize(), 7);
  parameters->expandInventoryParameters->baseInventorySize = 60;
  parameters->expandWarehouseParameters->baseWarehouseSize = 40;
  EXPECT_EQ(team.CurrentInventorySize(), 67);
  EXPECT_EQ(team.CurrentWarehouseSize(), 41);
  EXPECT_EQ(TeamTable::CurrentCraftInventorySize(), 150);
}

// The curve has two levels, and the second is the last one.
TEST_F(Team, JobsGainExperienceUpToTheLastLevel) {
  auto curve = make<LevelData>();
  curve->id = "job";
  for (int64_t exp : {100, 200}) {
    auto line = make<ExpLine>();
    line->exps = {exp};
    curve->expLines.add(line);
  }
  table<LevelTable>()->Add(curve);

  EXPECT_EQ(team.AddJobExp(JobType::Leatherworking, 50), 50);
  EXPECT_EQ(team.job_Leatherworking, 50);
  // 50 of the 100 needed for the next level is half the way.
  EXPECT_EQ(team.GetJobExpRate(JobType::Leatherworking), 0.5f);
  EXPECT_EQ(team.AddJobExp(JobType::Leatherworking, 70), 120);
  // At 120 the job is at the last level, so this gain is dropped and the total is returned
  // unchanged.
  EXPECT_EQ(team.AddJobExp(JobType::Leatherworking, 70), 120);
  // Eight untouched jobs at level 1 and Leatherworking at level 2.
  EXPECT_EQ(team.GetTotalJobLevel(), 10);
  // None of these has an experience field, so setting and adding change nothing. The level is
  // still 1: Event has it fixed, and the others get it from the curve with 0 experience.
  for (auto job : {JobType::None, JobType::Costume, JobType::Event}) {
    team.SetJobExp(job, 500);
    EXPECT_EQ(team.AddJobExp(job, 500), 0) << int(job);
    EXPECT_EQ(team.GetJobLevel(job), 1) << int(job);
  }
  EXPECT_EQ(team.GetJobExpRate(JobType::Event), 0);
}

TEST_F(Team, FieldGuideStartLevelDefaultsToTheCharactersLevel) {
  team.level = 30;
  EXPECT_EQ(team.GetFieldGuideStartLevel(), 30);
  // A start level of 0 means it isn't set; any other value takes precedence over the character's
  // level.
  team.fieldguideStartLevelNumber = 12;
  EXPECT_EQ(team.GetFieldGuideStartLevel(), 12);
}

// A character with a value in each field that the hash takes from the row itself, and a full
// member's guild state.
class Avatar : public Team {
 protected:
  Avatar() {
    team.Id = 1;
    team.teamName = "Ann";
    team.photoUid = 5;
    team.level = 30;
    team.gender = 1;
    team.nation = 2;
    guild->guildId = 7;
    guild->guildName = "Owls";
    guild->mark = 3;
    guild->memberType = GuildSchema::MemberType::Member;
  }
  // Initialized before the constructor's body runs, so the body can fill it in.
  Ref<GuildJoinStateSchema> guild = make<GuildJoinStateSchema>(1);
};

TEST_F(Avatar, HashCoversWhatOtherPlayersSee) {
  AvatarGuildSchema avatar(team, guild);
  // A fixed number instead of a comparison of two avatars, so that a change in the order or width
  // of the hashed fields shows up.
  EXPECT_EQ(avatar.hash, 55571);
  team.lastLoginTime = 99;
  // Only the low byte of photoUid is hashed, and 261 has the same one as 5. The login time isn't
  // hashed at all, so the hash stays the same.
  team.photoUid = 5 + 256;
  avatar.Set(team, guild);
  EXPECT_EQ(avatar.hash, 55571);
  team.nation = 3;
  avatar.Set(team, guild);
  EXPECT_NE(avatar.hash, 55571);

  team.teamName = "ilYb";  // its checksum is 0
  // These fields are hashed after the name, so the checksum of 0 depends on them too. RecalcHash
  // then turns it into 1.
  team.photoUid = 0;
  team.gender = team.nation = 0;
  EXPECT_EQ(AvatarGuildSchema(team, nullptr).hash, 1);
}

TEST_F(Avatar, ShowsTheGuildOfAMember) {
  AvatarGuildSchema avatar(team, guild);
  EXPECT_EQ(avatar.guildId, 7u);
  EXPECT_EQ(avatar.guildMark, 3u);
  // A pending application isn't a membership, so calling SetGuild with the same state now clears
  // the guild that the avatar showed before.
  guild->memberType = GuildSchema::MemberType::Waiting;
  avatar.SetGuild(guild);
  EXPECT_EQ(avatar.guildId + avatar.guildMark, 0u);
  EXPECT_TRUE(avatar.guildName.isAbsent());
  // The nation is still the 2 set in the fixture, as SetGuild leaves the personal fields alone.
  EXPECT_EQ(avatar.GetNation(), Nationality::Philippine);
  avatar.nation = -1;
  EXPECT_EQ(avatar.GetNation(), Nationality::None);
}

// Name and level come from monsterInfo, the personal data from license, and the guild from the
// separate argument, not from the profile.
TEST_F(Avatar, CanBeBuiltFromAProfile) {
  DetailTeamInfo profile;
  profile.teamId = 1;
  profile.license = make<LicenseInfo>(team);
  profile.monsterInfo = make<MonsterInfo>();
  profile.monsterInfo->teamName = "Ann";
  profile.monsterInfo->level = 30;
  AvatarGuildSchema avatar(profile, guild), online(team, guild);
  EXPECT_FALSE(avatar.online);
  // The online flag is hashed, and assigning it doesn't update the hash, so RecalcHash has to be
  // called by hand before the two can match.
  avatar.online = true;
  avatar.RecalcHash();
  EXPECT_EQ(avatar.hash, online.hash);
}

// A preset takes its first slot and the 50 after it: 100 to 150 for preset 0, and 200 to 250 for
// preset 1. Slot 99, the default attack, lies just below both.
TEST(ShortcutSlotIdxUtil, RecognizesTheSlotsOfEachPreset) {
  using namespace ShortcutSlotIdxUtil;
  EXPECT_FALSE(IsSkillSlot(99));
  EXPECT_TRUE(IsSkillSlot(100));
  EXPECT_TRUE(IsSkillSlot(150, 0) && IsSkillSlot(205, 1));
  EXPECT_FALSE(IsSkillSlot(151, 0) || IsSkillSlot(105, 1));
  EXPECT_EQ(GetSkillSlotIdx(203), 3);
}

TEST(ContentsLockInfoScheme, BuildsItsSearchKeyFromTypeAndSubInfo) {
  ContentsLockInfoScheme lock;
  lock.contentLockType = ContentLockType::MainQuest;
  lock.lockSubInfo = "5";
  EXPECT_EQ(lock.getSearchKey(), "MainQuest_5");
  // A type without a name goes into the key as its number, and the separator is there even if
  // nothing follows it.
  EXPECT_EQ(ContentsLockInfoScheme::getSearchKey(ContentLockType(12345), ""), "12345_");
}

TEST_F(Team, BuildsTheInfoForOtherPlayers) {
  auto hero = make<ChrData>();
  hero->id = RaceType("Saint");
  table<ChrTable>()->Add(hero);
  team.Id = 4;
  team.raceType = "Saint";
  team.created = 77;
  auto above = item(1, hat, ItemSlotType::Costume_Hat);
  auto simple = SimpleTeamInfo::create(team, {above});
  // The row has no login time, so the list entry shows the creation time. The profile below copies
  // the login time as it is, hence its 0.
  EXPECT_EQ(simple->lastLoginTime, 77u);
  EXPECT_EQ(simple->equips, List<ItemType>{hat});

  using enum GuildSchema::MemberType;
  for (auto type : {Waiting, Member}) {
    auto state = make<GuildJoinStateSchema>(GuildSchema(), 4, type);
    DetailTeamInfo detail(team, {3}, {above}, state, {7, true, false});
    // A waiting applicant's state is left out of the profile, so the pointer is null for Waiting
    // and set for Member.
    EXPECT_EQ(bool(detail.guildJoinState), type == Member);
    EXPECT_EQ(detail.lastLoginTime, 0u);
    EXPECT_EQ(detail.monsterInfo->items.size(), 1);
    EXPECT_EQ(detail.avataFamilyStatus->WeddingRingItemType, 7);
  }
}

}  // namespace
}  // namespace KelvoBattleLib
