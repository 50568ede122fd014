/*
 * Tests clicks, darkening, screen locks, hit order and long presses with simulated touches, and
 * the search for a shop page. Callbacks append to story as they run, so one comparison checks both
 * which of them ran and in what order. takeStory() also empties it, so that each step starts
 * afresh.
 */
#include "Kelvo/ui/controls/ButtonHandler.h"

#include <gmock/gmock.h>

#include "engine/ui/Slider.h"
#include "Kelvo/effects/sound/UISound.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {
namespace {

// A checker with a fixed answer that adds its name to the story when it has to respond. It holds
// the story by reference, so the story must outlive it.
struct Gate : ButtonHandler::IChecker {
  Gate(std::string& story, const char* name, bool passes) : story(story), name(name), passes(passes) {}
  bool Check() override { return passes; }
  void OnFailed() override { story += name; }
  std::string& story;
  const char* name;
  bool passes;
};

struct Counter : Component {
  int count = 0;
  void add() { ++count; }
};

struct ButtonHandlerTest : UiTest {
  std::string takeStory() { return std::exchange(story, {}); }
  std::string story;
  Button& button = addButton("button", canvas.node());
};

TEST_F(ButtonHandlerTest, RunsActionsInTheOrderTheyWereAdded) {
  GUIHelper::AddButtonHandler(button, button, [&](Button&) { story += "first "; });
  GUIHelper::AddButtonHandler(button, button, [&](Button&) { story += "second "; }, "coin");
  GUIHelper::AddButtonHandler(button, button, [&](Button&) { story += "third "; }, "");
  GUIHelper::AddButtonHandler2(button, button, [&](Button&, Node& node) { story += node.name; });
  tap(button.node());
  EXPECT_EQ(takeStory(), "first second third button");
  EXPECT_EQ(button.node().getBelow<UISound>(true).size(), 2);  // "btn" and "coin"
  // A null button must be reported in the log instead of ending the test with a crash.
  GUIHelper::AddButtonHandler(Live<Button>(), button, [](Button&) {});
  EXPECT_THAT(log.take(), testing::Contains(testing::HasSubstr("Btn is null")));
}

TEST_F(ButtonHandlerTest, ActionThatIsAddedAgainRunsOnce) {
  auto& counter = button.node().add<Counter>();
  // Adds the same two actions twice. One adds 1 and the other 10, so 11 means that each ran once,
  // while 22 would mean that the repeats were kept.
  for (int i = 0; i < 2; ++i) {
    GUIHelper::AddButtonHandler(button, counter, &Counter::add);
    GUIHelper::AddButtonHandler(button, counter, [](Counter& self) { self.count += 10; });
  }
  tap(button.node());
  EXPECT_EQ(counter.count, 11);
}

TEST_F(ButtonHandlerTest, OnlyTheFirstFailingCheckerResponds) {
  GUIHelper::AddButtonHandler(button, button, [&](Button&) { story += "action "; });
  auto listening = ButtonHandler::OnButtonClick.listen([&](Node&, bool refused) { story += refused ? "no " : "yes "; });
  // The first gate passes and the other two fail, so only "b" may respond: the click ends at the
  // first refusal.
  GUIHelper::SetInteractable(
      button, {make<Gate>(story, "a", true), make<Gate>(story, "b", false), make<Gate>(story, "c", false)});
  tap(button.node());
  // The event is raised before the checker responds, hence "no " comes before "b".
  EXPECT_EQ(takeStory(), "no b");
  GUIHelper::SetInteractable(Live<Button>(button), true);
  tap(button.node());
  EXPECT_EQ(takeStory(), "yes action ");
}

TEST_F(ButtonHandlerTest, DarkensWhilePressedOrDisabled) {
  auto& colour = button.node().get<Graphic>()->colour;
  // Green is half of red, so is() expects factor and factor / 2. The alpha of 0.4 has to stay the
  // same throughout.
  colour = {1, 0.5f, 0, 0.4f};
  auto& handler = *GUIHelper::handlerOf(button, button);
  auto is = [&](float factor) {
    EXPECT_FLOAT_EQ(colour.r, factor);
    EXPECT_FLOAT_EQ(colour.g, factor / 2);
    EXPECT_EQ(colour.a, 0.4f);
  };
  handler.setDisable({make<Gate>(story, "", false)});
  is(0.7f);
  input().fingerDown(0, screenPlace(button.node()));
  frame();
  // Refusal and press darken together; after the release only the refusal's share remains.
  is(0.595f);
  input().fingerUp(0, screenPlace(button.node()));
  frame();
  is(0.7f);
  handler.setEnable();
  is(1);
}

TEST_F(ButtonHandlerTest, RefilledCellKeepsNoOldActionOrColour) {
  auto& colour = button.node().get<Graphic>()->colour;
  // Fills the button three times: green and enabled, green and disabled, then red and enabled.
  // SetButtonHandler() has to drop the earlier actions, so only "2" runs. The red is set while the
  // button is still darkened, and enabling it must keep that red instead of bringing back the
  // stored green.
  for (int i = 0; i < 3; ++i) {
    GUIHelper::SetButtonHandler(button, button, [this, i](Button&) { story += std::to_string(i); });
    colour = i == 2 ? Colour{1, 0, 0, 1} : Colour{0, 1, 0, 1};
    GUIHelper::SetInteractable(Live<Button>(button), i != 1);
  }
  tap(button.node());
  EXPECT_EQ(takeStory(), "2");
  EXPECT_EQ(colour, (Colour{1, 0, 0, 1}));
}

TEST_F(ButtonHandlerTest, LockedScreenIgnoresClicks) {
  GUIHelper::AddButtonHandler(button, button, [&](Button&) { story += "action "; });
  auto place = screenPlace(button.node());
  // The locks last 5 and 1 seconds and overlap. At 0.9 seconds both hold, at 4.8 only the longer
  // one does, and the last 0.2 seconds end that one too.
  auto first = LockUI::Lock(5), second = LockUI::Lock(1);
  EXPECT_EQ(second->LockId, first->LockId + 1);
  frame(0.9f);
  tap(place);
  // Calls the handler directly as well, since onClick() itself has to refuse while the screen is
  // locked, even if no touch led to it.
  button.node().get<ButtonHandler>()->onClick();
  frame(3.9f);
  tap(place);
  EXPECT_EQ(takeStory(), "");
  frame(0.2f);
  tap(place);
  EXPECT_EQ(takeStory(), "action ");

  // Disposing of a lock ends it at once, long before its 5 seconds are over.
  LockUI::Lock(5)->Dispose();
  tap(place);
  EXPECT_EQ(takeStory(), "action ");
  // A lock state without a lock object counts too: it still holds after 4.9 seconds and is gone
  // after 5.1.
  CustomRaycaster::addLockState(nullptr);
  frame(4.9f);
  EXPECT_TRUE(CustomRaycaster::IsLocked());
  canvas.node().setActive(false);  // the lock expires even without an active canvas
  frame(0.2f);
  EXPECT_FALSE(CustomRaycaster::IsLocked());
}

// A ChildCanvas puts the buttons under it first in hit testing, even where another button is drawn
// over them; disabling it restores the drawing order. The two buttons share a centre, so the
// tested place lies on both.
TEST_F(ButtonHandlerTest, ChildCanvasIsHitFirst) {
  auto& nested = create("nested", &canvas.node());
  nested.add<Canvas>();
  auto& below = addButton("below", nested, {300, 300});
  nested.setIndex(0);  // draws the button over it
  EXPECT_EQ(nodeAt(screenPlace(button.node())).get(), &button.node());
  nested.add<ChildCanvas>();
  EXPECT_EQ(nodeAt(screenPlace(button.node())).get(), &below.node());
  nested.get<ChildCanvas>()->setEnabled(false);
  EXPECT_EQ(nodeAt(screenPlace(button.node())).get(), &button.node());
}

TEST_F(ButtonHandlerTest, DistinguishesTapFromLongPress) {
  auto& node = button.node();
  GUIHelper::AddLongButtonHandler(
      node, button, [&](Button&) { story += "tap "; }, [&](Button&) { story += "hold "; },
      [&](Button&) { story += "release "; });
  tap(node);
  EXPECT_EQ(takeStory(), "tap ");
  // A finger that stays put for the 8 frames gives a hold and then a release, but no tap. One that
  // moves by 30 gives none of the three.
  for (float moved : {0.0f, 30.0f}) {
    auto place = screenPlace(node);
    input().fingerDown(0, place);
    frame();
    input().fingerMove(0, place + Vector2(moved, 0));
    for (int i = 0; i < 8; ++i) frame();
    input().fingerUp(0, place + Vector2(moved, 0));
    frame();
    EXPECT_EQ(takeStory(), moved > 0 ? "" : "hold release ");
  }
}

TEST_F(ButtonHandlerTest, FindsTheShopPageThatSellsACurrency) {
  using enum StoreMenuCategory;
  auto table = make<StoreTable>();
  auto add = [&](const char* id, RewardType type, List<StoreMenuCategory> menu) {
    auto row = make<StoreData>();
    row->id = id;
    row->pointType = type;
    row->menu = std::move(menu);
    row->restrictType = StoreRestrictType::Character;
    // Each row can be bought once, so a single purchase below uses it up.
    row->restrictLimit = 1;
    table->Add(row);
  };
  auto team = signIn();
  add("1", RewardType::Topaz, {None});
  add("2", RewardType::Topaz, {Summon, Topaz});
  add("3", RewardType::Topaz, {Package});
  auto set = make<DataSet>();
  set->tables[DataSet::positionOf("StoreTable")] = table;
  Data::use(set);
  // Row 1 lists only None and is passed over. Row 2 comes next, and its first category wins, so
  // Summon is found instead of Topaz.
  EXPECT_EQ(GoToShop::FindMenuCategory(RewardType::Topaz, Gold), Summon);
  // No row sells gold, so the fallback in the second argument is returned.
  EXPECT_EQ(GoToShop::FindMenuCategory(RewardType::Gold, Gold), Gold);
  EXPECT_EQ(GoToShop::FindMenuCategory(StorePriceInfo(RewardType::Topaz, 1), Gold), Summon);
  team->AddPurchase("2", StoreRestrictResetType::None, 1);  // reaches the purchase limit
  // Row 2 has reached its limit of 1, so the search goes on to row 3.
  EXPECT_EQ(GoToShop::FindMenuCategory(RewardType::Topaz, Gold), Package);
  Data::use(nullptr);
  EXPECT_FALSE(GoToShop::Offer(RewardType::Mileage));
  EXPECT_TRUE(GoToShop::Offer(RewardType::Topaz));
}

}  // namespace
}  // namespace Kelvo
