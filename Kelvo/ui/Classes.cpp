#include "Kelvo/Classes.h"

#include "Kelvo/effects/UISound.h"
#include "Kelvo/ui/AlphaAnimation.h"
#include "Kelvo/ui/AlphaTween.h"
#include "Kelvo/ui/AutoScrollRect.h"
#include "Kelvo/ui/BackButtonHandler.h"
#include "Kelvo/ui/BGLayer.h"
#include "Kelvo/ui/BtnOver.h"
#include "Kelvo/ui/CloseBtn.h"
#include "Kelvo/ui/CloseWindowBtn.h"
#include "Kelvo/ui/CustomRaycaster.h"
#include "Kelvo/ui/DragHandler.h"
#include "Kelvo/ui/ImageMarkWidget.h"
#include "Kelvo/ui/InfoBar.h"
#include "Kelvo/ui/InputBoxWidget.h"
#include "Kelvo/ui/LabelLocalFormat.h"
#include "Kelvo/ui/LongPressButton.h"
#include "Kelvo/ui/MainMenuWindow.h"
#include "Kelvo/ui/MainUI.h"
#include "Kelvo/ui/MenuNotifiers.h"
#include "Kelvo/ui/MenuWindow.h"
#include "Kelvo/ui/MessageBalloon.h"
#include "Kelvo/ui/MessageWindow.h"
#include "Kelvo/ui/Modal.h"
#include "Kelvo/ui/NotifierManager.h"
#include "Kelvo/ui/NumPad.h"
#include "Kelvo/ui/ParallaxScroll.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/parts/AnimatedUVs.h"
#include "Kelvo/ui/parts/AnimationCallback.h"
#include "Kelvo/ui/parts/AnimationController.h"
#include "Kelvo/ui/parts/FittedDropdown.h"
#include "Kelvo/ui/parts/ImageScaler.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/parts/PointInfoItem.h"
#include "Kelvo/ui/parts/ScreenSafeAreaHelper.h"
#include "Kelvo/ui/parts/VerticalLayoutter.h"
#include "Kelvo/ui/PassDragToJoystick.h"
#include "Kelvo/ui/PositionTween.h"
#include "Kelvo/ui/Progress.h"
#include "Kelvo/ui/RangeSlider.h"
#include "Kelvo/ui/ScaleTween.h"
#include "Kelvo/ui/Scissor.h"
#include "Kelvo/ui/SmartGrid.h"
#include "Kelvo/ui/SmartGrid_Magnetic.h"
#include "Kelvo/ui/SmartGridEx.h"
#include "Kelvo/ui/SubImgHolder.h"
#include "Kelvo/ui/TabMenu.h"
#include "Kelvo/ui/TabMenuGroupWidget.h"
#include "Kelvo/ui/text/CountingWidget.h"
#include "Kelvo/ui/text/SimpleTextWidget.h"
#include "Kelvo/ui/text/TextLinkHandler.h"
#include "Kelvo/ui/text/TextList.h"
#include "Kelvo/ui/text/TextWithBg.h"
#include "Kelvo/ui/text/UILabel.h"
#include "Kelvo/ui/text/UITextLocal.h"
#include "Kelvo/ui/text/UpdownText.h"
#include "Kelvo/ui/TMPHolder.h"
#include "Kelvo/ui/Toast.h"
#include "Kelvo/ui/ToggleSlide.h"
#include "Kelvo/ui/TweenData.h"
#include "Kelvo/ui/UIChildScalerWithAnchor.h"
#include "Kelvo/ui/UIHighlight.h"
#include "Kelvo/ui/UILinkActionManager.h"
#include "Kelvo/ui/UIParticleClip.h"
#include "Kelvo/ui/UIPoolingObjectHolder.h"
#include "Kelvo/ui/WebLinkAction.h"
#include "Kelvo/ui/WidgetFadeInEffect.h"
#include "Kelvo/ui/WindowManager.h"

