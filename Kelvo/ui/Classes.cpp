/*
 * Hands the screens and components of the UI to the registration templates, as lists of types.
 * Screens come with a path, either a prefix shared by several or a full path for one, and
 * components come without. The includes supply the declarations, since a class must be declared
 * before it can be named as a template argument. Some listed classes have no header of their own
 * name here and arrive through one of the others.
 */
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

// A new component needs its include and its name in the last list; a new screen goes into one of
// the two calls before it. Nothing in this function checks the lists for completeness, so a class
// that was left out causes no error at this point.
void addUiClasses() {
  // The three screens share the prefix and no name is passed for them, so a screen whose path
  // doesn't follow from the prefix doesn't belong in this call.
  addScreens<MessageWindow, SplashMessage, Toast>("ui/");
  // The path ends in Highlight while the class is called UIHighlightEffect, so it is given in
  // full.
  addScreenAt<UIHighlightEffect>("ui/Highlight");
  // Each type is named by itself: TabMenu doesn't cover TabMenuJob or TabMenuTier, because a
  // template argument says nothing about related types. SystemMessage and MessageBalloon are
  // listed here and not with MessageWindow and Toast, so they get no path. The order is nearly
  // alphabetical, which helps to spot a missing name; PositionByOrientation, after
  // ScreenSafeAreaHelper, is an exception.
  addComponents<AlphaAnimation, AlphaTween, AnimatedUVs, AnimationCallback, AnimationController, AnimationObjectLoop,
                AutoInactiveUI, AutoScrollRect, BackButtonHandler, BGLayer, BtnOver, ButtonHandler, ChildCanvas,
                CloseBtn, CloseWindowBtn, CountingWidget, CustomRaycaster, DelayActiveManager, DragHandler, DropSlot,
                FittedDropdown, ImageMarkWidget, ImageScaler, InfoBar, InfoBarItem, InputBoxWidget,
                InputFieldLineControl, LabelLocalFormat, Layer, LocalAutoChangeImage, LockRotateElem, LongPressButton,
                MessageBalloon, Modal, NumPad, OpenInfoBar, OpenWidget, ParallaxScroll, ParallaxScrollElem,
                PassDragToJoystick, PointInfoItem, PositionAnimation, PositionTween, Progress, RangeSlider, RotateTween,
                ScaleAni, ScaleAnimation, ScaleTween, Scissor, ScreenSafeAreaHelper, PositionByOrientation, SmartGrid,
                SmartGrid_Magnetic, SmartGridEx, SmartGridItem, SubImgHolder, SystemMessage, TabLines, TabMenu,
                TabMenuGroupWidget, TabMenuJob, TabMenuStrengthen, TabMenuTier, TextList, TextWithBg, TMPHolder,
                ToggleSlide, TooltipWidget, TweenData, UIActivator, UIChildScalerWithAnchor, UIHighlight, UILabel,
                UILinkAction_Scale, UILinkAction_Shake, UIParticleClip, UIPoolingObjectHolder, UITextLocal,
                UITextLocalFormat, UpdownText, VerticalLayoutter, WebLinkAction, WidgetFadeInEffect_FromSide,
                WidgetFadeInEffect_ScaleUp, WidgetWindow, WindowManager>();
}

}  // namespace Kelvo
