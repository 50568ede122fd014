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

// Buttons left of the minimap, with columns counted from there and rows from the top. In portrait, the hero's bars
// leave less room. Buttons that are only shown on some days are at the bottom or the outer end.
static void addTiles(MainMenuWindow& menu) {
  auto& node = menu.node();
  struct Cell {
    int column, row;
  };
  auto place = [](Node& button, Cell landscape, Cell portrait) {
    auto at = [](Cell cell) {
      return Vector2(-edge - map - gap - (tile.x + gap) * float(cell.column), -edge - (tile.y + gap) * float(cell.row));
    };
    pin(button, {1, 1}, {});
    auto& places = button.add<PositionByOrientation>();
    places.landscape = at(landscape);
    places.portrait = at(portrait);
  };
  auto addTab = [&](const char* name, const char* text, const char* picture, Cell landscape, Cell portrait) {
    auto& tab = addPlain<TabMenu>(node, name);
    tab.setText(text);
    makeTile(tab.node(), picture);
    place(tab.node(), landscape, portrait);
    return Live<TabMenu>(tab);
  };
  auto addButton = [&](const char* name, const char* picture, Cell landscape, Cell portrait) {
    auto& button = addPlain<Button>(node, name);
    makeTile(button.node(), picture);
    place(button.node(), landscape, portrait);
    return Live<Button>(button);
  };
  menu.tabMainMenu = addTab("tabMainMenu", "Menu", "menu", {0, 0}, {0, 0});
  menu.tabBattleMenu = addTab("tabBattleMenu", "Battles", "battles", {0, 1}, {0, 1});
  menu.tabInventory = addTab("tabInventory", "Bag", "bag", {1, 0}, {1, 0});
  menu.Btn_ReturnToTown = addButton("Btn_Town", "town", {1, 1}, {0, 2});
  menu.Btn_Exit = addButton("Btn_Exit", "exit", {1, 1}, {0, 2});  // replaces Btn_Town in dungeons
  menu.Btn_Store = addButton("Btn_Store", "shop", {2, 0}, {2, 1});
  menu.Btn_BattleStatus = addButton("Btn_Soon", "soon", {2, 1}, {1, 2});
  menu.shinyBattleStatus = addMark(menu.Btn_BattleStatus->node(), "shine");
  menu.countBattleStatus = addText(*menu.shinyBattleStatus, "count", look.small);
  menu.countBattleStatus->colour = look.field;
  menu.tabSocial = addTab("tabSocial", "Friends", "friends", {3, 0}, {1, 1});
  menu.tabNews = addTab("tabNews", "News", "news", {3, 1}, {2, 2});
  menu.Btn_tempInven = addPlain<TempInventoryButton>(node, "Btn_tempInven");
  place(menu.Btn_tempInven->node(), {0, 2}, {0, 3});
  menu.globalDropStatus = addPlain<GlobalDropStatusUI>(node, "hotTime");
  place(menu.globalDropStatus->node(), {1, 2}, {1, 4});
  menu.Btn_StarterPack = addButton("Btn_Packs", "packs", {2, 2}, {3, 2});
  menu.objStarterPackRewardAble = addMark(menu.Btn_StarterPack->node(), "gift");
  menu.Btn_EventAchievement = addButton("Btn_Goals", "goals", {3, 2}, {0, 4});
  menu.Btn_EventPremiumPass = addButton("Btn_Pass", "pass", {4, 0}, {1, 3});
  for (auto [button, type] : {std::pair(menu.Btn_EventAchievement, NotifierManager::NotifyType::EventAchievement),
                              {menu.Btn_EventPremiumPass, NotifierManager::NotifyType::EventPremiumPass}})
    addPlain<EventButtonNotifierWidget>(button->node(), "badge").types = {type};
  menu.Btn_ThaiNews = addButton("Btn_ThaiNews", "news", {4, 1}, {2, 3});  // only in one build stage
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
  auto& allies = addPlain<TabMenu>(node, "tabUnion");
  allies.setText("Allies");
  makeLine(allies.node(), "allies");
  Rect::of(allies.node()).setSize({map - status.x - gap, 34});
  menu.tabUnion = pin(allies, {1, 1}, {-edge, -below - status.y - gap});
}

// Quests, nearby units and notifications, of which the tabs show one list at a time.
static void addLists(MainMenuWindow& menu) {
  auto& node = menu.node();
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
  pin(addPlain<QuestAutoUI>(node, "questAuto").node(), {0.5f, 0}, {0, 150});
  list.node().setActive(false);
  menu.targetSelectAvailableBattleTypes = {BattleType::Field, BattleType::GlobalField, BattleType::WorldBoss};
}

