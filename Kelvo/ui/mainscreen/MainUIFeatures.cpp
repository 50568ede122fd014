#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/DialogQueue.h"
#include "Kelvo/screens/items/ItemTooltip.h"
#include "Kelvo/screens/rewards/RewardPopUp.h"
#include "Kelvo/ui/mainscreen/MainUI.h"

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

void MainUI::InvalidateChatWindow() {}
void MainUI::SetChatWindowActive(bool) {}
void MainUI::showDungeonWaitingRoom_Normal() {}
void MainUI::showDungeonRoomInvite(const Ref<NetMsgResult>&) {}

}  // namespace Kelvo
