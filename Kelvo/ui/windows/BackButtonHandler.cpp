/*
 * Reads and writes the back key's flag in the input state, which callers thereby share.
 */
#include "Kelvo/ui/windows/BackButtonHandler.h"

#include "engine/platform/Input.h"

namespace Kelvo {

bool BackButtonHandler::IsBackButtonPressed() { return input().backPressed; }
void BackButtonHandler::setBackButtonPressed(bool pressed) { input().backPressed = pressed; }

}  // namespace Kelvo