// Returns the layer of the menus.
static Node& addMenus(MainMenuWindow& menu) {
  auto& menus = create("menus", &menu.node());  // menus only resize themselves below a node without a layout
  Rect::of(menus).fill();
  menu.mainMenu = addPlain<MenuWindow>(menus, "mainMenu");
  menu.battleMenu = addPlain<BattleMenu>(menus, "battleMenu");
  auto& waiting = addPlain<MenuNotifierWidget>(menu.tabMainMenu->node(), "badge");
  menu.tabMainMenu->notifier = waiting;
  waiting.childParent = menu.mainMenu->node();
  for (auto& badge : waiting.childParent->getBelow<NotifierWidget>(true)) waiting.types.addAll(badge->types);
  for (auto& list : {Live<WidgetWindow>(menu.mainMenu), menu.battleMenu})
    pin(list->node(), {1, 1}, {-edge - map - tile.x - 2 * gap, -86});  // below the currencies in portrait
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
  amounts.setScale(Vector3::one * 0.78f);  // ends above the shop button even for large amounts
  values.place = amounts.rect();
}

static void addSocial(MainMenuWindow& menu, const Node& menus) {
  menu.socialWidget = addPlain<SocialWidget>(menu.node(), "socialWidget");
  // Notices about friends appear at the height of their tab, behind open menus.
  auto& friends = menu.socialWidget->notifier->node();
  friends.setParent(&menu.node(), false);
  friends.setIndex(menus.index());
  pin(friends, {0.5f, 1}, {});
  auto& height = friends.add<PositionByOrientation>();
  height.landscape = {0, -edge - tile.y / 2};
  height.portrait = {0, -edge - 1.5f * tile.y - gap};
  menu.unionWidget = addPlain<UnionWidget>(menu.node(), "unionWidget");
}

// The layers fill the whole screen. From back to front: hero controls, texts over heads, everything that can be
// pressed.
void MainMenuWindow::plain(Node& node) {
  node.add<FitContent>();
  Rect::of(node).fill();
  auto& menu = *node.get<MainMenuWindow>();
  menu.showCloseBtn = menu.showCloseBtnLine = false;
  menu.hudRoot = addPane(node, "layer");
  menu.chatBaloonRoot = addPane(node, "layer");
  menu.heroControlWidget = addPlain<HeroControlWidget>(node, "heroControlWidget");
  auto& stick = menu.heroControlWidget->joystick->node();
  stick.setParent(&node, false);
  stick.setIndex(0);
  for (auto* layer : {&menu.controlPivot, &menu.dungeonUIPivot, &menu.targetHudPivot, &menu.minimapPivot})
    *layer = addPane(node, "layer");

  addTiles(menu);
  addStatus(menu);
  addLists(menu);
  menu.mainTargetHud = addPlain<MainTargetHud>(node, "mainTargetHud");  // behind open menus
  menu.bossTargetHud = addPlain<BossTargetHud>(node, "bossTargetHud");
  menu.party = addPlain<PartyWidget>(node, "party");                   // its menu opens over the quests and the target
  pin(menu.party->node(), {0, 1}, {besideFatigue, -heroHeight - 12});  // its buttons are above that
  auto& menus = addMenus(menu);
  addFatigue(menu, menus);
  menu.objAlertEquipItem = addPlain<AlertEquipItemPopup>(node, "better");
  pin(menu.objAlertEquipItem->node(), {0, 1}, {besideFatigue, -heroHeight});
  menu.objAlertEquipItem->node().setActive(false);
  menu.btnGrid = create("btnGrid", &node);
  addValues(menu);
  menu.minimap = addPlain<MinimapWidget>(node, "minimap");
  menu.minimap->node().setIndex(menu.dungeonUIPivot->index());  // the map of a battle mode covers it
  menu.channelWidget = addPlain<ChannelWidget>(node, "channelWidget");
  menu.chatMini = addPlain<ChatWindowMini>(node, "chatMini");
  addSocial(menu, menus);
  // The list of buffs opens over the party and the quests.
  auto& buffs = *menu.heroControlWidget->stateHud->listObj;
  buffs.setParent(&node, false);
  pin(buffs, {0, 1}, {80, -edge - 108});
  menu.chatPivot = addPane(node, "layer");  // windows in these two layers are large, and in front of all other parts
  menu.battleWindowPivot = addPane(node, "layer");
  menu.pushWidget = addPlain<IngamePushWidget>(node, "notices");
  skipPlainFields(node, {"batteryCharging"});
}

}  // namespace Kelvo
