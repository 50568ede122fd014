#pragma once
#include <map>

#include "host/Base.h"

namespace KelvoBattleLib {
class Monster;
struct ISpawnInfoData;
struct RewardInfo;
struct TeamInfo;
}  // namespace KelvoBattleLib

namespace host {

class Field;

// Rewards players for the monsters that they have killed, alone or together.
class KillRewards {
 public:
  explicit KillRewards(Field& field) : field_(field) {}

  void onHit(uint64_t teamId, const Monster& target, float damage);  // not called for the last hit
  void onDied(const Monster& dead, const Monster* killer);

 private:
  using Damage = std::map<uint64_t, float>;  // to one monster, by player
  struct Kill {
    const Monster& dead;
    const ISpawnInfoData& spawn;
    Damage damage;
  };
  Ref<RewardInfo> reward(TeamInfo& team, const Kill& kill);  // returns what the player has received, or null
  void setExperience(RewardInfo& reward, const TeamInfo& team, const Kill& kill);
  float experienceRate(const TeamInfo& team) const;
  float helpedRate(const TeamInfo& team, const Kill& kill) const;
  void shareExperience(const TeamInfo& earner, const Kill& kill, int experience);
  void advanceQuests(uint64_t teamId, const Monster& dead);
  void announceBoss(const Monster& dead, uint64_t winner, const Ref<RewardInfo>& loot) const;

  Field& field_;
  std::map<uint64_t, Damage> damage_;      // to each monster that is still alive
  std::map<uint64_t, double> experience_;  // fraction of a point that each player has left from earlier kills
};

}  // namespace host
