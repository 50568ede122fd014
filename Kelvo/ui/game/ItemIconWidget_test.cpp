/*
 * Tests ItemIconWidget by setting content on an icon and reading back which of its child nodes are
 * active. The fixture loads a world, signs in a level 5 Crusader and makes the icon; marks() then
 * turns the visible marks into one string to compare. Further tests check the ID and the taps
 * after a change of content, the arrows that compare an item with the equipped one, the owner's
 * level and long presses. The icon is reused within a test, so a mark left over from earlier
 * content makes a later comparison fail.
 */
#include "Kelvo/ui/game/ItemIconWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LightSweep.h"
#include "host/World.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace Kelvo {
namespace {

struct ItemIconTest : UiTest {
  ItemIconTest() {
    host::loadWorld("build/world", "data/shields.json");
    withTexts();
    team = signIn(7);
    team->raceType = RaceType("Crusader");
    team->team->level = 5;
  }
  // Data is reached through static calls, so tables left in use would outlast this test.
  ~ItemIconTest() override { Data::use(nullptr); }

  static ItemType typeOf(std::string_view name) { return parseEnum<ItemType>(name); }
  // Items made here share the ID 70; a test that needs another one changes it afterwards.
  static Ref<ItemSchema> item(std::string_view name = "Crusader_Weapon_02") {
    auto made = make<ItemSchema>(70, 7);
    made->type = int(typeOf(name));
    return made;
  }
  // Returns the names of all visible marks.
  std::string marks() {
    // The names come in the order of the child nodes, each followed by a space, so the expected
    // strings depend on the order in the node tree.
    std::string seen;
    auto& square = *icon.node().findBelow("square");
    for (auto* part : square.children())
      if (part->active() && part->name != "normal") seen += part->name + ' ';
    // The empty states hide `normal`, so nothing below it is visible, whatever its own flags say.
    if (!icon.normal->active()) return seen;
    for (auto* part : icon.normal->children())
      if (part->active() && part->name != "bg" && part->name != "icon" && part->name != "noPicture")
        seen += part->name + ' ';
    // The shine is a LightSweep on the icon's own node rather than a child node, so it needs its
    // own lookup and comes last.
    auto light = icon.icon->node().get<LightSweep>();
    if (light && light->enabled()) seen += "shines ";
    return seen;
  }
  Ref<TeamInfo> team;
  // Created before the constructor body runs, thus before the tables are loaded and the character
  // signs in.
  ItemIconWidget& icon = addPlainCopy<ItemIconWidget>(canvas.node());
};

TEST_F(ItemIconTest, ShowsTheMarksOfEachKindOfContent) {
  using I = ItemIconWidget;
  // Makes a fresh item, so that a change for one case can't reach the next.
  auto with = [](auto change) {
    auto made = item();
    change(*made);
    return made;
  };
  // Strengthen 9 and tier 6 lie just below the default limits of 10 and 7, so they show labels
  // without a shine, while reaching one limit is enough to shine. A stack of 0 and negative points
  // show no number. SetToPick() gives `disabled` for 0 even if picked, and SetToFill() gives
  // `plus` at 3 of 3.
  struct {
    std::function<void(I&)> show;
    const char* marks;
  } cases[] = {
      {[&](I& i) { i.Set(item()); }, "edge slots "},
      {[&](I& i) { i.Set(with([](auto& item) { item.strengthen = 9, item.tier = 6; })); },
       "strengthen tier edge slots "},
      {[&](I& i) { i.Set(with([](auto& item) { item.strengthen = 10; })); }, "strengthen edge slots shines "},
      {[&](I& i) { i.Set(with([](auto& item) { item.tier = 7; })); }, "tier edge slots shines "},
      {[&](I& i) { i.Set(with([](auto& item) { item.SetFlag(ItemFlag::Unidentified); })); },
       "unidentified edge slots "},
      {[&](I& i) { i.Set(with([](auto& item) { item.SetFlag(ItemFlag::Locked); })); }, "edge locked02 slots "},
      {[&](I& i) { i.Set(with([](auto& item) { item.SetFixed(true); })); }, "edge fixed slots "},
      {[&](I& i) { i.Set(with([](auto& item) { item.periodEndTime = 4'000'000'000; })); }, "edge slots expired "},
      {[&](I& i) { i.Set(Ref<IBelongItem>(with([](auto& item) { item.expiredTick = 4'000'000'000; }))); },
       "edge slots expired "},
      {[&](I& i) { i.Set(Ref<IBelongItem>(item("Saint_Weapon_02"))); }, "locked edge slots "},
      {[&](I& i) { i.Set(Ref<IBelongItem>(make<MaterialSchema>(7, typeOf("Sunleaf"), 3))); }, "num "},
      {[&](I& i) { i.Set(typeOf("Sunleaf"), 0); }, ""},
      {[&](I& i) { i.Set(typeOf("Meadow_Soup"), 1); }, "edge num "},
      {[&](I& i) { i.Set(typeOf("HPPotion_01"), 1); }, "num "},
      {[&](I& i) { i.Set(typeOf("Crusader_Weapon_02"), false); }, "slots "},
      {[&](I& i) { i.Set(make<PetSchema>(8, 7, "wolfcub")); }, "edge "},
      {[&](I& i) { i.SetPoint(RewardType::Gold, 500); }, "num "},
      {[&](I& i) { i.SetPoint(RewardType::Gold, -5); }, ""},
      {[&](I& i) { i.SetToPick(typeOf("Sunleaf"), 3, true); }, "num minus "},
      {[&](I& i) { i.SetToPick(typeOf("Sunleaf"), 0, true); }, "disabled "},
      {[&](I& i) { i.SetToFill(typeOf("Sunleaf"), 3, 3); }, "num plus "},
      {[&](I& i) { i.Clear(I::State::Empty2); }, "empty2 "},
      {[&](I& i) { i.Set(ItemType::None, 3, true); }, "empty1 "},
  };
  int number = 0;
  for (auto& [show, expected] : cases) {
    // The icon isn't cleared between cases: the unidentified item follows two shining ones and
    // must not shine.
    show(icon);
    EXPECT_EQ(marks(), expected) << "case " << number;
    ++number;
  }
}

TEST_F(ItemIconTest, ClearRemovesContentAndMarks) {
  int taps = 0;
  icon.callback = [&](ItemIconWidget&) { ++taps; };
  auto strong = item();
  strong->strengthen = 12;
  strong->tier = 8;
  strong->periodEndTime = 4'000'000'000;
  strong->SetFlag(ItemFlag::Locked);
  icon.Set(strong);
  EXPECT_EQ(icon.ID(), 70);
  icon.Set(make<PetSchema>(8, 7, "wolfcub"));
  EXPECT_EQ(icon.ID(), 8);
  icon.Set(make<VehicleSchema>(9, 7, "pony"));
  EXPECT_EQ(icon.ID(), 9);
  icon.SetPoint(RewardType::Gold, 5);
  // Nobody owns points, so the ID of the vehicle set before them must not remain.
  EXPECT_EQ(icon.ID(), 0);
  icon.Set(typeOf("Sunleaf"), 3);
  EXPECT_EQ(icon.ID(), uint64_t(typeOf("Sunleaf"))) << "the ID of a stack must be its item type";
  frame(fingerFrame);
  tap(icon.node());
  EXPECT_EQ(taps, 1);

  icon.Clear();
  EXPECT_EQ(marks(), "empty1 ");
  EXPECT_EQ(icon.ID(), 0);
  EXPECT_EQ(icon.teamId(), 0);
  // The test leaves the callback in place, but an empty icon must not call it, so the count stays
  // at 1.
  tap(icon.node());
  EXPECT_EQ(taps, 1);
}

TEST_F(ItemIconTest, ComparesAnItemWithTheEquippedOne) {
  team->inventory = make<Inventory>(7);
  team->team->level = 50;
  auto worn = item();
  // Set() comes first because it removes the marks, including the arrow of the item before.
  auto look = [&](const Ref<ItemSchema>& other) {
    icon.Set(other);
    icon.SetInventoryLook(*team, *other);
    return icon.addIcon();
  };
  auto better = item("Crusader_Weapon_03");
  better->Id = 71;
  using enum ItemIconWidget::AddIcon;
  EXPECT_EQ(look(item("Crusader_Weapon_01")), None) << "an empty equipment slot must give no comparison";
  team->inventory->addItem(worn);
  team->inventory->equip(worn, ItemSlotType::Equip_Weapon);
  EXPECT_EQ(look(better), Up);
  // This item has the same ID as the worn one, 70, and must still count as worse.
  EXPECT_EQ(look(item("Crusader_Weapon_01")), Down);
  EXPECT_EQ(look(item()), None);
  // The same item gave Up before, so the flag alone must take the arrow away.
  better->SetFlag(ItemFlag::Unidentified);
  EXPECT_EQ(look(better), None);

  // A level that is too low has its own sign; of the three results tried here, only the wrong race
  // shows the lock.
  icon.SetApplyResult(ApplyResult::Err_NeedMoreLevel);
  EXPECT_EQ(icon.addIcon(), NeedLevelUp);
  EXPECT_FALSE(icon.locked->active());
  icon.SetApplyResult(ApplyResult::Err_NotEquip);
  EXPECT_FALSE(icon.locked->active());
  icon.SetApplyResult(ApplyResult::Err_RaceType);
  EXPECT_TRUE(icon.locked->active());
}

struct Holder : Component, ItemIconWidget::IHoldEventHandler {
  // Both calls go into one string, so a missing, repeated or early release shows in the
  // comparison.
  void OnHold(ItemIconWidget&) override { calls += "hold "; }
  void OnRelease(ItemIconWidget&) override { calls += "release "; }
  std::string calls;
};

TEST_F(ItemIconTest, ReturnsTheLevelOfTheOwner) {
  DataStore::init();
  auto other = make<DetailTeamInfo>();
  other->teamId = 8;
  other->monsterInfo = make<MonsterInfo>();
  other->monsterInfo->level = 12;
  DataStore::instance->putOtherChar(other);
  // Team 8 is in the store with level 12, while team 9 is unknown and gives 0. Neither is the
  // signed-in team 7, so its level 5 can't be the source.
  for (auto [owner, level] : {std::pair(8, 12), {9, 0}}) {
    auto sword = item();
    sword->teamId = owner;
    icon.Set(sword);
    EXPECT_EQ(icon.getOwnerLevel(), level);
  }
}

TEST_F(ItemIconTest, LongPressCallsTheHandler) {
  auto& holder = create("holder").add<Holder>();
  icon.SetHoldEventHandler(holder);
  // Keeps the finger down for 40 frames and returns the calls of this press alone.
  auto hold = [&] {
    holder.calls = "";
    frame(fingerFrame);
    auto place = screenPlace(icon.node());
    input().fingerDown(0, place);
    for (int i = 0; i < 40; ++i) frame(fingerFrame);
    input().fingerUp(0, place);
    frame(fingerFrame);
    return holder.calls;
  };
  // The handler was set before this content, so it must survive Set(). The long press must give
  // one hold, not one for each frame.
  icon.Set(item());
  EXPECT_EQ(hold(), "hold release ");
  icon.SetDisableHoldEvent();
  EXPECT_EQ(hold(), "");
}

}  // namespace
}  // namespace Kelvo
