#include <sstream>

#include "engine/view/Screenshot.h"
#include "engine/view/Window.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {

// Saves screenshots of windows in landscape and portrait, as a new player sees them.
TEST_F(PlayTest, Look) {
  auto* asked = getenv("LOOK");
  if (!asked) GTEST_SKIP() << "set LOOK to names of windows";
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  Window window(engine, {.headless = true});  // opened late, since drawing would slow down signing in
  std::istringstream names(asked);
  for (std::string name; names >> name;) {
    auto* type = findComponentClass(name);
    if (!type) {
      ADD_FAILURE() << "there is no " << name;
      continue;
    }
    WindowManager::open(*type, true, {}, {});
    for (int i = 0; i < 10; ++i) engine.step(fingerFrame);
    saveScreenshot("build/look/" + name + "-landscape.png", 1280, 720);
    saveScreenshot("build/look/" + name + "-portrait.png", 720, 1280);
    WindowManager::close();
  }
}

}  // namespace Kelvo
