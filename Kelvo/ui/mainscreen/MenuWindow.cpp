/*
 * Opens the features of the game from one table, which joins a button to its contents, lock and
 * opening function. plain() builds a tile for each row that has a Tile and onWake() wires these
 * tiles, while wireButtons() wires the buttons of the main screen. Their handlers end in press(),
 * which tests the lock before it runs the function of the row. openFeature() also gets there, but
 * finds the row by content type and has no button to pass. MenuContext is independent of the table
 * and switches between the children of a node.
 */
#include "Kelvo/ui/mainscreen/MenuWindow.h"

#include <algorithm>
#include <variant>

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/WebPlatformClient.h"
#include "Kelvo/platform/BatterySaver.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/platform/KelvoWebWindow.h"
#include "Kelvo/quests/QuestWindow.h"
#include "Kelvo/screens/achievements/AchievementWindow.h"
#include "Kelvo/screens/arena/RankWindow.h"
#include "Kelvo/screens/characters/CharacterInfoWindow.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/characters/collections/CollectionWindow.h"
#include "Kelvo/screens/characters/CostumeWindow.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftWindow.h"
#include "Kelvo/screens/enhancement/ExtractWindow.h"
#include "Kelvo/screens/enhancement/ItemCombineWindow.h"
#include "Kelvo/screens/events/EventPremiumPassWindow.h"
#include "Kelvo/screens/events/EventWindows.h"
#include "Kelvo/screens/events/StarterPackMainWindow.h"
#include "Kelvo/screens/exchange/ExchangeWindow.h"
#include "Kelvo/screens/fieldguide/FieldGuideWindow.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/guild/unions/UnionWidget.h"
#include "Kelvo/screens/items/storage/StorageWindow.h"
#include "Kelvo/screens/notices/NoticeEventWindow.h"
#include "Kelvo/screens/pets/PetWindow.h"
#include "Kelvo/screens/pets/SummonWindows.h"
#include "Kelvo/screens/pets/VehicleWindow.h"
#include "Kelvo/screens/social/family/FamilyWindow.h"
#include "Kelvo/screens/social/mail/MailWindow.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/screens/store/StoreWindow.h"
#include "Kelvo/screens/tower/BattleStatusTimeWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/ReturnToTownWindow.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(MenuWindow, MenuContext)

namespace {

using Menu = MenuWindow;
using Screen = MainMenuWindow;
using enum ContentType;
using Lock = ContentLockType;
using Badge = NotifierManager::NotifyType;

// A button of the menu. The name determines its picture and caption.
struct Tile {
  // A pointer to a member, so that the constant table can name a button before a menu exists.
  // plain() fills the member through it and onWake() reads it.
  Live<Node> Menu::* button;
  std::string_view name;
};

// The button of a feature, in the menu or on the main screen. Empty for a feature that is opened in other ways.
using Place = std::variant<std::monostate, Tile, Live<Button> Screen::*, Live<TabMenu> Screen::*>;

// A range that includes both ends. One type alone makes the ends equal, which is how single()
// recognises it: Craft gives Craft, but SkillSlot_01 to SkillSlotPanel2 gives None.
struct Contents {
  constexpr Contents() = default;
  constexpr Contents(ContentType one) : first(one), last(one) {}
  constexpr Contents(ContentType first, ContentType last) : first(first), last(last) {}
  constexpr ContentType single() const { return first == last ? first : None; }
  ContentType first{}, last{};
};

template <class T>
void opens(Live<Node> button) {
  Menu::open<T>(button, false);
}

// A player without a pet or vehicle is taken to the window that summons one.
template <class T>
void opensStable(Live<Node> button) {
  // The summon window follows only if the first window was opened, so a failed open doesn't lead
  // on to it.
  if (Menu::open<typename T::Window>(button, false) && T::ownedBy(*Session::getTeamInfo()).isEmpty())
    Menu::open<typename T::SummonWindow>(button, false);
}

void toggleNotices(Live<Node>) {
  auto screen = MainUI::mainMenuWindow();
  auto list = screen ? screen->pushWidget : nullptr;
  if (!list) return;
  if (list->isOpen()) return list->Hide();
  // An active town window is closed before the list is shown. Hiding the list, above, leaves that
  // window alone.
  if (auto towns = WindowManager::get<ReturnToTownWindow>(false); towns && towns->isActive()) towns->Close();
  list->Show();
}

// The list and its tab are template arguments because Row::open is a plain function pointer and
// can't carry captured values.
template <auto list, auto tab>
void toggleList(Live<Node>) {
  auto screen = MainUI::mainMenuWindow();
  if (!screen || !((*screen).*list)) return;
  auto& opened = *((*screen).*list);
  if (!opened.isOpened()) screen->CloseToggleMenu();  // the list would cover the menu
  // The tab is set from the state after the toggle and not from the press, so it also fits a list
  // that didn't open.
  opened.OpenOrClose();
  ((*screen).*tab)->setSelected(opened.isOpened());
}

// An empty timetable can't be opened.
void toggleTimetable(Live<Node>) {
  auto window = WindowManager::get<BattleStatusTimeWindow>(false);
  // The count matters only for opening. A window that is already open can be closed even if its
  // timetable has become empty.
  if (window && (window->isOpened(true) || window->GetCount() > 0)) WindowManager::toggle<BattleStatusTimeWindow>();
}

// The window is shown from the callback of the request, so the button is tested there and not when
// it is pressed. Without a button nothing opens. The button must lie below a WidgetWindow, whose
// node is passed to showModal(), and the tab is selected only if that call succeeds.
void openNotices(NoticeDataManager::NoticeDataType type, Live<Node> button) {
  if (auto notices = NoticeDataManager::Instance)
    notices->reqNoticesList([type, button] {
      auto window = button ? WindowManager::get<NoticeEventWindow>(true) : nullptr;
      if (window && MainUI::showModal(window->node(), button->getAbove<WidgetWindow>()->node()))
        window->selectTab(type);
    });
}

// The token tells the web page whose news to show. The page has no close button, but sends a message to be closed.
void openNews(Live<Node>) {
  // A null at any step on the way to the addresses ends in the same log entry, and no page is
  // shown.
  auto status = VersionCheckModule::Instance ? VersionCheckModule::Instance->serverstatus : nullptr;
  auto urls = status && status->ServerInfo ? status->ServerInfo->Urls : nullptr;
  if (!urls) return Logger::error("ServerInfo.Urls is null");
  auto window = KelvoWebWindow::instance;
  if (!window) return;
  auto onMessage = [](const Text& message) {
    // Looks for the word anywhere in the message, so the page may send more text around it.
    if (message.view().find("close") != std::string_view::npos) KelvoWebWindow::instance->Close();
  };
  // The question mark is added here, so the News address has to come without a query of its own.
  window->ShowWeb(format("{0}?{1}", urls->News, JsonWebToken::getEncodedParamForThai()), false,
                  {.onMessage = onMessage});
}

}  // namespace

