/*
 * Keeps HUD elements at the screen positions of things in the world. StartFollow() initialises a
 * handler, lists it in elements_ and updates it at once; onLateFrame() then updates each listed
 * handler, which projects its position, asks screenRegionOf() whether it is in sight and moves its
 * node on the canvas. StopFollow() only clears the handler, and its entry is dropped when the next
 * update returns false. By default a node is active only while isEnabled_, decided by the update,
 * and shouldShow_, decided by the owner, are both true.
 */
#include "Kelvo/battle/hud/UIFollowTarget.h"

#include <algorithm>

#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/effects/StayOnGround.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

namespace {
constexpr float canvasDistance = 100;  // from the UI camera
const Vector3 farAway{9999, 9999, 0};

// With a UI camera, the result is a world position in front of it. Without one, the canvas is
// measured in pixels: {0.5, 0.6} on a screen of 1920 x 1080 gives {960, 648, 0}.
Vector3 onCanvas(const Vector2& place, const Camera* uiCamera) {
  if (uiCamera) return uiCamera->viewportToWorld({place.x, place.y, canvasDistance});
  auto pixels = place * screen.size();
  return {pixels.x, pixels.y, 0};
}
}  // namespace

ScreenRegion screenRegionOf(const Vector3& foot, const Vector3& top, bool orthographic) {
  // Depth comes first, since x and y mean nothing for a point behind a perspective camera. The
  // mean counts: -3 and 3 give 0, which is behind, but -3 and 4 give 0.5. The negated comparisons
  // also reject NaN.
  if (!((foot.z + top.z) / 2 > 0) && !orthographic) return ScreenRegion::Behind;
  float x = (foot.x + top.x) / 2;
  if (!(x > 0 && x < 1 && top.y > 0)) return ScreenRegion::Beside;
  return top.y < 1 ? ScreenRegion::On : ScreenRegion::Above;
}

void UIFollowTargetHandlerBase::init(Live<Node> target, std::function<Vector3()> getAddPos, const Vector3& addPos) {
  inited_ = true;
  followTarget_ = target;
  getAddPos_ = std::move(getAddPos);
  addPos_ = addPos;
}

void UIFollowTargetHandlerBase::clear() {
  followTarget_ = nullptr;
  inited_ = false;
  disable();
  // disable() returns early if the handler was disabled already, so the visibility is updated here
  // in any case.
  OnVisibleUpdated();
}

void UIFollowTargetHandlerBase::keepAt(const Vector3& canvasPos) {
  // Saved first, because enable() moves the node to savedPos_. If the handler was enabled already,
  // enable() does nothing and the last line moves the node.
  savedPos_ = canvasPos;
  enable();
  node().setWorldPos(canvasPos);
}

void UIFollowTargetHandlerBase::enable() {
  if (isEnabled_) return;
  isEnabled_ = true;
  node().setWorldPos(savedPos_);
  OnVisibleUpdated();
}

void UIFollowTargetHandlerBase::disable() {
  if (!isEnabled_) return;
  isEnabled_ = false;
  OnVisibleUpdated();
}

void UIFollowTargetHandlerBase::OnStateChanged(bool on) { on ? enable() : disable(); }

void UIFollowTargetHandlerBase::OnVisibleUpdated() { node().setActive(isEnabled_ && shouldShow_); }

void UIFollowTargetHandlerBase::setShouldShow(bool show) {
  shouldShow_ = show;
  OnVisibleUpdated();
}

void UIFollowTargetHandlerBase::OnPositionUpdated(const Vector3& scrPos) {
  savedPos_ = scrPos;
  if (isEnabled_) node().setWorldPos(scrPos);
}

