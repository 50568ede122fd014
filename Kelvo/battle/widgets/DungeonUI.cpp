#include "Kelvo/battle/widgets/DungeonUI.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DungeonUI)

void DungeonUI::init(Ref<BattleSimulation>) {}
void DungeonUI::SetWave(int, int) {}
void DungeonUI::OnHeroEntered(Entity&) {}

}  // namespace Kelvo
