#pragma once
#include <map>

#include "host/fields/Dungeon.h"

namespace host {

// The tower. Each floor is an area; who is there comes in waves, and all floors share one time. One begins above the
// highest floor of the week, and what a floor gives is the hero's as soon as it is cleared.
class Tower final : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void begin(TeamInfo& first) override;

 private:
  int nextArea() const override;
  std::optional<PosRot> placeFor(Monster& hero) const override;
  int64_t endOf(int64_t startTick) const override;
  bool sendMore() override;
  void onCleared() override;
  Ref<NetMsgResult> settle(TeamInfo& team) override;
  Vector3 placeForBeast() const;

  int wave_ = 0;  // that comes next
  std::map<uint64_t, Ref<RewardInfo>> won_;
};

}  // namespace host
