#pragma once
#include "host/fields/Dungeon.h"

namespace host {

// A dungeon of a quest. It is won by killing all monsters. Some types are won by escorting a unit to a place, by
// protecting it for a time, or by wearing down a boss instead. They are lost if the protected unit dies.
class QuestDungeon : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void begin(TeamInfo& first) override;

 protected:
  std::optional<bool> outcome() override;
  Ref<NetMsgResult> giveReward(TeamInfo& team) override;

 private:
  bool moveVip(Monster& vip, const SpawnPointData& from);  // returns whether the unit has arrived
  bool won_ = false;
  int reached_ = 0;  // number of path points reached
};

}  // namespace host
