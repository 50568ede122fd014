/*
 * Splits the operators' messages into notices kept by id for reading and texts that scroll at set
 * times, and stores in the settings which notices were read. The requested list and pushed
 * messages both feed registerDirectMsg, which keeps scheduled_ ordered by the next showing, so
 * that onFrame needs to look only at the front entry. Scheduled texts wait in the list as long as
 * directMsgUI, which Init creates, doesn't exist.
 */
#include "Kelvo/core/contents/NoticeDataManager.h"

#include <algorithm>

#include "engine/Settings.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/notices/NoticeDirectMsg.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

static constexpr auto readSetting = "NoticeEventReadInfo";

Routine NoticeDataManager::Init() {
  auto stored = settings().get(readSetting, Text(""));
  // The setting is a list such as "12;15". Parts that don't parse as a number are skipped.
  for (auto part : split(stored, ";")) {
    uint64_t id = 0;
    if (tryParse(part, id)) read_.add(id);
  }
  DelayedUILoader<NoticeDirectMsg> banner([this] { return Live<Node>(node()); },
                                          "Ui/Templates/NoticeDirectMsgUI.template");
  directMsgUI = banner.Get();
  if (directMsgUI) directMsgUI->Close();
  co_return;
}

// The remaining messages would run across the next character's screen.
void NoticeDataManager::OnLogOut() {
  if (directMsgUI) directMsgUI->clear();
}

void NoticeDataManager::saveRead() const {
  settings().set(readSetting, Text(join(read_, ";")));
  settings().flush();
}

void NoticeDataManager::setReadNoticeEvent(uint64_t infoId) {
  if (read_.add(infoId)) saveRead();
}

// --- list of notices

void NoticeDataManager::reqNoticesList(Callback<> processEnd) {
  NetMsgExtension::RequestWithLock(
      make<GetNoticeList>(), *this,
      [processEnd](NoticeDataManager& self, GetNoticeList::Result& reply) {
        // The notices are replaced as a whole, but scheduled texts are merged by uid, which keeps
        // their next showing.
        self.notices_.clear();
        Set<uint64_t> received = empty;
        for (auto& notice : reply.infolist) {
          if (notice->isDirectMsg())
            self.registerDirectMsg(notice, false);
          else
            self.notices_.set(notice->uid, notice);
          received.add(notice->uid);
        }
        // Read ids that the server no longer lists are dropped, so the setting can't grow forever:
        // with 12 and 15 read and only 15 received, 15 is left.
        Set<uint64_t> left = empty;
        for (auto id : self.read_)
          if (received.has(id)) left.add(id);
        self.read_ = left;
        self.saveRead();
        if (processEnd) processEnd();
      },
      [processEnd](NoticeDataManager&, const ReqError&) {
        if (processEnd) processEnd();
      });
}

List<Ref<NoticeInfoScheme>> NoticeDataManager::getAbleNoticeInfoList(NoticeDataType type) const {
  List<Ref<NoticeInfoScheme>> list = empty;
  auto now = TimeUtil::GetCurrentUSec();
  // Valid from startTime up to but not including endTime. DirectMsg matches neither case and gives
  // an empty list.
  for (auto [id, notice] : notices_)
    if (notice->startTime <= now && notice->endTime > now &&
        ((type == NoticeDataType::Notice && notice->isNoticeMsg()) ||
         (type == NoticeDataType::Event && notice->isEventMsg())))
      list.add(notice);
  return list;
}

// --- messages that scroll across the screen

int64_t nextShowing(const NoticeInfoScheme& notice, int64_t now) {
  // repeatTerm is in minutes, the other times are in seconds.
  int64_t span = int64_t(notice.endTime) - notice.startTime, pause = int64_t(notice.repeatTerm) * 60;
  if (pause == 0 || span < 1) return 0;
  int64_t first = int64_t(notice.startTime) + 1;
  // Rounds up to the next step. With a start of 1000, an end of 1200 and a pause of 60, the
  // showings are 1001, 1061, 1121 and 1181; at 1070 this gives 1121.
  int64_t next = now <= first ? first : first + (now - first + pause - 1) / pause * pause;
  // The test against endTime matters if the pause divides the span: with an end of 1180 the last
  // step would be 1181, after the end.
  return next <= first + span / pause * pause && next <= notice.endTime ? next : 0;
}

void NoticeDataManager::sort() { std::ranges::stable_sort(scheduled_, {}, &Scheduled::nextTime); }

void NoticeDataManager::registerDirectMsg(const Ref<NoticeInfoScheme>& message, bool forcedStart) {
  int64_t now = TimeUtil::GetCurrentUSec();
  auto known = std::ranges::find_if(scheduled_, [&](auto& other) { return other.notice->uid == message->uid; });
  if (known != scheduled_.end()) {
    // A showing that is still ahead keeps its time; only one in the past is calculated again.
    known->notice = message;
    if (known->nextTime < now) known->nextTime = nextShowing(*message, now);
  } else {
    // An entry with time 0 is added too. It sorts to the front, where onFrame removes it.
    if (message->repeatTerm != 0) scheduled_.push_back({message, nextShowing(*message, now)});
    if (forcedStart && now >= message->startTime && directMsgUI) directMsgUI->setDirectMsgData(message);
  }
  sort();
}

void NoticeDataManager::unregisterDirectMsg(uint64_t noticeId) {
  std::erase_if(scheduled_, [&](auto& entry) { return entry.notice->uid == noticeId; });
  if (directMsgUI) directMsgUI->removeDirectMsg(noticeId);
}

void NoticeDataManager::registerDirectMsgImmediately(const Text& message) {
  if (directMsgUI) directMsgUI->setDirectMsgData(message);
}

void NoticeDataManager::onFrame() {
  if (!directMsgUI || scheduled_.empty()) return;
  int64_t now = TimeUtil::GetCurrentUSec();
  auto& next = scheduled_.front();
  // An update of the notice may have ended it in the meantime.
  if (next.nextTime == 0 || next.notice->repeatTerm == 0 || next.notice->endTime < next.nextTime) {
    scheduled_.erase(scheduled_.begin());
  } else if (next.nextTime < now) {
    directMsgUI->setDirectMsgData(next.notice);
    // Set the time before sorting, as sort() moves the entries and `next` would then refer to
    // another one.
    next.nextTime = nextShowing(*next.notice, now);
    sort();
  }
}

void NoticeDataManager::OnMsg(const Ref<NetMsgResult>& message) {
  if (!Session::getTeamInfo()) return;
  if (auto direct = message.as<Notice_DirectMsg>()) {
    registerDirectMsg(direct->noticeInfo, true);
    // The same uid may have been listed as a notice before it became a scrolling text.
    notices_.remove(direct->noticeInfo->uid);
  } else if (auto deleted = message.as<Notice_DeleteMsg>()) {
    unregisterDirectMsg(deleted->uid);
    notices_.remove(deleted->uid);
  }
}

}  // namespace Kelvo
