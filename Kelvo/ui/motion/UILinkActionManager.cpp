/*
 * Keeps lists of elements by type and plays a list as a routine that waits for each delay in turn.
 * Elements register when they are enabled and unregister when they are disabled, which also stops
 * their animation. The animations compute each step from a stored original state and return to it
 * at the end.
 */
#include "Kelvo/ui/motion/UILinkActionManager.h"

#include <algorithm>

#include "engine/play/ShowRandom.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UILinkActionElement, UILinkAction_Scale, UILinkAction_Shake)

bool UILinkActionManager::isRegistered(LinkUIType eType, const Live<UILinkActionElement>& element) const {
  auto* elements = uiLinkActionElesDic_.find(eType);
  return element && elements && elements->contains(element);
}

void UILinkActionManager::registerUILink(UILinkActionElement& element) {
  if (isRegistered(element.curType, element)) return;
  auto& elements = uiLinkActionElesDic_.getOrAdd(element.curType);
  if (elements.isAbsent()) elements = empty;
  float delay = std::max(element.delayTime, 0.0f);  // a negative delay counts as 0
  // Walks back past longer delays and destroyed elements, so equal delays keep their order of
  // registration. A delay of 0.25 goes to place 2 in 0, 0.25, 0.5.
  int place = elements.size();
  while (place > 0 && (!elements[place - 1] || elements[place - 1]->delayTime > delay)) --place;
  elements.insert(place, element);
}

void UILinkActionManager::unregisterUILink(UILinkActionElement& element) {
  // Looks under the current type, so curType must not change while the element is registered.
  auto* elements = uiLinkActionElesDic_.find(element.curType);
  if (!elements) return;
  elements->remove(element);
  if (elements->isEmpty()) uiLinkActionElesDic_.remove(element.curType);
}

void UILinkActionManager::actionUILink(LinkUIType eType) {
  if (auto* elements = uiLinkActionElesDic_.find(eType)) start(play(eType, *elements));
}

// Takes a copy of the list, since elements may be added and removed while this plays.
Routine UILinkActionManager::play(LinkUIType eType, Elements elements) {
  for (auto& element : elements) {
    if (!isRegistered(eType, element)) continue;
    if (element->delayTime > 0) co_await seconds(element->delayTime);
    // Checked again because the element may have been disabled or destroyed during the wait.
    if (isRegistered(eType, element)) element->ActionUI();
  }
}

void UILinkActionElement::onEnable() {
  if (UILinkActionManager::Instance) UILinkActionManager::Instance->registerUILink(*this);
}
void UILinkActionElement::onDisable() {
  if (UILinkActionManager::Instance) UILinkActionManager::Instance->unregisterUILink(*this);
  StopUI();
}

const Vector3& UILinkAction::rest() {
  // Read only once, so a restart in the middle doesn't take a moved state for the original.
  if (!rest_) rest_ = get();
  return *rest_;
}

void UILinkAction::actionPlay() {
  actionStop();
  running_ = start(run());
}

void UILinkAction::actionStop() {
  if (!running_) return;
  stop(std::exchange(running_, nullptr));
  set(rest());
}

Routine UILinkAction::run() {
  // A playTime of 0 skips the loop and with it the division.
  for (float passed = 0; passed < playTime; passed += frameTime.delta) {
    set(moved(rest(), passed / playTime));
    co_await nextFrame();
  }
  set(rest());
}

Vector3 UILinkAction_Shake::moved(const Vector3& rest, float) const {
  // Each frame draws a new offset from the original position, so the node doesn't drift away.
  float x = showRandom().Next(-shakeOffset.x, shakeOffset.x);
  float y = showRandom().Next(-shakeOffset.y, shakeOffset.y);
  return rest + Vector3{x, y, 0};
}

}  // namespace Kelvo
