/*
 * Signs in, walks to the forest, starts automatic battle and saves pictures of both places of
 * action for a person to look at.
 */
#include "engine/view/Shoot.h"
#include "engine/view/Window.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace Kelvo {
TEST_F(PlayTest, TmpLook) {
  Window window(engine, {.headless = true});
  enter();
  wait([] { return !seen("Picture"); });
  // The condition is never met, so this plays for the full s seconds.
  auto run = [&](float s) { wait([] { return false; }, s); };
  MainUI::instance->heroController()->moveTo("forest", {0, 0, 0}, 5, true, {});
  wait([] { return isIn("forest"); }, 40);
  run(3);
  shoot("build/look/forest.png", 1280, 720);
  MainUI::instance->heroController()->setAutoAction(HeroController::AutoActionType::Battle);
  wait([] { return hero() && hero()->mainTarget() != nullptr; }, 20);
  for (int i = 0; i < 4; ++i) {
    run(3);
    // Even numbers are landscape, 1280 by 720, and odd ones portrait.
    shoot(format("build/look/fight{0}.png", i), i % 2 ? 720 : 1280, i % 2 ? 1280 : 720);
  }
}
}
