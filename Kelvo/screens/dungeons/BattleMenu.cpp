/*
 * Ties each battle button to a content type and a way to open its lobby. The table `rows` drives
 * building the plain menu, wiring the clicks on wake and opening a lobby by content type. Ordinary
 * rows go through Open or OpenModalBattleWindow, which first check that the hero is in a field,
 * while the guild rows check guild membership and the guild lock instead. DoOpen does the work
 * behind Open without the field check: it finds the window, hands it to the main screen and closes
 * the toggle menu.
 */
#include "Kelvo/screens/dungeons/BattleMenu.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/dungeons/BattleWindow.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/MenuNotifiers.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleMenu)

namespace {

using enum ContentType;
using Menu = BattleMenu;

// The guild modes are pages of one window, so the page is a template argument and the function
// still fits Row::open. The window name it receives is ignored. With `own` the page gets the id of
// the player's guild, otherwise 0.
template <void (GuildWindow::*page)(uint64_t guildId), bool own>
void openGuild(std::string_view) {
  auto guild = Session::guildJoinState();
  if (!GuildJoinStateSchema::hasJoinedGuild(guild, GuildJoinStateSchema::MemberType::Member))
    return Toast::ShowMsg(Toast::Key("guild.notjoined"));
  if (ContentsLockManager::isLocked(ContentLockType::Guild)) return;
  auto window = WindowManager::open("GuildWindow");
  if (auto* opened = dynamic_cast<GuildWindow*>(window.get())) (opened->*page)(own ? guild->guildId : 0);
}

void openBattle(std::string_view window) { Menu::Open(window); }
void openModal(std::string_view window) { Menu::OpenModalBattleWindow(window); }

}  // namespace

// The button is a pointer to member, so one static table serves whichever menu reads it. A null
// `open` marks a row that can't be opened, and each user of the table has to check for it.
struct BattleMenu::Row {
  Live<Button> BattleMenu::* button;
  ContentType content;
  std::string_view window;  // class name
  void (*open)(std::string_view window) = openBattle;
};
const BattleMenu::Row BattleMenu::rows[] = {
    {&Menu::Btn_PVP, Battle_Arena, "ArenaWindow"},
    {&Menu::Btn_ShowDownSingle, Battle_ShowDownSingle, "ShowDownSingleWindow"},
    {&Menu::Btn_Reverse, Battle_NormalDungeon, "NormalDungeonWindow"},
    {&Menu::Btn_EXP, Battle_ExpDungeon, "ExpDungeonWindow"},
    {&Menu::Btn_DAILY, Battle_DailyDungeon, "DailyDungeonWindow"},
    {&Menu::Btn_DATE, Battle_DatingDungeon, "DatingDungeonWindow", nullptr},  // only shows whether it is unlocked
    {&Menu::Btn_INFINITE, Battle_InfTower, "InfTowerWindow"},
    {&Menu::Btn_GUILDRAID, Battle_GuildRaid, "GuildWindow", openGuild<&GuildWindow::showGuildRaid, true>},
    {&Menu::Btn_GUILDBATTLE, Battle_GuildPvP, "GuildWindow", openGuild<&GuildWindow::showGuildPvP, false>},
    {&Menu::Btn_BOSSDUNGEON, Battle_BossDungeon, "BossDungeonWindow"},
    {&Menu::Btn_CASTLE, Battle_Castle, "GuildWindow", openGuild<&GuildWindow::showGuildCastleBattle, false>},
    {&Menu::Btn_RESOURCE, Battle_ResourceDungeon, "ResourceDungeonWindow"},
    {&Menu::Btn_WORLDBOSS, Battle_WorldBoss, "WorldBossWindow"},
    {&Menu::Btn_GuildBattleField, Battle_GuildBattleField, "GuildBattleFieldWindow"},
    {&Menu::Btn_GlobalField, Battle_GlobalField, "GlobalFieldWindow", openModal},
};

// Looks like the menu of all other screens, and also shows which modes are locked.
void BattleMenu::plain(Node& node) {
  MenuWindow::plainGrid(node);
  skipPlainFields(node, {"Btn_DATE"});
  for (auto& row : rows) {
    if (!row.open) continue;  // clicking it would do nothing
    // Seven is the length of "Battle_", the prefix shared by the content types in `rows`:
    // Battle_Arena leaves Arena.
    auto& button = MenuWindow::addPlainTile(*this, toText(row.content).substr(7), row.content);
    addPlain<ContentNotifierWidget>(button.node(), "badge").contentType = row.content;
    this->*row.button = button;
  }
}

void BattleMenu::onWake() {
  for (auto& row : rows) {
    auto button = this->*row.button;
    // The plain menu leaves Btn_DATE unset, so a missing button is normal here.
    if (!button) continue;
    auto content = button->node().get<ContentsButton>();
    if (!content) continue;
    content->Init();
    // Capturing the row by reference works because `rows` is static and outlives the buttons.
    if (row.open) content->SetClickAction([&row] { row.open(row.window); });
  }
}

// --- opening lobbies

static bool canOpenHere() {
  if (WorldProxy::isInField()) return true;
  Toast::ShowMsg(Toast::Key("battlemenu.onlyinfield"));
  return false;
}

// Returns null while there is no main UI, so that callers return before they reach the main menu
// window.
static Live<WidgetWindow> find(std::string_view name) {
  return MainUI::instance ? WindowManager::get(getComponentClass(name), true, {}) : nullptr;
}

void BattleMenu::Open(std::string_view name, const Text& fieldId) {
  if (canOpenHere()) DoOpen(name, fieldId);
}

Live<WidgetWindow> BattleMenu::DoOpen(std::string_view name, const Text& fieldId) {
  auto window = find(name);
  if (!window) return nullptr;
  auto& screen = *MainUI::mainMenuWindow();
  screen.ShowBattleWindow(*window);
  screen.CloseToggleMenu();
  // A window that isn't a BattleWindow still opens, but `fieldId` is dropped for it.
  if (auto* battle = dynamic_cast<BattleWindow*>(window.get()); battle && !fieldId.isEmpty())
    battle->SelectField(fieldId);
  return window;
}

void BattleMenu::OpenModalBattleWindow(std::string_view name) {
  if (!canOpenHere()) return;
  auto window = find(name);
  if (!window) return;
  auto& screen = *MainUI::mainMenuWindow();
  MainUI::showModal(window->node(), screen.node());
  screen.CloseToggleMenu();
}

bool BattleMenu::Open(ContentType content) {
  // `rows` lists the boss dungeon only under its general type. Battle_BossDungeon_2, for example,
  // is mapped to Battle_BossDungeon here; otherwise the lookup would fail.
  if (content >= Battle_BossDungeon_1 && content <= Battle_BossDungeon_3) content = Battle_BossDungeon;
  auto row = std::ranges::find(rows, content, &Row::content);
  if (row == std::end(rows)) return false;
  // True only means that the content has a row. It is also returned if the row has no `open`, or
  // if the lobby stays closed because the hero isn't in a field.
  if (row->open) row->open(row->window);
  return true;
}

}  // namespace Kelvo
