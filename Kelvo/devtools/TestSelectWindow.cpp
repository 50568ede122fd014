/*
 * Shows a list of options and hands the chosen value to a callback. Show() fills the window and
 * starts a routine for the caller to await; choose() deactivates the window, which stops that
 * routine.
 */
#include "Kelvo/devtools/TestSelectWindow.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TestSelectWindow, TestSelectWindow::Cell)

Live<TestSelectWindow> TestSelectWindow::getOrCreate() {
  // Null when the window exists already; instance itself is set by onWake().
  auto made = instance ? nullptr : ResourceLoadHelper::LoadByPath("ui/TestSelectWindow", true, nullptr);
  if (made) keepAcrossScenes(*made);
  return instance;
}

Handle TestSelectWindow::Show(const Text& value, const List<Option>& choices, Callback<Text> callback) {
  node().setActive(true);
  callback_ = std::move(callback);
  curVal->setText(value.isEmpty() ? "" : "curVal : " + value);
  options->show<Cell>(*this, choices, [](TestSelectWindow& self, auto& option, Cell& cell) {
    cell.text->setText(option.text);
    // Keeps a copy of the value, since the caller's list may be gone when the cell is chosen.
    SmartGridItem::Set(cell.node(), 0, self,
                       [value = option.value](TestSelectWindow& self, int) { self.choose(value); });
  });
  return start(wait());
}

// Never ends by itself; it is stopped when the window is deactivated.
Routine TestSelectWindow::wait() {
  co_await until([] { return false; });
}

void TestSelectWindow::choose(const Text& value) {
  // Emptied before the call, so that a Show() inside the callback can store the next one.
  auto callback = std::exchange(callback_, {});
  node().setActive(false);  // first, since the callback may open the window again
  if (callback) callback(value);
}

void TestSelectWindow::plain(Node& node) { PlainParts::addCanvas(node, 960); }

}  // namespace Kelvo
