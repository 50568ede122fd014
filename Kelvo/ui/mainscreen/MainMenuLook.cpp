// The main screen as long as nobody has drawn it.
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/FatigueSlider.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/TargetSelectWidget.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/quests/QuestWidgetList.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/events/GlobalDropStatusUI.h"
#include "Kelvo/screens/guild/unions/UnionWidget.h"
#include "Kelvo/screens/items/AlertEquipItemPopup.h"
#include "Kelvo/screens/items/TempInventoryWidget.h"
#include "Kelvo/screens/social/chat/ChatWindowMini.h"
#include "Kelvo/screens/social/party/PartyWidget.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/world/maps/ChannelWidget.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/WorldMapWindow.h"

namespace Kelvo {

// It fills the screen with layers, and lies in no frame. What steers the hero lies lowest, then what hangs over heads,
// then all that is pressed.
void MainMenuWindow::plain(Node& node) {
  using namespace PlainParts;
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

  // Left of the minimap.
  constexpr float left = -214;
  constexpr Vector2 press{96, look.line};
  auto addTab = [&](const char* name, const char* text, float y) {
    auto& tab = addPlain<TabMenu>(node, name);
    tab.setText(text);
    Rect::of(tab.node()).setSize(press);
    pin(tab.node(), {1, 1}, {left, y});
    return Live<TabMenu>(tab);
  };
  auto addButton = [&](const char* name, const Vector2& place, const Vector2& size) -> Live<Button> {
    auto& button = addPlain<Button>(node, name);
    Rect::of(button.node()).setSize(size);
    return pin(button, {1, 1}, place);
  };
  menu.tabMainMenu = addTab("tabMainMenu", "Menu", -16);
  menu.tabBattleMenu = addTab("tabBattleMenu", "Battles", -196);
  menu.Btn_ReturnToTown = addButton("Btn_Town", {left, -92}, press);
  menu.Btn_Exit = addButton("Btn_Exit", {left, -92}, press);  // a dungeon has this one instead
  menu.Btn_Store = addButton("Btn_Store", {left - press.x - look.gap, -92}, press);
  menu.tabInventory = addTab("tabInventory", "Bag", -144);
  menu.tabSocial = addTab("tabSocial", "Friends", -144);
  pin(menu.tabSocial->node(), {1, 1}, {left - press.x - look.gap, -144});
  constexpr float third = left - 2 * (press.x + look.gap);
  menu.tabNews = addTab("tabNews", "News", -92);
  pin(menu.tabNews->node(), {1, 1}, {third, -92});
  menu.Btn_StarterPack = addButton("Btn_Packs", {third, -144}, press);
  auto& gift = addPicture(menu.Btn_StarterPack->node(), "gift", {}, {16, 16}, look.title, 8);
  pin(gift.node(), {0, 1}, {-4, 4});
  menu.objStarterPackRewardAble = gift.node();
  menu.Btn_EventAchievement = addButton("Btn_Goals", {third, -196}, press);
  menu.Btn_EventPremiumPass = addButton("Btn_Pass", {left - press.x - look.gap, -248}, {90, 34});
  menu.globalDropStatus = addPlain<GlobalDropStatusUI>(node, "hotTime");
  pin(menu.globalDropStatus->node(), {1, 1}, {left - press.x - look.gap, -14});
  menu.tabUnion = addTab("tabUnion", "Allies", 0);  // below the minimap
  Rect::of(menu.tabUnion->node()).setSize({90, 34});
  pin(menu.tabUnion->node(), {1, 1}, {-100, -250});
  menu.Btn_BattleStatus = addButton("Btn_Soon", {left - press.x - look.gap, -196}, press);
  auto& shine = addPicture(menu.Btn_BattleStatus->node(), "shine", {}, {22, 22}, {0.75f, 0.2f, 0.15f, 1}, 11);
  pin(shine.node(), {1, 1}, {5, 5});
  menu.shinyBattleStatus = shine.node();
  menu.countBattleStatus = addText(shine.node(), "count", {}, {22, 22}, look.small);
  menu.Btn_tempInven = addPlain<TempInventoryButton>(node, "Btn_tempInven");
  pin(menu.Btn_tempInven->node(), {1, 1}, {left, -248});
  menu.Btn_ThaiNews = addButton("Btn_ThaiNews", {left, -300}, press);  // in one edition
  pin(addPicture(node, "statusGround", {}, {press.x, 22}, look.panel, look.round / 2), {1, 1}, {left, -64});
  auto& time = addPlain<Label>(node, "timelog");
  time.side = TextSide::Centre;
  time.setSize(look.small);
  time.hitTarget = false;
  time.rect().setSize({60, 20});
  pin(time.node(), {1, 1}, {left - 32, -65});
  menu.timelog = time;
  menu.batteryBG = pin(addPicture(node, "batteryBG", {}, {26, 13}, {1, 1, 1, 0.25f}), {1, 1}, {left, -69});
  menu.batteryBar = pin(addPicture(node, "batteryBar", {}, {26, 13}, {1, 1, 1, 0.9f}), {1, 1}, {left, -69});
  menu.batteryBar->fillKind = FillKind::Horizontal;

  // Who is near, over the stick.
  menu.tab_quest = addTab("tab_quest", "Quests", 0);
  menu.tab_targetSelect = addTab("tab_targetSelect", "Nearby", 0);
  pin(menu.tab_quest->node(), {0, 1}, {8, -240});
  pin(menu.tab_targetSelect->node(), {0, 1}, {110, -240});
  menu.Btn_Push = addPlain<Button>(node, "Btn_Notices");
  Rect::of(menu.Btn_Push->node()).setSize(press);
  pin(menu.Btn_Push->node(), {0, 1}, {212, -240});
  addPlain<NotifierWidget>(menu.Btn_Push->node(), "badge").types = {NotifierManager::NotifyType::IngamePush};
  menu.party = addPlain<PartyWidget>(node, "party");
  pin(menu.party->node(), {0, 1}, {62, -96});
  auto& list = addPlain<TargetSelectWidget>(node, "targetSelect");
  pin(list.node(), {0, 1}, {8, -292});
  menu.targetSelect = list.node();
  auto& quests = addPlain<QuestWidgetList>(node, "questlist");
  pin(quests.node(), {0, 1}, {8, -292});
  menu.questlist = quests.node();
  menu.underQuestList = create("underQuestList", &quests.node());
  pin(*menu.underQuestList, {0, 0}, {});
  pin(addPlain<QuestAutoUI>(node, "questAuto").node(), {0.5f, 0}, {0, 150});
  list.node().setActive(false);
  menu.targetSelectAvailableBattleTypes = {BattleType::Field, BattleType::GlobalField, BattleType::WorldBoss};
  auto& menus = create("menus", &node);  // only what stands in no layout fits itself
  Rect::of(menus).fill();
  menu.mainMenu = addPlain<MenuWindow>(menus, "mainMenu");
  menu.battleMenu = addPlain<BattleMenu>(menus, "battleMenu");
  for (auto& list : {Live<WidgetWindow>(menu.mainMenu), menu.battleMenu})
    pin(list->node(), {1, 1}, {left - press.x - look.gap, -92});  // below the values of an upright screen
  float down = -116;
  for (auto [gauge, type] : {std::pair(&menu.battleFatigue, FatigueSlider::FatigueType::Battle),
                             {&menu.resrcFatigue, FatigueSlider::FatigueType::Resrc}}) {
    *gauge = addPlain<FatigueSlider>(node, std::string(toText(type)));
    (*gauge)->fatigueType = type;
    localize(*(*gauge)->popupDetailText, "fatiguestate", toText(type));
    pin((*gauge)->node(), {0, 1}, {8, down});
    down -= 50;
  }
  menu.objAlertEquipItem = addPlain<AlertEquipItemPopup>(node, "better");
  pin(menu.objAlertEquipItem->node(), {0, 1}, {60, -100});
  menu.objAlertEquipItem->node().setActive(false);
  menu.btnGrid = create("btnGrid", &node);
  auto& values = node.add<OpenInfoBar>();
  values.coin = values.cash = true;
  auto& place = addPart(node, "values", {}, {});  // below the hero's bars: an upright screen has no other
  pin(place, {0, 1}, {84, -56});
  values.place = place.rect();
  menu.mainTargetHud = addPlain<MainTargetHud>(node, "mainTargetHud");
  menu.bossTargetHud = addPlain<BossTargetHud>(node, "bossTargetHud");
  menu.minimap = addPlain<MinimapWidget>(node, "minimap");
  menu.channelWidget = addPlain<ChannelWidget>(node, "channelWidget");
  menu.chatMini = addPlain<ChatWindowMini>(node, "chatMini");
  menu.socialWidget = addPlain<SocialWidget>(node, "socialWidget");
  auto& friends = menu.socialWidget->notifier->node();  // they fly out at the height of their tab, below opened menus
  friends.setParent(&node, false);
  friends.setIndex(menus.index());
  pin(friends, {0.5f, 1}, {0, -144 - look.line / 2});
  menu.unionWidget = addPlain<UnionWidget>(node, "unionWidget");
  menu.chatPivot = addPane(node, "layer");  // the windows of these two are large, and lie over all of the others
  menu.battleWindowPivot = addPane(node, "layer");
  menu.pushWidget = addPlain<IngamePushWidget>(node, "notices");
  leaveOutPlain(node, {"batteryCharging"});
}

}  // namespace Kelvo
