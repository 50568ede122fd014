#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

// Sort orders for the members of a guild.
namespace Kelvo::GuildMemberSort {

ENUM(Type, MemberType, LastLoginTime, Contiribution, JoinDate, Name);

void fillDropdown(Live<Dropdown> dropdown);
void sort(List<Ref<GuildMemberInfo>>& members, int type);  // sorts by team id if the type is unknown
void sort(List<Ref<GuildMemberInfo>>& members, Live<Dropdown> dropdown);

// Names are grouped by script, which the first letter decides. Full-width Latin letters count as Korean.
ENUM(LanguageType, Korean, English, Chinese, Thai, Number, Other);
LanguageType GetTextType(const Text& text);

}  // namespace Kelvo::GuildMemberSort
