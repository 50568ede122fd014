#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

// Localized names of guild ranks and joining rules, and texts of guild news.
namespace Kelvo::GuildDescTool {

Text buildMemberType(GuildSchema::MemberType type);
Text buildJoinType(GuildSchema::JoinType type);
Text buildNewsMsg(const GuildNewsSchema& news);

constexpr bool isOfUnion(GuildNewsType type) {
  return type >= GuildNewsType::Union_Request && type <= GuildNewsType::Union_Auto_Cancel_Receive_TargetFull;
}
Text buildUnionType(GuildNewsType type, const Text& guildName);

ENUM(GuildSkillType, None, CastleWall, GoldBox, Catapult, Barricade);
Text buildSkillName(GuildSkillType type);
Text buildSkillDesc(GuildSkillType type);

}  // namespace Kelvo::GuildDescTool
