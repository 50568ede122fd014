#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

// The orders of a guild's members, from which players choose.
namespace Kelvo::GuildMemberSort {

ENUM(Type, MemberType, LastLoginTime, Contiribution, JoinDate, Name);

void fillDropdown(Live<Dropdown> dropdown);
void sort(List<Ref<GuildMemberInfo>>& members, int type);  // by their ids for an unknown one
void sort(List<Ref<GuildMemberInfo>>& members, Live<Dropdown> dropdown);

// Names stand by their writing first, which the first letter decides; wide Latin letters count as Korean.
ENUM(LanguageType, Korean, English, Chinese, Thai, Number, Other);
LanguageType GetTextType(const Text& text);

}  // namespace Kelvo::GuildMemberSort
