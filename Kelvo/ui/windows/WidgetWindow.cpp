/*
 * Opening a child goes through open(): it hides the siblings that may be closed, stores the
 * parameter, shows the window and then records it with CloseBtn. The child list is collected from
 * the nodes by the first call of windows(), so open() calls that before it hides anything.
 * Show(false) only hides, while Close() also tells CloseBtn and calls onClosed. A window that a
 * sibling has hidden can therefore still count as opened.
 */
#include "Kelvo/ui/windows/WidgetWindow.h"

#include <climits>

#include "engine/assets/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/ui/PlainControls.h"
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/motion/WidgetFadeInEffect.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(WidgetWindow)

Text WidgetWindow::GetTitle() const {
  auto name = type().name;
  if (LocalStringMgr::hasString("windownames", name)) return LocalStringMgr::getString("windownames", name);
  // Without an entry, the part before "Window" is used, such as "Mill" for MillWindow. A name
  // without "Window" is taken whole, since find() then returns npos.
  return LocalStringMgr::getCaption(captionOf(name.substr(0, name.find("Window"))));
}

void WidgetWindow::Invalidate() {
  WidgetBase::Invalidate();
  InvalidateImmediate();
}

void WidgetWindow::InvalidateImmediate() {
  for (int i = 0; i < windows_.size(); ++i)
    if (auto child = windows_[i]; child && child->isActive()) child->Invalidate();
}

void WidgetWindow::Show(bool show) {
  if (show) {
    CloseBtn::writeTitle(*this, false);
    for (int i = 0; i < contentsBtns.size(); ++i)
      if (auto button = contentsBtns[i]) button->check();
  } else {
    hideChildren([](auto&) { return true; });
  }
  if (bgSprite)
    if (auto manager = WindowManager::instance()) manager->setBg(show ? bgSprite : nullptr);
  WidgetBase::Show(show);
  if (!show) return;
  for (int i = 0; i < widgetFadeInEffects.size(); ++i)
    if (auto effect = widgetFadeInEffects[i]) effect->Play();
}

bool WidgetWindow::Close() {
  if (isDestroyed()) return true;
  bool wasActive = isActive();
  Show(false);
  // A subclass may refuse to hide in its Show(). The window then keeps its place with CloseBtn,
  // and onClosed isn't called.
  if (isActive()) return false;
  CloseBtn::OnShowWindow(*this, false);
  // Closing a window that was already hidden doesn't call onClosed again. The callback is copied
  // first, so it may set onClosed anew while it runs.
  if (auto closed = onClosed; wasActive && closed) closed();
  return true;
}

bool WidgetWindow::isOpened(bool checkOnlyFront) const {
  return isActive() || (!checkOnlyFront && CloseBtn::isInOpenedList(*this));
}

void WidgetWindow::Destroy() {
  if (isDestroyed()) return;
  // The parent must forget the window first, or its list would keep an entry for it until the next
  // call of windows().
  if (auto parent = node().parent())
    if (auto window = parent->get<WidgetWindow>()) window->windows_.remove(*this);
  destroy(node());
}

// Child windows. Showing or hiding one may open and close others, so these functions iterate by index.

const List<Live<WidgetWindow>>& WidgetWindow::windows() {
  if (windows_.isAbsent()) {
    windows_ = empty;
    for (auto* child : node().children())
      if (auto window = child->get<WidgetWindow>()) windows_.add(window);
  }
  windows_.removeIf([](auto& window) { return !window; });
  return windows_;
}

void WidgetWindow::addChildWindow(WidgetWindow& window) {
  if (!windows().contains(window)) windows_.add(window);
}

void WidgetWindow::SetActiveChild(WidgetBase& child, bool show) {
  // If nothing changes, the child is only redrawn. This calls DoInvalidate() directly, so an error
  // reaches the caller instead of the log.
  if (show == child.isActive())
    child.DoInvalidate();
  else if (show)
    child.Show(true);
  else
    child.Close();
}

void WidgetWindow::hideChildren(Which which) {
  // Uses Show(false) rather than Close(), so that the hidden windows stay in CloseBtn's list and
  // can come back later.
  for (int i = 0; i < windows_.size(); ++i)
    if (auto child = windows_[i]; child && child->isActive() && child->shouldBeClosedByOthers() && which(*child))
      child->Show(false);
}

void WidgetWindow::open(WidgetWindow& window, std::any param, bool applyCloseBtn, Which hides) {
  try {
    windows();
    if (window.closeOthers())
      hideChildren(hides);
    else
      window.node().setIndex(INT_MAX);  // in front of the windows that stay open, which may have been loaded later
    // Must be set before Show(), which redraws at once and may read it. An empty value also
    // removes the parameter of the previous opening.
    window.param = std::move(param);
    if (applyCloseBtn) CloseBtn::writeTitle(window, true);  // the window may replace it when it draws itself
    window.Show(true);
  } catch (...) {
    Logger::exception("While opening " + window.hostName());
  }
  // Also runs after an error above, so a window that failed halfway is still recorded and can be
  // closed.
  if (applyCloseBtn && !window.isDestroyed()) CloseBtn::OnShowWindow(window, true);
}

void WidgetWindow::openChildWindow(Live<WidgetWindow> window, std::any param, bool applyCloseBtn) {
  // Compares instances, so another window of the same class is hidden too. The overload below
  // compares classes and leaves such a window open.
  if (window) open(*window, std::move(param), applyCloseBtn, [&](auto& other) { return window != other; });
}

Live<WidgetWindow> WidgetWindow::openChildWindow(const ComponentClass& type, std::any param, bool applyCloseBtn) {
  auto window = getWindow(type);
  if (window) open(*window, std::move(param), applyCloseBtn, [&](auto& other) { return &other.type() != &type; });
  return window;
}

Live<WidgetWindow> WidgetWindow::getWindow(const ComponentClass& type, const Text& name) {
  return windows().getIf([&](const Live<WidgetWindow>& window) {
    return &window->type() == &type && (name.isEmpty() || name == window->node().name);
  });
}

Live<WidgetWindow> WidgetWindow::getOpened(Live<WidgetWindow> except) {
  return windows().getIf([&](const Live<WidgetWindow>& window) { return window != except && window->isActive(); });
}

void WidgetWindow::closeChildAll() {
  windows();
  // Unlike hideChildren(), this also hides windows whose shouldBeClosedByOthers() is false.
  for (int i = 0; i < windows_.size(); ++i)
    if (auto child = windows_[i]; child && child->isActive()) child->Show(false);
}

}  // namespace Kelvo
