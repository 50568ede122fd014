#include "Kelvo/battle/proxies/PetHud.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetHud)

void PetHud::init(PetProxy& owner) {
  HudBase::init(owner);
  auto above = [pet = Live<PetProxy>(owner)] { return pet ? pet->getHudAddPos() : Vector3(); };
  UIFollowTarget::StartFollow(owner.node(), above, *this);
  if (HUDVisibleManager::Instance) HUDVisibleManager::Instance->subscribe(*this);
  Invalidate();
}

void PetHud::destroy() {
  if (HUDVisibleManager::Instance) HUDVisibleManager::Instance->unsubscribe(*this);
  HudBase::destroy();
}

void PetHud::Invalidate() {
  if (proxy && tmp_name) tmp_name->setText(proxy->getName());
}

}  // namespace Kelvo
