/*
 * Shows a pet's name on a label that follows the pet from init until destroy, and reads the name
 * again with each Invalidate.
 */
#include "Kelvo/battle/proxies/PetHud.h"

#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetHud)

// Same text size as the names of units.
void PetHud::plain(Node& node) {
  constexpr Vector2 size{200, 20};
  PlainParts::setFixedLayout(node, size);
  node.get<PetHud>()->tmp_name = PlainParts::addText<ShadedLabel>(node, "tmp_name", {}, size, look.small);
}

void PetHud::init(PetProxy& owner) {
  HudBase::init(owner);
  // Holds the pet weakly, as the offset may be asked for after the pet is gone; the answer is then
  // zero.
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
