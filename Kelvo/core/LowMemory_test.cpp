#include "engine/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/social/mail/MailWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {
namespace {

struct LowMemory : PlayTest {
  // Opens and closes all windows. Returns those that show a text.
  std::set<std::string> openAll() {
    std::set<std::string> found;
    for (auto& path : screenPaths()) {
      if (!path.view().starts_with("ui/windows/")) continue;
      auto window = WindowManager::open(*findScreenClass(path.view()), false, {}, {});
      wait([] { return false; }, 0.1f);
      if (!window) continue;
      for (auto& label : window->node().getBelow<PlainLabel>(false))
        if (!label->shown().isEmpty()) found.insert(path.str());
      window->Close();
      CloseBtn::Clear();
    }
    return found;
  }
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
  letter->node().getBelow<TextInput>(true).front()->setText("Dear Bea");

  engine.onLowMemory.raise();
  engine.step(fingerFrame);
  EXPECT_LT(windows(), all / 5);
  EXPECT_TRUE(letter) << "a draft must not be lost";
  EXPECT_TRUE(MainUI::instance->mainMenuWindow());
  log.take();
  EXPECT_EQ(openAll(), before);
  for (auto& line : log.take()) EXPECT_EQ(line.find("While "), line.npos) << line;  // an exception in a window
}

}  // namespace
}  // namespace Kelvo