// The lock and the contents work separately. press() tests the lock, while the contents serve
// openFeature() and, if single, the lock mark on the tile. A row can have one without the other:
// Rank has contents but no lock, and Store has a lock but no contents.
struct MenuWindow::Row {
  Place place;
  Contents contents;  // openFeature() uses this row for these contents; a single one must be unlocked
  ContentLockType lock{};
  // A plain function pointer, so the lambdas in the table must not capture anything. The button is
  // null when openFeature() calls it.
  void (*open)(Live<Node> button);
  List<Badge> badges;    // shown on its plain button
  bool ofGuild = false;  // only for guild members
};

// All features, with their button, contents, lock and window:
//   {Tile{&Menu::Btn_Craft, "Craft"}, Craft, Lock::Craft, opens<ItemCraftWindow>},
const MenuWindow::Row MenuWindow::rows[] = {
    {Tile{&Menu::Btn_Hero, "Hero"}, {}, {}, opens<CharacterInfoWindow>},
    {Tile{&Menu::Btn_Costume, "Costume"}, {}, {}, opens<CostumeWindow>},
    {Tile{&Menu::Btn_Skill, "Skill"},
     {SkillSlot_01, SkillSlotPanel2},
     {},
     opens<SkillWindow>,
     {Badge::Skill, Badge::Mastery}},
    {Tile{&Menu::Btn_Quest, "Quest"}, {}, {}, opens<QuestWindow>},
    {Tile{&Menu::Btn_Guild, "Guild"}, Guild, Lock::Guild, opens<GuildWindow>},
    {Tile{&Menu::Btn_Craft, "Craft"}, Craft, Lock::Craft, opens<ItemCraftWindow>, {Badge::Craft}},
    {Tile{&Menu::Btn_Combine, "Combine"}, Combine, Lock::ItemCombine, opens<ItemCombineWindow>},
    {Tile{&Menu::Btn_Exchange, "Exchange"}, Exchange, Lock::Exchange, opens<ExchangeWindow>},
    {Tile{&Menu::Btn_Vehicle, "Vehicle"}, {}, {}, opensStable<VehicleTraits>, {Badge::Vehicle}},
    {Tile{&Menu::Btn_Pet, "Pet"}, {}, {}, opensStable<PetTraits>, {Badge::Pet}},
    {Tile{&Menu::Btn_Collection, "Collection"},
     Collection,
     Lock::Collection,
     opens<CollectionWindow>,
     {Badge::Collection}},
    {Tile{&Menu::Btn_Option, "Option"}, {}, {}, [](auto) { MainUI::instance->showOptionWindow(); }},
    {Tile{&Menu::Btn_Rank, "Rank"}, Rank, {}, opens<RankWindow>},
    {Tile{&Menu::Btn_BatterySave, "BatterySave"},
     {},
     {},
     [](auto) {
       if (auto saver = BatterySaver::Instance) saver->EnterSaveMode();
     }},
    {Tile{&Menu::Btn_Achievement, "Achievement"}, {}, {}, opens<AchievementWindow>, {Badge::Achievement}},
    {Tile{&Menu::Btn_DailyMission, "DailyMission"}, {}, {}, opens<DailyMissionWindow>, {Badge::Mission}},
    {Tile{&Menu::Btn_Mail, "Mail"}, {}, {}, opens<MailWindow>, {Badge::Mail}},
    {Tile{&Menu::Btn_DailyCheck, "DailyCheck"}, {}, {}, opens<EventDataWindow>, {Badge::EventData}},
    {Tile{&Menu::Btn_Event, "Event"},
     {},
     {},
     [](auto button) { openNotices(NoticeDataManager::NoticeDataType::Event, button); }},
    {Tile{&Menu::Btn_Warehouse, "Warehouse"}, {}, Lock::Warehouse, opens<StorageWindow>, {Badge::Warehouse}},
    {Tile{&Menu::Btn_FieldGuide, "FieldGuide"}, {}, Lock::FieldGuide, opens<FieldGuideWindow>, {Badge::Fieldguide}},
    {Tile{&Menu::Btn_Family, "Family"}, {}, Lock::Family, opens<FamilyWindow>},
    {Tile{&Menu::Btn_Extract, "Extract"}, Extract, Lock::Extract, opens<ExtractWindow>},
    {&Screen::tabInventory,
     {},
     {},
     [](auto) {
       // Closes the menu in both cases, whether the character window is about to open or to close.
       MainUI::mainMenuWindow()->CloseToggleMenu();
       WindowManager::toggle<CharacterWindow>();
     }},
    {&Screen::tabNews, {}, {}, [](auto button) { openNotices(NoticeDataManager::NoticeDataType::Notice, button); }},
    {&Screen::tabSocial, {}, {}, toggleList<&Screen::socialWidget, &Screen::tabSocial>},
    {&Screen::tabUnion, {}, {}, toggleList<&Screen::unionWidget, &Screen::tabUnion>},
    {&Screen::Btn_Store, {}, Lock::Store, [](auto) { WindowManager::open<StoreWindow>(true); }},
    {&Screen::Btn_Push, {}, {}, toggleNotices},
    {&Screen::Btn_StarterPack, {}, {}, [](auto) { StarterPackMainWindow::Open(false); }},
    {&Screen::Btn_BattleStatus, {}, Lock::BattleStatusTime, toggleTimetable},
    {&Screen::Btn_EventAchievement, {}, {}, [](auto) { WindowManager::open<EventAchievementWindow>(true); }},
    {&Screen::Btn_EventPremiumPass, {}, {}, [](auto) { WindowManager::open<EventPremiumPassWindow>(true); }},
    {&Screen::Btn_ThaiNews, {}, {}, openNews},
    {{},
     Battle_GuildExpDungeon,
     Lock::Guild,
     [](auto) {
       // This row has no place, so plain(), onWake() and wireButtons() pass over it and only
       // openFeature() reaches it.
       if (auto window = WindowManager::open<GuildWindow>()) window->showGuildExpDungeon(0);
     },
     {},
     true},
};

