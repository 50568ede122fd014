#pragma once
#include <sys/types.h>

#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/net/GameClient.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// A player in a test with several clients.
struct TestClient {
  Text deviceId;
  List<RaceType> races = empty;
  Live<GameClient> client;
  Routine init(Text /*deviceId*/, Text /*host*/) { return {}; }
};

// Two server processes running on this machine for a test, and the server group that was selected before.
struct TestSavedSession : Object {
  pid_t loginProc = 0, gameProc = 0;  // process ids; 0 if not running
  Text savedserver_backup;

  static inline Ref<TestSavedSession>& savedSession = resetAtStart();
  static void Clear();  // kills the servers and restores the server group
};

class TestEquipment : public Component {};  // only marks a node of a scene

}  // namespace Kelvo
