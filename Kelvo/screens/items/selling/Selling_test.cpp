/*
 * Tests the way from a stored filter rule to a finished sale: reading rules and picking things by
 * them, editing them page by page, and selling with scripted replies. The fixtures build on
 * Selling, which adds changed items to the bag and reads the open question. RulePages puts the
 * rule editor on a canvas, and Sale opens the sell widget of the bag and counts finished sales.
 * The interface tests mostly tap, let a frame pass and then look at cells, stored text or sent
 * requests.
 */
#include <map>

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionElement.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionWidget.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/screens/items/selling/ItemSellWindow.h"
#include "Kelvo/screens/items/selling/SellHelper.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"

namespace Kelvo {
namespace {

using Rules = ItemFilterRules;
using enum ItemFilterRules::WidgetType;

struct Selling : BagTest {
  // `change` runs on the item after it was added, so a test can set fields that the plain item
  // lacks.
  Ref<ItemSchema> addItem(std::string_view name, std::function<void(ItemSchema&)> change = {}) {
    auto item = BagTest::addItem(name);
    if (change) change(*item);
    return item;
  }
  // Returns an empty text if no message window is open, which tests use to check that nothing was
  // asked.
  static std::string question() {
    auto window = MessageWindow::GetActiveMessageWindow();
    return window ? window->tmp_msg->text().str() : "";
  }
  static std::string text(const char* key, const FormatArgs& args = {}) {
    return LocalStringMgr::getFormat("messagewindow", key, args).str();
  }
};

// --- rules

TEST_F(Selling, DropsOnlyInvalidNamesFromStoredRules) {
  // Reading and writing gives a normal form. Lines of one category are merged, as C and B;A become
  // C;B;A, and choices and categories get a fixed order. A number is accepted for an item type and
  // written as its name if it has one: 9 becomes HPPotion_01, while -77 stays a number. Names must
  // match in case, so Pet/c is dropped, and a category left without choices disappears.
  const std::pair<const char*, const char*> cases[] = {
      {"Pet/C;\nArmor/Option_1;Strengthen_0_5;C;Archer;\n", "Armor/C;Archer;Strengthen_0_5;Option_1;\nPet/C;\n"},
      {"Armor/C;X;;B;C\nArmor/A;", "Armor/C;B;A;\n"},
      {"Armor/\nEquip/C;\nMaterial/Sunleaf;\nArmor;C;\nRune/C;\nPet/c;999;\n\n", ""},
      {"Plant/Sunleaf;Nettle;-77;\nBox/9;", "Box/HPPotion_01;\nPlant/Sunleaf;-77;\n"},
      {"CostumeKindType/CostumeHatNormal;CostumeHatPremium;None;", "CostumeKindType/CostumeHatNormal;\n"},
  };
  for (auto& [stored, kept] : cases) EXPECT_EQ(Rules::read(stored).write(), kept) << stored;
}

TEST_F(Selling, RulesSelectItemsFromTheBag) {
  const std::string plain = "C;Crusader;Strengthen_0_5;Option_1;";
  auto costume = make<ItemSchema>(900, 7);
  costume->type = int(typeOf("Festival_Hat_01"));
  // The map sorts its keys, so the expected names below must be in the same order: "+15" comes
  // before "+6", because '1' is less than '6'.
  std::map<std::string, Ref<ISchema>> things = {
      {"sword", addItem("Crusader_Weapon_01")},
      {"staff", addItem("Saint_Weapon_01")},
      {"unknown", addItem("Crusader_Weapon_01", [](auto& item) { item.SetFlag(ItemFlag::Unidentified); })},
      {"+5", addItem("Crusader_Weapon_01", [](auto& item) { item.strengthen = 5; })},
      {"+6", addItem("Crusader_Weapon_01", [](auto& item) { item.strengthen = 6; })},
      {"+15", addItem("Crusader_Weapon_01", [](auto& item) { item.strengthen = 15; })},
      {"+16", addItem("Crusader_Weapon_01", [](auto& item) { item.strengthen = 16; })},
      {"slots", addItem("Crusader_Weapon_01", [](auto& item) { item.optionSlotGrade = 3; })},
      {"odd", addItem("Crusader_Weapon_01", [](auto& item) { item.optionSlotGrade = 4; })},
      {"ring", addItem("Ring_01")},
      {"boots", addItem("Traveller_Boots_01")},
      {"potion", addStack("HPPotion_01")},
      {"leaf", addStack("Sunleaf")},
      {"hat", costume},
      {"pet", make<PetSchema>(8, 7, "wolfcub")},
      {"mount", make<VehicleSchema>(9, 7, "pony")},
  };
  // An equipment rule needs a match in each of its lists, so the third case, without a Strengthen
  // choice, picks nothing. Ranges include both ends: +5 belongs to Strengthen_0_5, +6 to the next
  // range, and +16 to none of those listed. The purpose decides which lines count, so PetSell
  // skips the Vehicle and Weapon lines of the same text. The category must fit as well:
  // Ore/Sunleaf doesn't pick the leaf, but Plant/Sunleaf does.
  const struct {
    Rules::WidgetType purpose;
    std::string rules, picked;
  } cases[] = {
      {InventorySell, "Weapon/" + plain, "+5 sword "},
      {PetLevelUp, "Weapon/" + plain, "+5 sword "},
      {InventorySell, "Weapon/C;Crusader;Option_1;", ""},
      {InventorySell, "Weapon/A;Unidentified_C;Crusader;Strengthen_0_5;Option_1;", "unknown "},
      {InventorySell, "Weapon/C;Crusader;Strengthen_6_10;Strengthen_11_15;Option_1;", "+15 +6 "},
      {InventorySell, "Weapon/C;Crusader;Strengthen_0_5;Option_0;Option_4;", "odd slots "},
      {InventorySell, "Accessory/" + plain + "\nArmor/" + plain, "boots ring "},
      {InventorySell, "HPPotion/HPPotion_01;\nPlant/Sunleaf;\nOre/HPPotion_01;Sunleaf;", "leaf potion "},
      {InventorySell, "Ore/Sunleaf;\nBox/HPPotion_01;\nPet/C;\nVehicle/C;", ""},
      {CostumeSell, "Plant/Sunleaf;\nCostumeKindType/CostumeHatNormal;\nWeapon/" + plain, "hat "},
      {PetSell, "Pet/C;\nVehicle/C;\nWeapon/" + plain, "pet "},
      {VehicleSell, "Pet/C;\nVehicle/C;", "mount "},
      {VehicleSell, "Vehicle/B;", ""},
  };
  for (auto& [purpose, text, picked] : cases) {
    auto rules = Rules::read(text);
    std::string names;
    for (auto& [name, thing] : things)
      if (rules.picks(purpose, *thing)) names += name + ' ';
    EXPECT_EQ(names, picked) << toText(purpose) << ' ' << text;
  }
}

TEST_F(Selling, RemovesTagsUpToALoneBracket) {
  // Tags are removed from the left until a bracket without a partner comes up, and everything
  // after it stays. In the third text <b> and </b> go, then the lone > ends the work and <i> is
  // kept.
  const std::pair<const char*, const char*> cases[] = {{"<color=#fff>Sword</color>", "Sword"},
                                                       {"a > b <i>c</i>", "a > b <i>c</i>"},
                                                       {"<b>a</b> > <i>c", "a > <i>c"},
                                                       {"a < b", "a < b"}};
  for (auto& [text, left] : cases) EXPECT_EQ(ItemFilterOptionElement::StringTagRemove(text), left);
}

// --- pages for editing the rules

struct RulePages : Selling {
  // The widget is built below a loose node and then copied to the canvas. The copy is the one
  // under test, so `widget` must be taken from it.
  void open(Rules::WidgetType purpose) {
    auto holder = make<Node>("");
    auto& node = copy(addPlain<ItemFilterOptionWidget>(*holder, "filter").node(), &canvas.node());
    Rect::of(node).setSize({460, 640});
    widget = node.get<ItemFilterOptionWidget>();
    widget->widgetType = purpose;
    widget->Show(true);
    frame();
  }
  // Belongs to the page that is open now, so it must be read again after each change of page.
  std::vector<Live<ItemFilterOptionElement>> cells() const {
    return widget->objPages[int(widget->page())]->getBelow<ItemFilterOptionElement>(false);
  }
  // A cell has two labels, and the state of objCategory tells which of them is in use.
  static std::string textOf(const ItemFilterOptionElement& cell) {
    return (cell.objCategory->active() ? cell.tmpTabText : cell.tmpIconText)->text().str();
  }
  void choose(const std::string& key) {  // the texts aren't loaded, so cells show their keys
    // The "#" makes the whole key count: choose("C") takes a cell ending in "#c", but not one
    // whose key merely ends in c. It returns after the first match, since the tap may have changed
    // the page.
    for (auto& cell : cells())
      if (lower(textOf(*cell)).ends_with(lower("#" + key))) {
        tap(cell->node());
        frame();
        return;
      }
    FAIL() << "there is no " << key;
  }
  void press(Live<Component> button) {
    tap(button->node());
    frame();
  }
  // Reads the saved text and not the state of the widget, so that a selection without saving
  // doesn't pass for a stored rule.
  std::string stored() const {
    return ClientSaveData::HeroDependency::Get(7, "ItemFilterOptionWidget", toText(widget->widgetType)).str();
  }
  Live<ItemFilterOptionWidget> widget;
};

TEST_F(RulePages, GoesBackThroughThePages) {
  open(InventorySell);
  press(widget->btn_setting);
  EXPECT_EQ(cells().size(), 3u);
  choose("Material");
  EXPECT_EQ(cells().size(), 7u);
  choose("Ore");
  EXPECT_EQ(cells().size(), 4u);
  // Back() and the button must both go up exactly one page, from 4 cells to 7 and then to 3.
  widget->Back();
  EXPECT_EQ(cells().size(), 7u);
  press(widget->btn_back);
  EXPECT_EQ(cells().size(), 3u);
  choose("Consumable");
  choose("HPPotion");
  choose("HPPotion_01");
  press(widget->btn_settingSave);
  EXPECT_EQ(stored(), "HPPotion/HPPotion_01;\n");
  // Saving has already gone up one page, so two steps are enough to get from the potions to the
  // main page.
  press(widget->btn_back);
  press(widget->btn_back);
  EXPECT_EQ(widget->page(), ItemFilterOptionWidget::Page::Main);
  EXPECT_EQ(cells().size(), 1u) << "the list must contain the new rule";
}

TEST_F(RulePages, EquipmentNeedsAChoiceInEachList) {
  open(PetLevelUp);
  press(widget->btn_setting);
  choose("Armor");
  choose("C");
  // Only a grade is chosen so far. The other lists are empty, so saving must ask instead of
  // storing a rule.
  press(widget->btn_settingSave_2);
  EXPECT_EQ(question(), text("itemfiltersavecheck"));
  MessageWindow::CloseWnd();
  frame();
  for (auto& tab : {widget->tab_classAllCheck, widget->tab_strengthenAllCheck}) press(tab);
  press(widget->btn_cancel_2);
  choose("Weapon");
  // The selection cancelled for Armor must not show up under Weapon either.
  EXPECT_FALSE(widget->tab_classAllCheck->selected());
  press(widget->btn_cancel_2);
  choose("Armor");
  EXPECT_FALSE(widget->tab_classAllCheck->selected()) << "a cancelled selection must not be kept";

  choose("C");
  for (auto& tab : {widget->tab_classAllCheck, widget->tab_strengthenAllCheck}) press(tab);
  choose("Option_1");
  // The first press selected all ranges and this one deselects them, so that only Strengthen_0_5
  // ends up in the stored rule. The classes stay complete and are stored one by one.
  press(widget->tab_strengthenAllCheck);
  choose("Strengthen_0_5");
  press(widget->btn_settingSave_2);
  EXPECT_EQ(stored(), "Armor/C;Archer;Crusader;Healer;Warrior;Wizard;Warlock;Knight;Saint;Strengthen_0_5;Option_1;\n");
  choose("Armor");
  // These lists are partly selected, so the first press completes the selection and the second
  // clears it. The classes are all selected already and need a single press.
  for (auto& tab : {widget->tab_rankAllCheck, widget->tab_strengthenAllCheck, widget->tab_optionSlotAllCheck})
    for (int times = 0; times < 2; ++times) press(tab);
  press(widget->tab_classAllCheck);
  press(widget->btn_settingSave_2);
  // A category without choices may remain in the text, because reading drops it.
  EXPECT_EQ(stored(), "Armor/\n") << "deselecting everything must remove the rule";
}

TEST_F(RulePages, SelectsAllChoicesOfAPage) {
  open(PetSell);
  List<Ref<PetSchema>> pets = {make<PetSchema>(8, 7, "wolfcub"), nullptr};
  widget->containAction = [&] { widget->GetItemList(pets); };
  press(widget->btn_setting);
  press(widget->tab_allCheck);
  // The check must follow the cells: it goes off when one grade is taken away and comes back when
  // the grade is chosen again.
  choose("S");
  EXPECT_FALSE(widget->tab_allCheck->selected());
  choose("S");
  EXPECT_TRUE(widget->tab_allCheck->selected());
  press(widget->btn_settingSave);
  EXPECT_EQ(stored(), "Pet/C;B;A;S;RS;U;UR;\n");
  // The null entry must be skipped, which leaves the pet.
  EXPECT_EQ(widget->GetItemList(pets).size(), 1);
}

// --- selling

struct Sale : Selling {
  // Opens the sale through the bag. The counter replaces the onSell handler, so it counts finished
  // sales and nothing else reacts to them.
  SellWidget& begin() {
    auto& bag = *WindowManager::open<CharacterWindow>()->inventory;
    bag.OnSell();
    bag.sellWidget->onSell = [this] { ++sales; };
    frame();
    return *bag.sellWidget;
  }
  // Lists the IDs in the order of the cells, each followed by a space. Inactive cells are left
  // out, because they show no entry.
  static std::string seen(const SellWidget& widget) {
    std::string text;
    for (auto& cell : widget.grid->Objs())
      if (cell->active()) text += format("{0} ", cell->get<ItemIconWidget>()->ID());
    return text;
  }
  int sales = 0;
};

// The list needs three requests: two full ones with rings and one with the leaves. The second is
// refused once and has to be repeated, which makes four.
TEST_F(Sale, SoldEntriesLeaveTheListWithTheirReply) {
  auto& widget = begin();
  int maxCount = Data::table<GameParameters>()->MaxSellItemCount;
  for (int i = 0; i < 2 * maxCount; ++i) widget.addItem(addItem("Ring_01"));
  auto leaf = typeOf("Sunleaf");
  team->inventory->craftMaterials = {make<MaterialSchema>(7, leaf, 3), make<MaterialSchema>(7, leaf, 5)};
  // Leaves one piece of each stack: 2 of 3 and 4 of 5 are picked, so 6 are sold and 2 stay in the
  // bag.
  for (auto& stack : List(team->inventory->craftMaterials)) widget.addMaterial(stack, stack->num - 1);

  std::atomic<int> asked = 0;
  server.on<SellItems>([&](const SellItems& request) -> Ref<NetMsgResult> {
    if (++asked != 2) return make<SellItems::Result>();
    auto refusal = make<ServerError>();
    refusal->msg = "unknownerror";
    // Names the refused request, so that the error can be matched with it.
    refusal->reqPacketIdx = request.packetIdx;
    return refusal;
  });
  auto& bag = *team->inventory;
  frame();
  tap(widget.Btn_Sell->node());
  ASSERT_TRUE(wait([&] { return asked == 2; }));
  // The second request goes out after the first reply has been booked. By then one full load of
  // rings has left both the bag and the list, while the other load and the two stacks are still
  // listed.
  EXPECT_EQ(bag.items.size(), maxCount);
  EXPECT_EQ(widget.count(), maxCount + 2);
  EXPECT_EQ(sales, 0);

  server.take<SellItems>();
  // The moment when the refusal arrives isn't known, so each round tries to continue. Once the
  // request is no longer open, a call takes up the sale with the entries still listed.
  ASSERT_TRUE(wait([&] {
    widget.DoSell();  // no-op while a request is open
    return sales > 0;
  }));
  EXPECT_EQ(asked, 4);
  EXPECT_EQ(sales, 1);
  EXPECT_TRUE(bag.items.isEmpty());
  EXPECT_EQ(bag.countMaterial(leaf), 2);
  auto last = server.take<SellItems>().back();
  EXPECT_TRUE(last->items.isEmpty());
  ASSERT_EQ(last->mats.size(), 1) << "stacks of one type must be sent as one";
  EXPECT_EQ(last->mats[0]->num, 6);
}

TEST_F(Sale, AsksBeforeSellingValuableItems) {
  const std::string rs = text("sellspecialitem.rs"), slots = text("sellspecialitem.slot4"),
                    strength = text("sellspecialitem.str10"), tier = text("sellspecialitem.tier10");
  // Strengthening and tier count from 10 on, so 9 and 9 ask nothing. A slot grade of 3 is reported
  // by the slot4 text, while 2 isn't reported. Crusader_Weapon_05 is reported for its grade even
  // without any upgrade. The titles have a fixed order: grade, slots, strengthening, tier.
  const struct {
    const char* name;
    int strengthen, tier, slots;
    std::string titles;
  } cases[] = {{"Crusader_Weapon_04", 9, 9, 2, ""},
               {"Crusader_Weapon_04", 12, 10, 0, strength + ", " + tier},
               {"Crusader_Weapon_05", 10, 10, 3, rs + ", " + slots + ", " + strength + ", " + tier},
               {"Crusader_Weapon_05", 0, 0, 0, rs}};
  for (auto& it : cases) {
    ItemMaterialList list;
    // The stack must not add a title of its own.
    list.AddMaterial(addStack("Sunleaf"), 1, true, 0);
    list.AddItem(addItem(it.name,
                         [&](auto& item) {
                           item.strengthen = uint8_t(it.strengthen);
                           item.tier = uint8_t(it.tier);
                           item.optionSlotGrade = uint8_t(it.slots);
                         }),
                 0);
    // Without a title the sale goes on at once. Otherwise it waits for the answer, so the flag is
    // still false here.
    bool isSold = false;
    SellHelper::CheckSellingSpecialItem([&] { isSold = true; }, "confirm.sellspecial", SellHelper::checkItems(list));
    EXPECT_EQ(isSold, it.titles.empty());
    EXPECT_EQ(question(), it.titles.empty() ? "" : text("confirm.sellspecial", {it.titles}));
    // Closes the question, or the next case would find it still open.
    MessageWindow::CloseWnd();
  }
}

TEST_F(Sale, TappingAnEntryRemovesItFromTheSale) {
  auto& widget = begin();
  auto first = addItem("Ring_01"), second = addItem("Ring_01"), third = addItem("Ring_01");
  // The second ring is added twice but must be listed once.
  for (auto& ring : {first, second, third, second}) widget.addItem(ring);
  auto leaves = addStack("Sunleaf", 5);
  widget.addMaterial(leaves, 4);
  EXPECT_EQ(widget.filterMaterial(leaves, 5), 1);
  EXPECT_EQ(widget.filterMaterial(leaves, 2), 0);
  EXPECT_EQ(widget.list.getNumOfItem(leaves), 2) << "must not exceed the number in the bag";
  frame();
  EXPECT_EQ(seen(widget), format("1 2 3 {0} ", leaves->ID()));
  tap(*widget.grid->Objs()[1]);
  frame();
  EXPECT_EQ(seen(widget), format("1 3 {0} ", leaves->ID()));
  third->SetFlag(ItemFlag::Locked);
  // The grid now holds the first ring, the third and the leaves. Index 1 is the locked third ring,
  // which must stay, and index 0 is the first ring, which goes.
  tap(*widget.grid->Objs()[1]);
  tap(*widget.grid->Objs()[0]);
  frame();
  EXPECT_EQ(seen(widget), format("3 {0} ", leaves->ID()));
}

TEST_F(Sale, SellsPartsOfStacksToAnNpc) {
  auto ring = addItem("Ring_01");
  auto leaves = addStack("Sunleaf", 5);
  auto& window = *WindowManager::open<ItemSellWindow>(false, "merchant");
  // The ring is taken at once, whereas the five leaves first open the widget that asks for a
  // number.
  window.onSelected(ring);
  window.onSelected(leaves);
  ASSERT_TRUE(window.splitWidget->isActive());
  window.onSplitConfirm(leaves, 4);
  window.splitWidget->Close();
  // One leaf is left after picking 4, so it is added without a question and makes the 5 in the
  // request below.
  window.onSelected(leaves);
  EXPECT_FALSE(window.splitWidget->isActive()) << "must not ask for a number if only one is left";
  EXPECT_EQ(window.filter(leaves), 0);
  window.sellWidget->DoSell();
  auto sale = sent<SellItems>();
  ASSERT_TRUE(sale);
  EXPECT_EQ(sale->sellTo, "merchant");
  EXPECT_EQ(sale->mats[0]->num, 5);

  // The same window object is used again, so its earlier selection must be gone.
  WindowManager::open<ItemSellWindow>();
  EXPECT_EQ(window.sellWidget->count(), 0);
  window.onSelected(ring);
  window.sellWidget->DoSell();
  frame();
  EXPECT_FALSE(window.sellWidget->Btn_Sell->node().get<ButtonHandler>()->interactable())
      << "the button must be disabled without a selection";
}

}  // namespace
}  // namespace Kelvo
