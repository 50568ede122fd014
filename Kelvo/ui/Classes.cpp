#include "Kelvo/Classes.h"

#include "Kelvo/ui/controls/BtnOver.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/controls/InputBoxWidget.h"
#include "Kelvo/ui/controls/LongPressButton.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/controls/PassDragToJoystick.h"
#include "Kelvo/ui/controls/Progress.h"
#include "Kelvo/ui/controls/RangeSlider.h"
#include "Kelvo/ui/controls/ToggleSlide.h"
#include "Kelvo/ui/controls/WebLinkAction.h"
#include "Kelvo/ui/lists/AutoScrollRect.h"
#include "Kelvo/ui/lists/ParallaxScroll.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/SmartGrid_Magnetic.h"
#include "Kelvo/ui/lists/SmartGridEx.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/lists/UIPoolingObjectHolder.h"
#include "Kelvo/ui/motion/AlphaAnimation.h"
#include "Kelvo/ui/motion/AlphaTween.h"
#include "Kelvo/ui/motion/PositionTween.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/motion/TweenData.h"
#include "Kelvo/ui/motion/UIHighlight.h"
#include "Kelvo/ui/motion/UILinkActionManager.h"
#include "Kelvo/ui/motion/UIParticleClip.h"
#include "Kelvo/ui/motion/WidgetFadeInEffect.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/parts/AnimatedUVs.h"
#include "Kelvo/ui/parts/AnimationCallback.h"
#include "Kelvo/ui/parts/AnimationController.h"
#include "Kelvo/ui/parts/FittedDropdown.h"
#include "Kelvo/ui/parts/ImageMarkWidget.h"
#include "Kelvo/ui/parts/ImageScaler.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/parts/PointInfoItem.h"
#include "Kelvo/ui/parts/PositionByOrientation.h"
#include "Kelvo/ui/parts/Scissor.h"
#include "Kelvo/ui/parts/ScreenSafeAreaHelper.h"
#include "Kelvo/ui/parts/SubImgHolder.h"
#include "Kelvo/ui/parts/UIChildScalerWithAnchor.h"
#include "Kelvo/ui/parts/VerticalLayoutter.h"
#include "Kelvo/ui/text/CountingWidget.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/text/TextList.h"
#include "Kelvo/ui/text/TextWithBg.h"
#include "Kelvo/ui/text/TMPHolder.h"
#include "Kelvo/ui/text/UILabel.h"
#include "Kelvo/ui/text/UITextLocal.h"
#include "Kelvo/ui/text/UpdownText.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "Kelvo/ui/windows/BGLayer.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/MessageBalloon.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Modal.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"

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
      &componentClass<Layer>(),
      &componentClass<LocalAutoChangeImage>(),
      &componentClass<LockRotateElem>(),
      &componentClass<LongPressButton>(),
      &componentClass<MessageBalloon>(),
      {&componentClass<MessageWindow>(), "ui/MessageWindow.template"},
      &componentClass<Modal>(),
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
      &componentClass<PositionByOrientation>(),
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
      &componentClass<TextList>(),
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
