/*
 * Checks the conditions, derived states and edge cases of the relations between characters. No
 * database is needed, as conditions are compared as text. Rules with many cases run through a
 * table of inputs and expected results. Tests that depend on time create a FixedClock first, so
 * that time moves on just when they call pass().
 */
#include "KelvoBattleLib/model/people/SocialRecords.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {
namespace {

TEST(FriendSchema, UsesOneRowForBothCharacters) {
  const struct {
    uint64_t id1, id2;
    FriendType type, stored;
  } cases[] = {{9, 4, FriendType::Requesting, FriendType::Requested},
               {4, 9, FriendType::Requesting, FriendType::Requesting},
               {9, 4, FriendType::Friend, FriendType::Friend}};
  for (auto& c : cases) {
    FriendSchema schema(c.id1, c.id2, c.type);
    EXPECT_EQ(schema.teamId, 4u);
    EXPECT_EQ(schema.friendId, 9u);
    EXPECT_EQ(schema.type, c.stored);
    // The stored row and the unsorted ids have to give the same condition, or a lookup by the ids
    // would miss the row.
    EXPECT_EQ(schema.QueryWhere(), FriendSchema::BuildUniqueWhere(c.id1, c.id2));
  }
  EXPECT_EQ(FriendSchema::BuildUniqueWhere(9, 4), R"("teamId" = 4 AND "friend" = 9)");
  EXPECT_EQ(FriendSchema::BuildAllWhere(4), R"("teamId" = 4 OR "friend" = 4)");
}

TEST(BlockUserInfo, KeepsTheFirstName) {
  auto block = [](uint64_t id, Text name) {
    auto schema = make<BlockUserSchema>();
    schema->blockId = id;
    schema->blockName = name;
    return schema;
  };
  // Id 5 occurs twice, to show that the constructor takes the later name. The Add below must not
  // replace it.
  BlockUserInfo info({block(5, "Ann"), block(6, "Ben"), block(5, "Anna")});
  EXPECT_EQ(info.blockList[5], "Anna");
  info.Add(5, "Eve");
  EXPECT_EQ(info.blockList[5], "Anna");
  // isBlock has to be asked before Remove, which changes its answer. The second Remove finds
  // nothing and returns false.
  EXPECT_TRUE(info.isBlock(6) && info.Remove(6));
  EXPECT_FALSE(info.isBlock(6) || info.Remove(6));
  EXPECT_EQ(info.Count(), 1);
}

TEST(LicenseInfo, CountsPreferencesUpToAnEmptyOne) {
  TeamTable team;
  const std::pair<std::array<uint8_t, 5>, int> cases[] = {{{4, 9, 0, 3, 0}, 2}, {{1, 2, 3, 4, 5}, 5}, {{}, 0}};
  for (auto& [prefs, count] : cases) {
    // Assigns the five separate columns at once; tuple_cat turns the array into a tuple that can
    // be assigned to the tied references.
    std::tie(team.pref0, team.pref1, team.pref2, team.pref3, team.pref4) = std::tuple_cat(prefs);
    LicenseInfo license(team);
    // Zeros are stored as well; they just end the count.
    EXPECT_EQ(license.prefs.size(), 5);
    EXPECT_EQ(license.getPrefsCount(), count);
  }
}

TEST(DatingSchema, LastsUntilItExpires) {
  FixedClock clock;
  DatingSchema dating(1);
  // One second ahead. The end itself is no longer part of the cooltime, so passing that second is
  // enough.
  dating.expiration = TimeUtil::GetCurrentUSec() + 1;
  EXPECT_TRUE(dating.IsInCooltime());
  clock.pass(1);
  EXPECT_FALSE(dating.IsInCooltime());
}

TEST(SocialGroupInfo, UpdatesItsMembersAndRaisesEvents) {
  auto member = [](uint64_t id, Text field, uint64_t battle) {
    auto member = make<SocialMember>();
    member->teamId = id;
    member->teamName = "Ann";
    member->fieldId = field;
    member->battleStateId = battle;
    return member;
  };
  SocialGroupInfo group;
  std::string seen;
  auto token = group.onMemberEvent.listen([&](const Ref<SocialMember>& changed, SocialMemberState state) {
    // Writes id, state and field of each event, so that one string shows both their order and
    // their content.
    seen += std::to_string(changed->teamId) + std::string(nameOf(state)) + changed->fieldId.str() + ' ';
  });
  auto ann = member(1, "lake", 5);
  group.onEnter(ann);
  group.onEnter(member(2, "lake", 6));
  // This is a new object, yet ann has the new field afterwards, because the group holds ann itself
  // and updates it.
  group.onStateChange(member(1, "hill", 5));
  EXPECT_EQ(ann->fieldId, "hill");
  EXPECT_EQ(group.getSameStateMembers("lake", 6).size(), 1);
  // Contact 1 is now at "hill" with battle 5 and contact 2 at "lake" with battle 6. Each matches
  // just one half of the place, so both count as elsewhere.
  EXPECT_EQ(group.getOtherStateMembers("lake", 5).size(), 2);
  EXPECT_TRUE(group.getSameStateMembers("", 5).isAbsent() && group.getOtherStateMembers(nullptr, 5).isAbsent());
  group.onLeave(1);
  // The contact is already gone, so this raises no second event.
  group.onLeave(1);
  // Nothing follows "Leave", since the member passed on leaving has no field.
  EXPECT_EQ(seen, "1Enterlake 2Enterlake 1Enterhill 1Leave ");
}

TEST(FamilySchema, FindsTheOtherCharacter) {
  FamilySchema tie(5, 9, FamilyState::ACCEPTED, FamilyMemberType::FATHER, 0, 0);
  EXPECT_TRUE(tie.Find(9, 5) && tie.Find(5, 9));
  EXPECT_FALSE(tie.Find(5, 5));
  EXPECT_EQ(tie.GetOppositionId(5), 9u);
  EXPECT_EQ(tie.GetOppositionId(7), 0u);
  // Unlike GetOppositionId, this doesn't check the id: 7 isn't family_nid, so the result is
  // family_nid.
  EXPECT_EQ(tie.GetOppositeTeamId(7), 9u);
}

TEST(FamilySchema, DerivesAcceptanceAndRequesterFromItsState) {
  using enum FamilyState;
  const struct {
    FamilyState state;
    bool accepted, byHead, bySpouse;
  } cases[] = {{REQUESTED, false, false, false},
               {ACCEPTED, true, false, false},
               {DELETE_REQUESTED, false, false, false},
               {DELETE_REFUSED, true, false, false},
               {ADOPTREQUEST_HEAD, false, true, false},
               {DELETE_CHILD_REQUEST_HEAD, true, true, false},
               {DELETE_CHILD_REQUEST_SPOUSE, true, false, true}};
  for (auto& c : cases) {
    // As a CHILD row it can't be a marriage or a proposal in any state, which the last check
    // relies on.
    FamilySchema tie(5, 9, c.state, FamilyMemberType::CHILD, 0, 0);
    EXPECT_EQ(tie.IsAccepted(), c.accepted) << nameOf(c.state);
    EXPECT_EQ(FamilySchema::IsRequestedBy(c.state, true), c.byHead);
    EXPECT_EQ(FamilySchema::IsRequestedBy(c.state, false), c.bySpouse);
    // Narrower than IsAccepted(): a refused or requested end of the adoption makes it false.
    EXPECT_EQ(tie.IsChild(), c.state == ACCEPTED);
    EXPECT_FALSE(tie.IsMarried() || tie.IsPropose());
  }
}

TEST(FamilySchema, Expires) {
  FixedClock clock;
  FamilySchema tie(5, 9, FamilyState::REQUESTED, FamilyMemberType::MOTHER, 0, TimeUtil::GetCurrentUSec());
  // One second short of three days, so 259199 / 86400 is still below 3.
  clock.pass(3 * 86400 - 1);
  EXPECT_FALSE(tie.IsExpiredTime(3));
  clock.pass(1);
  EXPECT_TRUE(tie.IsExpiredTime(3));
  // The time was three days ago and is now one day ahead of the clock, which also counts as
  // expired.
  tie.last_update_time += 4 * 86400;
  EXPECT_TRUE(tie.IsExpiredTime(3));
}

TEST(FamilyMemberType, AddressesRequestsToTheOtherSide) {
  using enum FamilyMemberType;
  const std::pair<FamilyMemberType, std::string_view> cases[] = {
      {FATHER, "MOTHER"}, {MOTHER, "FATHER"}, {CHILD, "PARENT"}, {NONE, "PARENT"}};
  // NONE isn't a parent type, so it is handled like CHILD.
  for (auto& [type, other] : cases) EXPECT_EQ(GetOppositionRequestType(type), other);
}

}  // namespace
}  // namespace KelvoBattleLib
