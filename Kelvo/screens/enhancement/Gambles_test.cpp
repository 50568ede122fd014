/*
 * Drives the windows that combine, inherit, reidentify, add slots to and extract items as a player
 * would, and checks the rules and chance tables behind them. A window test first fills the team's
 * bag, then opens the window, taps its buttons and lets frames pass, since texts and button states
 * follow a change only after a refresh. Where an answer is needed, the test registers it with
 * server.on before the tap that sends the request, and then waits until the bag or the window has
 * changed. The last expectations usually compare the bag with the reply and the selection with
 * what should survive it.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "Kelvo/screens/enhancement/ChanceRow.h"
#include "Kelvo/screens/enhancement/ExtractWindow.h"
#include "Kelvo/screens/enhancement/ItemCombineWindow.h"
#include "Kelvo/screens/enhancement/ItemIdentifyConfirmWindow.h"
#include "Kelvo/screens/enhancement/ItemMultiReidentifyWindow.h"
#include "Kelvo/screens/enhancement/ItemSlotAddWindow.h"
#include "Kelvo/screens/enhancement/strengthening/Inheriting.h"
#include "Kelvo/screens/enhancement/strengthening/ItemInheritWindow.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/ExtractRules.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"

namespace Kelvo {
namespace {

// Fixture shared by the window tests. The items it adds are the very objects in the bag, so a test
// can alter one later and the open window sees the new value.
struct Gambles : BagTest {
  // Plenty of gold, so that a price check doesn't hide the refusal that a test is looking for.
  Gambles() { team->team->gold = 1'000'000; }
  int64_t count(const char* name) { return team->inventory->countMaterial(typeOf(name)); }
  // Both numbers are narrowed to uint8_t, so they must lie between 0 and 255.
  Ref<ItemSchema> addItem(std::string_view name, int strengthen = 0, int tier = 0) {
    auto item = BagTest::addItem(name);
    item->strengthen = uint8_t(strengthen);
    item->tier = uint8_t(tier);
    return item;
  }
  // Returns a changed copy of the item, as the server sends it.
  static Ref<ItemSchema> changed(const Ref<ItemSchema>& item, const std::function<void(ItemSchema&)>& change) {
    // The change goes into a copy because the bag's own item must stay as it is until the client
    // applies the reply. Otherwise a wait for the new value would succeed at once and prove
    // nothing.
    auto sent = make<ItemSchema>(*item);
    change(*sent);
    return sent;
  }
  // Makes the server answer each request of type M with an error. A test can register a proper
  // reply for the same type afterwards, to show that a second attempt works.
  template <class M>
  void refuse() {
    // The error carries the packet index of the request, which ties it to the request that failed.
    server.on<M>([](const M& request) {
      auto error = make<ServerError>();
      error->reqPacketIdx = request.packetIdx;
      return error;
    });
  }
  // Runs a frame before the tap, so that the button's conditions reflect the latest change of the
  // selection, and returns the message that the tap brings up.
  std::string refusalOf(const Live<Button>& button) {
    frame();
    tap(button->node());
    return toast();
  }
  static std::string text(const char* key) { return LocalStringMgr::getString("toasts", key).str(); }
  static Ref<MaterialSchema> part(const char* name, int num) { return make<MaterialSchema>(7, typeOf(name), num); }
};

// --- combining

TEST(CombineMaterials, ExcessIsRemovedFromTheEnd) {
  // The selection holds at most 100 pieces of at most ten types, and two pieces make one attempt.
  // Here 60 + 31 = 91 pieces give 45 attempts, with one piece left over. Adding 45 more of the
  // first type makes 136, so 36 must go: first all 31 of the second type, which stands last, and
  // then 5 of the first, which leaves 105 - 5 = 100 and a single entry.
  CombineMaterials chosen;
  auto kind = [](int i) { return ItemType(1000 + i); };
  EXPECT_TRUE(chosen.add(kind(0), 60));
  EXPECT_TRUE(chosen.add(kind(1), 31));
  EXPECT_EQ(chosen.tries(), 45);
  EXPECT_FALSE(chosen.add(kind(0), 45));
  EXPECT_EQ(chosen.count(kind(0)), 100);
  EXPECT_EQ(chosen.list().size(), 1);

  chosen.clear();
  // Ten types with one piece each use up all places for types, so an eleventh is refused while a
  // type already chosen is still taken.
  for (int i = 0; i < 10; ++i) chosen.add(kind(i), 1);
  EXPECT_FALSE(chosen.takes(kind(10)));
  EXPECT_TRUE(chosen.takes(kind(9)));
  auto stack = [&](int i, int num) { return make<MaterialSchema>(0, kind(i), num); };
  // fill raises a type to the number in the stack instead of adding to it: nine single pieces and
  // 30 of kind 9 make 39. It ends at kind 10, so the stack of kind 0 behind it changes nothing.
  chosen.fill({stack(9, 30), stack(10, 30), stack(0, 30)});
  EXPECT_EQ(chosen.count(), 39) << "must stop at the eleventh type";
  // Removing kind 0 leaves 38 pieces of nine types, which makes room for kind 10. Its 200 pieces
  // are cut to the 62 that still fit, and kind 1 stays at one piece because the selection is full
  // by then.
  chosen.remove(kind(0));
  chosen.fill({stack(10, 200), stack(1, 5)});
  EXPECT_EQ(chosen.count(), 100);
  EXPECT_EQ(chosen.count(kind(1)), 1);
}

TEST_F(Gambles, CombiningMaterialsGivesAReward) {
  addStack("HPPotion_01", 5);
  addStack("HPPotion_02", 5);
  addStack("Sunleaf", 1);
  addStack("Pray_MoreTime_1", 2);
  server.on<CombineItem>([&](const CombineItem&) {
    auto reply = make<CombineItem::Result>();
    reply->removed = {part("HPPotion_01", 2)};
    reply->reward = make<RewardInfo>();
    reply->reward->materials = {part("Sunleaf", 3)};
    return reply;
  });
  auto& window = *WindowManager::open<ItemCombineWindow>();
  EXPECT_EQ(window.itemSelect->count(), 2) << "only the potions of the recipe must be offered";
  // A single potion is less than the two needed for an attempt, so the button has to refuse.
  window.onSelected(part("HPPotion_01", 1));
  EXPECT_EQ(refusalOf(window.btnConfirm), text("combine.insufficient_materials"));
  // Adds to the potion selected before: 1 + 2 = 3 potions, which is one attempt with a potion left
  // over.
  window.onSelected(part("HPPotion_01", 2));
  frame();
  EXPECT_EQ(window.combineCount->text(), "1");
  EXPECT_EQ(window.probability->text(), "50%");
  tap(window.boostItem->node());
  frame();
  EXPECT_EQ(window.probability->text(), "70%");

  tap(window.btnConfirm->node());
  frame();
  EXPECT_TRUE(window.itemCombineTouchBlock->node().active());
  // Closes the window while the effect is still running, so before any request is made. The count
  // of requests further down relies on this.
  window.Close();
  frame();
  // Opening shows the same window object again, so the reference stays valid, and the selection
  // starts empty. Otherwise the three potions chosen next would come on top of the earlier three.
  WindowManager::open<ItemCombineWindow>();
  window.onSelected(part("HPPotion_01", 3));
  frame();
  tap(window.btnConfirm->node());
  frame();
  // A press anywhere ends the effect early, and the request follows immediately.
  tap(Vector2{640, 360});
  constexpr float before = 2;  // shorter than the effect, which the click has ended
  // One leaf was in the bag and the reward brings three. Of the potions, only the two named in the
  // reply are paid, although three were sent.
  ASSERT_TRUE(wait([&] { return count("Sunleaf") == 4; }, before));
  EXPECT_EQ(count("HPPotion_01"), 3);
  EXPECT_EQ(count("Pray_MoreTime_1"), 1);
  auto requests = server.take<CombineItem>();
  ASSERT_EQ(requests.size(), 1u) << "closing the window must send no request";
  EXPECT_TRUE(requests[0]->useBoost);
  EXPECT_EQ(requests[0]->materials[0]->num, 3) << "the odd potion must be sent as well";
  frame();
  EXPECT_EQ(window.materials.count(), 0);
  EXPECT_EQ(window.probability->text(), "70%") << "the boost must stay selected";
  // Takes the last boost item out of the bag behind the window's back. The next refresh must then
  // switch the boost off, which brings the chance back to 50%.
  team->inventory->payMaterial(typeOf("Pray_MoreTime_1"), 1);
  window.Invalidate();
  frame();
  EXPECT_EQ(window.probability->text(), "50%");

  window.onSelected(part("HPPotion_02", 5));
  frame();
  EXPECT_EQ(window.priceWidget->tmp_num->text(), "20") << "2 attempts";
  // Three of the five selected potions disappear, and the two that remain are enough for one
  // attempt.
  team->inventory->payMaterial(typeOf("HPPotion_02"), 3);
  window.Invalidate();
  frame();
  EXPECT_EQ(window.combineCount->text(), "1") << "the selection must shrink with the stack in the bag";
}

TEST_F(Gambles, CutSceneEndsTheEffects) {
  addStack("HPPotion_01", 2);
  addStack("Percent_Up_Inherite");
  // Hiding the root of all windows disables them without closing them, and the frames in between
  // let the windows react to each change.
  auto hideAll = [this] {
    auto& windows = WindowManager::instance()->root->node();
    windows.setActive(false);
    frame();
    windows.setActive(true);
    frame();
  };
  auto& combining = *WindowManager::open<ItemCombineWindow>();
  combining.onSelected(part("HPPotion_01", 2));
  frame();
  // The second round shows that hiding the window also freed it for a new request. If it still
  // counted as busy, the tap would do nothing and the block would stay hidden.
  for (int i = 0; i < 2; ++i) {
    tap(combining.btnConfirm->node());
    EXPECT_TRUE(combining.itemCombineTouchBlock->node().active()) << "must block input at each attempt";
    hideAll();
    EXPECT_FALSE(combining.itemCombineTouchBlock->node().active());
  }
  auto ticket = Data::GetItemData(typeOf("Percent_Up_Inherite"));
  auto& inheriting = *WindowManager::open<ItemInheritWindow>(false, ticket);
  inheriting.choose(addItem("Crusader_Weapon_01", 7), addItem("Crusader_Weapon_02"));
  frame();
  tap(inheriting.btnConfirm->node());
  EXPECT_TRUE(inheriting.screenTouchBlock->active());
  hideAll();
  EXPECT_FALSE(inheriting.screenTouchBlock->active());
}

// --- inheriting

TEST_F(Gambles, EachLevelHasItsChance) {
  // Each row expects one chance per level, down to level 0. For 7 to 3 the eight values belong to
  // the levels 7 to 0: the first five add up to 1, and the levels below the target's own 3 get
  // nothing, so a target can't lose strength. A ticket of type None yields an empty list.
  const struct {
    const char* source;
    int from, to;
    const char* ticket;
    std::string chances;  // highest level first
  } cases[] = {
      {"Crusader_Weapon_02", 7, 3, "Percent_Up_Inherite", "0.645 0.252 0.080 0.019 0.004 0.000 0.000 0.000 "},
      {"Crusader_Weapon_02", 15, 9, "Percent_Up_Inherite",
       "0.450 0.550 0.000 0.000 0.000 0.000 0.000 0.000 0.000 0.000 0.000 "},  // the table ends at this level
      {"Crusader_Weapon_02", 2, 0, "Percent_Up_InheriteAll", "1.000 0.000 0.000 "},
      {"Crusader_Weapon_02", 7, 3, "None", ""},
  };
  for (auto& it : cases) {
    auto source = addItem(it.source, it.from), target = addItem("Crusader_Weapon_01", it.to);
    std::string seen;
    auto chances = Inheriting::getChances(*source, *target, typeOf(it.ticket));
    // The chances are indexed by level, so counting down from the last one puts the highest level
    // first. An empty list leaves the text empty.
    for (int level = chances.size(); level-- > 0;) seen += format("{0:F3} ", chances[level]);
    EXPECT_EQ(seen, it.chances) << it.from << " to " << it.to << " by " << it.ticket;
  }
}

TEST_F(Gambles, StrengthIsInheritedByTheTarget) {
  auto source = addItem("Crusader_Weapon_01", 7), other = addItem("Ring_01", 5);
  auto weapon = addItem("Crusader_Weapon_02", 3), ring = addItem("Ring_02");
  // Neither of these two may be offered as a target: the first is already as strong as the source,
  // and the second is unidentified.
  addItem("Crusader_Weapon_03", 7);
  addItem("Crusader_Weapon_03")->SetFlag(ItemFlag::Unidentified);
  addStack("Percent_Up_Inherite", 2);
  auto& window = *WindowManager::open<ItemInheritWindow>(false, Data::GetItemData(typeOf("Percent_Up_Inherite")));
  // Shortens the effect, so that a single frame of 0.2 seconds passes its end.
  window.InheritEffDuration = 0.1f;
  EXPECT_EQ(window.GetBoostType(), typeOf("Percent_Up_Inherite"));
  EXPECT_EQ(refusalOf(window.btnConfirm), text("inherit.nosource"));
  EXPECT_EQ(window.targetSelect->count(), 0);
  EXPECT_EQ(window.srcSelect->count(), 4) << "must offer all enhanced items";
  window.choose(source, nullptr);
  EXPECT_EQ(refusalOf(window.btnConfirm), text("inherit.notarget"));
  EXPECT_EQ(window.targetSelect->getFullResItems(), List<Ref<ItemSchema>>({weapon}));
  tap(*window.targetSelect->grid->Objs()[0]);
  frame();
  EXPECT_EQ(window.target(), weapon);
  window.choose(other, window.target());
  frame();
  EXPECT_EQ(window.target(), nullptr) << "a ring can't pass its level to a weapon";
  EXPECT_EQ(window.targetSelect->getFullResItems(), List<Ref<ItemSchema>>({ring}));

  window.choose(source, weapon);
  frame();
  tap(window.btnConfirm->node());
  // Lifts the target above the source's level 7 while the effect is running. The window has to
  // look at the target again when the effect ends, and the single request counted at the end shows
  // that none was sent for this attempt.
  weapon->strengthen = 9;
  frame(0.2f);
  frame();
  EXPECT_EQ(window.target(), nullptr) << "a target whose level has become too high must be deselected";

  weapon->strengthen = 3;
  server.on<InheritItem>([&](const InheritItem&) {
    auto reply = make<InheritItem::Result>();
    reply->targetItem = changed(weapon, [](auto& sent) { sent.strengthen = 6; });
    return reply;
  });
  window.choose(source, weapon);
  frame();
  tap(window.btnConfirm->node());
  frame(0.2f);
  ASSERT_TRUE(wait([&] { return weapon->strengthen.value == 6; }));
  // The reply names only the target, so the window itself has to remove the source and pay one of
  // the two tickets.
  EXPECT_FALSE(team->inventory->findItem(source->Id));
  EXPECT_EQ(count("Percent_Up_Inherite"), 1);
  auto requests = server.take<InheritItem>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0]->boostItemType, typeOf("Percent_Up_Inherite"));
}

// --- several items at once

TEST_F(Gambles, ItemsAreReidentifiedUntilTheirTierIsHighEnough) {
  // Only the first two rings may be picked automatically for the chosen tier: the third already
  // has tier 4, and the belt is locked. Two items need two stones, hence "5 / 2".
  auto first = addItem("Ring_01", 0, 1), second = addItem("Ring_02", 0, 2);
  addItem("Ring_03", 0, 4);
  addItem("Belt_01")->SetFlag(ItemFlag::Locked);
  addStack("ReidentifyStone_01", 5);
  auto stone = Data::GetItemData(typeOf("ReidentifyStone_01"));
  auto& window = *WindowManager::open<ItemMultiReidentifyWindow>(false, stone);
  frame();
  window.tierBtns->SetSelected(window.tierBtns->GetDatas()[2]);  // selects tier 3
  tap(window.Btn_AutoSelect->node());
  frame();
  EXPECT_EQ(window.itemSelectGrid->GetSelectedItemIds(), List<uint64_t>({first->Id, second->Id}));
  EXPECT_EQ(window.reqStoneCount->text(), "5 / 2");

  refuse<ReidentifyItem>();
  auto& confirm = window.Btn_Confirm->node();
  tap(confirm);
  // Tells whether a tap at the button's place would reach the button. While the screen is locked,
  // the node found there belongs to something that covers it.
  auto isFree = [&] {
    auto found = nodeAt(screenPlace(confirm));
    return found && found->isBelow(confirm);
  };
  ASSERT_TRUE(wait(isFree)) << "the screen must be unlocked after the refusal";
  server.on<ReidentifyItem>([&](const ReidentifyItem&) {
    auto reply = make<ReidentifyItem::Result>();
    reply->results = {changed(first, [](auto& sent) { sent.tier = 3; }),
                      changed(second, [](auto& sent) { sent.tier = 9; })};
    reply->removed = {part("ReidentifyStone_01", 2)};
    return reply;
  });
  tap(confirm);
  ASSERT_TRUE(wait([&] { return second->tier.value == 9; })) << "must be possible to try again after a refusal";
  frame();
  // With a tier of 3 the first ring stays selected, while the tier of 9 takes the second one out
  // of the selection.
  EXPECT_EQ(window.itemSelectGrid->GetSelectedItemIds(), List<uint64_t>({first->Id}));

  window.Close();
  // Opened without a stone this time: the stone and the tier chosen before must be remembered, but
  // not the items.
  WindowManager::open<ItemMultiReidentifyWindow>();
  frame();
  EXPECT_EQ(window.stoneGrid->GetSelected(), stone->id);
  EXPECT_EQ(window.tierBtns->GetSelected(), window.tierBtns->GetDatas()[2]);
  EXPECT_EQ(window.itemSelectGrid->GetSelectedCount(), 0);
}

TEST_F(Gambles, ItemsStaySelectedUntilTheyHaveAllSlots) {
  auto first = addItem("Ring_01"), second = addItem("Ring_02"), full = addItem("Ring_03");
  // Grade 3 means that all slots are there, so the third ring must not be selected. The second
  // ring lacks just one slot.
  second->optionSlotGrade = 2;
  full->optionSlotGrade = 3;
  addStack("SlotStone_01", 1);
  auto& window = *WindowManager::open<ItemSlotAddWindow>();
  frame();
  tap(window.Btn_AutoSelect->node());
  EXPECT_EQ(refusalOf(window.Btn_Confirm), text("slotadd.nomaterial"));
  window.slotAddMatGrid->setSelectItem(typeOf("SlotStone_01"));
  frame();
  EXPECT_EQ(window.reqSlotExpandCount->text(), "2/<color=#ff0000>1</color>");
  EXPECT_EQ(window.priceWidget->tmp_num->text(), "4,000") << "1,000 for the first slot and 3,000 for the third";
  EXPECT_EQ(refusalOf(window.Btn_Confirm), text("slotadd.notenoughmaterial"));
  // Makes five stones in all, enough for the two items. The refusal that follows must not cost any
  // of them.
  addStack("SlotStone_01", 4);
  refuse<ItemSlotAdds>();
  window.Invalidate();
  frame();
  tap(window.Btn_Confirm->node());
  EXPECT_FALSE(window.CheckToAdd(first)) << "the selection must not change while a request is open";
  ASSERT_TRUE(wait([&] { return window.CheckToAdd(first); })) << "must be possible to try again after a refusal";

  server.on<ItemSlotAdds>([&](const ItemSlotAdds&) {
    // Only the second ring succeeds here. The first is missing from the results, so it keeps its
    // slots and has to stay selected for another try.
    auto reply = make<ItemSlotAdds::Result>();
    // This is the number of stones left, not the number spent: of the five stones two are used,
    // and three must be in the bag afterwards.
    reply->slotaddMaterialCount = 3;
    reply->results = {make<ItemSlotAdds::ResultElem>()};
    reply->results[0]->item = changed(second, [](auto& sent) { sent.optionSlotGrade = 3; });
    return reply;
  });
  frame();
  tap(window.Btn_Confirm->node());
  ASSERT_TRUE(wait([&] { return second->optionSlotGrade.value == 3; }));
  frame();
  EXPECT_EQ(count("SlotStone_01"), 3);
  EXPECT_EQ(window.itemSelectGrid->GetSelectedItemIds(), List<uint64_t>({first->Id}));
}

// --- identifying

TEST_F(Gambles, ShownChancesMatchTheTable) {
  auto& window = UiTest::addPlainCopy<ItemIdentifyConfirmWindow>(canvas.node());
  window.Show(true);
  frame();
  frame();
  auto told = [](const Live<SmartGrid>& grid, int tier) {
    // std::stof reads the leading number and ignores what follows it, such as a percent sign.
    return std::stof(grid->Objs()[tier]->get<ChanceRow>()->tmp_chance->text().str());
  };
  auto& table = *Data::table<ItemTierTable>();
  for (auto& [way, grid] :
       {std::pair(IdentifyType::Normal, window.probGridNormal), {IdentifyType::Boost, window.probGridHighclass}}) {
    float left = 100;  // percentage left for the lower tiers, since the highest tier is drawn first
    for (int tier = ItemTierTable::MaxTier; tier >= 0; --tier) {
      // The table holds the chance of a tier as a fraction of what the higher tiers have left
      // over. With 0.1 for the highest and 0.2 for the next, they would get 10% and 0.2 * 90 =
      // 18%, and 72% would be left. Tier 0 takes whatever remains, so its own table entry isn't
      // used.
      float chance = tier ? left * table.Get(tier)->GetProb(way) : left;
      EXPECT_NEAR(told(grid, tier), chance, 5) << "tier " << tier << " of " << toText(way);
      left -= chance;
    }
  }
}

// --- extracting

TEST_F(Gambles, ExtractsOnlyItemsThatAreNotInUse) {
  // Of the items added here, the first tab may offer only the sword. Others are worn, locked, have
  // an end time or are of an unknown type, and the costume belongs to the second tab.
  auto sword = addItem("Crusader_Weapon_02"), worn = addItem("Crusader_Weapon_01");
  team->inventory->equip(worn, worn->data()->slot);
  addItem("Crusader_Weapon_01")->SetFlag(ItemFlag::Locked);
  addItem("Crusader_Weapon_01")->periodEndTime = 1;
  addItem("Festival_Hat_01");
  team->inventory->items.add(make<ItemSchema>(99, 7));  // of a type that this client doesn't have
  auto costume = addItem("Village_Set_01");
  addStack("Old_Bone", 7);
  addStack("Frost_Dust", 1);
  // The first pet becomes the selected one below, so only the second may be offered.
  for (uint64_t id : {1, 2}) team->petList.add(make<PetSchema>(id, 7, "wolfcub"));
  team->team->selectedPetId = 1;
  auto& window = *WindowManager::open<ExtractWindow>();
  // The argument only carries a type: it determines the kind of list that RefreshItems fills, and
  // its value is ignored.
  auto offered = [&](auto kind) {
    List<Ref<decltype(kind)>> list;
    window.RefreshItems(list);
    return list;
  };
  EXPECT_EQ(offered(ItemSchema()), List<Ref<ItemSchema>>({sword}));
  ASSERT_EQ(offered(MaterialSchema()).size(), 1);
  EXPECT_EQ(offered(PetSchema()), List<Ref<PetSchema>>({team->petList[1]}));
  // The sword, the pet and the stack of bones each add their own share of gold. The seven bones
  // add one share together, not seven.
  auto yield = ExtractRules::getYield({sword, team->petList[1]}, {part("Old_Bone", 7)});
  EXPECT_EQ(yield.gold, 40 + 50 + 10) << "a stack must count once";
  EXPECT_EQ(yield.materials.convertAll([](auto& material) { return material->count; }), List<int>({2, 5, 14}));

  auto tab = [&](int idx) {
    window.tabs->SetSelected(window.tabs->GetDatas()[idx]);
    frame();
  };
  tab(1);
  EXPECT_EQ(offered(ItemSchema()), List<Ref<ItemSchema>>({costume}));
  tab(0);
  // Leaves the dialog for splitting a stack open while the window closes, so that reopening has to
  // hide it.
  window.split->Show(true);
  window.Close();
  WindowManager::open<ExtractWindow>();
  EXPECT_FALSE(window.split->isActive());
  // Answers both extractions below, of items and of pets. The bones are taken only along with the
  // items, since none are left when the pet is extracted.
  server.on<ExtractItem>([&](const ExtractItem& request) {
    auto reply = make<ExtractItem::Result>();
    reply->removed = request.ids;
    reply->removedMaterials = empty;
    if (request.type == ExtractType::Item) reply->removedMaterials.set(int(typeOf("Old_Bone")), 7);
    reply->addedMaterials = empty;
    reply->AddMaterial(int(typeOf("Frost_Dust")), 2);
    return reply;
  });
  auto extractAll = [&] {
    frame();
    tap(window.Btn_AutoSelect->node());
    frame();
    tap(window.Btn_Extract->node());
    // Calls the handler of the Yes button directly, so no frame has to pass between the question
    // and its answer.
    MessageWindow::GetActiveMessageWindow()->Btn_Yes->node().get<ButtonHandler>()->onClick();
  };
  extractAll();
  ASSERT_TRUE(wait([&] { return count("Frost_Dust") == 3; }));
  EXPECT_FALSE(team->inventory->findItem(sword->Id));
  EXPECT_EQ(count("Old_Bone"), 0);
  frame();
  EXPECT_EQ(window.selectGrid->GetSelectedCount(), 0);
  tap(Vector2{20, 20});  // closes the result
  tab(2);
  extractAll();
  // The selected pet isn't offered, so it is the one that remains.
  EXPECT_TRUE(wait([&] { return team->petList.size() == 1; })) << "the other pet must leave";

  // One item more than the 50 that can be selected at a time.
  for (int i = 0; i < 51; ++i) addItem("Crusader_Weapon_02");
  frame();
  tap(Vector2{20, 20});
  tab(0);
  tap(window.Btn_AutoSelect->node());
  frame();
  auto& picker = *window.selectGrid;
  EXPECT_EQ(picker.GetSelectedCount(), 50);
  picker.listGrid->setPos(50);
  frame();
  // Taps the visible items that automatic selection has left out. The limit must hold for taps by
  // hand too.
  for (auto& cell : picker.listGrid->Objs())
    if (auto icon = cell->get<ItemIconWidget>(); cell->active() && icon->ID() && !picker.isSelected(icon->ID()))
      tap(*cell);
  EXPECT_EQ(picker.GetSelectedCount(), 50);
}

TEST_F(Gambles, TappingSelectedMaterialsDeselectsThem) {
  addStack("Old_Bone", 7);
  auto& window = *WindowManager::open<ExtractWindow>();
  auto& picker = *window.selectGrid;
  frame();
  tap(*picker.listGrid->Objs()[0]);
  // Stands for moving the slider to 3 of the 7 bones and confirming. The tap on the stack has
  // opened this dialog.
  window.split->OnValChanged(3);
  window.split->OnConfirm();
  frame();
  auto selected = picker.selectedGrid->Objs()[0];
  EXPECT_EQ(selected->get<ItemIconWidget>()->tmp_num->text(), "3");
  // One tap takes back all three pieces, not just one.
  tap(*selected);
  frame();
  EXPECT_EQ(picker.GetSelectedCount(), 0);
}

}  // namespace
}  // namespace Kelvo
