// The plain template of the main screen.
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/CombatantStateHudWidget.h"
#include "Kelvo/battle/hud/FatigueSlider.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/TargetSelectWidget.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/quests/QuestWidgetList.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/events/EventNotifiers.h"
#include "Kelvo/screens/events/GlobalDropStatusUI.h"
#include "Kelvo/screens/guild/unions/UnionWidget.h"
#include "Kelvo/screens/items/AlertEquipItemPopup.h"
#include "Kelvo/screens/items/TempInventoryWidget.h"
#include "Kelvo/screens/social/chat/ChatWindowMini.h"
#include "Kelvo/screens/social/party/PartyWidget.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/MenuNotifiers.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/parts/PositionByOrientation.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/world/maps/ChannelWidget.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/WorldMapWindow.h"

namespace Kelvo {

using namespace PlainParts;
using namespace HudLook;

static constexpr float heroHeight = edge + 104, besideFatigue = edge + look.line + gap;

// Buttons left of the minimap: four that are always needed, and below them those that are only shown at times.
// addMenus() puts the others into the menu, since players rarely need them.
static void addTiles(MainMenuWindow& menu) {
  auto& node = addPane(menu.node(), "btnGrid");
  menu.btnGrid = node;
  constexpr Vector2 step{tile.x + gap, tile.y + gap};
  // Columns are counted from the minimap, rows from the top.
  auto place = [=](Node& button, const char* picture, int column, int row) {
    makeTile(button, picture);
    pin(button, {1, 1}, {-edge - map - gap - step.x * float(column), -edge - step.y * float(row)});
  };
  auto addTab = [&](const char* name, const char* text, const char* picture, int column, int row) {
    auto& tab = addPlain<TabMenu>(node, name);
    tab.setText(text);
    place(tab.node(), picture, column, row);
    return Live<TabMenu>(tab);
  };
  menu.tabInventory = addTab("tabInventory", "Bag", "bag", 1, 0);
  menu.tabMainMenu = addTab("tabMainMenu", "Menu", "menu", 0, 0);
  menu.tabBattleMenu = addTab("tabBattleMenu", "Battles", "battles", 0, 1);
  menu.Btn_ReturnToTown = addPlain<Button>(node, "Btn_Town");
  menu.Btn_Exit = addPlain<Button>(node, "Btn_Exit");
  place(menu.Btn_ReturnToTown->node(), "town", 1, 1);
  place(menu.Btn_Exit->node(), "exit", 1, 1);  // replaces Btn_Town in dungeons

  auto& calls = create("calls", &node);
  auto& grid = calls.add<GridLayout>();
  grid.setLines(GridLines::Columns, 2);
  grid.setCell(tile);
  grid.setSpacing({gap, gap});
  Rect::of(calls).setSize({step.x + tile.x, 2 * step.y});
  pin(calls, {1, 1}, {-edge - map - gap, -edge - 2 * step.y});
  auto addCall = [&](const char* name, const char* picture) {
    auto& button = addPlain<Button>(calls, name);
    makeTile(button.node(), picture);
    return Live<Button>(button);
  };
  menu.Btn_tempInven = addPlain<TempInventoryButton>(calls, "Btn_tempInven");
  menu.Btn_BattleStatus = addCall("Btn_Soon", "soon");
  menu.shinyBattleStatus = addMark(menu.Btn_BattleStatus->node(), "shine");
  menu.countBattleStatus = addText(*menu.shinyBattleStatus, "count", look.small);
  menu.countBattleStatus->colour = look.field;
  menu.Btn_StarterPack = addCall("Btn_Packs", "packs");
  menu.objStarterPackRewardAble = addMark(menu.Btn_StarterPack->node(), "gift");
  menu.Btn_ThaiNews = addCall("Btn_ThaiNews", "news");                     // only in one build stage
  menu.globalDropStatus = addPlain<GlobalDropStatusUI>(calls, "hotTime");  // last, since it keeps its place when empty
}

// Time and battery are below the minimap, beside the channel.
static void addStatus(MainMenuWindow& menu) {
  auto& node = menu.node();
  constexpr float below = edge + map + gap;
  auto& plate = addPicture(node, "status", {}, status, glass, look.round / 2);
  pin(plate, {1, 1}, {-edge - map + status.x, -below});
  auto& time = addPlain<Label>(plate.node(), "timelog");
  time.side = TextSide::Centre;
  time.setSize(textSize);
  time.hitTarget = false;
  stretch(time, {0, 0}, {1, 1}, {}, {30, 0});
  menu.timelog = time;
  auto addBattery = [&](const char* name, float opacity) {
    return Live(pin(addPicture(plate.node(), name, {}, {24, 12}, {1, 1, 1, opacity}, 2), {1, 0.5f}, {-gap, 0}));
  };
  menu.batteryBG = addBattery("batteryBG", 0.25f);
  menu.batteryBar = addBattery("batteryBar", 0.9f);
  menu.batteryBar->fillKind = FillKind::Horizontal;
  menu.batteryCharging = pin(addIcon(plate.node(), "charging", {}, 24), {1, 0.5f}, {-gap, 0});
  auto& mobile = addText(plate.node(), "netLTE", {}, {24, 10}, 12);
  mobile.setText("LTE");
  menu.netLTE = pin(mobile, {1, 1}, {-gap, 0}).node();
  auto& allies = addPlain<TabMenu>(node, "tabUnion");
  allies.setText("Allies");
  makeLine(allies.node(), "allies");
  Rect::of(allies.node()).setSize({map - status.x - gap, 34});
  menu.tabUnion = pin(allies, {1, 1}, {-edge, -below - status.y - gap});
}

// Quests, nearby units and notifications, of which the tabs show one list at a time.
static void addLists(MainMenuWindow& menu) {
  auto& node = addPane(menu.node(), "LeftTopMenu");
  menu.LeftTopMenu = node;
  constexpr float cards = 312, top = -268, tabHeight = 40;  // below a party of five
  auto asTab = [&](Node& tab, const char* picture, int column) {
    constexpr float width = (cards - 2 * gap) / 3;
    Rect::of(tab).setSize({width, tabHeight});
    pin(tab, {0, 1}, {edge + (width + gap) * float(column), top});
    makeLine(tab, picture);
  };
  menu.tab_quest = addPlain<TabMenu>(node, "tab_quest");
  menu.tab_quest->setText("Quests");
  menu.tab_targetSelect = addPlain<TabMenu>(node, "tab_targetSelect");
  menu.tab_targetSelect->setText("Nearby");
  menu.Btn_Push = addPlain<Button>(node, "Btn_Notices");
  asTab(menu.tab_quest->node(), "quests", 0);
  asTab(menu.tab_targetSelect->node(), "nearby", 1);
  asTab(menu.Btn_Push->node(), "notices", 2);
  addPlain<NotifierWidget>(menu.Btn_Push->node(), "badge").types = {NotifierManager::NotifyType::IngamePush};
  auto& list = addPlain<TargetSelectWidget>(node, "targetSelect");
  pin(list.node(), {0, 1}, {edge, top - tabHeight - gap});
  menu.targetSelect = list.node();
  auto& quests = addPlain<QuestWidgetList>(node, "questlist");
  pin(quests.node(), {0, 1}, {edge, top - tabHeight - gap});
  menu.questlist = quests.node();
  menu.underQuestList = create("underQuestList", &quests.node());
  pin(*menu.underQuestList, {0, 0}, {});
  auto& stop = addPlain<QuestAutoUI>(node, "questAuto").node();
  pin(stop, {0.5f, 0}, {});
  auto& place = stop.add<PositionByOrientation>();
  place.landscape = {0, 150};
  place.portrait = {0, 410};  // above the switches
  list.node().setActive(false);
  menu.targetSelectAvailableBattleTypes = {BattleType::Field, BattleType::GlobalField, BattleType::WorldBoss};
}

// Returns the layer of the menus.
static Node& addMenus(MainMenuWindow& menu) {
  auto& menus = create("menus", &menu.node());  // menus only resize themselves below a node without a layout
  Rect::of(menus).fill();
  menu.mainMenu = addPlain<MenuWindow>(menus, "mainMenu");
  menu.battleMenu = addPlain<BattleMenu>(menus, "battleMenu");
  auto& list = menu.mainMenu->node();
  auto addTile = [&]<class T>(Live<T>& control, const char* name, const char* picture) {
    control = addPlain<T>(list, name);
    makeTile(control->node(), picture, menuTile);
  };
  addTile(menu.Btn_Store, "Btn_Store", "shop");
  addTile(menu.tabNews, "tabNews", "news");
  menu.tabNews->setText("News");
  addTile(menu.Btn_EventAchievement, "Btn_Goals", "goals");
  addTile(menu.Btn_EventPremiumPass, "Btn_Pass", "pass");
  for (auto [button, type] : {std::pair(menu.Btn_EventAchievement, NotifierManager::NotifyType::EventAchievement),
                              {menu.Btn_EventPremiumPass, NotifierManager::NotifyType::EventPremiumPass}})
    addPlain<EventButtonNotifierWidget>(button->node(), "badge").types = {type};
  auto& waiting = addPlain<MenuNotifierWidget>(menu.tabMainMenu->node(), "badge");
  menu.tabMainMenu->notifier = waiting;
  waiting.childParent = menu.mainMenu->node();
  for (auto& badge : waiting.childParent->getBelow<NotifierWidget>(true)) waiting.types.addAll(badge->types);
  for (auto& window : {Live<WidgetWindow>(menu.mainMenu), menu.battleMenu})
    pin(window->node(), {1, 1}, {-edge - map - tile.x - 2 * gap, -edge - tile.y - gap});  // below the bag
  return menus;
}

// Adds the gauges below the hero's portrait. In portrait, open menus cover them.
static void addFatigue(MainMenuWindow& menu, const Node& menus) {
  float down = -heroHeight;
  for (auto [gauge, type] : {std::pair(&menu.battleFatigue, FatigueSlider::FatigueType::Battle),
                             {&menu.resrcFatigue, FatigueSlider::FatigueType::Resrc}}) {
    *gauge = addPlain<FatigueSlider>(menu.node(), std::string(toText(type)));
    (*gauge)->fatigueType = type;
    localize(*(*gauge)->popupDetailText, "fatiguestate", toText(type));
    pin((*gauge)->node(), {0, 1}, {edge, down});
    (*gauge)->node().setIndex(menus.index());
    down -= Rect::of((*gauge)->node()).size().y + gap;
  }
}

// Gold and crystals are below the hero's bars, which is the only free place in portrait.
static void addValues(MainMenuWindow& menu) {
  auto& values = menu.node().add<OpenInfoBar>();
  values.coin = values.cash = true;
  auto& amounts = addPart(menu.node(), "values", {}, {});
  pin(amounts, {0, 1}, {84, -52});
  amounts.setScale(Vector3::one * 0.9f);  // leaves room for the buttons in portrait, even for large amounts
  values.place = amounts.rect();
}

// The button for friends is above the chat, as are notices about them.
static void addSocial(MainMenuWindow& menu) {
  auto& chat = menu.chatMini->node();
  menu.tabSocial = addPlain<TabMenu>(chat, "tabSocial");
  Rect::of(menu.tabSocial->node()).setSize({look.line, look.line});
  pin(menu.tabSocial->node(), {0, 1}, {3 * (look.line + gap), 0});
  makeIconButton(menu.tabSocial->node(), "friends");
  menu.socialWidget = addPlain<SocialWidget>(menu.node(), "socialWidget");
  auto& notices = menu.socialWidget->notifier->node();
  notices.setParent(&chat, false);
  pin(notices, {0, 1}, {0, look.line / 2 + gap});
  menu.unionWidget = addPlain<UnionWidget>(menu.node(), "unionWidget");
}

// The layers fill the whole screen. From back to front: hero controls, texts over heads, everything that can be
// pressed.
void MainMenuWindow::plain(Node& node) {
  node.add<FitContent>();
  Rect::of(node).fill();
  showCloseBtn = showCloseBtnLine = false;
  hudRoot = addPane(node, "layer");
  chatBaloonRoot = addPane(node, "layer");
  heroControlWidget = addPlain<HeroControlWidget>(node, "heroControlWidget");
  auto& stick = heroControlWidget->joystick->node();
  stick.setParent(&node, false);
  stick.setIndex(0);
  for (auto* layer : {&controlPivot, &dungeonUIPivot, &targetHudPivot, &minimapPivot}) *layer = addPane(node, "layer");

  addTiles(*this);
  addStatus(*this);
  addLists(*this);
  mainTargetHud = addPlain<MainTargetHud>(node, "mainTargetHud");  // behind open menus
  bossTargetHud = addPlain<BossTargetHud>(node, "bossTargetHud");
  party = addPlain<PartyWidget>(node, "party");                   // its menu opens over the quests and the target
  pin(party->node(), {0, 1}, {besideFatigue, -heroHeight - 12});  // its buttons are above that
  auto& menus = addMenus(*this);
  addFatigue(*this, menus);
  objAlertEquipItem = addPlain<AlertEquipItemPopup>(node, "better");
  pin(objAlertEquipItem->node(), {0, 1}, {besideFatigue, -heroHeight});
  objAlertEquipItem->node().setActive(false);
  addValues(*this);
  minimap = addPlain<MinimapWidget>(node, "minimap");
  minimap->node().setIndex(dungeonUIPivot->index());  // the map of a battle mode covers it
  channelWidget = addPlain<ChannelWidget>(node, "channelWidget");
  chatMini = addPlain<ChatWindowMini>(node, "chatMini");
  addSocial(*this);
  // The list of buffs opens over the party and the quests.
  auto& buffs = *heroControlWidget->stateHud->listObj;
  buffs.setParent(&node, false);
  pin(buffs, {0, 1}, {80, -edge - 108});
  chatPivot = addPane(node, "layer");  // windows in these two layers are large, and in front of all other parts
  battleWindowPivot = addPane(node, "layer");
  pushWidget = addPlain<IngamePushWidget>(node, "notices");
}

}  // namespace Kelvo