namespace Kelvo {

void addUiClasses() {
  addComponentClasses({
      &componentClass<AlphaAnimation>(),
      &componentClass<AlphaTween>(),
      &componentClass<AnimatedUVs>(),
      &componentClass<AnimationCallback>(),
      &componentClass<AnimationController>(),
      &componentClass<AnimationObjectLoop>(),
      &componentClass<AutoInactiveUI>(),
      &componentClass<AutoScrollRect>(),
      &componentClass<BackButtonHandler>(),
      &componentClass<BGLayer>(),
      &componentClass<BtnOver>(),
      &componentClass<ButtonHandler>(),
      &componentClass<ChildCanvas>(),
      &componentClass<CloseBtn>(),
      &componentClass<CloseWindowBtn>(),
      &componentClass<CountingWidget>(),
      &componentClass<CustomRaycaster>(),
      &componentClass<DelayActiveManager>(),
      &componentClass<DragHandler>(),
      &componentClass<DropSlot>(),
      &componentClass<FittedDropdown>(),
      &componentClass<ImageMarkWidget>(),
      &componentClass<ImageScaler>(),
      &componentClass<InfoBar>(),
      &componentClass<InfoBarItem>(),
      &componentClass<InputBoxWidget>(),
      &componentClass<InputFieldLineControl>(),
      &componentClass<LabelLocalFormat>(),
      &componentClass<LocalAutoChangeImage>(),
      &componentClass<LockRotateElem>(),
      &componentClass<LongPressButton>(),
      {&componentClass<MainMenuWindow>(), "ui/windows/MainMenuWindow.template"},
      {&componentClass<MainUI>(), "ui/MainUI.template"},
      &componentClass<ContentNotifierWidget>(),
      &componentClass<MenuContext>(),
      &componentClass<MenuNotifierWidget>(),
      &componentClass<MenuWindow>(),
      &componentClass<MessageBalloon>(),
      {&componentClass<MessageWindow>(), "ui/MessageWindow.template"},
      &componentClass<Modal>(),
      &componentClass<NotifierWidget>(),
      &componentClass<NotifyAlertWidget>(),
      &componentClass<NumPad>(),
      &componentClass<OpenInfoBar>(),
      &componentClass<OpenWidget>(),
      &componentClass<ParallaxScroll>(),
      &componentClass<ParallaxScrollElem>(),
      &componentClass<PassDragToJoystick>(),
      &componentClass<PointInfoItem>(),
      &componentClass<PositionAnimation>(),
      &componentClass<PositionTween>(),
      &componentClass<Progress>(),
      &componentClass<RangeSlider>(),
      &componentClass<RotateTween>(),
      &componentClass<ScaleAni>(),
      &componentClass<ScaleAnimation>(),
      &componentClass<ScaleTween>(),
      &componentClass<Scissor>(),
      &componentClass<ScreenSafeAreaHelper>(),
      &componentClass<SimpleTextWidget>(),
      &componentClass<SmartGrid>(),
      &componentClass<SmartGrid_Magnetic>(),
      &componentClass<SmartGridEx>(),
      &componentClass<SmartGridItem>(),
      {&componentClass<SplashMessage>(), "ui/SplashMessage.template"},
      &componentClass<SubImgHolder>(),
      &componentClass<SystemMessage>(),
      &componentClass<TabMenu>(),
      &componentClass<TabMenuGroupWidget>(),
      &componentClass<TabMenuJob>(),
      &componentClass<TabMenuStrengthen>(),
      &componentClass<TabMenuTier>(),
      &componentClass<TextLinkHandler>(),
      &componentClass<TextList>(),
      &componentClass<TextSizeElement>(),
      &componentClass<TextWithBg>(),
      &componentClass<TMPHolder>(),
      {&componentClass<Toast>(), "ui/Toast.template"},
      &componentClass<ToggleSlide>(),
      &componentClass<TooltipWidget>(),
      &componentClass<TweenData>(),
      &componentClass<UIActivator>(),
      &componentClass<UIChildScalerWithAnchor>(),
      &componentClass<UIHighlight>(),
      {&componentClass<UIHighlightEffect>(), "ui/Highlight.template"},
      &componentClass<UILabel>(),
      &componentClass<UILinkAction_Scale>(),
      &componentClass<UILinkAction_Shake>(),
      &componentClass<UIParticleClip>(),
      &componentClass<UIPoolingObjectHolder>(),
      &componentClass<UISound>(),
      &componentClass<UITextLocal>(),
      &componentClass<UITextLocalFormat>(),
      &componentClass<UpdownText>(),
      &componentClass<VerticalLayoutter>(),
      &componentClass<WebLinkAction>(),
      &componentClass<WidgetFadeInEffect_FromSide>(),
      &componentClass<WidgetFadeInEffect_ScaleUp>(),
      &componentClass<WidgetWindow>(),
      &componentClass<WindowManager>(),
  });
}

}  // namespace Kelvo
