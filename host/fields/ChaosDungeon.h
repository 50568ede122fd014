#pragma once
#include "host/fields/Dungeon.h"

namespace host {

// A dungeon that requires a ticket item. The leader of the room pays it for all members.
class ChaosDungeon final : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t battleId) override;
  void onReturn(uint64_t teamId) override;
};

}  // namespace host
