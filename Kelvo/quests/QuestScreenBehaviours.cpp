/*
 * Lets a hero's quest behaviour act through the screens: it opens the reward pop-up, a window, the
 * shop or the way into a dungeon. `onStart` opens something once, and `onAction` reports whether
 * the behaviour goes on. The reward behaviour keeps its pop-up to see whether it has to be opened
 * again, while the one for dungeons ends with its first action.
 */
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/quests/QuestBehaviours.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {

// --- receiving the reward

void QuestBehaviour_Reward::onStart(Monster&, SkillUseHandler&) {
  if (MainUI::instance && WorldProxy::isInField())
    popUp_ = MainUI::instance->showQuestPopUp(quest(), MainUI::QuestPopUpType::ReceiveReward);
}
HeroBehaviour::Status QuestBehaviour_Reward::onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) {
  // A pop-up that still waits in the queue isn't completed and so counts as shown, which avoids
  // opening a second one.
  bool isShown = popUp_ && MainUI::instance && !popUp_->isCompleted(*MainUI::instance);
  // Opens the pop-up again if the player closed it without taking the reward, but only once the
  // hero is idle.
  if (isIdle && !isShown) onStart(hero, useHandler);
  return Status::Processing;
}

// --- opening a window

void QuestBehaviour_Window::onStart(Monster&, SkillUseHandler&) {
  WindowManager::open<MainMenuWindow>(true);
  WindowManager::open(window_);
}
HeroBehaviour::Status QuestBehaviour_Window::onAction(Monster&, SkillUseHandler&, bool isIdle) {
  auto window = WindowManager::get(getComponentClass(window_), false, {});
  // Goes on while the hero is busy or the window is open, and fails when the hero is idle and the
  // window is closed.
  return !isIdle || (window && window->isOpened(false)) ? Status::Processing : Status::Failed;
}

void QuestBehaviour_BuyCostume::onStart(Monster&, SkillUseHandler&) { GoToShop::OpenStore({}); }

// --- entering a dungeon

// Opens the bag with the ticket selected.
static void showChaosTicket() {
  if (auto guide = GameGuideMgr::Instance) guide->judgeGameGuide_EtcAction(GameGuideType::ChaosDungeon, true);
  using enum ItemType;
  auto team = Session::getTeamInfo();
  // Tries the tickets in this order and opens the bag for the first one the team has. Without any,
  // no window opens.
  for (auto type : {Ticket_Chaos1, Ticket_Chaos2, Ticket_Chaos3, Ticket_Chaos4, Ticket_Chaos5, Ticket_Chaos6}) {
    auto ticket = team ? team->inventory->findMaterial(type) : nullptr;
    if (!ticket) continue;
    WindowManager::open<MainMenuWindow>(true);
    auto window = WindowManager::open<CharacterWindow>();
    if (window && window->inventory) window->inventory->OnMaterialClicked(ticket);
    return;
  }
}

HeroBehaviour::Status QuestBehaviour_Dungeon::onAction(Monster&, SkillUseHandler&, bool) {
  static constexpr std::pair<QuestTaskType, std::string_view> windows[] = {
      {QuestTaskType::InfTowerDungeon, "InfTowerWindow"},
      {QuestTaskType::Arena, "ArenaWindow"},
      {QuestTaskType::ShowDownSingle, "ShowDownSingleWindow"},
      {QuestTaskType::BossDungeon, "BossDungeonWindow"},
  };
  auto* found = std::ranges::find(windows, task()->type, &std::pair<QuestTaskType, std::string_view>::first);
  // This type is handled apart because it leads to a ticket in the bag and not to a window of the
  // battle menu.
  if (task()->type == QuestTaskType::ChaosDungeon)
    showChaosTicket();
  else if (found == std::end(windows))
    Toast::ShowMsg("open dungeon menu?");
  else
    BattleMenu::Open(found->second);
  // Fails on purpose in every case, since opening the screen is all this behaviour does.
  return Status::Failed;
}

}  // namespace Kelvo
