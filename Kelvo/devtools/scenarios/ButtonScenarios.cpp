/*
 * Drives the user interface through node paths: one scenario logs the paths of clicked buttons,
 * the others click through fixed lists of paths. A list comes in two versions, and the nodes found
 * when it is requested decide which one is used. A tour subscribes to the click event, performs
 * its clicks and then stops itself, while OnStop() removes the subscription. The tower tour also
 * waits for the battle stage to change between its lists, because the buttons of the next list
 * belong to another stage.
 */
#include "Kelvo/devtools/scenarios/ButtonScenarios.h"

#include "engine/scene/Scene.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

// --- recording clicks

Routine TestScenario_Recorder::DoTest(Ref<Context>, Ref<Config>) {
  // The routine ends one frame later, but the handler stays registered until OnStop() removes it
  // with the same object and method.
  ButtonHandler::OnButtonClick.add(*this, &TestScenario_Recorder::ButtonHandler_OnButtonClick);
  co_await nextFrame();
}

void TestScenario_Recorder::OnStop() {
  ButtonHandler::OnButtonClick.remove(*this, &TestScenario_Recorder::ButtonHandler_OnButtonClick);
}

void TestScenario_Recorder::ButtonHandler_OnButtonClick(Node& btn, bool disabled) {
  // The quotes are part of the text: a button with the path a/b is logged as "@a/b", and as a
  // warning if it is disabled.
  Log(format("\"@{0}\"", SceneHelper::getPath(btn, "/")), disabled ? LogType::Warning : LogType::Log);
}

// --- paths of the buttons

namespace {

// Paths in screens with drawn templates, and in plain screens, whose nodes have other names.
struct Paths {
  List<Text> drawn, plain;
  // Looks for the node at each call, so the result fits the screen that is loaded at that moment.
  // Call it right before the clicks. If MainUI/canvas isn't found for whatever reason, the plain
  // list is the answer.
  const List<Text>& here() const { return findNode("MainUI/canvas") ? drawn : plain; }
};

// Joins by plain concatenation, so `top` must end with its slash, and an empty `top` leaves the
// names as full paths. Order and duplicates are kept, because an entry stands for one click.
List<Text> below(std::string_view top, std::initializer_list<std::string_view> names) {
  List<Text> paths = empty;
  for (auto name : names) paths.add(std::string(top).append(name));
  return paths;
}
constexpr std::string_view canvas = "MainUI/canvas/", ui = "MainUI/";

// The two lists needn't match entry by entry: the drawn one has seven clicks and closes with two
// on Btn_Close, the plain one has six and closes with one.
const Paths& skillWindow() {
  static const Paths paths{
      below(canvas, {"Windows/MainMenuWindow/Menu/TRMenu/menuBtns/Btn_Menu", "Windows/MenuWindow/mainbtns/Btn_Skill",
                     "Windows/SkillWindow/tabs/Tab_Job", "Windows/SkillWindow/jobList/scroll/grid/Item_00",
                     "Windows/SkillWindow/jobDesc/Btn_LevelUp", "Btn_Close", "Btn_Close"}),
      below(ui,
            {"windows/MainMenuWindow/btnGrid/tabMainMenu", "windows/MainMenuWindow/menus/mainMenu/Btn_Skill",
             "windows/SkillWindow/Panel/Tab_Masteries", "windows/SkillWindow/Panel/choice/masteries/grid/grid/Item_00",
             "windows/SkillWindow/Panel/mastery/Btn_LevelUp", "head/closeBtn"})};
  return paths;
}

const Paths& store() {
  static const std::string tabs = "Windows/StoreWindow/store/scroll/tabs/",
                           cells = "Windows/StoreWindow/store/list1/scroll_type1/grid_type_1/",
                           panel = "windows/StoreWindow/Panel/";
  // Built from the prefixes above, so the order of these static declarations matters.
  static const std::string crystal = cells + "Item_05", gold = cells + "Item_03", summon = cells + "Item_02",
                           plainCrystal = panel + "goods_Crystal/goods_Crystal/Item_00",
                           plainGold = panel + "goods_Gold/goods_Gold/Item_00",
                           plainSummon = panel + "goods_Summon/goods_Summon/Item_02";
  // A repeated entry is a repeated click on the same cell: three times crystal, four times gold,
  // twice summon. The sums inside the braces are temporary strings that below() sees as views,
  // which works because it builds its own strings before the full expression ends.
  static const Paths paths{
      below(canvas, {"Windows/MainMenuWindow/Menu/TRMenu/menuBtns/Btn_Store", tabs + "Tab_Crystal", crystal, crystal,
                     crystal, tabs + "Tab_Gold", gold, gold, gold, gold, tabs + "Tab_Summon", summon, summon,
                     tabs + "Tab_Costume", "Windows/StoreWindow/store/list3/scroll_type3/grid_type_3/Item_00",
                     "Windows/StoreWindow/result_big", "Btn_Close"}),
      below(ui, {"windows/MainMenuWindow/btnGrid/tabMainMenu", "windows/MainMenuWindow/menus/mainMenu/Btn_Store",
                 panel + "Tab_Crystal", plainCrystal, plainCrystal, plainCrystal, panel + "Tab_Gold", plainGold,
                 plainGold, plainGold, plainGold, panel + "Tab_Summon", plainSummon, plainSummon, panel + "Tab_Costume",
                 panel + "goods_Costume/goods_Costume/Item_00", "head/closeBtn"})};
  return paths;
}

const Paths& intoTower() {
  static const Paths paths{
      below(canvas,
            {"Windows/MainMenuWindow/Menu/TRMenu/menuBtns/Btn_Menu", "Windows/MenuWindow/mainbtns/Btn_BattleMenu",
             "Windows/BattleMenu/Main/MenuTop/Btn_INFINITE", "Windows/InfTowerWindow/stageList/scroll/grid/Item_00",
             "Windows/InfTowerWindow/battle/Btn_GameStart"}),
      below("MainUI/windows/MainMenuWindow/",
            {"btnGrid/tabBattleMenu", "menus/battleMenu/Btn_InfTower",
             "layer/InfTowerWindow/Panel/floors/floors/Item_00", "layer/InfTowerWindow/Panel/Btn_Start"})};
  return paths;
}
const Paths& outOfTower() {
  // The plain list has an empty prefix because Btn_Yes lies in MessageWindow, outside MainUI.
  static const Paths paths{
      below("MainUI/canvas/Windows/",
            {"MainMenuWindow/HeroControlWidget/controls/RBPivot/autoBattle", "DungeonResult/desc/success/Btn_Return"}),
      below("", {"MainUI/windows/MainMenuWindow/heroControlWidget/autoBattle",
                 "MainUI/windows/MainMenuWindow/btnGrid/Btn_Exit", "MessageWindow/Panel/Btn_Yes",
                 "MainUI/windows/InfTowerDungeonResultWindow/Panel/Btn_Return"})};
  return paths;
}
const Paths& backInField() {
  // In plain screens, no window is open by then.
  static const Paths paths{below(canvas, {"Btn_Close", "Btn_Close", "Btn_Close"}), empty};
  return paths;
}

}  // namespace

