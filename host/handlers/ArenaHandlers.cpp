/*
 * Pairs players for duels, answers questions about rankings, and pays the weekly arena and
 * showdown rewards. The queue has no list of its own: a player waits as long as queuedFor names
 * the arena and isWaiting() holds, and either a second player or a timer starts the fight. Ranking
 * replies are read from the host's boards. Claims check the season and a claimed mark before
 * paying, and set the mark in the same request.
 */
#include "host/Characters.h"
#include "host/fields/Contest.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/ArenaTable.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// Duels and rankings.
namespace host {

static uint64_t idOf(const ClientSession& session) { return session.team->Id(); }

// --- matchmaking

static void fight(const Text& arena, std::initializer_list<ClientSession*> players) {
  // All players of one fight must receive the same id, so it is made once before the loop.
  auto battle = Uid::genUnique();  // a new battle, since players may still view the result of their last one
  for (auto* player : players) player->enterField(arena, battle);
}

static bool isWaiting(const ClientSession& session, const Text& arena) {
  // Being in the queue isn't enough: a player who has meanwhile entered a dungeon, or is between
  // fields, must not be pulled into a duel.
  return session.team && session.queuedFor == arena && session.field && !session.field->dungeon();
}

static void enqueue(ClientSession& session, const ArenaQueue_Enqueue& request) {
  auto& arenas = Data::table<FieldTable>()->arenaFields;
  if (arenas.isEmpty()) throw Refusal("UnknownError");
  auto& arena = openDungeon(session, arenas.first()->id, BattleType::Arena).id;
  auto reply = make<ArenaQueue_Enqueue::Result>();
  reply->estTime = float(Contest::timeout);
  // Answers before the search, since a match moves the player to another field at once and the
  // client should have its reply by then.
  session.answer(request, reply);
  for (auto* other : session.host.sessions)
    if (other != &session && isWaiting(*other, arena)) return fight(arena, {other, &session});
  session.queuedFor = arena;
  // The timer holds the id and not the session, which may be gone when it fires. It isn't
  // cancelled either, so it looks the player up again and does nothing if the player has left,
  // dequeued or found a match. Otherwise the player enters the arena alone.
  session.host.loop.after(Contest::timeout, [&host = session.host, id = session.id(), arena] {
    if (auto* player = host.findPlayer(id); player && isWaiting(*player, arena)) fight(arena, {player});
  });
}

static Ref<ArenaQueue_Dequeue::Result> dequeue(ClientSession& session, const ArenaQueue_Dequeue&) {
  // The timer started by enqueue() still fires, but isWaiting() then finds no matching arena.
  session.queuedFor = {};
  return make<ArenaQueue_Dequeue::Result>();
}

// --- rankings

static Ref<Arena_GetInfo::Result> arenaInfo(ClientSession& session, const Arena_GetInfo&) {
  auto& rankings = session.host.rankings;
  auto reply = make<Arena_GetInfo::Result>();
  reply->myRanking = rankings.boardOf(RankType::Arena, idOf(session)).place;
  reply->lastRank = rankings.lastWeek(idOf(session));
  // A player without a ranking last week gets a blank record, so the client always receives an
  // object.
  if (!reply->lastRank) reply->lastRank = make<RankSchema>(idOf(session));
  return reply;
}

static Ref<ArenaInfo_History::Result> history(ClientSession& session, const ArenaInfo_History&) {
  auto reply = make<ArenaInfo_History::Result>();
  reply->histories = session.host.rankings.historyOf(idOf(session));
  return reply;
}

static Ref<ArenaInfo_GetTopRanks::Result> topRanks(ClientSession& session, const ArenaInfo_GetTopRanks&) {
  auto reply = make<ArenaInfo_GetTopRanks::Result>();
  reply->rankInfos = session.host.rankings.boardOf(RankType::Arena, idOf(session)).best;
  return reply;
}

static Ref<Rank_GetInfo::Result> ranking(ClientSession& session, const Rank_GetInfo& request) {
  // One lookup gives place, points and the best players, so all three belong to the same board.
  auto board = session.host.rankings.boardOf(request.rankType, idOf(session));
  auto reply = make<Rank_GetInfo::Result>();
  reply->myRanking = board.place;
  reply->myRankPoint = board.points;
  reply->topRanks = board.best;
  return reply;
}

// --- rewards

static Ref<ArenaInfo_ClaimReward::Result> claimWeek(ClientSession& session, const ArenaInfo_ClaimReward&) {
  auto& team = *session.team;
  // The current week marks the claim, while the reward depends on the ranking of the week before.
  int week = TimeUtil::getGameWeek();
  auto last = session.host.rankings.lastWeek(team.Id());
  auto bracket = Data::table<ArenaTable>()->getRankRewardInfo("normal", last ? last->ranking : 0);
  auto row = bracket ? Data::row<RewardTable>(bracket->reward) : nullptr;
  // No row means that there is no bracket or reward for this ranking. Equal weeks mean that the
  // reward was already claimed.
  if (!row || team.arena->claimedSeason == week) throw Refusal("UnknownError");
  auto reward = rollReward(team, row);
  takeReward(team, reward);
  auto rules = Data::table<GameParameters>()->guildParameters;
  if (auto guild = session.host.guilds.of(team.Id()); guild && guild->has(team.Id()))
    session.host.guilds.contribute(*guild, team.Id(), rules->getContributionByArenaRank(last->ranking - 1));
  auto reply = make<ArenaInfo_ClaimReward::Result>();
  // Stores the mark and reports it in one step, so both hold the same week.
  reply->claimedSeason = team.arena->claimedSeason = week;
  reply->reward = clone(reward);
  return reply;
}

static Ref<ShowDownSingle_GetInfo::Result> showdownInfo(ClientSession& session, const ShowDownSingle_GetInfo&) {
  // The same calculation feeds the notification of a new phase, so this reply and that message
  // agree.
  auto season = Timetable::showdowns();
  auto reply = make<ShowDownSingle_GetInfo::Result>();
  // True only while the player is on a showdown field, whatever the phase of the season.
  reply->inBattle = session.field && session.field->data().type == BattleType::ShowDown_Single;
  reply->myRanking = session.host.rankings.boardOf(RankType::ShowDownSingle, idOf(session)).place;
  reply->season = season.number;
  reply->phase = season.phase;
  reply->phaseEndSec = season.end;
  reply->showDownSingle = session.team->showDownSingle;
  return reply;
}

static Ref<ShowDownSingle_ClaimReward::Result> claimSeason(ClientSession& session, const ShowDownSingle_ClaimReward&) {
  auto& team = *session.team;
  auto season = Timetable::showdowns();
  auto& record = *team.showDownSingle;
  // Points belong to a season number, so those of an earlier season don't count here.
  int points = record.GetRating(season.number);
  auto place = session.host.rankings.boardOf(RankType::ShowDownSingle, team.Id()).place;
  auto things = Data::table<ShowDownSingleTable>()->GetRankingRewards(place, points);
  bool isOver = season.phase == ShowDownSingleSeasonPhase::OffSeason;
  // Rewards can be claimed only on the last day of the season. If season 5 is in its reward day,
  // its claim is open; when the week turns, the number becomes 6 and the phase InBattle, so a late
  // claim is refused. A player without points gets nothing, even with a place on the board.
  if (!isOver || points < 1 || things.isEmpty() || record.IsClaimed(season.number)) throw Refusal("UnknownError");
  auto reward = Reward::createRewardInfo(things);
  takeReward(team, reward, ShowDownSingleRewardMailSender{toInt(place)});
  // Marks this season only, so the next one can be claimed again.
  record.SetClaimed(season.number);
  auto reply = make<ShowDownSingle_ClaimReward::Result>();
  reply->showDown = team.showDownSingle;
  reply->reward = clone(reward);
  return reply;
}

// Lists what clients may request. The helpers above, such as fight(), stay out of it.
Handlers arenaHandlers() {
  return handlers<enqueue, dequeue, arenaInfo, history, topRanks, ranking, claimWeek, showdownInfo, claimSeason>();
}

}  // namespace host
