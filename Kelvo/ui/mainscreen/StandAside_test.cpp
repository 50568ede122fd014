/*
 * Shows a toast over an open window and checks that its box on the screen overlaps nothing that
 * can be pressed.
 */
#include "engine/ui/TestTexts.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/ui/windows/Toast.h"

namespace Kelvo {

TEST_F(PlayTest, AToastCoversNoButtonOfAWindow) {
  enter();
  BattleMenu::Open("NormalDungeonWindow");
  ASSERT_TRUE(wait([] { return seen("NormalDungeonWindow") && !seen("LoadingCanvas"); }));
  Toast::ShowMsg("You need a higher level for this dungeon, and a friend or two.");
  // The condition is never true, so this just lets time pass for the toast to find its place.
  wait([] { return false; }, 0.5f);
  auto toast = seen("Toast/Room/Root");
  ASSERT_TRUE(toast);
  auto box = boxOnScreen(*toast, toast->rect()->box());
  for (auto& button : pressable()) {
    auto both = common(box, boxOnScreen(*button, button->rect()->box()));
    EXPECT_TRUE(both.width <= 0 || both.height <= 0) << button->name;
  }
}

}  // namespace Kelvo
