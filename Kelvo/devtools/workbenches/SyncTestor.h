#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"

namespace Kelvo {

// A marker at the position that a unit has on the server. Its distance from the unit shows how far the client is off.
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
