#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

// What a player may do in guild screens, depending on his membership. A rank includes the rights of all lower ones.
namespace Kelvo::GuildRights {

using JoinState = Ref<GuildJoinStateSchema>;

struct Tabs {
  bool myGuild = false, isMember = false, manage = false, allies = false, otherInfo = false;
  friend bool operator==(const Tabs&, const Tabs&) = default;
};
// `hasAllies` is true if the guild has a completed union. The tab of allies is hidden while unions are locked.
Tabs tabs(const JoinState& joinState, uint64_t otherGuildId, bool hasAllies, bool unionsLocked);

// Visible buttons on the page of a guild. `guildUnion` is a union requested by the player's guild, or a completed one
// requested by the other guild.
struct Buttons {
  bool join = false, cancelJoin = false, leave = false, donate = false;
  bool askUnion = false, unionRequested = false, endUnion = false, isAlly = false;
  friend bool operator==(const Buttons&, const Buttons&) = default;
};
Buttons buttons(const JoinState& joinState, uint64_t guildId, const Ref<GuildUnionSchema>& guildUnion,
                bool unionsLocked);

// Rights of guild leaders.
struct Leading {
  bool change = false;  // its settings and its mark
  bool disband = false;
  friend bool operator==(const Leading&, const Leading&) = default;
};
Leading leading(const JoinState& joinState, uint64_t guildId, int memberCount);

// Returns the ranks that the leader may give to the member, or only the member's current rank if he can't change it.
List<GuildSchema::MemberType> ranks(GuildSchema::MemberType member, GuildSchema::MemberType leader);
bool mayBan(GuildSchema::MemberType member, GuildSchema::MemberType leader);

}  // namespace Kelvo::GuildRights
