/*
 * Checks crafting from the rules up to the windows. The rule tests call the functions directly
 * with a prepared bag, level and amount of gold. The window tests open the craft window for a
 * recipe, tap its controls and let a scripted server answer, accept or refuse. Frames have to pass
 * between a change and its check, because the windows refresh themselves later, and effects take
 * time of their own.
 */
#include "Kelvo/screens/enhancement/crafting/Crafting.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/contents/CraftInfoManager.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/screens/enhancement/crafting/CraftableGrid.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftResultWindow.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftWindow.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

using Crafting::Refusal;
using enum JobType;

// The numbers in the tests follow from these recipes: a bar takes 3 ore and 5 gold, a sword takes
// 4 bars and 4 pelts.
constexpr const char *bar = "Copper_Bar", *ore = "Copper_Ore", *sword = "Crusader_Weapon_02", *pelt = "Wolf_Pelt";

struct Workshop : BagTest {
  // Enough gold that the window tests aren't refused for the price. Tests about gold set their own
  // amount.
  Workshop() { team->team->gold = 1000; }
  static Crafting::Recipe recipe(std::string_view name) { return Data::row<CraftTable>(typeOf(name)); }
  int64_t count(const char* name) { return team->inventory->countMaterial(typeOf(name)); }
  // The grid also keeps inactive cells, which must not be counted.
  static int shownCells(const Live<SmartGrid>& grid) {
    return int(std::ranges::count_if(grid->Objs(), [](auto& cell) { return cell->active(); }));
  }
  static Ref<ServerError> refuse(const NetMsgBase& request) {
    auto error = make<ServerError>();
    // Names the request that is refused, so that the error can be matched to it.
    error->reqPacketIdx = request.packetIdx;
    error->msg = "insufficient_inventory";
    return error;
  }
  static std::string text(const char* key) { return LocalStringMgr::getString("toasts", key).str(); }
};

