/*
 * Answers as if no window were open: there is no instance and no last active window, the list is
 * empty, and clicks or newly shown windows change nothing.
 */
#include "Kelvo/ui/CloseBtn.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/WidgetBase.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CloseBtn)

Live<CloseBtn> CloseBtn::instance() { return {}; }
const List<Live<WidgetWindow>>& CloseBtn::getWindowList() {
  // Static because the function returns a reference; a plain local list would be gone by the time
  // the caller reads it.
  static const List<Live<WidgetWindow>> none = empty;
  return none;
}
bool CloseBtn::isInOpenedList(const WidgetWindow&) { return {}; }
Live<WidgetWindow> CloseBtn::getLastActive() { return {}; }
void CloseBtn::Clear() {}
void CloseBtn::OnShowWindow(WidgetWindow&, bool) {}
bool CloseBtn::DoClick() { return {}; }
void CloseBtn::OnClick() {}

}  // namespace Kelvo
