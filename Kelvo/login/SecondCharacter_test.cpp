/*
 * Checks that nothing of one character is visible after the player changes to another. The test
 * marks the first character with a rare amount of money and secret messages, and searches the
 * windows for them. It then creates a second character in the same run of the program, so that
 * modules and static variables live on, and repeats the search.
 */
#include "engine/ui/Label.h"
#include "host/people/Mails.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/login/SelectWindow.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/options/OptionPages.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"

namespace Kelvo {
namespace {

struct SecondCharacter : PlayTest {
  // Opens all windows, and returns the lines that contain one of the words.
  std::set<std::string> find(std::initializer_list<std::string_view> words) {
    std::set<std::string> found;
    for (auto& path : screenPaths()) {
      if (!path.view().starts_with("ui/windows/")) continue;
      WindowManager::open(*findScreenClass(path.view()), false, {}, {});
      // The condition never holds, so this lets the full time pass.
      wait([] { return false; }, 0.05f);  // for the server's replies
      for (auto& label : findAll<PlainLabel>())
        for (auto word : words)
          if (label->isActiveAndEnabled() && label->shown().view().find(word) != std::string_view::npos)
            found.insert(path.str() + ": " + label->shown().str());
      WindowManager::close();
    }
    return found;
  }
};

// Fails if a module or a static variable still holds something of the first character, and a window shows it.
TEST_F(SecondCharacter, SeesNothingOfTheFirst) {
  enter();
  hurries = true;
  // Both sides get the amount, so that they agree. The windows show 7654321 as "7,654,321", which
  // is the text searched for.
  onBothSides([](TeamInfo& team) { team.team->gold = team.team->topaz = 7654321; });
  server->loop.call([this, id = Session::teamId()] { host::sendLetter(*server, id, "A secret letter", "secret"); });
  TestPlayer other(*server, "Bea");
  ChatWhisper whisper;
  whisper.receiver = Session::teamId();
  whisper.msg = "a secret";
  other.send(whisper);
  // Proves that the search finds the marks at all. Without this, the empty result at the end would
  // mean nothing.
  EXPECT_GT(find({"secret", "7,654,321"}).size(), 5u);

  // Changed only in the client's data, to see whether the selection takes it over.
  Session::getTeamInfo()->team->level = 7;
  OptionInfoWindow::DoGoToChrSelect();
  ASSERT_TRUE(wait([] { return bool(seen("SelectWindow")); })) << lastLines();
  // The fixture's own find hides the engine's, hence the qualified name.
  EXPECT_EQ(engine::find<SelectWindow>()->selectedTeam()->level, 7) << "the list must know what has happened since";
  SceneLoader::instance().Load(SceneType::CreateScene);
  for (auto* button : {"Clothes/Item_00", "Btn_ShowNamePopup", "Input"}) press(button);
  type("Cid");
  press("Btn_Confirm");
  ASSERT_TRUE(wait([] { return bool(seen("SelectWindow")); })) << lastLines();
  auto window = engine::find<SelectWindow>();
  // Slots without a character have no teamInfo, and the new one is found by name instead of by
  // position.
  for (auto& slot : window->slots())
    if (slot->teamInfo && slot->teamInfo->teamName == "Cid") window->OnSelected(*slot);
  press("Btn_Confirm");
  ASSERT_TRUE(wait([] { return hero() && Session::getTeamInfo()->Name() == "Cid"; })) << lastLines();
  EXPECT_EQ(find({"secret", "7,654,321"}), std::set<std::string>());
  EXPECT_EQ(MailStock::mailCount(), 1) << "there is only the welcome letter";
}

}  // namespace
}  // namespace Kelvo
