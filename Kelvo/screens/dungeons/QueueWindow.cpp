/*
 * Keeps and draws the player's place in a queue and the countdown to the start. The state moves
 * between None, Waiting and Starting through setState(), which also asks for a redraw. Derived
 * classes have to call drawQueue() with their content and field, since nothing here does. After
 * setStarting(), a routine asks for a redraw each second, so that showCount() can follow the
 * clock.
 */
#include "Kelvo/screens/dungeons/QueueWindow.h"

#include <cmath>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(QueueWindow)

void QueueWindow::plain(Node& node) {
  BattleWindow::plain(node);
  dungeonName = addPlain<Label>(node, "title");
  dungeonStatus = addPlain<Label>(node, "crowd_level");
  dungeonQueueTicket = addPlain<Label>(node, "queue_count");
  remainTime = addPlain<Label>(node, "remaining_time");
  auto& waiting = addPlain<Label>(node, "state");
  waiting.setText("You are in the queue.");
  this->waiting = waiting.node();
  tmp_startCount = addPlain<Label>(node, "starts_in");
  tmp_startCount->side = TextSide::Right;  // its caption is on the left
  starting = tmp_startCount->node();
  for (auto& label : {Live<Label>(waiting), tmp_startCount}) label->colour = look.title;
  skipPlainFields(node, {"Btn_RewardInfo", "tmp_title", "startCountImg"});
}

void QueueWindow::Show(bool show) {
  if (counting_) stop(std::exchange(counting_, nullptr));
  auto client = GameClient::Instance();
  // Removed before it is added, so showing the window twice leaves one registration, and hiding it
  // leaves none.
  if (client) client->removeReceiveFilter(*this);
  if (show) {
    if (client) client->addReceiveFilter(*this);
    state_ = State::None;
    isLeaveRefused_ = false;
    dungeonParticipants_ = -1;
    queueTicketNumber_ = 0;
  }
  BattleWindow::Show(show);
}

bool QueueWindow::Close() {
  if (state_ == State::None || isLeaveRefused_) return BattleWindow::Close();
  DoLeave();
  return false;
}

void QueueWindow::setState(State state) {
  state_ = state;
  // A refusal holds only for the state in which it was given. After a change to Waiting or
  // Starting, Close() tries to leave again.
  isLeaveRefused_ = false;
  Invalidate();
}

void QueueWindow::setWaiting(int reservationNumber) {
  queueTicketNumber_ = reservationNumber;
  setState(State::Waiting);
}

void QueueWindow::setStarting(int64_t startTime) {
  startTime_ = startTime;
  setState(State::Starting);
  // The routine has no end of its own, so a new start time has to stop the old one, or two would
  // run side by side.
  if (counting_) stop(counting_);
  counting_ = start(redrawEachSecond());
}

void QueueWindow::setCrowd(int playing, int waiting) {
  dungeonParticipants_ = playing;
  // Shares this field with setWaiting(), so the label shows the length of the queue or the
  // player's own number, whichever came last.
  queueTicketNumber_ = waiting;
  Invalidate();
}

Routine QueueWindow::redrawEachSecond() {
  while (true) {
    co_await seconds(1);
    Invalidate();
  }
}

void QueueWindow::drawQueue(ContentType content, const Text& fieldId) {
  SceneHelper::setActive(waiting, state_ == State::Waiting);
  SceneHelper::setActive(starting, state_ == State::Starting);
  if (state_ == State::Starting) showCount();
  if (dungeonName) dungeonName->setText(FieldDescTool::buildFieldName(fieldId));
  if (dungeonStatus) dungeonStatus->setText(FieldDescTool::buildResourceDungeonStatus(dungeonParticipants_));
  GUIHelper::setFormat(dungeonQueueTicket, {queueTicketNumber_});
  setRule(fieldId);
  SceneHelper::setActive(Btn_Start, state_ == State::None);
  InvalidateContentStatus(content, fieldId, remainTime, remainTime, {Btn_Start});
}

void QueueWindow::showCount() {
  // Rounded up, so 2.3 seconds left give 3, and the count is 0 only once the time is up. The label
  // then keeps its last number.
  int count = toInt(std::ceil(TimeUtil::GetRemainSeconds(startTime_)));
  if (count > 0) GUIHelper::setInt(tmp_startCount, count);
  // The exchange stands first so that 0 is stored too. The picture changes only with the number:
  // going from 4 to 3 sets startCountSprites[2].
  if (std::exchange(saveStartingCount_, count) == count || count < 1) return;
  if (startCountImg && startCountSprites.has(count - 1)) startCountImg->setSprite(startCountSprites[count - 1]);
}

}  // namespace Kelvo
