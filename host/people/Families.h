#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace host {

class Host;

// Families, told to a character that comes to play, and asked for by other topics.
void tellFamilies(Host& host, uint64_t teamId);  // all of it, to one who comes to play
bool areFamily(Host& host, uint64_t one, uint64_t other);
DetailTeamInfo::AvataFamilyStatus familyStatusOf(Host& host, uint64_t teamId);
void endFamilyTies(Host& host, uint64_t teamId);  // of a character that is deleted

}  // namespace host
