#pragma once
#include "host/Accounts.h"

namespace KelvoBattleLib {
struct MonsterInfo;
}

// What a character begins with, and who it is in a field.
namespace host {

bool isGoodName(const Text& name);
bool isHero(const RaceType& race);
Ref<MonsterInfo> heroOf(TeamInfo& team);  // who fights
Ref<TeamInfo> newCharacter(const Account& account, const Text& name, const RaceType& race,
                           const List<ItemType>& costumes);

}  // namespace host
