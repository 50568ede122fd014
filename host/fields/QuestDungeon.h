#pragma once
#include "host/fields/Dungeon.h"

namespace host {

// Into which a quest sends a player. To clear it is enough, unless somebody is to be led to a place, protected for a
// time or made to give up; and nobody may die whom the player protects.
class QuestDungeon : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void begin(TeamInfo& first) override;

 protected:
  std::optional<bool> outcome() override;
  Ref<NetMsgResult> settle(TeamInfo& team) override;

 private:
  bool lead(Monster& vip, const SpawnPointData& from);  // whether he is there
  bool won_ = false;
  int reached_ = 0;  // points of his path
};

}  // namespace host