void MenuWindow::press(const Row& row, Live<Node> button) {
  // Tested at each press and not when the button is wired, so a feature that is unlocked later
  // works without new handlers.
  if (row.lock != ContentLockType::None && ContentsLockManager::isLocked(row.lock)) return;
  row.open(button);
  // A menu that the opened window covers isn't shown again afterwards.
  auto screen = button ? button->getAbove<MainMenuWindow>() : nullptr;
  if (screen && !button->activeInScene()) screen->CloseToggleMenu();
}

void MenuWindow::openFeature(ContentType content) {
  // The battle menu has the first chance to open the content, and the table is searched only if it
  // declines. None must return early, as rows without contents hold the default value at both ends
  // of their range.
  if (content == ContentType::None || BattleMenu::Open(content)) return;
  // Takes the first row whose range includes the content, so ranges must not overlap unless the
  // earlier row is meant to win. Any content from SkillSlot_01 to SkillSlotPanel2 leads to the
  // skill window.
  auto row = std::ranges::find_if(
      rows, [=](auto& row) { return content >= row.contents.first && content <= row.contents.last; });
  if (row == std::end(rows)) return;
  // Membership is tested only here and not in press(), so a row with ofGuild that also had a
  // button would need its own test.
  auto guild = Session::guildJoinState();
  if (row->ofGuild && !GuildJoinStateSchema::hasJoinedGuild(guild, GuildJoinStateSchema::MemberType::Member))
    return Toast::ShowMsg(Toast::Key("guild.notjoined"));
  // Without a button, press() still respects the lock but leaves the menu as it is.
  press(*row, nullptr);
}

