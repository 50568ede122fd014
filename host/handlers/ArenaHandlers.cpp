#include "host/Characters.h"
#include "host/fields/Contest.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/ArenaTable.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// Duels and rankings.
namespace host {

static uint64_t idOf(const Visitor& visitor) { return visitor.team->Id(); }

// --- matchmaking

static void fight(const Text& arena, std::initializer_list<Visitor*> players) {
  auto battle = Uid::genUnique();  // a new battle, since players may still view the result of their last one
  for (auto* player : players) player->enterField(arena, battle);
}

static bool waits(const Visitor& visitor, const Text& arena) {
  return visitor.team && visitor.queuedFor == arena && visitor.field && !visitor.field->dungeon();
}

static void enqueue(Visitor& visitor, const ArenaQueue_Enqueue& request) {
  auto& arenas = Data::table<FieldTable>()->arenaFields;
  if (arenas.isEmpty()) throw Refusal("UnknownError");
  auto& arena = openDungeon(visitor, arenas.first()->id, BattleType::Arena).id;
  auto reply = make<ArenaQueue_Enqueue::Result>();
  reply->estTime = float(Contest::patience);
  visitor.answer(request, reply);
  for (auto* other : visitor.host.visitors)
    if (other != &visitor && waits(*other, arena)) return fight(arena, {other, &visitor});
  visitor.queuedFor = arena;
  visitor.host.loop.after(Contest::patience, [&host = visitor.host, id = visitor.id(), arena] {
    if (auto* player = host.findPlayer(id); player && waits(*player, arena)) fight(arena, {player});
  });
}

static Ref<ArenaQueue_Dequeue::Result> dequeue(Visitor& visitor, const ArenaQueue_Dequeue&) {
  visitor.queuedFor = {};
  return make<ArenaQueue_Dequeue::Result>();
}

// --- rankings

static Ref<Arena_GetInfo::Result> arenaInfo(Visitor& visitor, const Arena_GetInfo&) {
  auto& rankings = visitor.host.rankings;
  auto reply = make<Arena_GetInfo::Result>();
  reply->myRanking = rankings.boardOf(RankType::Arena, idOf(visitor)).place;
  reply->lastRank = rankings.lastWeek(idOf(visitor));
  if (!reply->lastRank) reply->lastRank = make<RankSchema>(idOf(visitor));
  return reply;
}

static Ref<ArenaInfo_History::Result> history(Visitor& visitor, const ArenaInfo_History&) {
  auto reply = make<ArenaInfo_History::Result>();
  reply->histories = visitor.host.rankings.historyOf(idOf(visitor));
  return reply;
}

static Ref<ArenaInfo_GetTopRanks::Result> topRanks(Visitor& visitor, const ArenaInfo_GetTopRanks&) {
  auto reply = make<ArenaInfo_GetTopRanks::Result>();
  reply->rankInfos = visitor.host.rankings.boardOf(RankType::Arena, idOf(visitor)).best;
  return reply;
}

static Ref<Rank_GetInfo::Result> ranking(Visitor& visitor, const Rank_GetInfo& request) {
  auto board = visitor.host.rankings.boardOf(request.rankType, idOf(visitor));
  auto reply = make<Rank_GetInfo::Result>();
  reply->myRanking = board.place;
  reply->myRankPoint = board.points;
  reply->topRanks = board.best;
  return reply;
}

// --- rewards

static Ref<ArenaInfo_ClaimReward::Result> claimWeek(Visitor& visitor, const ArenaInfo_ClaimReward&) {
  auto& team = *visitor.team;
  int week = TimeUtil::getGameWeek();
  auto last = visitor.host.rankings.lastWeek(team.Id());
  auto bracket = Data::table<ArenaTable>()->getRankRewardInfo("normal", last ? last->ranking : 0);
  auto row = bracket ? Data::row<RewardTable>(bracket->reward) : nullptr;
  if (!row || team.arena->claimedSeason == week) throw Refusal("UnknownError");
  auto reward = Reward::createRewardInfo(Reward::randomStatic(), team, -1, {}, row);
  takeReward(team, reward);
  auto reply = make<ArenaInfo_ClaimReward::Result>();
  reply->claimedSeason = team.arena->claimedSeason = week;
  reply->reward = clone(reward);
  return reply;
}

static Ref<ShowDownSingle_GetInfo::Result> showdownInfo(Visitor& visitor, const ShowDownSingle_GetInfo&) {
  auto season = Timetable::showdowns();
  auto reply = make<ShowDownSingle_GetInfo::Result>();
  reply->inBattle = visitor.field && visitor.field->data().type == BattleType::ShowDown_Single;
  reply->myRanking = visitor.host.rankings.boardOf(RankType::ShowDownSingle, idOf(visitor)).place;
  reply->season = season.number;
  reply->phase = season.phase;
  reply->phaseEndSec = season.end;
  reply->showDownSingle = visitor.team->showDownSingle;
  return reply;
}

static Ref<ShowDownSingle_ClaimReward::Result> claimSeason(Visitor& visitor, const ShowDownSingle_ClaimReward&) {
  auto& team = *visitor.team;
  auto season = Timetable::showdowns();
  auto& record = *team.showDownSingle;
  int points = record.GetRating(season.number);
  auto place = visitor.host.rankings.boardOf(RankType::ShowDownSingle, team.Id()).place;
  auto things = Data::table<ShowDownSingleTable>()->GetRankingRewards(place, points);
  bool isOver = season.phase == ShowDownSingleSeasonPhase::OffSeason;
  if (!isOver || points < 1 || things.isEmpty() || record.IsClaimed(season.number)) throw Refusal("UnknownError");
  auto reward = Reward::createRewardInfo(things);
  takeReward(team, reward);
  record.SetClaimed(season.number);
  auto reply = make<ShowDownSingle_ClaimReward::Result>();
  reply->showDown = team.showDownSingle;
  reply->reward = clone(reward);
  return reply;
}

Handlers arenaHandlers() {
  return handlers<enqueue, dequeue, arenaInfo, history, topRanks, ranking, claimWeek, showdownInfo, claimSeason>();
}

}  // namespace host
