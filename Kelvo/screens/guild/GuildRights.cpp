#include "Kelvo/screens/guild/GuildRights.h"

namespace Kelvo::GuildRights {

using enum GuildSchema::MemberType;
using UnionType = GuildUnionSchema::UnionType;

Tabs tabs(const Tie& tie, uint64_t otherGuildId, bool hasAllies, bool unionsLocked) {
  Tabs seen;
  seen.otherInfo = otherGuildId && (!tie || otherGuildId != tie->guildId);
  if (!tie) return seen;
  seen.myGuild = true;
  seen.isMember = tie->isMember(Member);
  seen.manage = tie->isMember(Elder);
  seen.allies = !unionsLocked && (tie->isMember(SubMaster) || (tie->isMember(Member) && hasAllies));
  return seen;
}

Buttons buttons(const Tie& tie, uint64_t guildId, const Ref<GuildUnionSchema>& guildUnion, bool unionsLocked) {
  Buttons seen;
  seen.join = !tie;
  if (!tie) return seen;
  if (tie->guildId == guildId) {
    bool isMember = tie->isMember(Member);
    seen.cancelJoin = tie->isMember(Waiting) && !isMember;
    seen.leave = isMember && !tie->isMember(Master);
    seen.donate = isMember;
    return seen;
  }
  bool leads = tie->isMember(SubMaster), isAllied = guildUnion && guildUnion->unionType == UnionType::Complete;
  seen.askUnion = leads && !isAllied && !unionsLocked;
  seen.unionAsked = guildUnion && guildUnion->unionType == UnionType::Request;
  seen.endUnion = leads && isAllied;
  seen.isAlly = isAllied && tie->isMember(Member);
  return seen;
}

Leading leading(const Tie& tie, uint64_t guildId, int memberCount) {
  return {.change = GuildJoinStateSchema::hasJoinedGuild(tie, SubMaster, guildId),
          .disband = GuildJoinStateSchema::hasJoinedGuild(tie, Master, guildId) && memberCount < 2};
}

List<GuildSchema::MemberType> ranks(GuildSchema::MemberType member, GuildSchema::MemberType leader) {
  if (member != Master && leader == Master) return {Master, SubMaster, Elder, Member};
  if (member != Master && leader == SubMaster) return {Elder, Member};
  return {member};
}

bool mayBan(GuildSchema::MemberType member, GuildSchema::MemberType leader) {
  return leader >= SubMaster && member != Master;
}

}  // namespace Kelvo::GuildRights
