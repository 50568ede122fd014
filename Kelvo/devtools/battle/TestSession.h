#pragma once
#include <sys/types.h>

#include "engine/scene/Node.h"
#include "Kelvo/net/GameClient.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// Player of a test that leads several.
struct TestClient {
  Text deviceId;
  List<RaceType> races = empty;
  Live<GameClient> client;
  Routine init(Text /*deviceId*/, Text /*host*/) { return {}; }
};

// Two servers that run on this machine for a test, and the group of servers that was chosen before.
struct TestSavedSession : Object {
  pid_t loginProc = 0, gameProc = 0;  // 0 for none
  Text savedserver_backup;

  static inline Ref<TestSavedSession> savedSession;
  static void Clear();  // ends them
};

class TestEquipment : public Component {};  // marks a scene's object

}  // namespace Kelvo
