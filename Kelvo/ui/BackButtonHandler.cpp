/*
 * Reports the back button as not pressed, whatever was set before.
 */
#include "Kelvo/ui/BackButtonHandler.h"

namespace Kelvo {

bool BackButtonHandler::IsBackButtonPressed() { return {}; }
void BackButtonHandler::setBackButtonPressed(bool) {}

}  // namespace Kelvo
