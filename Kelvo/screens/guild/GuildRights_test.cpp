/*
 * Checks the guild rights with tables of cases. Each row gives a rank, the circumstances and the
 * expected result, and a loop builds the membership with member() and compares the whole result.
 * Flags that a row doesn't name must therefore be false, so a new flag that becomes true in some
 * row makes that row fail until it is listed.
 */
#include "Kelvo/screens/guild/GuildRights.h"

#include <gtest/gtest.h>

namespace Kelvo::GuildRights {
namespace {

using enum GuildSchema::MemberType;
using UnionType = GuildUnionSchema::UnionType;
// Each membership built here belongs to guild 1. Guild 2 is a foreign one, and 0 means that no
// guild is shown.
constexpr uint64_t own = 1, other = 2;

// Returns null for None, which is how the tested functions recognise a player without a guild.
JoinState member(GuildSchema::MemberType rank) {
  if (rank == None) return nullptr;
  auto tie = make<GuildJoinStateSchema>();
  tie->guildId = own;
  tie->memberType = rank;
  return tie;
}

// The rows for allies differ in one condition at a time: a Member sees the tab with allies, but
// not without them or while unions are locked.
TEST(GuildRights, DecideVisibleTabs) {
  struct {
    GuildSchema::MemberType rank;
    uint64_t shown;
    bool hasAllies, unionsLocked;
    Tabs seen;
  } cases[] = {
      {None, 0, true, false, {}},
      {None, other, false, false, {.otherInfo = true}},
      {Waiting, 0, true, false, {.myGuild = true}},
      {Member, 0, false, false, {.myGuild = true, .isMember = true}},
      {Member, 0, true, false, {.myGuild = true, .isMember = true, .allies = true}},
      {Member, 0, true, true, {.myGuild = true, .isMember = true}},
      {Elder, other, false, false, {.myGuild = true, .isMember = true, .manage = true, .otherInfo = true}},
      {SubMaster, own, false, false, {.myGuild = true, .isMember = true, .manage = true, .allies = true}},
      {Master, 0, false, true, {.myGuild = true, .isMember = true, .manage = true}},
      {Rejected, 0, false, false, {.myGuild = true, .isMember = true, .manage = true, .allies = true}},
  };
  for (auto& one : cases)
    EXPECT_EQ(tabs(member(one.rank), one.shown, one.hasAllies, one.unionsLocked), one.seen)
        << toText(one.rank) << " looks at " << one.shown;
}

TEST(GuildRights, DecideVisibleButtons) {
  struct {
    GuildSchema::MemberType rank;
    uint64_t shown;
    UnionType tie;
    Buttons seen;
  } cases[] = {
      {None, own, UnionType::None, {.join = true}},
      {Waiting, own, UnionType::None, {.cancelJoin = true}},
      {Waiting, other, UnionType::None, {}},
      {Member, own, UnionType::None, {.leave = true, .donate = true}},
      {SubMaster, own, UnionType::None, {.leave = true, .donate = true}},
      {Master, own, UnionType::None, {.donate = true}},
      {Member, other, UnionType::Request, {.unionRequested = true}},
      {Member, other, UnionType::Complete, {.isAlly = true}},
      {SubMaster, other, UnionType::None, {.askUnion = true}},
      {Master, other, UnionType::Request, {.askUnion = true, .unionRequested = true}},
      {Master, other, UnionType::Complete, {.endUnion = true, .isAlly = true}},
  };
  for (auto& one : cases) {
    // UnionType::None in a row stands for a missing union, so null is passed instead of a record
    // of that type.
    auto guildUnion = one.tie == UnionType::None ? nullptr : make<GuildUnionSchema>();
    if (guildUnion) guildUnion->unionType = one.tie;
    EXPECT_EQ(buttons(member(one.rank), one.shown, guildUnion, false), one.seen)
        << toText(one.rank) << " looks at " << one.shown << ", " << toText(one.tie);
  }
  // The table passes false for unionsLocked. Without the lock, a leader with no union would see
  // this button.
  EXPECT_FALSE(buttons(member(Master), other, nullptr, true).askUnion) << "must be hidden while unions are locked";
}

// Being alone isn't enough to disband: the Master of guild 1 gets no rights in guild 2, even if
// that has one member.
TEST(GuildRights, DecideWhatLeadersMayChange) {
  struct {
    GuildSchema::MemberType rank;
    uint64_t guild;
    int members;
    Leading may;
  } cases[] = {
      {None, own, 1, {}},
      {Elder, own, 1, {}},
      {SubMaster, own, 1, {.change = true}},
      {Master, own, 2, {.change = true}},
      {Master, own, 1, {.change = true, .disband = true}},
      {Master, other, 1, {}},
  };
  for (auto& one : cases)
    EXPECT_EQ(leading(member(one.rank), one.guild, one.members), one.may) << toText(one.rank) << " of " << one.members;
}

TEST(GuildRights, DecideRanksToGiveAndBans) {
  struct {
    // The rows name the leader first, while ranks() and mayBan() take the member first.
    GuildSchema::MemberType leader, member;
    List<GuildSchema::MemberType> ranks;
    bool bans;
  } cases[] = {
      {Master, Master, {Master}, false},
      {Master, SubMaster, {Master, SubMaster, Elder, Member}, true},
      {SubMaster, Elder, {Elder, Member}, true},
      {SubMaster, SubMaster, {Elder, Member}, true},
      {SubMaster, Master, {Master}, false},
      {Elder, Member, {Member}, false},
      {None, Elder, {Elder}, false},
  };
  for (auto& one : cases) {
    // Adds the pair to the messages of both checks below, as the rows have no names.
    SCOPED_TRACE(toText(one.leader) + " and " + toText(one.member));
    EXPECT_EQ(ranks(one.member, one.leader), one.ranks);
    EXPECT_EQ(mayBan(one.member, one.leader), one.bans);
  }
}

}  // namespace
}  // namespace Kelvo::GuildRights
