/*
 * Plays the main screen at several sizes and in several languages, and checks what a player can
 * touch and read. Each test enters the game and waits until the loading canvas is gone before it
 * looks up nodes by name. The first compares touch targets, the second the place of the party
 * panel, the third the sizes of labels.
 */
#include "engine/ui/Joystick.h"
#include "engine/ui/Label.h"
#include "engine/view/Screen.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"

namespace Kelvo {

// On a phone, an old phone and a tablet, in landscape and portrait.
TEST_F(PlayTest, NothingOfTheMainScreenCoversItsButtons) {
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  for (auto& size : {Screen{2400, 1080}, {1080, 2400}, {1280, 720}, {720, 1280}, {1024, 768}, {768, 1024}}) {
    screen = size;
    // The layout gets half a second to adapt to the new size before places are read.
    wait(after(0.5));
    auto where = format("{0} by {1}", size.width, size.height);
    for (auto* name : {"manage", "thresholds", "Slot0", "skill99", "autoBattle", "vehicle", "Btn_Macro", "Btn_Notices",
                       "Btn_Town", "tabSocial", "tabInventory", "daily"}) {
      auto button = seen(name);
      ASSERT_TRUE(button) << name;
      // The node found at the button's place must belong to the button, or something else would
      // take the touch.
      EXPECT_TRUE(nodeAt(screenPlace(*button)) && nodeAt(screenPlace(*button))->isBelow(*button))
          << name << ", " << where;
    }
    auto stick = find<Joystick>();
    EXPECT_TRUE(nodeAt(screenPlace(stick->pad->node())) == stick->node()) << where;
  }
}

// Elsewhere, the panel would cover the fight.
TEST_F(PlayTest, PartyOfFiveStaysBelowTheHero) {
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  List<Ref<PartyMember>> five = empty;
  // The first member has the player's own team id, the others the ids after it.
  for (uint64_t id = Session::teamId(); five.size() < 5; ++id) {
    auto& member = *five.add(make<PartyMember>());
    member.teamId = id;
    member.state = make<PartyMemberState>();
  }
  for (auto& size : {Screen{1280, 720}, {720, 1280}}) {
    screen = size;
    auto placeOf = [&](const List<Ref<PartyMember>>& members) {
      PartyManager::instance->SetMembers(PartyType::Field, members);
      wait(after(0.5));
      return screenPlace(*seen("party"));
    };
    // The place without members is the reference, so a full party may not move the panel.
    auto alone = placeOf(nullptr);
    EXPECT_EQ(placeOf(five), alone) << size.width;
  }
}

// Checks all languages, because long words shrink to fit.
TEST_F(PlayTest, TextsOfTheMainScreenAreLargeEnoughForSmallPhones) {
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  constexpr float least = 14;  // 1.1 mm on a phone of 4.7 inches
  using enum LanguageType;
  for (auto* menu : {"", "tabMainMenu", "tabBattleMenu"}) {
    // The empty name stands for the screen without an open menu.
    if (*menu) press(menu);
    for (auto language : {Korean, Spanish, Portuguese, Chinese, Thai, English}) {
      LocalData::Instance->changeNationFlag(language);
      for (int i = 0; i < 5; ++i) engine.step(fingerFrame);
      for (auto& label : seen("MainMenuWindow")->getBelow<PlainLabel>(false))
        EXPECT_GE(label->size(), least) << format("{0}: {1}", language, label->shown());
    }
  }
}

}  // namespace Kelvo
