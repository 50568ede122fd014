/*
 * Checks that a low memory event frees closed windows without harm to the player. It opens and
 * closes the windows once, raises the event, and compares what is left and what opens again with
 * the first round. This exercises the rules by which MainUIModule chooses the windows to destroy.
 */
#include "engine/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/social/mail/MailWindow.h"
#include "Kelvo/screens/tower/BattleStatusTimeWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {
namespace {

struct LowMemory : PlayTest {
  // Opens and closes all windows. Returns those that show a text, except the timetable: it closes by itself when no
  // content begins or ends soon.
  std::set<std::string> openAll() {
    std::set<std::string> found;
    for (auto& path : screenPaths()) {
      auto& type = *findScreenClass(path.view());
      if (!path.view().starts_with("ui/windows/") || &type == &componentClass<BattleStatusTimeWindow>()) continue;
      auto window = WindowManager::open(type, false, {}, {});
      auto showsText = [&] {
        return window && std::ranges::any_of(window->node().getBelow<PlainLabel>(false),
                                             [](auto& label) { return !label->shown().isEmpty(); });
      };
      // Waits until a label shows something, for a limited time, since a window may fill its texts
      // some frames after it opens.
      if (wait(showsText, 0.3f)) found.insert(path.str());
      // The window may have closed and vanished by itself during the wait.
      if (!window) continue;
      window->Close();
      CloseBtn::Clear();
    }
    return found;
  }
  // Counts the windows under both roots, since the event frees windows under both.
  static int windows() {
    auto& manager = *WindowManager::instance();
    return manager.root->windows().size() + manager.overlayRoot->windows().size();
  }
};

TEST_F(LowMemory, FreesClosedWindowsWhichOpenAgain) {
  enter();
  hurries = true;
  auto before = openAll();
  int all = windows();
  auto letter = WindowManager::get<MailWriteMsgWindow>(true);
  // Text in an input field marks the window as holding a draft, which is why it has to survive
  // although it isn't open.
  letter->node().getBelow<TextInput>(true).front()->setText("Dear Bea");

  engine.onLowMemory.raise();
  engine.step(fingerFrame);
  // At least four fifths have to go: of 100 windows, at most 19 may remain.
  EXPECT_LT(windows(), all / 5);
  EXPECT_TRUE(letter) << "a draft must not be lost";
  EXPECT_TRUE(MainUI::mainMenuWindow());
  EXPECT_TRUE(WindowManager::get<BattleStatusTimeWindow>(false)) << "the menu counts its rows";
  // Drops the earlier lines, so that the loop below sees only those from opening the windows
  // again.
  log.take();
  EXPECT_EQ(openAll(), before);
  for (auto& line : log.take()) EXPECT_EQ(line.find("While "), line.npos) << line;  // an exception in a window
}

}  // namespace
}  // namespace Kelvo
