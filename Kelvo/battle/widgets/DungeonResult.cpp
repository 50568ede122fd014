#include "Kelvo/battle/widgets/DungeonResult.h"

namespace Kelvo {

void DungeonResult::Set(bool, bool, Ref<RewardInfo>, Callback<>) {}

}  // namespace Kelvo