Routine ButtonTour::DoTest(Ref<Context>, Ref<Config>) {
  // Subscribes before the first click, so that a disabled button at the very start of the tour is
  // reported too.
  ButtonHandler::OnButtonClick.add(*this, &ButtonTour::ButtonHandler_OnButtonClick);
  co_await Tour();
  Stop(false);
}

void ButtonTour::OnStop() { ButtonHandler::OnButtonClick.remove(*this, &ButtonTour::ButtonHandler_OnButtonClick); }

void ButtonTour::ButtonHandler_OnButtonClick(Node& btn, bool disabled) {
  if (disabled) Log(format("{0} disabled {1}", btn.name, SceneHelper::getPath(btn, "/")), LogType::Error);
}

// The lists are static, so the reference is still valid while the returned routine runs.
Routine TestScenario_SkillWindow::Tour() { return ClickBtns(false, 0, 3, skillWindow().here()); }
Routine TestScenario_Store::Tour() { return ClickBtns(false, 0, 5, store().here()); }

Routine TestScenario_InfTowerDungeon::Tour() {
  co_await ClickBtns(false, 0, 3, intoTower().here());
  // The next here() is evaluated after this wait, and so chooses its list by the screen of the
  // tower, not by the one that was left.
  co_await WaitForBattleStage(20, [](auto& field) { return field.type == BattleType::InfTowerDungeon; });
  co_await ClickBtns(true, 60, 3, outOfTower().here());
  co_await WaitForBattleStage(20, [](auto& field) { return field.type == BattleType::Field; });
  co_await ClickBtns(true, 5, 3, backInField().here());
}

}  // namespace Kelvo
