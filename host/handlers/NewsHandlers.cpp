#include <limits>

#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"

// What is announced, what begins soon, and which parts of the game are locked: nothing, unless the host has news.
namespace host {

static constexpr uint32_t always = std::numeric_limits<uint32_t>::max();

static Ref<GetNoticeList::Result> getNoticeList(Visitor& visitor, const GetNoticeList&) {
  auto reply = make<GetNoticeList::Result>();
  reply->infolist = empty;
  if (!visitor.host.news) return reply;
  auto notice = make<NoticeInfoScheme>();
  notice->uid = 1;
  notice->type = NoticeType::Notice;
  notice->title = "Welcome";
  notice->contents = "The soup of the camp is free today.";
  notice->endTime = always;
  reply->infolist.add(notice);
  return reply;
}

static Ref<GetContentsLockList::Result> getContentsLockList(Visitor& visitor, const GetContentsLockList&) {
  auto reply = make<GetContentsLockList::Result>();
  reply->infolist = visitor.host.locks;
  return reply;
}

static Ref<BattleStatusTime::Result> timetable(Visitor& visitor, const BattleStatusTime&) {
  auto reply = make<BattleStatusTime::Result>();
  reply->infoList = visitor.host.timetable.rows();
  return reply;
}

// No guild has fought yet.
static Ref<GetGuildPvPRanking::Result> guildRanking(Visitor&, const GetGuildPvPRanking&) {
  auto season = Timetable::guildSeason();
  auto reply = make<GetGuildPvPRanking::Result>();
  reply->phase = season.phase;
  reply->phaseEndSec = season.end;
  reply->rankings = empty;
  return reply;
}

Handlers newsHandlers() { return handlers<getNoticeList, getContentsLockList, timetable, guildRanking>(); }

}  // namespace host
