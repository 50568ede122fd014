/*
 * Passes refreshing, showing and closing on to WidgetBase, so that a window is visible exactly as
 * its node is active. The methods for child windows change nothing here, and the lookups return an
 * empty handle, which callers have to test before use.
 */
#include "Kelvo/ui/WidgetWindow.h"

#include "engine/assets/Sprite.h"
#include "engine/scene/Component.h"
#include "Kelvo/core/ContentsButton.h"
#include "Kelvo/ui/WidgetFadeInEffect.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WidgetWindow)

Text WidgetWindow::GetTitle() const { return {}; }
void WidgetWindow::Invalidate() { WidgetBase::Invalidate(); }
void WidgetWindow::Show(bool show) { WidgetBase::Show(show); }
bool WidgetWindow::Close() { return WidgetBase::Close(); }
bool WidgetWindow::isOpened(bool) const { return {}; }
void WidgetWindow::InvalidateImmediate() {}
void WidgetWindow::Destroy() {}
// Returns a reference, so the empty list is static to outlive the call; all callers share it.
const List<Live<WidgetWindow>>& WidgetWindow::windows() {
  static const List<Live<WidgetWindow>> none = empty;
  return none;
}
void WidgetWindow::addChildWindow(WidgetWindow&) {}
void WidgetWindow::SetActiveChild(WidgetBase&, bool) {}
void WidgetWindow::openChildWindow(Live<WidgetWindow>, std::any, bool) {}
Live<WidgetWindow> WidgetWindow::getWindow(const ComponentClass&, const Text&) { return {}; }
Live<WidgetWindow> WidgetWindow::getOpened(Live<WidgetWindow>) { return {}; }
void WidgetWindow::closeChildAll() {}

}  // namespace Kelvo
