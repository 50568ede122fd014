#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class BattleSimulation;
}  // namespace KelvoBattleLib

namespace Kelvo {

// "Ready" and "start", before the first area of a match.
class ReadyStart : public Component {
 public:
  void Show(Ref<BattleSimulation> simul, int64_t startTick);
  void ReadyStartReset();
};

}  // namespace Kelvo
