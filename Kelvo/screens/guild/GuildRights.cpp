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

}  // namespace Kelvo::GuildRights
