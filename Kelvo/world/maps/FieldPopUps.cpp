#include "Kelvo/world/maps/FieldPopUps.h"

namespace Kelvo {

void EnterFieldPopUp::Show(const Text&) {}
void EnterFieldPopUp::ShowDungeonAreaEnter(int) {}
void EnterFieldPopUp::ShowDungeonAreaClear(int) {}
void WarpFieldPopUp::Show(const Text&, const Text&, bool, bool) {}
void FieldBossRewardPopUp::Show(Ref<RewardInfo>) {}

}  // namespace Kelvo
