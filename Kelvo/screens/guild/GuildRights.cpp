/*
 * Turns a player's membership into flags for the guild screens. The functions keep no state and
 * change nothing: the same arguments give the same answer, so a screen can call them again on each
 * redraw. A null join state means that the player has no guild.
 */
#include "Kelvo/screens/guild/GuildRights.h"

namespace Kelvo::GuildRights {

using enum GuildSchema::MemberType;
using UnionType = GuildUnionSchema::UnionType;

Tabs tabs(const JoinState& joinState, uint64_t otherGuildId, bool hasAllies, bool unionsLocked) {
  Tabs seen;
  // Id 0 means that no other guild is open. For a player of guild 1, id 2 shows the tab, but id 1
  // doesn't.
  seen.otherInfo = otherGuildId && (!joinState || otherGuildId != joinState->guildId);
  if (!joinState) return seen;
  seen.myGuild = true;
  seen.isMember = joinState->isMember(Member);
  seen.manage = joinState->isMember(Elder);
  seen.allies = !unionsLocked && (joinState->isMember(SubMaster) || (joinState->isMember(Member) && hasAllies));
  return seen;
}

Buttons buttons(const JoinState& joinState, uint64_t guildId, const Ref<GuildUnionSchema>& guildUnion,
                bool unionsLocked) {
  Buttons seen;
  seen.join = !joinState;
  if (!joinState) return seen;
  if (joinState->guildId == guildId) {
    bool isMember = joinState->isMember(Member);
    // A rank includes the lower ones, so members pass the check for Waiting too and must be
    // excluded.
    seen.cancelJoin = joinState->isMember(Waiting) && !isMember;
    seen.leave = isMember && !joinState->isMember(Master);
    seen.donate = isMember;
    return seen;
  }
  bool leads = joinState->isMember(SubMaster), isAllied = guildUnion && guildUnion->unionType == UnionType::Complete;
  // A union that is only requested doesn't count as allied, so askUnion and unionRequested can
  // both be true.
  seen.askUnion = leads && !isAllied && !unionsLocked;
  seen.unionRequested = guildUnion && guildUnion->unionType == UnionType::Request;
  seen.endUnion = leads && isAllied;
  seen.isAlly = isAllied && joinState->isMember(Member);
  return seen;
}

Leading leading(const JoinState& joinState, uint64_t guildId, int memberCount) {
  return {.change = GuildJoinStateSchema::hasJoinedGuild(joinState, SubMaster, guildId),
          .disband = GuildJoinStateSchema::hasJoinedGuild(joinState, Master, guildId) && memberCount < 2};
}

List<GuildSchema::MemberType> ranks(GuildSchema::MemberType member, GuildSchema::MemberType leader) {
  if (member != Master && leader == Master) return {Master, SubMaster, Elder, Member};
  // A SubMaster can't hand out his own rank or a higher one.
  if (member != Master && leader == SubMaster) return {Elder, Member};
  return {member};
}

bool mayBan(GuildSchema::MemberType member, GuildSchema::MemberType leader) {
  return leader >= SubMaster && member != Master;
}

}  // namespace Kelvo::GuildRights
