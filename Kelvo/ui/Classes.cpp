#include "Kelvo/Classes.h"

#include "Kelvo/effects/UISound.h"
#include "Kelvo/ui/AlphaAnimation.h"
#include "Kelvo/ui/BackButtonHandler.h"
#include "Kelvo/ui/BGLayer.h"
#include "Kelvo/ui/BtnOver.h"
#include "Kelvo/ui/CloseBtn.h"
#include "Kelvo/ui/CloseWindowBtn.h"
#include "Kelvo/ui/CustomRaycaster.h"
#include "Kelvo/ui/InfoBar.h"
#include "Kelvo/ui/LabelLocalFormat.h"
#include "Kelvo/ui/LongPressButton.h"
#include "Kelvo/ui/MainMenuWindow.h"
#include "Kelvo/ui/MainUI.h"
#include "Kelvo/ui/MenuWindow.h"
#include "Kelvo/ui/MessageWindow.h"
#include "Kelvo/ui/Modal.h"
#include "Kelvo/ui/NotifierManager.h"
#include "Kelvo/ui/ScaleTween.h"
#include "Kelvo/ui/SmartGrid.h"
#include "Kelvo/ui/SubImgHolder.h"
#include "Kelvo/ui/TabMenu.h"
#include "Kelvo/ui/TMPHolder.h"
#include "Kelvo/ui/Toast.h"
#include "Kelvo/ui/UIPoolingObjectHolder.h"
#include "Kelvo/ui/WindowManager.h"

namespace Kelvo {

void addUiClasses() {
  addComponentClasses({
      &componentClass<AlphaAnimation>(),
      &componentClass<BGLayer>(),
      &componentClass<BackButtonHandler>(),
      &componentClass<BtnOver>(),
      &componentClass<ButtonHandler>(),
      &componentClass<ChildCanvas>(),
      &componentClass<CloseBtn>(),
      &componentClass<CloseWindowBtn>(),
      &componentClass<CustomRaycaster>(),
      &componentClass<InfoBar>(),
      &componentClass<InfoBarItem>(),
      &componentClass<LabelLocalFormat>(),
      &componentClass<LongPressButton>(),
      &componentClass<MainMenuWindow>(),
      {&componentClass<MainUI>(), "ui/MainUI.template"},
      &componentClass<MenuWindow>(),
      {&componentClass<MessageWindow>(), "ui/MessageWindow.template"},
      &componentClass<Modal>(),
      &componentClass<NotifierWidget>(),
      &componentClass<ScaleTween>(),
      &componentClass<SmartGrid>(),
      &componentClass<SubImgHolder>(),
      &componentClass<TMPHolder>(),
      {&componentClass<SplashMessage>(), "ui/SplashMessage.template"},
      &componentClass<TabMenu>(),
      {&componentClass<Toast>(), "ui/Toast.template"},
      &componentClass<UIPoolingObjectHolder>(),
      &componentClass<UISound>(),
      &componentClass<WindowManager>(),
  });
}

}  // namespace Kelvo
