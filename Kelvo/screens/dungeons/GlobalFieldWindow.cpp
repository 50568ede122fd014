/*
 * Lets the player join the line for the open field and sends the request to enter when the turn
 * comes. Show() asks the server which field is open, and the reply fills openedFieldData_, which
 * the drawing and the later requests use. OnEnterPlay() starts TryToEnter(), whose replies go to
 * onQueuePosition() until the place is 0 and DoEnter() follows. attempt_ ties these steps
 * together: raising it ends the loop and makes earlier replies void.
 */
#include "Kelvo/screens/dungeons/GlobalFieldWindow.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GlobalFieldWindow)

void GlobalFieldWindow::plain(Node& node) {
  auto& asking = addPlain<Label>(node, "state");
  asking.setText("Searching for an open field");
  refreshing = asking.node();
  tmp_fieldName = addPlain<Label>(node, "open_now");
  tmp_fieldName->side = TextSide::Right;  // its caption is on the left
  auto& line = addPlain<Label>(node, "waiting_count");
  tmp_waiting = line;
  entering = line.node();
  m_enterPlay = addPlain<Button>(node, "Btn_Enter");
  m_cancel = addPlain<Button>(node, "Btn_Cancel");
}

void GlobalFieldWindow::onWake() {
  GUIHelper::AddButtonHandler(m_enterPlay, *this, &GlobalFieldWindow::OnEnterPlay);
  GUIHelper::AddButtonHandler(m_cancel, *this, &GlobalFieldWindow::OnCancel);
}

void GlobalFieldWindow::Show(bool show) {
  leaveLine();
  if (show) {
    openedFieldData_ = nullptr;
    receivingState_ = true;
    auto onState = [](GlobalFieldWindow& self, auto& reply) {
      self.receivingState_ = false;
      auto field = Data::row<FieldTable>(reply.openedFieldId);
      // The cast gives null if there is no such field or it is of another kind. Both cases are
      // then shown as not open.
      self.openedFieldData_ = dynamic_cast<const GlobalFieldData*>(field.get());
      self.Invalidate();
    };
    NetMsgExtension::Request(make<GlobalField_GetState>(), *this, onState);
  }
  WidgetWindow::Show(show);
}

void GlobalFieldWindow::DoInvalidate() {
  SceneHelper::setActive(refreshing, receivingState_);
  SceneHelper::setActive(tmp_fieldName, !receivingState_);
  if (tmp_fieldName)
    tmp_fieldName->setText(openedFieldData_ ? FieldDescTool::buildFieldName(openedFieldData_->id)
                                            : LocalStringMgr::getString("toasts", "globalfield.notopened"));
  // While the reply is pending, the button is off with an empty key, since it isn't known yet
  // whether a field is open.
  auto toast = receivingState_ ? ToastKey() : Toast::Key("globalfield.notopened");
  GUIHelper::SetInteractable(m_enterPlay, !receivingState_ && openedFieldData_, toast);
  WidgetWindow::DoInvalidate();
}

void GlobalFieldWindow::OnEnterPlay() {
  if (!openedFieldData_) return;
  auto& id = openedFieldData_->id;
  auto info = Data::row<FieldInfoTable>(id);
  if (info && (info->isDevelopState() || ContentsLockManager::isFieldLocked(id, false)))
    return Toast::ShowMsg(Toast::Key("contents.locked.develop"));
  // Has to come before the next two steps, since it hides `entering` and stops the routine in
  // queueing_. It also ends an earlier loop if the player presses again.
  leaveLine();
  SceneHelper::setActive(entering, true);
  queueing_ = start(TryToEnter(id));
}

// --- waiting line

// Sends the request again and again, since each reply contains the current place in line.
Routine GlobalFieldWindow::TryToEnter(Text fieldId) {
  // With attempt_ at 2, the loop repeats every 3 seconds and marks its replies with 2. Cancelling
  // raises attempt_ to 3, so onQueuePosition() drops a reply that is still on its way.
  for (int attempt = attempt_; attempt == attempt_;) {
    auto request = make<GlobalField_EnterWaitingLine>();
    request->dungeonId = fieldId;
    NetMsgExtension::Request(request, *this, [attempt](GlobalFieldWindow& self, auto& reply) {
      self.onQueuePosition(reply.waitingNum, attempt);
    });
    co_await seconds(3);
  }
}

void GlobalFieldWindow::onQueuePosition(int waitingNum, int attempt) {
  if (isDestroyed() || attempt != attempt_) return;
  if (waitingNum != 0) return GUIHelper::setInt(tmp_waiting, waitingNum);
  // Place 0 means that it is the player's turn. Raising attempt_ ends the polling and drops
  // further replies with 0, so DoEnter() runs once per attempt.
  ++attempt_;
  DoEnter();
}

void GlobalFieldWindow::DoEnter() {
  using Result = GlobalField_Enter::Result;
  auto request = make<GlobalField_Enter>();
  // Not null here: OnEnterPlay() requires a field, and Show() clears it only after leaveLine() has
  // voided the pending replies.
  request->dungeonId = openedFieldData_->id;
  NetMsgExtension::RequestWithLock(request, [](Result& reply) {
    if (reply.resultCode != GlobalField_Enter::ResultCode::Success)
      Toast::ShowMsg(Toast::Key("globalfield_enter_failed"));
  });
}

// Ends the waiting on this side only. Telling the server is left to OnCancel().
void GlobalFieldWindow::leaveLine() {
  ++attempt_;
  SceneHelper::setActive(entering, false);
  if (queueing_) stop(std::exchange(queueing_, nullptr));
}

void GlobalFieldWindow::OnCancel() {
  if (openedFieldData_) {
    auto request = make<GlobalField_LeaveWaitingLine>();
    request->dungeonId = openedFieldData_->id;
    NetMsgExtension::Request(request);
  }
  leaveLine();
}

bool GlobalFieldWindow::Close() {
  if (queueing_) OnCancel();
  return WidgetWindow::Close();
}

}  // namespace Kelvo
