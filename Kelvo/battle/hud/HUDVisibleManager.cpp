#include "Kelvo/battle/hud/HUDVisibleManager.h"

namespace Kelvo {

void HUDVisibleManager::subscribe(Live<IVisibleHUD>) {}
void HUDVisibleManager::unsubscribe(Live<IVisibleHUD>) {}
bool HUDVisibleManager::isVisible(IVisibleHUD&) const { return false; }
void HUDVisibleManager::SetState(HudObjectType) {}
Routine HUDVisibleManager::Init() { co_return; }

}  // namespace Kelvo
