/*
 * Asks the player whether to join the waiting room of another team. DungeonRoomInviteQueue keeps
 * the invitation until the shared pop-up is free; then Show copies it into the members and starts
 * the delay after which the pop-up closes. Joining leads through isAcceptValid to a
 * DungeonQueue_Enqueue request built from these members, and the reply goes to EnterRoom.
 * Declining just closes the pop-up.
 */
#include "Kelvo/screens/rooms/DungeonRoomInvitePopUp.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/rooms/EnterRoom.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(DungeonRoomInvitePopUp)

void DungeonRoomInvitePopUp::plain(Node& node) {
  using namespace PlainParts;
  // The two buttons fit side by side: 16 + 160 on either side leave 380 - 352 = 28 between them.
  constexpr Vector2 size{380, 190}, press{160, look.line};
  coverScreen(node);
  node.add<AvoidOverlap>().waits = false;  // also appears while a window is open, since it needs an answer
  auto& panel = addPicture(node, "Panel", {}, size, look.panel, look.round);
  panel.hitTarget = true;
  pin(panel.node(), {0.5f, 1}, {-130, -96});
  avatar = addPlain<AvatarWidget>(panel.node(), "avatar");
  pin(avatar->node(), {0, 1}, {look.gap, -look.gap});
  // Makes a line as wide as the panel without its gaps. The value of top is negative because it
  // counts from the upper edge.
  auto text = [&](const char* name, float top, float textSize) -> Label& {
    return pin(addText(panel.node(), name, {}, {size.x - 2 * look.gap, 28}, textSize), {0.5f, 1}, {0, top});
  };
  auto& message = text("inviteMsg", -70, look.small);
  localize(message, "dungeonwaitingroom", "invitation");
  inviteMsg = message;
  dungeonName = text("dungeonName", -98, look.normal);
  dungeonName->colour = look.title;
  Btn_Accept = addTextButton(panel.node(), "Btn_Accept", {}, press, "Join");
  pin(Btn_Accept->node(), {0, 0}, {16, 12});
  Btn_Reject = addTextButton(panel.node(), "Btn_Reject", {}, press, "Decline");
  pin(Btn_Reject->node(), {1, 0}, {-16, 12});
  skipPlainFields(node, {"Btn_Close"});
}

void DungeonRoomInvitePopUp::onWake() {
  // Btn_Close is unset in the plain layout, so each button is checked before it gets the handler.
  for (auto& button : {Btn_Close, Btn_Reject})
    if (button) GUIHelper::AddButtonHandler(button, *this, [](DungeonRoomInvitePopUp& self) { self.Close(); });
  GUIHelper::AddButtonHandler(Btn_Accept, *this, &DungeonRoomInvitePopUp::OnAccept);
}

void DungeonRoomInvitePopUp::Show(const Text& dungeonId, uint64_t roomId, int difficulty,
                                  const Ref<AvatarGuildSchema>& invitor) {
  DoShow();
  // Kept for OnAccept, since the answer comes later. A new call replaces the former invitation.
  dungeonId_ = dungeonId;
  roomId_ = roomId;
  difficulty_ = difficulty;
  if (avatar) {
    avatar->SetReqTeamId(invitor->teamId, invitor->teamName);
    avatar->SetAvatarInfo(invitor);
  }
  // The name is read even without an avatar widget, so the invitor must not be null.
  GUIHelper::setFormat(inviteMsg, {invitor->teamName});
  if (dungeonName) dungeonName->setText(FieldDescTool::buildFieldName(dungeonId));
  Close(closeDelay);
}

bool DungeonRoomInvitePopUp::isAcceptValid() const {
  auto field = Data::row<FieldTable>(dungeonId_);
  auto content = field ? field->GetContentType() : ContentType::None;
  auto rules = Data::row<ContentsUnlockTable>(content);
  auto team = Session::getTeamInfo();
  // Contents without rules or with another ticket type pass. With entrance tickets, 0 left today
  // gives false and 1 gives true; without team info the result is false.
  return !rules || rules->ticketType != TicketType::Entrance ||
         (team && team->GetTicketRemain(content, TimeUtil::getGameDay()) > 0);
}

void DungeonRoomInvitePopUp::OnAccept() {
  if (!isAcceptValid()) return Toast::ShowMsg(Toast::Key("dailydungeon.overtickets"));
  auto request = make<DungeonQueue_Enqueue>();
  request->dungeonId = dungeonId_;
  request->roomId = roomId_;
  request->difficulty = difficulty_;
  NetMsgExtension::RequestWithLock(request, *this,
                                   [](DungeonRoomInvitePopUp& self, DungeonQueue_Enqueue::Result& reply) {
                                     if (reply.result == DungeonQueue_Enqueue::ResultCode::Success)
                                       self.Close();  // otherwise it would cover the room
                                     // Runs for failures too, so EnterRoom gets every reply, along
                                     // with the dungeon named in the reply rather than the
                                     // requested one.
                                     EnterRoom(reply, reply.dungeonId);
                                   });
}

// --- DungeonRoomInviteQueue

bool DungeonRoomInviteQueue::show(MainUI&) {
  auto& popUp = MainUI::popups.roomInvite;
  // An open invitation isn't replaced; false says that this one wasn't shown.
  if (popUp->isActive()) return false;
  popUp->Show(dungeonId_, roomId_, difficulty_, invitor_);
  return true;
}
void DungeonRoomInviteQueue::hide(MainUI&) { MainUI::popups.roomInvite->Close(); }
bool DungeonRoomInviteQueue::isCompleted(MainUI&) { return !MainUI::popups.roomInvite->isActive(); }

}  // namespace Kelvo
