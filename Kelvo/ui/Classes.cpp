#include "Kelvo/Classes.h"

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
      {&componentClass<MainUI>(), "ui/MainUI.template"},
      &componentClass<MenuWindow>(),
      {&componentClass<MessageWindow>(), "ui/MessageWindow.template"},
      &componentClass<Modal>(),
      &componentClass<NotifierWidget>(),
      &componentClass<ScaleTween>(),
      &componentClass<SmartGrid>(),
      {&componentClass<SplashMessage>(), "ui/SplashMessage.template"},
      &componentClass<TabMenu>(),
      {&componentClass<Toast>(), "ui/Toast.template"},
      &componentClass<WindowManager>(),
  });
}

}  // namespace Kelvo