bool UIFollowTargetHandlerBase::update(BattleCamera& gameCamera, const Camera* uiCamera) {
  if (!inited_) return false;
  auto eye = gameCamera.cam();
  if (!eye) return true;

  auto foot = getAddPos_ ? getAddPos_() : addPos_;
  auto top = foot;
  if (followTarget_) {
    auto pos = followTarget_->worldPos();
    // The offset shrinks with the zoom: a height of 2 becomes 1.6 at zoomRate 0 and stays 2 at
    // zoomRate 1.
    auto offset = foot * MathHelper::Lerp(0.8f, 1, gameCamera.zoomRate);
    // The ground height replaces the target's own y, so the element doesn't follow jumps.
    foot = {pos.x, StayOnGround::groundHeight, pos.z};
    top = foot + offset;
  }
  foot = eye->worldToViewport(foot);
  top = eye->worldToViewport(top);

  // A failed checkVisible() counts as Behind, the one region that stays hidden even when
  // disableIfInvisible is off.
  auto sight = checkVisible() ? screenRegionOf(foot, top, eye->orthographic) : ScreenRegion::Behind;
  if (!disableIfInvisible && sight != ScreenRegion::Behind) sight = ScreenRegion::On;
  if ((sight == ScreenRegion::On) != isEnabled_) OnStateChanged(sight == ScreenRegion::On);
  // The element is centred between foot and top and sits at the height of the top. A disabled node
  // that is active nevertheless, which an override of OnVisibleUpdated() can cause, is moved out
  // of sight instead.
  if (sight == ScreenRegion::On)
    OnPositionUpdated(onCanvas({(foot.x + top.x) / 2, top.y}, uiCamera));
  else if (!isEnabled_ && shouldShow_ && node().activeInScene())
    node().setWorldPos(farAway);
  return true;
}

void UIFollowTarget::follow(UIFollowTargetHandlerBase& handler, Live<Node> target, std::function<Vector3()> getAddPos,
                            const Vector3& addPos) {
  // Must be read before init() sets inited_. A stopped handler keeps its entry until the next
  // onLateFrame(), and adding another would update it twice per frame.
  bool stillListed = !handler.inited_ && ContainsFollowTargetHandler(handler);  // it was stopped in the same frame
  handler.init(target, std::move(getAddPos), addPos);
  if (!Instance) return;
  if (!stillListed) Instance->elements_.push_back(handler);
  Instance->updateHandler(handler);
}

void UIFollowTarget::StartFollow(Node& target, std::function<Vector3()> getAddPos, UIFollowTargetHandlerBase& handler) {
  follow(handler, target, std::move(getAddPos), {});
}
void UIFollowTarget::StartFollow(Node& target, const Vector3& addPos, UIFollowTargetHandlerBase& handler) {
  follow(handler, target, nullptr, addPos);
}
void UIFollowTarget::StartFollow(const Vector3& worldPos, UIFollowTargetHandlerBase& handler) {
  follow(handler, nullptr, nullptr, worldPos);
}
void UIFollowTarget::StopFollow(UIFollowTargetHandlerBase& handler) { handler.clear(); }

bool UIFollowTarget::ContainsFollowTargetHandler(const UIFollowTargetHandlerBase& handler) {
  if (!Instance) return false;
  auto& all = Instance->elements_;
  return std::any_of(all.begin(), all.end(), [&](auto& one) { return one.get() == &handler; });
}

Live<Camera> UIFollowTarget::FindCameraForLayer(int layer) {
  for (auto* camera : Camera::drawing())
    if (camera->layers >> (layer & 31) & 1) return camera;
  return nullptr;
}

void UIFollowTarget::init() {
  ui_ = MainUI::instance;
  gameCamera_ = BattleCamera::instance;
}

bool UIFollowTarget::updateHandler(Live<UIFollowTargetHandlerBase> handler) {
  // While the main screen or the camera is missing, handlers stay listed without being updated.
  // The call that finds them only stores them; the update follows with the next call.
  if (!ui_ || !gameCamera_) {
    init();
    return true;
  }
  return handler && handler->update(*gameCamera_, ui_->uiCamera.get());
}

void UIFollowTarget::onLateFrame() {
  for (size_t i = 0; i < elements_.size();) {  // an update may add elements
    // Stays false if the update throws, so a failing handler is logged once and removed.
    bool stays = false;
    try {
      stays = updateHandler(elements_[i]);
    } catch (const std::exception& wrong) {
      Logger::error(wrong.what());
    }
    // The index advances only if the entry stays, since erase() moves the next one into its place.
    if (stays)
      ++i;
    else
      elements_.erase(elements_.begin() + ptrdiff_t(i));
  }
}

Routine UIFollowTarget::Init() { co_return; }
// Only the list is emptied. The handlers keep their state and visibility, but aren't moved again
// until the next StartFollow().
void UIFollowTarget::Release() { elements_.clear(); }
void UIFollowTarget::OnBattleStageRelease(SceneType, Ptr<const FieldData>) { Release(); }

}  // namespace Kelvo
