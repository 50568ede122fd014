#pragma once
#include "host/Accounts.h"

namespace KelvoBattleLib {
struct GuildJoinStateSchema;
struct MonsterInfo;
struct RewardInfo;
}  // namespace KelvoBattleLib

// New characters, their heroes in a field, and the rewards that they take home.
namespace host {

bool isGoodName(const Text& name);
bool isPlainName(const Text& name, int longest);  // of a guild or a pet, which may have spaces
bool isHero(const RaceType& race);
Ref<MonsterInfo> heroOf(TeamInfo& team, const Ref<GuildJoinStateSchema>& guild);  // who fights
Ref<TeamInfo> newCharacter(const Account& account, const Text& name, const RaceType& race,
                           const List<ItemType>& costumes, uint64_t id = 0);  // 0 takes a new one
void fillBag(TeamInfo& team);                                                 // with some of everything, to try it
void completeRecords(TeamInfo& team);  // also of one that was stored when there were fewer
// Leaves `reward` as it was given. False when there was no room, so that no things are in it.
bool takeReward(TeamInfo& team, Ref<RewardInfo>& reward);

}  // namespace host