TEST_F(Workshop, BagLimitsTheCountAndFirstMissingRequirementIsReported) {
  constexpr int secondLevel = 50;
  using Bag = std::vector<std::pair<const char*, int>>;
  // Each case fails at one requirement, and some lack later ones too, which shows the order of the
  // checks. With 2 ore and no gold the materials are reported, and a sword at the first level
  // reports the level although there is no gold either. The counts show the limits: 90,000 ore
  // would be enough for 30,000 bars but gives 10,000, and 400 bars and pelts would be enough for
  // 100 swords but give 20. With 11 pelts at 4 each, 2 swords remain.
  const struct {
    const char* name;
    Bag bag;
    int exp, gold, count;
    Refusal refusal;
  } cases[] = {
      {bar, {{ore, 7}}, 0, 5, 2, Refusal::None},
      {bar, {{ore, 2}}, 0, 0, 0, Refusal::NeedMaterials},
      {bar, {{ore, 90'000}}, 0, 4, 10'000, Refusal::NeedGold},
      {sword, {{bar, 400}, {pelt, 400}}, 0, 0, 20, Refusal::NeedLevel},
      {sword, {{bar, 400}, {pelt, 11}}, secondLevel, 200, 2, Refusal::None},
      {"Traveller_Body_03", {}, 0, 0, 0, Refusal::NotAvailable},
      {"Festival_Mask_01", {{"Linen", 10}, {"Thorn_Seed", 10}}, 0, 500, 1, Refusal::None},
  };
  for (auto& it : cases) {
    // A new bag for each case, so that nothing is left over from the one before.
    team->inventory = make<Inventory>(7);
    for (auto& [name, number] : it.bag) addStack(name, number);
    team->team->SetJobExp(Blacksmithing, it.exp);
    team->team->gold = it.gold;
    EXPECT_EQ(Crafting::CalcCraftableCount(team, recipe(it.name)), it.count) << it.name;
    EXPECT_EQ(Crafting::getRefusal(team, *recipe(it.name), 1), it.refusal) << it.name;
  }

  team->inventory = make<Inventory>(7);
  for (auto* name : {ore, bar, pelt}) addStack(name, 90);
  team->team->SetJobExp(Blacksmithing, secondLevel);
  // With the bag full, a sword finds no room, while bars can still join the stack added above.
  fill();
  EXPECT_EQ(Crafting::getRefusal(team, *recipe(sword), 1), Refusal::NeedSpace);
  // 150 gold pays for 30 bars at 5 each, and 31 would cost 155.
  team->team->gold = 150;
  EXPECT_EQ(Crafting::getRefusal(team, *recipe(bar), 30), Refusal::None) << "the products fit on the existing stack";
  EXPECT_EQ(Crafting::getRefusal(team, *recipe(bar), 31), Refusal::NeedGold) << "each attempt has its price";

  // A recipe without materials can't be made at all. Then ore is added twice, with the counts 0
  // and 9: the first is skipped and the second gives 90 / 9 = 10.
  CraftData own;
  own.id = typeOf(bar);
  EXPECT_EQ(Crafting::CalcCraftableCount(team, &own), 0);
  for (int number : {0, 9}) {
    auto material = make<CraftMaterial>();
    material->type = typeOf(ore);
    material->count = number;
    own.materials.add(material);
  }
  EXPECT_EQ(Crafting::CalcCraftableCount(team, &own), 10) << "a material with the count 0 must not limit the number";
}

TEST_F(Workshop, RecipesAreFilteredAndSorted) {
  // A small table replaces the real one, with the columns for category, disabled and required
  // level set for each case. Copper_Ore is disabled and must not appear in any list. In category b
  // the first recipe makes equipment, so Linen is sorted by level with the others. Linen and
  // Ring_02 both need level 4, and the lower item level puts Linen first.
  auto table = make<CraftTable>();
  for (auto& row : readLines<CraftData>("Moonbell,,0,Alchemy,a,,1,Gold,1,1,,,,,TRUE,Linen,1\n"
                                        "Silver_Ore,,0,Alchemy,a,,3,Gold,1,1,,,,,,Linen,1\n"
                                        "Sunleaf,,0,Alchemy,a,,9,Gold,1,1,,,,,,Linen,1\n"
                                        "Copper_Ore,,0,Alchemy,a,TRUE,1,Gold,1,1,,,,,,Linen,1\n"
                                        "Ring_02,,0,Alchemy,b,,4,Gold,1,1,,,,,,Linen,1\n"
                                        "Ring_03,,0,Alchemy,b,,2,Gold,1,1,,,,,TRUE,Linen,1\n"
                                        "Linen,,0,Alchemy,b,,4,Gold,1,1,,,,,,Linen,1\n"
                                        "Saint_Weapon_02,,0,Alchemy,b,,1,Gold,1,1,,,,,,Linen,1\n"))
    table->Add(row);
  table->OnPostLoadData(true);
  // getRecipes reads the table from the current data, so the replacement has to be there before
  // the first call.
  Data::current()->tables[DataSet::positionOf<CraftTable>()] = table;
  Crafting::ClassFilter classes;
  classes.InitFilter();
  auto listed = [&](const char* category, bool descending) {
    std::string names;
    for (auto& row : Crafting::getRecipes(team, Alchemy, category, classes, descending)) names += toText(row->id) + " ";
    return names;
  };
  EXPECT_EQ(listed("a", false), "Sunleaf Silver_Ore Moonbell ")
      << "materials must be sorted by number, craftable ones first";
  EXPECT_EQ(listed("a", true), "Moonbell Silver_Ore Sunleaf ");
  EXPECT_EQ(listed("b", false), "Saint_Weapon_02 Ring_03 Linen Ring_02 ")
      << "equipment must be sorted by the required level";
  EXPECT_EQ(listed("b", true), "Ring_02 Linen Ring_03 Saint_Weapon_02 ");
  // Only the weapon of another class drops out. The rings and Linen stay.
  classes.SelectType(BaseAbilityClassType::Crusader);
  EXPECT_EQ(listed("b", false), "Ring_03 Linen Ring_02 ") << "equipment for all classes must stay in the list";
  EXPECT_FALSE(classes.isChecked(0));
  // Checking the remaining classes one by one must also check the entry for all of them.
  for (int i = 1; i < classes.size(); ++i)
    if (!classes.isChecked(i)) classes.press(i);
  EXPECT_TRUE(classes.isChecked(0));
}

TEST_F(Workshop, ReplyIsAppliedAtOnceAndShownAfterTheEffect) {
  addStack(ore, 7);
  auto& window = *WindowManager::open<ItemCraftWindow>(false, recipe(bar));
  auto& made = *window.resultWindow;
  made.tmp_resultCount->node().get<LabelLocalFormat>()->stringkey = "";
  window.effSliderTime = 0.2f;
  // The server's answer reads this by reference, so the change near the end of the test applies to
  // the second request.
  int paid = 6;
  server.on<CraftItem>([&](const CraftItem&) {
    auto reply = make<CraftItem::Result>();
    reply->reward = make<RewardInfo>();
    reply->reward->materials = {make<MaterialSchema>(7, typeOf(bar), 3)};
    reply->removed = {make<MaterialSchema>(7, typeOf(ore), paid)};
    reply->job = Blacksmithing;
    reply->exp = 340;  // 20% of level 3
    return reply;
  });
  // Records the ore at each notice of a changed bag. One entry with 1 left of 7 means that the
  // whole reply was applied before a single notice was sent.
  std::vector<int64_t> told;
  auto listening = Session::onModifiedInventory.listen([&] { told.push_back(count(ore)); });
  frame();
  EXPECT_EQ(window.countSlider->slider->max(), 2);
  auto& input = *window.countSlider->input;
  // A number too large for 32 bits falls to the maximum of 2, a lone minus sign leaves the value
  // as it was, and 0 rises to 1.
  for (auto& [typed, shown] : {std::pair("99999999999", "2"), {"-", "2"}, {"0", "1"}}) {
    tap(input.node());
    type(typed);
    type(Key::Enter);
    EXPECT_EQ(input.text(), shown) << typed;
  }
  // The number is typed without Enter and the windows are refreshed before the tap. The request
  // must still ask for 2.
  tap(input.node());
  type("2");
  WindowManager::Invalidate();  // as when the hero picks up an item in the meantime
  frame();
  tap(window.Btn_Craft->node());
  ASSERT_TRUE(wait([&] { return count(bar) == 3; }));
  EXPECT_EQ(server.take<CraftItem>().at(0)->count, 2);
  EXPECT_EQ(told, std::vector<int64_t>{1});
  // The bars are already in the bag, but the result waits for the effect.
  EXPECT_FALSE(made.isActive());
  ASSERT_TRUE(wait([&] { return made.isActive(); }));
  EXPECT_EQ(made.tmp_resultCount->text(), "2 3") << "must show the numbers of attempts and of products";
  EXPECT_EQ(window.tmpJobLevel->text(), "Lv.1") << "the level must change only after the result has been shown";

  frame();
  tap(*made.btnClose);
  EXPECT_EQ(window.tmpExpText->text(), "Exp +340");
  // Counts the steps in which the gauge drops. From level 1 to 20% of level 3 it fills up twice
  // and starts over twice, then stops at 0.2. The 60 steps of 0.02 give it 1.2 seconds.
  int fallen = 0;
  float last = 0;
  for (int i = 0; i < 60; ++i) {
    engine.step(0.02f);
    fallen += window.imgExpGauge->fill < last;
    last = window.imgExpGauge->fill;
  }
  EXPECT_EQ(fallen, 2) << "the gauge must restart once for each level";
  EXPECT_NEAR(last, 0.2f, 0.001f);
  EXPECT_EQ(window.tmpJobLevel->text(), "Lv.3");

  addStack(ore, 3);
  // The bag holds 4 ore, so the server claims more than there is. The 3 new bars must arrive all
  // the same.
  paid = 100;
  window.Invalidate();
  frame();
  tap(window.Btn_Craft->node());
  EXPECT_TRUE(wait([&] { return count(bar) == 6; })) << "products must be added even if a material is missing";
}

TEST_F(Workshop, CutSceneEndsTheEffect) {
  addStack(ore, 3);
  // The reply brings no products and takes no materials, since only the effect matters here.
  server.on<CraftItem>([](const CraftItem&) {
    auto reply = make<CraftItem::Result>();
    reply->job = Blacksmithing;
    return reply;
  });
  auto& window = *WindowManager::open<ItemCraftWindow>(false, recipe(bar));
  frame();
  tap(window.Btn_Craft->node());
  // The lock covers the screen while the effect runs.
  ASSERT_TRUE(wait([&] { return window.objScreenLock->active(); }));
  auto& windows = WindowManager::instance()->root->node();
  // Switching the windows off and on, as a cut scene does, stops the effect halfway. If the lock
  // stayed, the player couldn't use the window any more.
  windows.setActive(false);
  windows.setActive(true);
  EXPECT_FALSE(window.objScreenLock->active());
}

TEST_F(Workshop, RefusalsShowTheReason) {
  auto& window = *WindowManager::open<ItemCraftWindow>(false, recipe(bar));
  // The window has to read the bag again before the tap, because the test changes it between two
  // presses.
  auto press = [&] {
    window.Invalidate();
    frame();
    tap(window.Btn_Craft->node());
    return toast();
  };
  EXPECT_EQ(press(), text("craftitem.needmaterials"));
  // The slider stays at 1 even when nothing can be made, and the missing materials are noticed
  // without asking the server.
  EXPECT_EQ(window.countSlider->value(), 1);
  EXPECT_TRUE(server.take<CraftItem>().empty());
  addStack(ore, 3);
  // Now the window finds nothing wrong, so the reason has to come from the server's error.
  server.on<CraftItem>(refuse);
  auto said = press();  // the reply may arrive at once
  EXPECT_TRUE(!said.empty() || wait([&] { return !(said = toast()).empty(); }));
  EXPECT_EQ(said, text("craftitem.needinventoryspace"));
}

TEST_F(Workshop, BackButtonReturnsFromMaterialsToTheirRecipe) {
  auto open = [this](const char* name, bool fromMaterial) {
    auto& window = *WindowManager::get<ItemCraftWindow>(true);
    // Both flags must be set before the window opens the recipe. They keep the change of tabs from
    // clearing the list of earlier recipes.
    if (fromMaterial) window.dontCraftMaterialStackClearTabs = window.dontCraftMaterialStackClearSubTabs = true;
    WindowManager::open<ItemCraftWindow>(false, recipe(name));
    frame();
  };
  open("HPPotion_01", false);
  auto& window = *WindowManager::get<ItemCraftWindow>(false);
  auto back = [&] {
    // A hidden button counts as no way back, whatever its text still says.
    auto& button = window.btnPrevCraftMaterial->node();
    return button.active() ? window.tmpPrevCraftMaterial->text().str() : "";
  };
  auto name = [](const char* item) { return ItemDescTool::BuildName(typeOf(item)).str(); };
  auto follow = [&](const char* material) {
    tap(*window.materialGrid->Objs()[0]);
    open(material, true);
  };
  EXPECT_EQ(back(), "");
  follow(sword);
  EXPECT_EQ(back(), name("HPPotion_01"));
  follow(bar);
  EXPECT_EQ(back(), name(sword));
  // The path is potion, sword, bar. One step back selects the sword and leaves the potion as the
  // next step.
  tap(window.btnPrevCraftMaterial->node());
  frame();
  EXPECT_EQ(window.selected(), recipe(sword));
  EXPECT_EQ(back(), name("HPPotion_01")) << "going back must keep the earlier recipes";
  follow(bar);
  // The bar belongs to the first tab, so the second one is a different trade.
  tap(window.tabs->node().getBelow<TabMenu>(false)[1]->node());
  frame();
  EXPECT_EQ(back(), "") << "selecting another profession must clear the previous recipes";
}

TEST_F(Workshop, FilterIsAppliedWhenItCloses) {
  auto& window = *WindowManager::open<ItemCraftWindow>(false, recipe(sword));
  for (int i = 0; i < 3; ++i) frame();  // until the layout has placed the list
  int all = shownCells(window.craftGrid);
  tap(window.Btn_Filter->node());
  frame();
  // The first entry stands for all classes and the second for the Crusader, so the taps start at
  // the third. Each was checked before and is now cleared.
  auto& classes = window.filterGrid->Objs();
  for (size_t i = 2; i < classes.size(); ++i) tap(*classes[i]);  // deselects all but the Crusader
  frame();
  // The list must not change while the filter is still open.
  EXPECT_EQ(shownCells(window.craftGrid), all);
  tap(*window.objExitFilter);
  frame();
  EXPECT_EQ(shownCells(window.craftGrid), 2);
  tap(window.Btn_Filter->node());
  // The first entry brings back all classes with one tap.
  tap(*classes[0]);
  tap(*window.objExitFilter);
  frame();
  EXPECT_EQ(shownCells(window.craftGrid), all);
  // The button for the player's own class has the same effect as choosing the Crusader by hand.
  tap(window.Btn_MyClassItemType->node());
  frame();
  EXPECT_EQ(shownCells(window.craftGrid), 2);
  WindowManager::open<ItemCraftWindow>(false, recipe("Saint_Weapon_02"));
  frame();
  EXPECT_EQ(window.selected(), recipe("Saint_Weapon_02"))
      << "the requested recipe must be selected, although the filter hides it";
}

TEST_F(Workshop, EventsHaveATabWhileTheyLast) {
  auto& specials = module<SpecialInfoManager>();
  auto festival = make<EventDataInfo>();
  festival->eventType = EventDataType::Achievement;
  festival->title = "Carnival";
  auto craft = make<EventRewardItemUnit>();
  craft->achievementTaskType = AchievementTaskType::SpecialCraft;
  // The event names the product of its recipe by the item's number.
  craft->condition = int(typeOf("Festival_Mask_01"));
  festival->rewards = {craft};
  // Joins the names of the tabs, the selected subtab and the selected trade into one text, so that
  // one comparison covers all three.
  auto tabs = [&](Crafting::Recipe opened) {
    auto& window = *WindowManager::open<ItemCraftWindow>(false, opened);
    frame();
    std::string names;
    for (auto& tab : window.tabs->GetDatas()) names += tab->getText().str() + " ";
    return names + window.subtabs->GetSelected()->getText().str() + " " + toText(window.selectedTab());
  };
  auto name = [](JobType job) { return MonsterDescTool::BuildJobName(job).str() + " "; };
  std::string trades;
  for (auto job : {Blacksmithing, Leatherworking, Tailoring, Jewelcrafting, Alchemy, Assistant, Costume})
    trades += name(job);
  // While the event runs it adds a tab at the end, and its title becomes the name of the subtab.
  specials.updateAllspecialInfoList({festival});
  EXPECT_EQ(tabs(recipe("Festival_Mask_01")), trades + name(Event) + "Carnival Event");
  // The window was last on the event's tab. When that is gone and no recipe is requested, it must
  // fall back to the first trade and its weapons.
  specials.updateAllspecialInfoList(TovakCoreLib::empty);
  EXPECT_EQ(tabs(nullptr), trades + MonsterDescTool::BuildItemCraftCategory("weapon").str() + " Blacksmithing");
}

// The bag is empty, so an ordinary request would be refused before it is sent. Three taps on the
// price or on the product's name send a special request instead, and the two differ in forceCall.
TEST_F(Workshop, ManagersCraftWithoutMaterials) {
  auto& window = *WindowManager::open<ItemCraftWindow>(false, recipe(bar));
  server.on<CheatCraft>(refuse);
  frame();
  for (bool isManager : {false, true}) {
    Session::SetManager(isManager);
    for (auto& [part, forceCall] :
         {std::pair(&window.priceWidget->node(), false), {&window.tmp_resultName->node(), true}}) {
      for (int i = 0; i < 3; ++i) tap(*part);
      // For other players the taps are made too, but there is no request to look at.
      if (!isManager) continue;
      auto request = sent<CheatCraft>();
      ASSERT_TRUE(request);
      EXPECT_EQ(request->forceCall, forceCall);
      // Waits for the refusal to be shown before the next part is tapped.
      EXPECT_TRUE(wait([] { return !toast().empty(); }));
    }
  }
}

TEST_F(Workshop, ResultStaysOpenUntilItsEffectEnds) {
  auto& shop = *WindowManager::open<ItemCraftWindow>();
  auto& window = *shop.resultWindow;
  shop.openChildWindow(window, {}, true);
  window.startEff(0.2f);
  // A click during the effect must not close the window at once. It closes later without another
  // click.
  window.OnClick();
  EXPECT_TRUE(window.isActive());
  EXPECT_TRUE(wait([&] { return !window.isActive(); }));
  // Shown without a running effect, the window closes on the first click.
  window.Show(true);
  window.OnClick();
  EXPECT_FALSE(window.isActive());
}

TEST_F(Workshop, MaterialListsTheRecipesThatUseIt) {
  // The manager needs the team before it can tell which recipes use a material.
  module<CraftInfoManager>().OnLogIn(team);
  auto& grid = addPlain<CraftableGrid>(canvas.node(), "grid");
  ItemType chosen{};
  auto choose = [&](ItemType type) { chosen = type; };
  // No recipe uses this potion, so the grid hides itself.
  grid.Set(typeOf("HPPotion_02"), choose);
  EXPECT_FALSE(grid.node().active());
  grid.Set(typeOf("Linen"), choose);
  EXPECT_EQ(grid.tmp_count->text(), "x5");
  auto tapOn = [&](const char* made) {
    for (auto& cell : grid.grid->Objs()) {
      // Sets the first cell to the wanted recipe and clicks it, so the test doesn't depend on the
      // order of the list. The loop ends after this one cell.
      cell->get<CraftIconWidget>()->Set(typeOf(made), recipe(made)->hide == false, choose);
      return cell->get<CraftIconWidget>()->onClickItem();
    }
  };
  tapOn("Traveller_Body_03");
  EXPECT_EQ(toast(), text("craft.unknownReceipe"));
  tapOn("Festival_Mask_01");
  EXPECT_EQ(toast(), text("craft.unknownReceipe")) << "must be refused after the end of the event";
  // Neither refusal may have run the callback.
  EXPECT_EQ(chosen, ItemType());
  tapOn("Traveller_Body_02");
  EXPECT_EQ(chosen, typeOf("Traveller_Body_02"));

  auto& few = create("few", &canvas.node()).add<CraftableWidget>();
  // Linen has five recipes, so three cells leave 2 for the label. The widget has no grid here and
  // must work without one.
  for (int i = 0; i < 3; ++i) few.craftables.add(addPlain<CraftIconWidget>(few.node(), "slot"));
  few.tmp_noShowCount = addPlain<Label>(few.node(), "more");
  few.Set(typeOf("Linen"), choose);
  EXPECT_EQ(few.tmp_noShowCount->text(), "X 2");
  // The cell showed a recipe for Linen before and must not keep it.
  few.Set(typeOf("HPPotion_02"), choose);
  EXPECT_FALSE(few.craftables[0]->node().active());
}

}  // namespace
}  // namespace Kelvo
