/*
 * Scrolls one message at a time across a strip, with a pause between two of them. New messages
 * enter a queue and begin() starts the first if nothing is running; onFrame then moves the text,
 * waits and fetches the next until the queue is empty. Close() stops the display but keeps the
 * queue, which resumes with the next message that is added.
 */
#include "Kelvo/screens/notices/NoticeDirectMsg.h"

#include <algorithm>

#include "Kelvo/core/data/Translated.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {

RECORDS(NoticeDirectMsg)

void NoticeDirectMsg::plain(Node& node) {
  constexpr Vector2 size{300, look.strip};  // fits above the windows
  auto& strip = PlainParts::addTicker(node, size, {0.5f, 1}, {});
  constexpr float border = 2;  // sets it apart from windows that it may lie on
  strip.bare = look.title;
  PlainParts::addPlate(strip.node(), "ground", look.field, look.round - border).rect().fill({border, border});
  strip.node().add<AvoidOverlap>().waits = false;
  auto& text = PlainParts::addText(strip.node(), "Text", {}, size, look.small);
  text.side = TextSide::Left;
  text.rect().setPivot({0, 0.5f});

  scrollArea = strip.rect();
  targetMsg = text;
}

void NoticeDirectMsg::setDirectMsgData(const Text& message) {
  outputList_.push_back({Uid::genUnique(), message, false});
  begin();
}

void NoticeDirectMsg::setDirectMsgData(const Ref<NoticeInfoScheme>& notice) {
  if (notice->title.isEmpty() || notice->repeatCount == 0) return;
  if (std::ranges::find(outputList_, notice->uid, &DirectMsgUnit::uid) != outputList_.end()) return;
  auto count = std::min<int64_t>(notice->repeatCount, std::max(maxCount, 0));
  // Notices go before the first plain message but behind earlier notices. A notice repeated twice
  // turns A, A, m into A, A, B, B, m.
  auto place = std::ranges::find(outputList_, false, &DirectMsgUnit::noticeMsg);
  outputList_.insert(place, size_t(count), {notice->uid, notice->title, true});
  begin();
}

void NoticeDirectMsg::removeDirectMsg(uint64_t noticeId) {
  std::erase_if(outputList_, [&](auto& unit) { return unit.uid == noticeId; });
  // A removed notice that is on screen is cut off only if nothing else is queued; otherwise it
  // scrolls to its end.
  bool runsAnother = curShowSeq_ == DirectMsgShowSeq::ShowMsg && shownId_ != noticeId;
  if (outputList_.empty() && !runsAnother) Close();
}

void NoticeDirectMsg::Close() {
  curShowSeq_ = DirectMsgShowSeq::WaitData;
  node().setActive(false);
}

void NoticeDirectMsg::clear() {
  outputList_.clear();
  Close();
}

void NoticeDirectMsg::begin() {
  node().setActive(true);
  if (curShowSeq_ == DirectMsgShowSeq::WaitData && !startDirectMsg()) Close();
}

void NoticeDirectMsg::show(bool shown) {
  scrollArea->node().setActive(shown);
  targetMsg->node().setActive(shown);
}

bool NoticeDirectMsg::startDirectMsg() {
  if (outputList_.empty()) return false;
  show(true);
  shownId_ = outputList_.front().uid;
  targetMsg->setText(translated(outputList_.front().directMsg));
  outputList_.pop_front();
  float width = scrollArea->size().x;
  auto place = targetMsg->node().pos();
  targetMsg->node().setPos({width / 2, place.y, place.z});
  scrollSpd_ = width / float(std::max(scrollTime, 1u));  // the device may have been rotated since the last message
  // The text's left edge starts at the right border, so it has to cover the strip and its own
  // width. At 300 wide and 10 seconds the speed is 30, and a text of 150 takes 450 / 30 = 15
  // seconds.
  remainDistance_ = width + targetMsg->preferredWidth();
  curShowSeq_ = DirectMsgShowSeq::ShowMsg;
  return true;
}

void NoticeDirectMsg::onFrame() {
  if (curShowSeq_ == DirectMsgShowSeq::ShowMsg) {
    float step = scrollSpd_ * frameTime.delta;
    targetMsg->node().setPos(targetMsg->node().pos() - Vector3{step, 0, 0});
    if ((remainDistance_ -= step) >= 0) return;
    repeatRemainTime_ = float(repeatTerm);
    // Hides only the strip and the text; the component's own node stays active during the pause.
    show(false);
    if (outputList_.empty()) return Close();
    curShowSeq_ = DirectMsgShowSeq::ShowPeriod;
  } else if (curShowSeq_ == DirectMsgShowSeq::ShowPeriod) {
    if ((repeatRemainTime_ -= frameTime.delta) < 0 && !startDirectMsg()) Close();
  }
}

}  // namespace Kelvo
