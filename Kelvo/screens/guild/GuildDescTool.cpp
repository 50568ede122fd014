/*
 * Turns guild enums and news records into display text. Ranks, joining rules and news patterns are
 * looked up in string categories, with the text of the enum value as the key. News goes through
 * buildNewsMsg, which picks a pattern by type and fills it with values made from the record's
 * string or number.
 */
#include "Kelvo/screens/guild/GuildDescTool.h"

#include <algorithm>

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo::GuildDescTool {

template <class E>
static Text nameOf(const char* category, E value) {
  // The enumerator's own text is the key, so renaming an enumerator also changes which string is
  // found.
  return LocalStringMgr::getString(category, toText(value));
}

Text buildMemberType(GuildSchema::MemberType type) { return nameOf("guildmembertypes", type); }
Text buildJoinType(GuildSchema::JoinType type) { return nameOf("guildjointypes", type); }
Text buildUnionType(GuildNewsType type, const Text& guildName) {
  return format(nameOf("uniontype", type), format("<color=#4479ff>{0}</color>", guildName));
}
Text buildSkillName(GuildSkillType type) { return format("GuildSkillName_{0}", type); }
Text buildSkillDesc(GuildSkillType type) { return format("GuildSkillDesc_{0}", type); }

// Guild raids are named after their boss.
static Text raidName(const Text& fieldId) {
  auto field = Data::row<FieldTable>(fieldId);
  // The cast gives null both for an unknown id and for a field of another kind; the id itself is
  // shown then.
  auto* raid = dynamic_cast<const GuildRaidData*>(field.get());
  return raid ? MonsterDescTool::BuildName(raid->bossType()) : fieldId;
}

Text buildNewsMsg(const GuildNewsSchema& news) {
  // Union news has its own string category, so it has to leave before the lookup in "guildnews".
  if (isOfUnion(news.type)) return buildUnionType(news.type, news.strArg);
  auto pattern = TextLinkHandlerHelper::convertLink(nameOf("guildnews", news.type), news.strArg);
  auto with = [&](const FormatValue& first) { return Text(format(pattern, first, news.strArg)); };
  switch (news.type) {
    using enum GuildNewsType;
    case ChangeLimitLevel:
      return with(std::max(1, news.narg0));  // 0 stands for no limit
    case GuildLevelUp:
      return with(news.narg0);
    case ChangeJoinType:
      return with(buildJoinType(GuildSchema::JoinType(news.narg0)));
    case ChangeMemberType:
      // The name goes to {0} and the rank to {1} here, the reverse of what the helper above does
      // with its arguments.
      return format(pattern, news.strArg, buildMemberType(GuildSchema::MemberType(news.narg0)));
    case RaidCreated:
    case RaidSuccess:
    case RaidFailed:
      return with(raidName(news.strArg));
    case CastleAcquire:
    case CastleLost:
    case CastleKeep:
    case CastleFailedtoAcqurire:
    case CastleBidSuccess:
    case ExpDungeonOpen:
    case ExpDungeonClose:
      return with(FieldDescTool::buildFieldName(news.strArg));
    default:
      return with(news.strArg);
  }
}

}  // namespace Kelvo::GuildDescTool
