#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace host {

class Host;

// Functions for families that other topics use.
void sendFamilies(Host& host, uint64_t teamId);  // sends all family data to a character entering the game
bool areFamily(Host& host, uint64_t one, uint64_t other);
DetailTeamInfo::AvataFamilyStatus familyStatusOf(Host& host, uint64_t teamId);
void endFamilyTies(Host& host, uint64_t teamId);  // called before the character is deleted

}  // namespace host
