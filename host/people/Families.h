#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace host {

class Host;

// Functions for families that other topics use.
void sendFamilies(Host& host, uint64_t teamId);  // sends all family data to a character entering the game
void endStaleRequests(Host& host);               // refuses requests that nobody has answered for a week
bool areFamily(Host& host, uint64_t one, uint64_t other);
// Returns the buffs that the wedding ring and relatives who are online give, as ids of rows in FamilyTable.
List<int> familyBuffsOf(Host& host, uint64_t teamId);
void updateFamilyBuffs(Host& host, uint64_t teamId);  // of the whole family, after this member has signed in or out
DetailTeamInfo::AvataFamilyStatus familyStatusOf(Host& host, uint64_t teamId);
void endFamilyTies(Host& host, uint64_t teamId);  // called before the character is deleted

}  // namespace host
