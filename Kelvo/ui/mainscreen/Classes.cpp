/*
 * Registers the main screen's types in one function, grouped by kind: its window, its screen,
 * which is registered with the string "ui/", and its components, from the notifiers to the link
 * handler.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/MenuNotifiers.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"

namespace Kelvo {

void addMainScreenClasses() {
  addWindows<MainMenuWindow>();
  addScreens<MainUI>("ui/");
  addComponents<ContentNotifierWidget, MenuContext, MenuNotifierWidget, MenuWindow, NotifierWidget, NotifyAlertWidget,
                AvoidOverlap, TextLinkHandler>();
}

}  // namespace Kelvo
