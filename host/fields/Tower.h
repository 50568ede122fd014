#pragma once
#include <map>

#include "host/fields/Dungeon.h"

namespace host {

// The tower. Each floor is an area with waves of monsters, and all floors share one time limit. A hero starts above the
// highest floor of the week, and receives the reward of each floor as soon as it is cleared.
class Tower final : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void begin(TeamInfo& first) override;

 private:
  int nextArea() const override;
  std::optional<PosRot> placeFor(Monster& hero) const override;
  int64_t endOf(int64_t startTick) const override;
  bool spawnNextWave() override;
  void onCleared() override;
  Ref<NetMsgResult> giveReward(TeamInfo& team) override;
  Vector3 placeForBeast() const;

  int wave_ = 0;  // index of the next wave
  std::map<uint64_t, Ref<RewardInfo>> won_;
};

}  // namespace host
