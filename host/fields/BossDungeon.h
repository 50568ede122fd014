#pragma once
#include "host/fields/Dungeon.h"

namespace host {

// A dungeon whose difficulty players select. It determines the level of the monsters, and the reward.
class BossDungeon final : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t battleId) override;
};

}  // namespace host
