#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

// Rights of a player in guild screens, by his tie to a guild. Ranks are compared with "at least".
namespace Kelvo::GuildRights {

using Tie = Ref<GuildJoinStateSchema>;

struct Tabs {
  bool myGuild = false, isMember = false, manage = false, allies = false, otherInfo = false;
  friend bool operator==(const Tabs&, const Tabs&) = default;
};
// `hasAllies` tells of completed unions. While unions are locked they have no tab.
Tabs tabs(const Tie& tie, uint64_t otherGuildId, bool hasAllies, bool unionsLocked);

// On the page of one guild. A union with it is one from the player's guild, or a completed one from there.
struct Buttons {
  bool join = false, cancelJoin = false, leave = false, donate = false;
  bool askUnion = false, unionAsked = false, endUnion = false, isAlly = false;
  friend bool operator==(const Buttons&, const Buttons&) = default;
};
Buttons buttons(const Tie& tie, uint64_t guildId, const Ref<GuildUnionSchema>& guildUnion, bool unionsLocked);

// Rights of who runs a guild.
struct Leading {
  bool change = false;  // its rules and its mark
  bool disband = false;
  friend bool operator==(const Leading&, const Leading&) = default;
};
Leading leading(const Tie& tie, uint64_t guildId, int memberCount);

// Ranks that a leader may give to a member. Others find nothing but the rank that he has.
List<GuildSchema::MemberType> ranks(GuildSchema::MemberType member, GuildSchema::MemberType leader);
bool mayBan(GuildSchema::MemberType member, GuildSchema::MemberType leader);

}  // namespace Kelvo::GuildRights
