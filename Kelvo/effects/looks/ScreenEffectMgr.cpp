/*
 * Shows a short-lived mark wherever the pointer goes down. ScreenEffectMgr loads the UI and passes
 * each press to ScreenEffectUI, which converts the position and hands it to the next mark in its
 * ring. The mark then counts down and hides itself. prepareEffectUI() has to run before the first
 * press, because without prepared marks showEffect() does nothing.
 */
#include "Kelvo/effects/looks/ScreenEffectMgr.h"

#include "engine/platform/Input.h"
#include "Kelvo/ui/motion/AlphaTween.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ScreenEffectEle, ScreenEffectUI)

// --- ScreenEffectEle

void ScreenEffectEle::showEffect(const Vector3& pos) {
  // A visible mark is neither moved nor given more time.
  if (std::exchange(activeState_, true)) return;
  checkLiveTime_ = liveTime;
  node().setPos(pos);
  node().setActive(true);
}

void ScreenEffectEle::hideEffect() {
  activeState_ = false;
  node().setActive(false);
}

void ScreenEffectEle::onFrame() {
  // The countdown runs only while the mark is active, and showEffect() starts it afresh from
  // liveTime.
  if (activeState_ && (checkLiveTime_ -= frameTime.delta) < 0) hideEffect();
}

// --- ScreenEffectUI

void ScreenEffectUI::plain(Node& node) {
  using namespace PlainParts;
  auto& canvas = node.add<Canvas>();
  canvas.designWidth = canvas.designHeight = 720;
  canvas.order = 980;  // in front of everything
  node.add<FitContent>();
  screenCanvas = canvas;
  auto& parent = addPart(node, "touches", {}, {});
  Rect::of(parent).fill();
  touchEffectParent = parent;

  constexpr float size = 60, seconds = 0.45f;
  auto& mark = addPart(parent, "touch", {}, {size, size});
  // Rounding by half the size, 30 of 60, turns the square into a circle.
  addPicture(mark, "disc", {}, {size, size}, {1, 0.93f, 0.7f, 0.5f}).round = size / 2;
  auto& growth = mark.add<ScaleTween>();
  growth.s = 0.3f;
  growth.e = 1;
  growth.duration = seconds;
  // Neither tween hides the mark when it finishes. That is left to ScreenEffectEle, which has to
  // reset activeState_ too, or later touches would be ignored.
  growth.hideOnFinish = false;
  growth.easeType = EaseValue::Method::EaseOut;
  auto& fading = mark.add<AlphaTween>();
  fading.duration = seconds;
  fading.deactivateGameObject = false;
  mark.add<ScreenEffectEle>();
}

void ScreenEffectUI::prepareEffectUI() {
  touchEffects_.clear();
  ringBufferPos_ = 0;
  int there = touchEffectParent ? touchEffectParent->childCount() : 0;
  for (int i = 0; there > 0 && i < startPrepareCount; ++i) {
    // The first child is both the template and the first mark. With one child and a count of 10,
    // it is used itself and copied nine times.
    auto& one = i < there ? touchEffectParent->child(i) : copy(touchEffectParent->child(0), touchEffectParent.get());
    auto effect = one.get<ScreenEffectEle>();
    if (!effect) continue;
    effect->hideEffect();
    touchEffects_.add(effect);
  }
}

void ScreenEffectUI::showEffect(const Vector2& screenPoint) {
  if (touchEffects_.isEmpty()) return;
  auto effect = touchEffects_[ringBufferPos_];
  // Moves on even if the chosen mark is still visible and ignores the touch. After index 9 of 10
  // comes 0.
  ringBufferPos_ = (ringBufferPos_ + 1) % touchEffects_.size();
  if (effect) effect->showEffect(screenToUiPos(screenPoint));
}

Vector3 ScreenEffectUI::screenToUiPos(const Vector2& screenPoint) const {
  Vector2 place = screenPoint;
  if (screenCanvas) screenToLocal(Rect::of(*touchEffectParent), screenPoint, screenCanvas->viewCamera().get(), place);
  return place;
}

// --- ScreenEffectMgr

Routine ScreenEffectMgr::Init() {
  DelayedUILoader<ScreenEffectUI> canvas([this] { return Live<Node>(node()); }, "Ui/Templates/ScreenEffectUI.template");
  controlUI = canvas.Get();
  // Without the UI, controlUI stays null, which Release() and onFrame() check for.
  if (!controlUI) co_return;
  controlUI->node().setPos({1000, 0, 0});  // out of view of other cameras
  controlUI->prepareEffectUI();
}

void ScreenEffectMgr::Release() {
  if (controlUI) destroy(controlUI->node());
}

void ScreenEffectMgr::onFrame() {
  auto& pointer = input().pointer();
  if (pointer.wentDown && controlUI) controlUI->showEffect(pointer.pos);
}

}  // namespace Kelvo
