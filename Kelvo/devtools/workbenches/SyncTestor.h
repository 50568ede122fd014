#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"

namespace Kelvo {

// A marker that stands where the server has a unit. How far the unit is from it shows how well both sides agree.
class SyncTestor : public Component {
 public:
  uint64_t monsterUid = 0;
  float refreshDelay = 1;  // seconds
  FIELDS(monsterUid, refreshDelay)

  void onBegin() override { start(refresh()); }

 private:
  Routine refresh();
  void onPlace(GetMoveState::Result& reply);
};

}  // namespace Kelvo
