#include "Kelvo/battle/widgets/ReadyStart.h"

namespace Kelvo {

void ReadyStart::Show(Ref<BattleSimulation>, int64_t) {}
void ReadyStart::ReadyStartReset() {}

}  // namespace Kelvo
