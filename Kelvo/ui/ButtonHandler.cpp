/*
 * Presses and state changes have no effect here: interactable() is false, onClick() runs no
 * action, and each GoToShop offer returns false, which leaves the refusal to the caller.
 */
#include "Kelvo/ui/ButtonHandler.h"

namespace Kelvo {

bool ButtonHandler::interactable() const { return {}; }
void ButtonHandler::setEnable() {}
void ButtonHandler::setDisable(List<Ref<IChecker>>) {}
void ButtonHandler::setPressed(bool) {}
void ButtonHandler::SetAutoRefreshGraphics(bool) {}
void ButtonHandler::RefreshGraphics() {}
void ButtonHandler::onClick() {}
namespace GoToShop {
bool Crystal() { return {}; }
bool Gold() { return {}; }
bool Topaz() { return {}; }
bool Package() { return {}; }
}  // namespace GoToShop

}  // namespace Kelvo