void MenuWindow::wireButtons(MainMenuWindow& screen) {
  for (auto& row : rows) {
    // Stays empty for a tile, for a row without a place, and for a button that the screen doesn't
    // have. Such rows get no handler.
    Live<Node> button;
    if (auto* of = std::get_if<Live<Button> Screen::*>(&row.place); of && screen.**of) button = (screen.**of)->node();
    if (auto* of = std::get_if<Live<TabMenu> Screen::*>(&row.place); of && screen.**of) button = (screen.**of)->node();
    // The handler keeps a reference to the row, which stays valid because the table is a static
    // array. The button is captured by value, as the local variable ends with this pass.
    if (button) GUIHelper::AddButtonHandler(button, screen, [&row, button](MainMenuWindow&) { press(row, button); });
  }
}

// Arranges the buttons in four columns.
void MenuWindow::plainGrid(Node& node) {
  using namespace HudLook;
  // The node takes the preferred size of its grid, so the panel grows with the table: 23 tiles in
  // four columns make five full lines and one of three.
  auto& fit = node.add<FitContent>();
  fit.setFit(Axis::Horizontal, Fit::Preferred);
  fit.setFit(Axis::Vertical, Fit::Preferred);
  auto& grid = node.add<GridLayout>();
  grid.setLines(GridLines::Columns, 4);
  grid.setStretches(false);
  grid.setCell(menuTile);
  grid.setSpacing({gap, gap});
  grid.setPadding({look.gap, look.gap, look.gap, look.gap});
  PlainParts::addBackground(node, look.panel);
}

// The name "Craft" gives the node "Btn_Craft" and the lower-case name "craft" for its look. Only a
// tile with a feature gets a ContentsButton, with a shade and a lock icon as its block, and is
// listed in contentsBtns. The others return early as plain buttons.
Button& MenuWindow::addPlainTile(WidgetWindow& menu, std::string_view name, ContentType feature) {
  auto& button = addPlain<Button>(menu.node(), std::string("Btn_").append(name));
  HudLook::makeTile(button.node(), lower(name), HudLook::menuTile);
  if (feature == ContentType::None) return button;
  auto& content = button.node().add<ContentsButton>();
  content.contentType = feature;
  content.block = HudLook::addShade(button.node(), "closed");
  PlainParts::pin(HudLook::addIcon(*content.block, "lock", {}, 24), {1, 1}, {-4, -4});
  menu.contentsBtns.add(content);
  return button;
}

void MenuWindow::plain(Node& node) {
  plainGrid(node);
  for (auto& row : rows) {
    auto* tile = std::get_if<Tile>(&row.place);
    if (!tile) continue;
    // Tiles are added in the order of the table, so moving a row moves its button in the grid. The
    // skill tile gets no lock mark, as its range isn't a single content.
    auto& button = this->*tile->button = addPlainTile(*this, tile->name, row.contents.single()).node();
    if (!row.badges.isEmpty()) addPlain<NotifierWidget>(*button, "badge").types = row.badges;
  }
}

void MenuWindow::onWake() {
  for (auto& row : rows) {
    auto* tile = std::get_if<Tile>(&row.place);
    if (!tile) continue;
    // Copied into the handler, so the member must be set by now, as plain() does.
    auto button = this->*tile->button;
    GUIHelper::AddButtonHandler(button, *this, [&row, button](MenuWindow&) { press(row, button); });
  }
}

// Gives None for a null button and for a tile built without a feature, so callers needn't test for
// either.
ContentType MenuWindow::contentOf(Live<Node> button) {
  auto content = button ? button->get<ContentsButton>() : nullptr;
  return content ? content->contentType : ContentType::None;
}

// Deactivation does nothing here: the target stays visible until another context with the same
// root is activated.
void MenuContext::OnActivate(bool activate) {
  if (activate) ChangeContext();
}

// Only direct children of the root are switched off. The target is left out of the loop, so it
// stays active when it is one of them.
void MenuContext::ChangeContext() {
  target->setActive(true);
  for (auto* child : root->children())
    if (child != target.get()) child->setActive(false);
}

}  // namespace Kelvo
