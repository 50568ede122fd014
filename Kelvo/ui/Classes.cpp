#include "Kelvo/Classes.h"

#include "engine/ui/Plain.h"
#include "Kelvo/ui/AlphaAnimation.h"
#include "Kelvo/ui/CloseBtn.h"
#include "Kelvo/ui/CustomRaycaster.h"
#include "Kelvo/ui/InfoBar.h"
#include "Kelvo/ui/LabelLocalFormat.h"
#include "Kelvo/ui/MainMenuWindow.h"
#include "Kelvo/ui/MainUI.h"
#include "Kelvo/ui/MenuWindow.h"
#include "Kelvo/ui/MessageWindow.h"
#include "Kelvo/ui/Modal.h"
#include "Kelvo/ui/NotifierManager.h"
#include "Kelvo/ui/ScaleTween.h"
#include "Kelvo/ui/SmartGrid.h"
#include "Kelvo/ui/TabMenu.h"
#include "Kelvo/ui/Toast.h"
#include "Kelvo/ui/WindowManager.h"

namespace Kelvo {

void addUiClasses() {
  addComponentClasses({
      &componentClass<AlphaAnimation>(),
      &componentClass<CloseBtn>(),
      &componentClass<CustomRaycaster>(),
      &componentClass<InfoBar>(),
      &componentClass<InfoBarItem>(),
      &componentClass<LabelLocalFormat>(),
      &componentClass<MainMenuWindow>(),
      &componentClass<MainUI>(),
      &componentClass<MenuWindow>(),
      &componentClass<MessageWindow>(),
      &componentClass<Modal>(),
      &componentClass<NotifierWidget>(),
      &componentClass<ScaleTween>(),
      &componentClass<SmartGrid>(),
      &componentClass<SplashMessage>(),
      &componentClass<TabMenu>(),
      &componentClass<Toast>(),
      &componentClass<WindowManager>(),
  });
  addPlainTemplates({
      {"ui/MainUI.template", &componentClass<MainUI>()},
      {"ui/MessageWindow.template", &componentClass<MessageWindow>()},
      {"ui/SplashMessage.template", &componentClass<SplashMessage>()},
      {"ui/Toast.template", &componentClass<Toast>()},
  });
}

}  // namespace Kelvo
