#pragma once
#include "host/fields/Dungeon.h"

namespace host {

// Behind a ticket. The master of a room opens it for all who are in it, and pays.
class ChaosDungeon final : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t battleId) override;
  void onReturn(uint64_t teamId) override;
};

}  // namespace host
