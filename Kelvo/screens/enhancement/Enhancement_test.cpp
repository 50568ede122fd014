/*
 * Drives the windows that strengthen items and add options with taps and scripted server replies,
 * then checks both the team's records and what the windows show. A typical test adds an item,
 * installs a handler that answers the request with a changed copy of it, opens a window and acts
 * on it. The handler has to be in place before the tap that sends the request. After a change,
 * frame() lets the window catch up before the next tap, and wait() is used where the outcome
 * depends on a reply.
 */
#include "engine/play/TimelinePlayer.h"
#include "engine/ui/Control.h"
#include "Kelvo/screens/enhancement/ItemOptionWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenResultWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenResultEff.h"
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenWindow.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/screens/items/details/ItemOptionWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {
namespace {

using EResult = StrengthenItem::EResult;

// The fixture hands out plenty of gold and three of each stone, so that a shortage arises only
// where a test causes it by paying stones away or lowering the gold.
struct Enhancement : BagTest {
  Enhancement() {
    team->team->gold = 1'000'000;
    for (auto* stone : {weaponStone, guard, strength}) addStack(stone, 3);
  }
  static constexpr const char *weaponStone = "StrengthenStone_Weapon_01", *guard = "Guard_Amber",
                              *strength = "Ability_PhysicalAttack_1";
  int64_t count(const char* name) { return team->inventory->countMaterial(typeOf(name)); }
  // Returns a changed copy of the item, as the server sends it.
  static Ref<ItemSchema> changed(const Ref<ItemSchema>& item, const std::function<void(ItemSchema&)>& change) {
    // The copy leaves the team's own item as it was. A later check of that item therefore proves
    // that the client has applied the reply.
    auto sent = make<ItemSchema>(*item);
    change(*sent);
    return sent;
  }
  // Closes the message after reading it, so that the next press can't be judged by an old text. An
  // empty string means that no message was open.
  static std::string message() {
    auto window = MessageWindow::GetActiveMessageWindow();
    std::string text = window ? window->tmp_msg->text().str() : "";
    MessageWindow::CloseWnd();
    return text;
  }
  // Expected texts are looked up by key, as the wording depends on the language data.
  static std::string text(const char* key) { return LocalStringMgr::getString("messagewindow", key).str(); }
};

// Plays the three results in both modes. In the short mode the window shows the outcome itself,
// otherwise a separate film window opens for it.
TEST_F(Enhancement, EachAttemptUsesUpAStone) {
  // The attempts start at level 5: success sends back 6, and a failure with a guard keeps 5. A
  // destroyed item has to leave the bag, so its level isn't compared.
  const struct {
    EResult result;
    const char* guard;
    int level;
    bool isThere;
  } cases[] = {
      {EResult::Success, "None", 6, true}, {EResult::Failed, guard, 5, true}, {EResult::Destroyed, "None", 5, false}};
  for (bool quick : {true, false}) {
    for (auto& it : cases) {
      auto item = addItem("Crusader_Weapon_01");
      item->strengthen = 5;
      server.on<StrengthenItem>([&](const StrengthenItem&) {
        auto reply = make<StrengthenItem::Result>();
        reply->item = changed(item, [&](auto& sent) { sent.strengthen = uint8_t(it.level); });
        reply->result = it.result;
        return reply;
      });
      // Two modes with three cases make six attempts, but the fixture has only three weapon
      // stones. The guards need no refill, since just one case per mode uses one.
      addStack(weaponStone);
      // Counted after the refill and before the tap, so that the differences below belong to this
      // attempt alone.
      auto stones = count(weaponStone), guards = count(guard);
      auto& window = *WindowManager::open<ItemStrengthenWindow>(false, item);
      window.tabShortMode->setSelected(quick);
      window.selectGrid->setSelectItem(typeOf(weaponStone));
      if (typeOf(it.guard) != ItemType()) window.guardGrid->setSelectItem(typeOf(it.guard));
      frame();
      tap(window.btn->node());
      // Without a guard the window asks first, and the request goes out after the answer. With a
      // guard there is no question to answer.
      if (typeOf(it.guard) == ItemType()) {
        EXPECT_EQ(MessageWindow::GetActiveMessageWindow()->tmp_msg->text(), text("strengthen.checkguard"));
        MessageWindow::GetActiveMessageWindow()->Btn_Yes->node().get<ButtonHandler>()->onClick();
      }
      ASSERT_TRUE(wait([&] { return count(weaponStone) == stones - 1; })) << toText(it.result);
      // The comparison counts as 1 or 0, so a guard must be gone exactly when one was selected.
      EXPECT_EQ(count(guard), guards - (typeOf(it.guard) != ItemType())) << toText(it.result);
      EXPECT_EQ(bool(team->inventory->findItem(item->Id)), it.isThere) << toText(it.result);
      if (it.isThere) EXPECT_EQ(item->strengthen.value, it.level);
      frame();
      auto film = WindowManager::get<ItemStrengthenResultEff>(false);
      // In the short mode the one effect that fits the result must be active and the other two
      // must not.
      if (quick) {
        EXPECT_FALSE(film);
        EXPECT_EQ(window.successEff->active(), it.result == EResult::Success);
        EXPECT_EQ(window.failEff->active(), it.result == EResult::Failed);
        EXPECT_EQ(window.damagedEff->active(), it.result == EResult::Destroyed);
        EXPECT_EQ(window.icon->state(), ItemIconWidget::State::Normal) << "a broken item must stay visible for a while";
      } else {
        ASSERT_TRUE(film && film->isActive());
        frame();
        tap(film->node());
        EXPECT_FALSE(film->isActive());
        // Once the film is closed the icon has to follow the bag: it leaves the Normal state if
        // the item was destroyed. The short mode above still shows the broken item at this point.
        EXPECT_EQ(window.icon->state() == ItemIconWidget::State::Normal, it.isThere);
      }
      window.Close();
    }
  }
}

TEST_F(Enhancement, FirstClickSkipsTheAnimationAndSecondOneClosesIt) {
  auto item = addItem("Crusader_Weapon_01");
  auto& window = *WindowManager::open<ItemStrengthenResultEff>();
  auto film = make<Timeline>();
  // Long enough to be still running when the first tap comes, so that only the tap can end it.
  film->length = 60;
  window.pd = create("film").add<TimelinePlayer>();
  window.pd->timeline = film;
  auto playing = window.Play(EResult::Failed, 3, item, typeOf(weaponStone));
  frame();
  // Makes sure that the film hasn't ended by itself, or the check after the tap would prove
  // nothing.
  EXPECT_FALSE(playing->done());
  tap(window.node());
  frame();
  EXPECT_TRUE(playing->done()) << "a tap must skip the animation";
  // Skipping finishes the animation but leaves the result on screen until the second tap.
  EXPECT_TRUE(window.isActive());
  tap(window.node());
  EXPECT_FALSE(window.isActive());
}

TEST_F(Enhancement, ItemIsStrengthenedEvenIfItsStoneIsMissing) {
  auto item = addItem("Crusader_Weapon_01");
  server.on<StrengthenItem>([&](const StrengthenItem&) {
    auto reply = make<StrengthenItem::Result>();
    reply->item = changed(item, [&](auto& sent) { sent.strengthen = 1; });
    return reply;
  });
  auto& window = *WindowManager::open<ItemStrengthenWindow>(false, item);
  window.selectGrid->setSelectItem(typeOf(weaponStone));
  window.OnBtn();
  // Takes all three stones away after the request was made and before the test waits for the
  // reply. Applying the reply then finds no stone to pay with, and the new level must arrive all
  // the same.
  team->inventory->payMaterial(typeOf(weaponStone), 3);
  EXPECT_TRUE(wait([&] { return item->strengthen.value == 1; }));
}

TEST_F(Enhancement, ShowsAbilitiesThatBeginWithTheNextLevel) {
  // Pairs of the item's level and the number of lines expected: one at level 1, two at level 2.
  for (auto [level, shown] : {std::pair(1, 1), {2, 2}}) {
    auto item = addItem("Linen_Coat_03");
    item->strengthen = uint8_t(level);
    auto& window = *WindowManager::open<ItemStrengthenWindow>(false, item);
    frame();
    auto& lines = window.abilBefore->grid->Objs();
    // The grid may also hold inactive lines, so its size alone wouldn't tell how many are shown.
    EXPECT_EQ(std::ranges::count_if(lines, [](auto& line) { return line->active(); }), shown) << level;
    window.Close();
  }
}

// Removes one obstacle after the other, so that each press has to report the next one.
TEST_F(Enhancement, ShowsTheFirstReasonAgainstStrengthening) {
  auto item = addItem("Crusader_Weapon_01");
  auto& window = *WindowManager::open<ItemStrengthenWindow>(false, item);
  auto press = [&] {
    frame();
    tap(window.btn->node());
    return message();
  };
  EXPECT_EQ(press(), text("gotoshop_material")) << "no stone is selected";
  window.selectGrid->setSelectItem(typeOf(weaponStone));
  // Less than one attempt costs. The stone is selected by now, so the gold is the first thing
  // missing.
  team->team->gold = 99;
  EXPECT_EQ(press(), text("gotoshop_gold"));
  item->strengthen = 15;
  // The level was changed directly on the item, so the window has to be told to look again. The
  // gold is still 99 here: an empty message shows that level 15 silences the button before the
  // gold matters.
  window.Invalidate();
  EXPECT_EQ(press(), "");
  // Covers all the presses above, none of which may have sent a request.
  EXPECT_TRUE(server.take<StrengthenItem>().empty());
}

// With level 2 as the target, low needs two stones and high needs one, which is just what the
// fixture has. The other two items are there to be passed over.
TEST_F(Enhancement, StrengthensManyItemsUntilTheStonesRunOut) {
  auto low = addItem("Crusader_Weapon_01"), high = addItem("Crusader_Weapon_02");
  high->strengthen = 1;
  auto done = addItem("Crusader_Weapon_03");
  done->strengthen = 2;
  addItem("Ring_01");
  auto& window = *WindowManager::open<ItemMultiStrengthenWindow>();
  EXPECT_EQ(window.itemSelectGrid->GetSelectedCount(), 0);
  window.stoneGrid->setSelectItem(typeOf(weaponStone));
  frame();
  // The second tab sets the target to level 2, which the third weapon already has.
  tap(window.strBtns->node().getBelow<TabMenu>(false)[1]->node());
  frame();
  tap(window.Btn_AutoSelect->node());
  frame();
  EXPECT_EQ(window.itemSelectGrid->GetSelectedCount(), 2)
      << "must skip the ring, which needs other stones, and the item that has reached the level";
  EXPECT_EQ(window.reqStoneCount->text(), "3 / 3");
  EXPECT_EQ(window.price->text(), "800") << "2 x 200 and 1 x 400, by the grade";
  tap(window.selectedItems->node().getBelow<ItemIconWidget>(false)[0]->node());
  frame();
  EXPECT_EQ(window.itemSelectGrid->GetSelectedCount(), 1) << "a tap removes an item from the selection";
  // Puts the removed item back, so that both take part in the rounds below.
  tap(window.Btn_AutoSelect->node());
  frame();

  // Counts the requests. In the first round everything succeeds, in the second only high does, and
  // the third is refused.
  int round = 0;
  server.on<StrengthenItemMulti>([&](const StrengthenItemMulti& request) -> Ref<NetMsgResult> {
    if (++round == 3) {
      auto error = make<ServerError>();
      // Tells the client which request the error answers.
      error->reqPacketIdx = request.packetIdx;
      return error;
    }
    auto reply = make<StrengthenItemMulti::Result>();
    // One stone for each item in the request: one in the first round, which only raises low from 0
    // to 1, and two in the second, when both items try for level 2.
    reply->stoneCount = request.itemIds.size();
    for (auto id : request.itemIds) {
      auto elem = make<StrengthenItemMulti::ResultElem>();
      elem->itemId = id;
      bool succeeds = round == 1 || id == high->Id;
      // An item that fails stays one below the target. In the second round the target is 2, so
      // high gets 2 and low keeps 1.
      elem->item = changed(id == low->Id ? low : high,
                           [&](auto& sent) { sent.strengthen = uint8_t(request.targetStrengthen - !succeeds); });
      elem->result = succeeds ? EResult::Success : EResult::Failed;
      reply->results.add(elem);
    }
    return reply;
  });
  tap(window.Btn_Confirm->node());
  auto& results = *WindowManager::get<ItemMultiStrengthenResultWindow>(false);
  // Starts one round from the result window and waits until the given number of stones is left: 3
  // - 1 = 2, then 2 - 2 = 0.
  auto next = [&](int64_t stones) {
    frame();
    tap(results.Btn_Confirm->node());
    ASSERT_TRUE(wait([&] { return count(weaponStone) == stones; }));
    frame();
  };
  next(2);
  EXPECT_EQ(low->strengthen.value, 1);
  EXPECT_FALSE(results.Btn_Close->node().active());
  next(0);
  EXPECT_EQ(high->strengthen.value, 2);
  EXPECT_EQ(low->strengthen.value, 1);
  // No stones were left before this round either, so the wait inside next() is met at once. The
  // reply is therefore awaited separately, by the close button.
  next(0);
  EXPECT_TRUE(wait([&] { return results.Btn_Close->node().active(); }))
      << "a refused request must offer the close button";
  EXPECT_TRUE(results.Btn_Confirm->node().get<ButtonHandler>()->interactable());
  tap(results.Btn_Close->node());
  frame();
  // High has reached the level and drops out of the selection, while low could still be improved.
  EXPECT_EQ(window.itemSelectGrid->GetSelectedItemIds(), List<uint64_t>({low->Id}));
}

// The item has two slots, of which slot 1 is taken by option 11 and slot 0 is free for the first
// stone.
TEST_F(Enhancement, StonesAddOptions) {
  auto item = addItem("Crusader_Weapon_01");
  item->optionSlotGrade = uint8_t(OptionSlotNum::Num2);
  item->option1 = 11;
  server.on<AddOptionToItem>([&](const AddOptionToItem&) {
    auto reply = make<AddOptionToItem::Result>();
    // The change runs on the copy at once, so the slot in the reply is the one that the sent item
    // really uses.
    reply->item = changed(item, [&](auto& sent) { reply->newOptionSlot = sent.addOption(4); });
    return reply;
  });
  server.on<DeleteOptionFromItem>([&](const DeleteOptionFromItem& request) {
    auto reply = make<DeleteOptionFromItem::Result>();
    reply->item = changed(item, [&](auto& sent) { sent.removeOption(request.slotNum, request.optionId); });
    return reply;
  });
  auto& window = *WindowManager::open<ItemOptionWindow>(false, item);
  auto add = [&] {
    frame();
    tap(*window.optionItems->Objs()[0]);
    frame();
    tap(window.btn->node());
    return message();
  };
  // Leaves a single stone, so that the count of 0 below shows that adding the option paid for it.
  team->inventory->payMaterial(typeOf(strength), 2);
  EXPECT_EQ(add(), "");
  ASSERT_TRUE(wait([&] { return item->option0.value == 4; }));
  EXPECT_EQ(count(strength), 0);
  EXPECT_TRUE(wait([&] { return window.ability->options[0]->eff->active(); })) << "the new option must be highlighted";

  // A new stone rules out that its absence is the reason for the refusal. Both slots are full now.
  addStack(strength);
  window.Invalidate();
  EXPECT_EQ(add(), text("option.notenoughslot"));
  // Frees slot 1, so the slots no longer stand in the way. The same stone is now refused because
  // slot 0 already has its option, which also shows that the slots are checked first.
  window.removeOption(1, 11);
  ASSERT_TRUE(wait([&] { return item->option1.value == 0; }));
  EXPECT_EQ(add(), text("option.duplicateoption"));
}

TEST_F(Enhancement, NewOptionIsShownAfterACutSceneHidTheWindow) {
  auto item = addItem("Crusader_Weapon_01");
  server.on<AddOptionToItem>([&](const AddOptionToItem&) {
    auto reply = make<AddOptionToItem::Result>();
    reply->item = changed(item, [&](auto& sent) { reply->newOptionSlot = sent.addOption(4); });
    return reply;
  });
  auto& window = *WindowManager::open<ItemOptionWindow>(false, item);
  frame();
  tap(*window.optionItems->Objs()[0]);
  frame();
  tap(window.btn->node());
  ASSERT_TRUE(wait([&] { return item->option0.value == 4; }));
  auto& all = *window.node().parent();
  // Switching the parent off and on deactivates the window without closing it. Afterwards the slot
  // must show the option that arrived before, and not look empty.
  all.setActive(false);
  all.setActive(true);
  frame();
  EXPECT_EQ(window.ability->options[0]->opt, 4);
  EXPECT_FALSE(window.ability->options[0]->empty->active());
}

}  // namespace
}  // namespace Kelvo
