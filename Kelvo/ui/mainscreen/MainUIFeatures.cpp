/*
 * Turns requests from features into pop-ups, overlays and tool tips. Conversations, quest results,
 * rewards and room invitations are wrapped in queue entries and handed to enqueue(), so that they
 * wait for their turn, while the quest start pop-up and the small dialog at the edge are played at
 * once. Data of another character is requested from the server first, and its window opens when
 * the reply arrives. The parts loaded on first use have one file-wide loader each, which looks up
 * its parent node when it needs it.
 */
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/DialogQueue.h"
#include "Kelvo/quests/QuestPopUp.h"
#include "Kelvo/screens/characters/MonsterInfoWindow.h"
#include "Kelvo/screens/characters/MonsterToolTip.h"
#include "Kelvo/screens/characters/OtherChrInfoWindow.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/screens/items/details/ItemTooltip.h"
#include "Kelvo/screens/rewards/RewardPopUp.h"
#include "Kelvo/screens/rooms/DungeonRoomInvitePopUp.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/party/InviteWindow.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/NpcInfoWindow.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

// The parts of MainUI that belong to features.
namespace Kelvo {

Ref<IPopupQueue> MainUI::playDialog(const List<Text>& dialogs, Callback<> onDlgEnded, bool onlyInMain) {
  return enqueue(make<DialogQueue>(dialogs, std::move(onDlgEnded), onlyInMain));
}

// Without the small dialog the callback runs at once, so that whatever waits for the end of the
// conversation still continues.
void MainUI::playRightTopDialog(const List<Text>& dialogs, Callback<> onDlgEnded) {
  if (dialogRightTop)  // receives no touches, but a typed step only continues if clicks are enabled
    dialogRightTop->Play(dialogs, std::move(onDlgEnded), true);
  else if (onDlgEnded)
    onDlgEnded();
}

// A reward replaces all other pop-ups in the queue, including conversations.
Ref<IPopupQueue> MainUI::showQuestPopUp(const Ref<QuestInfo>& quest, QuestPopUpType type) {
  // Clear before adding: the other way round, the reward would be removed together with the rest.
  if (type == QuestPopUpType::ReceiveReward) clearPopupQueue();
  return enqueue(make<QuestPopUpQueue>(quest, type));
}

// A task of type Reward isn't announced, but it still passes through the chapter check below.
void MainUI::showQuestStartPopUp(const Ref<QuestInfo>& quest) {
  auto data = quest->data();
  auto task = quest->task();
  if (popups.questStart && !(task && task->type == QuestTaskType::Reward)) popups.questStart->Show(*quest);
  // With three tasks, taskIdx 0 and 1 return here and 2 goes on, so that the chapter can only end
  // on the last task of a main quest. The test for null must stay in front, since the others read
  // data.
  if (!data || data->category != QuestCategory::Main || quest->taskIdx + 1 < data->tasks.size()) return;
  auto chapter = Data::table<QuestTable>()->getQuestsByChapter(data->chapter, QuestCategory::Main);
  // The order of the table decides which quest ends the chapter.
  if (chapter.last()->id == data->id) enqueue(make<QuestChapterCompletePopUpQueue>(data->chapter));
}
void MainUI::hideQuestStartPopUp() {
  if (popups.questStart) popups.questStart->Close();
}

Ref<IPopupQueue> MainUI::showRewardPopUp(const Ref<RewardInfo>& reward) {
  return enqueue(make<RewardPopUpQueue>(reward));
}
void MainUI::showRewardPopUp(const List<Ref<RewardInfo>>& rewards) {
  for (auto& reward : rewards) showRewardPopUp(reward);
}

void MainUI::showItemTooltip(ItemIconWidget& icon) { ItemTooltip::Show(icon); }

// --- characters and NPCs

template <class T>
static void closeOverlay() {
  // Passing false finds the window without creating it, so that closing doesn't load a window that
  // was never opened.
  if (auto window = WindowManager::getOverlay<T>(false); window && window->isActive()) window->Close();
}

// Closes the window of a monster first, as showMonsterInfo() does with this one, so that the two
// don't stay open together.
void MainUI::showNpcInfo(Live<LobbyNpc> targetNpc) {
  closeOverlay<MonsterInfoWindow>();
  if (auto window = WindowManager::getOverlay<NpcInfoWindow>(true)) window->Set(targetNpc);
}

void MainUI::showMonsterInfo(const Monster& target, Node& linked) {
  closeOverlay<NpcInfoWindow>();
  if (auto tooltip = monsterTooltip()) tooltip->Show(target, linked);
}

// Ignores a late reply if the player has opened another window in the meantime.
static void requestCharacter(uint64_t id, const Text& name) {
  if (!MainUI::instance) return;
  auto request = make<GetDetailTeamInfo>();
  request->id = id;
  request->name = name;
  // The capture is evaluated now and not when the reply arrives, so it holds the window from which
  // the player asked. A reply without team data is dropped silently.
  auto onReply = [from = CloseBtn::getLastActive()](GetDetailTeamInfo::Result& reply) {
    if (!reply.teamInfo || CloseBtn::getLastActive() != from) return;
    if (auto window = WindowManager::getOverlay<OtherChrInfoWindow>(true)) window->Set(reply.teamInfo);
  };
  ErrorCallback onError = [id](const ReqError&) {
    // A search by name has id 0 and can't tell whose data an open window shows, so it only gets
    // the toast.
    if (id) closeOverlay<OtherChrInfoWindow>();
    Toast::ShowMsg(Toast::Key("chatting.notexistuser"));
    if (id) AvatarManager::Refresh(id);  // lists may still show a character that has been deleted
  };
  NetMsgExtension::Request(request, Callback<GetDetailTeamInfo::Result&>(onReply), onError);
}
void MainUI::showOtherChrInfo(uint64_t id) { requestCharacter(id, {}); }
void MainUI::showOtherChrInfoByName(const Text& name) { requestCharacter(0, name); }

void MainUI::OnSocialGroupSet() {
  auto group = Session::socialGroup();
  auto menu = mainMenuWindow();
  if (!group || !menu || !menu->socialWidget) return;
  // Clearing first keeps a repeated call with the same group from notifying the widget twice. It
  // also removes every other listener of this event.
  group->onMemberEvent.clear();
  group->onMemberEvent.add(*menu->socialWidget, &SocialWidget::onMemberNotify);
}

// --- parts loaded on first use

static Live<Node> windows(Live<WidgetWindow> WindowManager::* root) {
  // Takes a pointer to a member instead of a node, because the loaders below are created at
  // program start, before there is a window manager to ask.
  auto manager = WindowManager::instance();
  auto window = manager ? (*manager).*root : nullptr;
  return window ? Live<Node>(window->node()) : nullptr;
}
static DelayedUILoader<MonsterToolTip> tooltip([] { return windows(&WindowManager::root); },
                                               "Ui/MonsterTooltip.template");
static DelayedUILoader<ChatWindow> chat(
    [] {
      // Asking for the parent can itself load the main menu window, as the chat lives inside it
      // and not below a root of the window manager.
      auto menu = MainUI::mainMenuWindow();
      return menu ? menu->chatPivot : nullptr;
    },
    "Ui/Windows/ChatWindow.template");
static DelayedUILoader<InviteWindow> invitation([] { return windows(&WindowManager::overlayRoot); },
                                                "Ui/Windows/InviteWindow.template");
static DelayedUILoader<ItemSelectWidget> itemPicker([] { return windows(&WindowManager::root); },
                                                    "Ui/Windows/ItemSelectWidget.template");

// Tests for the main screen before asking the loader, since Get() would otherwise try to load the
// part.
template <class T>
static Live<T> get(DelayedUILoader<T>& part) {
  return MainUI::instance ? part.Get() : nullptr;
}
Live<MonsterToolTip> MainUI::monsterTooltip() { return get(tooltip); }
Live<ChatWindow> MainUI::chatWindow() { return get(chat); }
Live<InviteWindow> MainUI::inviteWindow() { return get(invitation); }
Live<ItemSelectWidget> MainUI::itemSelect() { return get(itemPicker); }

void MainUI::InvalidateChatWindow() {
  if (auto window = chat.Get(false); window && window->isFullOpened()) window->Invalidate();
}
void MainUI::SetChatWindowActive(bool on) { SceneHelper::setActive(chat.Get(false), on); }

// The current battle window is read before the main window is opened, as it may be closed by then.
// It is passed on so that closing the room can bring it back. The room gets its data before it is
// shown.
void MainUI::showDungeonWaitingRoom_Normal(uint64_t roomId, const Text& fieldId, bool isPublic, bool isAutoStart) {
  auto menu = WindowManager::get<MainMenuWindow>(false);
  auto before = menu ? menu->battleWindow() : nullptr;
  menu = WindowManager::open<MainMenuWindow>(true);
  auto room = WindowManager::get<DungeonWaitingRoom>(true, "DungeonWaitingRoom");
  if (!menu || !room) return;
  room->Set(roomId, fieldId, isPublic, isAutoStart);
  menu->ShowDungeonWaitingRoom(*room, before);
}
void MainUI::showDungeonRoomInvite(const Text& dungeonId, uint64_t roomId, int difficulty,
                                   Ref<AvatarGuildSchema> invitor) {
  // Shares the queue with conversations, so a quest reward that arrives before its turn removes
  // the invitation.
  enqueue(make<DungeonRoomInviteQueue>(dungeonId, roomId, difficulty, std::move(invitor)));
}

}  // namespace Kelvo
