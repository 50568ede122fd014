#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/DialogQueue.h"
#include "Kelvo/screens/characters/MonsterToolTip.h"
#include "Kelvo/screens/items/ItemTooltip.h"
#include "Kelvo/screens/rewards/RewardPopUp.h"
#include "Kelvo/screens/social/ChatWindow.h"
#include "Kelvo/screens/social/InviteWindow.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "Kelvo/ui/windows/WindowManager.h"

// What features show over the game.
namespace Kelvo {

Ref<IPopupQueue> MainUI::playDialog(const List<Text>& dialogs, Callback<> onDlgEnded, bool onlyInMain) {
  return enqueue(make<DialogQueue>(dialogs, std::move(onDlgEnded), onlyInMain));
}

void MainUI::playRightTopDialog(const List<Text>& dialogs, Callback<> onDlgEnded) {
  if (dialogRightTop)  // it takes no finger, but a step that is typed goes on only where one could tap
    dialogRightTop->Play(dialogs, std::move(onDlgEnded), true);
  else if (onDlgEnded)
    onDlgEnded();
}

Ref<IPopupQueue> MainUI::showQuestPopUp(const Ref<QuestInfo>&, int) { return nullptr; }
void MainUI::showQuestStartPopUp(const Ref<QuestInfo>&) {}
void MainUI::hideQuestStartPopUp() {}

Ref<IPopupQueue> MainUI::showRewardPopUp(const Ref<RewardInfo>& reward) {
  return enqueue(make<RewardPopUpQueue>(reward));
}
void MainUI::showRewardPopUp(const List<Ref<RewardInfo>>& rewards) {
  for (auto& reward : rewards) showRewardPopUp(reward);
}

void MainUI::showItemTooltip(ItemIconWidget& icon) { ItemTooltip::Show(icon); }

// --- what is loaded when somebody first asks for it

static Live<Node> windows(Live<WidgetWindow> WindowManager::* root) {
  auto manager = WindowManager::instance();
  auto window = manager ? (*manager).*root : nullptr;
  return window ? Live<Node>(window->node()) : nullptr;
}
static DelayedUILoader<MonsterToolTip> tooltip([] { return windows(&WindowManager::root); },
                                               "Ui/MonsterTooltip.template");
static DelayedUILoader<ChatWindow> chat(
    [] {
      auto menu = MainUI::instance->mainMenuWindow();
      return menu ? menu->chatPivot : nullptr;
    },
    "Ui/Windows/ChatWindow.template");
static DelayedUILoader<InviteWindow> invitation([] { return windows(&WindowManager::overlayRoot); },
                                                "Ui/Windows/InviteWindow.template");

template <class T>
static Live<T> get(DelayedUILoader<T>& part) {
  return MainUI::instance && findComponentClass(typeName<T>()) ? part.Get() : nullptr;
}
Live<MonsterToolTip> MainUI::monsterTooltip() { return get(tooltip); }
Live<ChatWindow> MainUI::chatWindow() { return get(chat); }
Live<InviteWindow> MainUI::inviteWindow() { return get(invitation); }

void MainUI::InvalidateChatWindow() {
  if (auto window = chat.Get(false); window && window->isFullOpened()) window->Invalidate();
}
void MainUI::SetChatWindowActive(bool on) { SceneHelper::setActive(chat.Get(false), on); }

void MainUI::showDungeonWaitingRoom_Normal() {}
void MainUI::showDungeonRoomInvite(const Ref<NetMsgResult>&) {}

}  // namespace Kelvo
