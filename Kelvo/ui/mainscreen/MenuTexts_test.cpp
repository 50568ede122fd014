#include "engine/ui/Label.h"
#include "engine/ui/PlainLayout.h"
#include "engine/ui/TestTexts.h"
#include "engine/view/Screen.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"

namespace Kelvo {

// Checks the windows of all menu buttons in landscape, in portrait and on a long phone, also in the languages with the
// longest and tallest words.
TEST_F(PlayTest, TextsOfMenuWindowsDoNotOverlap) {
  enter();
  wait([] { return !seen("LoadingCanvas"); });
  onBothSides([](TeamInfo& team) { team.team->level = 10; });                // unlocks all features of the menu
  Session::getTeamInfo()->applyReward(Reward::createPet("wolfcub", false));  // a pet's window has many texts
  int read = 0;
  for (auto* tab : {"tabMainMenu", "tabBattleMenu"}) {
    press(tab);
    std::vector<std::string> names;
    for (auto& node : pressable())
      if (node->isBelow(*seen(tab == std::string("tabMainMenu") ? "mainMenu" : "battleMenu")))
        names.push_back(node->name);
    for (auto& name : names) {
      if (name == "Btn_BatterySave" || name == "Btn_Event" || name == "tabNews") continue;  // these open no window
      if (!seen(name)) press(tab);
      press(name);
      if (name == "Btn_Option") press("Tab_System");  // the tab with the most text
      auto& windows = *WindowManager::instance();
      auto window = windows.root->getOpened(MainUI::mainMenuWindow());
      if (!window) window = windows.overlayRoot->getOpened(nullptr);
      if (!window) continue;
      ++read;
      for (auto language : {LanguageType::Spanish, LanguageType::Thai, LanguageType::English}) {
        LocalData::Instance->changeNationFlag(language);
        if (name == "Btn_Option")
          EXPECT_EQ(window->node().child(0).get<PlainLayout>()->title->node().get<PlainLabel>()->text(),
                    window->GetTitle());
        for (auto size : {Screen{1280, 720}, {720, 1280}, {1600, 720}}) {
          screen = size;
          for (int i = 0; i < 5; ++i) engine.step(fingerFrame);
          auto where = format("{0} in {1}, {2} by {3}", name, language, size.width, size.height);
          if (auto& form = window->node().child(0); form.get<PlainLayout>())
            EXPECT_GE(form.worldScale().x, 0.99f) << where << " is shown smaller than it is made";
          for (auto& fault : unreadableTexts(window->node())) ADD_FAILURE() << where << ": " << fault;
        }
      }
      screen = {};
      window->Close();
      engine.step(fingerFrame);
    }
  }
  EXPECT_GT(read, 20);
}

}  // namespace Kelvo
