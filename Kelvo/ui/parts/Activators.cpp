/*
 * Small components that show or hide nodes in response to a click, a delay, the build stage or a
 * held pointer. Those that wait do so in a routine or by adding up frame times.
 */
#include "Kelvo/ui/parts/Activators.h"

#include "engine/platform/Input.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/windows/PopUpBase.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(OpenWidget, AutoInactiveUI, UIActivator)

void OpenWidget::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &OpenWidget::OnClick); }

void OpenWidget::OnClick() {
  if (widget) widget->Show(true);
}

static Routine showLater(DelayActiveManager&, Live<PopUpBase> popUp) {
  co_await nextFrame();
  // The pop-up may have been destroyed during the wait, so it is checked again.
  if (popUp) popUp->DoShow();
}

void DelayActiveManager::SetTarget(PopUpBase& popUp) { start(showLater(*this, popUp)); }

void AutoInactiveUI::onFrame() {
  elapsed_ += frameTime.delta;
  if (elapsed_ > duration) node().setActive(false);
}

void UIActivator::onEnable() {
  if (hideOnStages.contains(KelvoBuildSetting::runtimeStage())) node().setActive(false);
}

void TooltipWidget::Show() {
  showing_ = true;
  node().setActive(true);
  // Ends the watch of an earlier Show(), so that only one routine waits for the release.
  stopAll();
  start(watchFinger());
}

Routine TooltipWidget::watchFinger() {
  while (input().pointer().held) co_await nextFrame();
  Hide();
}

void TooltipWidget::Hide() {
  // Cleared before the node is deactivated, so that onDisable() doesn't call Hide() a second time.
  showing_ = false;
  node().setActive(false);
}

void TooltipWidget::onDisable() {
  if (showing_) Hide();  // keeps it from reappearing with its window
}

}  // namespace Kelvo
