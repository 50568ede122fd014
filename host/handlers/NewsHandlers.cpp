/*
 * Answers three questions a client can ask: which notices to show, which features are locked, and
 * when battles take place. Each handler fills a new reply from the state of the host and changes
 * nothing, so the requests can come in any order and be repeated.
 */
#include <limits>

#include "host/Events.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"

// Notices, the timetable of battles, and locked features. There are no notices unless the host has news.
namespace host {

// The largest 32-bit value, given to notices as their end time so that they don't run out.
static constexpr uint32_t always = std::numeric_limits<uint32_t>::max();

static Ref<GetNoticeList::Result> getNoticeList(ClientSession& session, const GetNoticeList&) {
  auto reply = make<GetNoticeList::Result>();
  // Set before the check for news, so that a host without news still replies with a list, an empty
  // one.
  reply->infolist = empty;
  if (!session.host.news) return reply;
  // Fills in what the notices share and returns a reference to the stored one, so that each call
  // below can set the single field in which its notice differs.
  auto add = [&](uint64_t uid, NoticeType type, const char* title, Text contents) -> NoticeInfoScheme& {
    auto& notice = *reply->infolist.add(make<NoticeInfoScheme>());
    notice.uid = uid;
    notice.type = type;
    notice.title = title;
    notice.contents = std::move(contents);
    notice.endTime = always;
    return notice;
  };
  add(1, NoticeType::Notice, "Welcome", "There is soup for you in the menu, under Attendance.").viewOrder = 1;
  add(3, NoticeType::Notice, "The feast", pictureUrl("feast.png"));
  add(4, NoticeType::Event, "Gold for crystals", "Tap here to open the shop.").eventAction =
      NoticeEventAction::Store_Gold;
  return reply;
}

static Ref<GetContentsLockList::Result> getContentsLockList(ClientSession& session, const GetContentsLockList&) {
  auto reply = make<GetContentsLockList::Result>();
  reply->infolist = session.host.locks;
  return reply;
}

static Ref<BattleStatusTime::Result> timetable(ClientSession& session, const BattleStatusTime&) {
  auto reply = make<BattleStatusTime::Result>();
  reply->infoList = session.host.timetable.rows();
  return reply;
}

Handlers newsHandlers() { return handlers<getNoticeList, getContentsLockList, timetable>(); }

}  // namespace host
