#pragma once
#include <vector>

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
// Leaves `reward` as it was given. What finds no room isn't in it; the host sends that by mail before its next reply.
void takeReward(TeamInfo& team, Ref<RewardInfo>& reward);
struct Parcel {
  uint64_t teamId;
  Ref<RewardInfo> goods;
};
std::vector<Parcel> takeParcels();  // of all, since the last call

}  // namespace host
