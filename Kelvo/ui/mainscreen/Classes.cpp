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
  addComponentClasses({
      &componentClass<ContentNotifierWidget>(),
      window<MainMenuWindow>(),
      {&componentClass<MainUI>(), "ui/MainUI.template"},
      &componentClass<MenuContext>(),
      &componentClass<MenuNotifierWidget>(),
      &componentClass<MenuWindow>(),
      &componentClass<NotifierWidget>(),
      &componentClass<NotifyAlertWidget>(),
      &componentClass<AvoidOverlap>(),
      &componentClass<TextLinkHandler>(),
  });
}

}  // namespace Kelvo
