#pragma once
#include <vector>

#include "host/Accounts.h"

namespace KelvoBattleLib {
struct GuildJoinStateSchema;
struct MonsterInfo;
struct RewardInfo;
}  // namespace KelvoBattleLib

// Creates characters and their heroes, and gives them rewards.
namespace host {

bool isGoodName(const Text& name);
bool isPlainName(const Text& name, int maxLength);  // for guilds and pets, whose names may contain spaces
bool isHero(const RaceType& race);
Ref<MonsterInfo> heroOf(TeamInfo& team, const Ref<GuildJoinStateSchema>& guild);  // the character's unit in a field
Ref<TeamInfo> newCharacter(const Account& account, const Text& name, const RaceType& race,
                           const List<ItemType>& costumes, uint64_t id = 0);  // 0 generates a new id
void fillBag(TeamInfo& team);                                                 // adds some of every item, for testing
void completeRecords(TeamInfo& team);  // creates missing records, also for characters stored by an older version
// Adds the reward to the character and sets `reward` to what was added. Anything that exceeds the limits is mailed
// before the next reply.
void takeReward(TeamInfo& team, Ref<RewardInfo>& reward);
struct Parcel {
  uint64_t teamId;
  Ref<RewardInfo> goods;
};
std::vector<Parcel> takeParcels();  // returns what didn't fit since the last call, for all characters

}  // namespace host
