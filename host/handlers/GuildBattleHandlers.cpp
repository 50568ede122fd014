#include "host/Characters.h"
#include "host/fields/Dungeon.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// Raids, dungeons, castles and the season of guilds.
namespace host {

using Rank = GuildSchema::MemberType;

static Guild& guildOf(Visitor& visitor, Rank rank = Rank::Member) {
  return visitor.host.guilds.ledBy(visitor.team->Id(), rank);
}
static const GuildParameters& rules() { return *Data::table<GameParameters>()->guildParameters; }

// All players who enter with the same id meet in one battle.
template <class Request>
static void enter(Visitor& visitor, const Request& request, const Text& fieldId, uint64_t battle) {
  auto field = Data::row<FieldTable>(fieldId);
  if (!field || !Dungeon::isPlayable(*field)) throw Refusal("battle.notready");
  visitor.standingHero();
  visitor.answer(request, make<typename Request::Result>());
  visitor.enterField(field->id, battle);
}

// --- opening raids and dungeons with stones

template <class Field>
static const FieldInfoData& openable(const Guild& guild, const Text& fieldId) {
  auto field = Data::row<FieldTable>(fieldId);
  auto info = Data::row<FieldInfoTable>(fieldId);
  if (!dynamic_cast<const Field*>(field.get()) || !info || info->isDevelopState() ||
      guild.info->Level < info->reqGuildLevel || !guild.info->info->hasSkylight(info->reqSkylight))
    throw Refusal("guild.norights");
  return *info;
}

template <class Schema>
static Ref<Schema> opened(const Guild& guild, const FieldInfoData& field) {
  auto made = make<Schema>();
  made->Id = Uid::genUnique();
  made->guildId = guild.id();
  made->fieldId = field.id;
  made->created = uint32_t(TimeUtil::GetCurrentUSec());
  made->timeLimit = made->created + uint32_t(field.cooltime);
  return made;
}

// Sends the reply first, since clients subtract the price from their stones. Then sends the new number of stones.
template <class Request, class Schema>
static void answerOpened(Visitor& visitor, const Request& request, Guild& guild, const Ref<Schema>& made, int price,
                         GuildNewsType news) {
  auto& guilds = visitor.host.guilds;
  guild.info->removeSkylight(price);
  guilds.addNews(guild, news, made->fieldId);
  auto reply = make<typename Request::Result>();
  reply->info = made;
  visitor.answer(request, guilds.share(guild, visitor.team->Id(), reply));
  guilds.addStones(guild, 0);
}

template <class Schema>
static void countPlayers(const Host& host, List<Ref<Schema>>& summoned) {
  for (auto& one : summoned)
    one->curPlayers = int(std::ranges::count_if(
        host.visitors, [&](auto* visitor) { return visitor->field && visitor->field->battleId == one->Id; }));
}

// --- raids

static Ref<GetGuildRaidList::Result> getGuildRaidList(Visitor& visitor, const GetGuildRaidList&) {
  auto& guild = guildOf(visitor);
  auto reply = make<GetGuildRaidList::Result>();
  reply->guildId = guild.id();
  reply->list = guild.info->raids;
  countPlayers(visitor.host, reply->list);
  reply->myParticipants = visitor.host.guildBattles.raidsOf(visitor.team->Id());
  return reply;
}

static void createGuildRaid(Visitor& visitor, const CreateGuildRaid& request) {
  constexpr float health = 100'000;
  auto& guild = guildOf(visitor, Rank::Elder);
  auto& field = openable<GuildRaidData>(guild, request.fieldId);
  auto& raids = guild.info->raids;
  if (raids.isNone()) raids = empty;
  if (raids.any([&](auto& raid) { return raid->fieldId == field.id && raid->isInCooltime(); }))
    throw Refusal("guild.norights");
  raids.removeIf([&](auto& raid) { return raid->fieldId == field.id; });
  auto raid = raids.add(opened<GuildRaidSchema>(guild, field));
  raid->remainHp = 1;
  raid->bossMaxHp = health;
  guild.info->info->activePoint += rules().activepoint_raid_open;
  answerOpened(visitor, request, guild, raid, field.reqSkylight, GuildNewsType::RaidCreated);
}

static Ref<GuildRaidSchema> raidOf(const Guild& guild, uint64_t raidId) {
  auto raid = guild.info->findRaid(raidId);
  if (!raid) throw Refusal("guild.norights");
  return raid;
}

static Ref<GetGuildRaidDetail::Result> getGuildRaidDetail(Visitor& visitor, const GetGuildRaidDetail& request) {
  raidOf(guildOf(visitor), request.raidId);
  auto reply = make<GetGuildRaidDetail::Result>();
  reply->participants = visitor.host.guildBattles.fightersOf(request.raidId);
  return reply;
}

static void enterGuildRaid(Visitor& visitor, const EnterGuildRaidBattle& request) {
  auto raid = raidOf(guildOf(visitor), request.raidId);
  if (!raid->isActive()) throw Refusal("notavailable_period");
  enter(visitor, request, raid->fieldId, raid->Id);
}

// If the bag is full, the reply has no reward, which the player can still claim later.
static Ref<ReceiveGuildRaidReward::Result> receiveGuildRaidReward(Visitor& visitor,
                                                                  const ReceiveGuildRaidReward& request) {
  auto raid = raidOf(guildOf(visitor), request.raidId);
  auto& team = *visitor.team;
  auto fighters = visitor.host.guildBattles.fightersOf(raid->Id);
  auto mine = fighters.getIf([&](auto& one) { return one->teamId == team.Id(); });
  if (!mine || mine->rewardCount < 1) throw Refusal("UnknownError");
  int rank = 1 + fighters.count([&](auto& one) { return one->dmg > mine->dmg; });
  auto row = Data::table<FieldRewardTable>()->GetRewardByRank(raid->fieldId, 0, rank);
  auto reward = Reward::createRewardInfo(Reward::randomStatic(), team, -1, {}, row);
  auto reply = make<ReceiveGuildRaidReward::Result>();
  if (!reward || team.checkApplyReward(reward, false) != ApplyRewardResult::Success) return reply;
  takeReward(team, reward);
  --mine->rewardCount;
  reply->reward = reward;
  return reply;
}

// --- dungeons

// Includes a dungeon that was opened before midnight and is still active.
static List<Ref<GuildExpDungeonSchema>> dungeonsOfToday(const Guild& guild) {
  auto found = guild.info->expDungeons.isNone() ? List<Ref<GuildExpDungeonSchema>>(empty) : guild.info->expDungeons;
  found.removeIf([](auto& one) { return !one->isActive() && !one->isInCooltime(); });
  return found;
}

static Ref<GetGuildExpDungeonList::Result> getGuildExpDungeonList(Visitor& visitor, const GetGuildExpDungeonList&) {
  auto& guild = guildOf(visitor);
  auto reply = make<GetGuildExpDungeonList::Result>();
  reply->guildId = guild.id();
  reply->list = dungeonsOfToday(guild);
  countPlayers(visitor.host, reply->list);
  return reply;
}

static void createGuildExpDungeon(Visitor& visitor, const CreateGuildExpDungeon& request) {
  auto& guild = guildOf(visitor, Rank::Elder);
  auto& field = openable<GuildExpDungeonData>(guild, request.fieldId);
  auto today = dungeonsOfToday(guild);
  auto same = today.count([&](auto& one) { return one->fieldId == field.id; });
  bool isOpen = today.any([&](auto& one) { return one->fieldId == field.id && one->isActive(); });
  if (isOpen || same >= rules().maxExpDungeonPerDay) throw Refusal("guild.norights");
  guild.info->expDungeons = today;
  auto dungeon = guild.info->expDungeons.add(opened<GuildExpDungeonSchema>(guild, field));
  dungeon->timeLimit = TimeUtil::getNextGameDayUsec();
  answerOpened(visitor, request, guild, dungeon, field.reqSkylight, GuildNewsType::ExpDungeonOpen);
}

static void enterGuildExpDungeon(Visitor& visitor, const EnterGuildExpDungeonBattle& request) {
  auto dungeon = guildOf(visitor).info->findExpDungeon(request.dungeonId);
  if (!dungeon || !dungeon->isActive()) throw Refusal("notavailable_period");
  enter(visitor, request, dungeon->fieldId, dungeon->Id);
}

// --- castles

static void subscribeCastles(Visitor& visitor, const CastleState_Subscribe& request) {
  visitor.host.guildBattles.watch(visitor.team->Id(), request.subscribe);
}

static Ref<CastleBattleBid_Request::Result> bidForCastle(Visitor& visitor, const CastleBattleBid_Request& request) {
  visitor.host.guildBattles.bid(guildOf(visitor, Rank::SubMaster), request.castleId, request.bid);
  return make<CastleBattleBid_Request::Result>();
}

static void enterCastle(Visitor& visitor, const CastleBattle_Enter& request) {
  if (!visitor.host.guildBattles.mayBesiege(guildOf(visitor).id(), request.castleId)) throw Refusal("guild.norights");
  constexpr uint64_t everybody = 1;
  enter(visitor, request, request.castleId, everybody);
}

// --- the season

static Ref<GetGuildPvPRanking::Result> getGuildPvPRanking(Visitor& visitor, const GetGuildPvPRanking&) {
  auto guild = visitor.host.guilds.of(visitor.team->Id());
  return visitor.host.guildBattles.ranking(guild && guild->has(visitor.team->Id()) ? guild.get() : nullptr);
}

static Ref<ReceiveGuildPvPRankingReward::Result> receiveSeasonReward(Visitor& visitor,
                                                                     const ReceiveGuildPvPRankingReward&) {
  auto& team = *visitor.team;
  auto standing = visitor.host.guildBattles.ranking(&guildOf(visitor));
  auto place = Data::table<GuildPvPRankRewardTable>()->getRankReward(standing->myGuildRank);
  auto row = place ? Data::row<RewardTable>(place->rewardId) : nullptr;
  if (!row || team.team->guildPvPRewardReceivedSeason == standing->season) throw Refusal("UnknownError");
  auto reward = Reward::createRewardInfo(Reward::randomStatic(), team, -1, {}, row);
  takeReward(team, reward);
  auto reply = make<ReceiveGuildPvPRankingReward::Result>();
  reply->receivedSeason = team.team->guildPvPRewardReceivedSeason = standing->season;
  reply->reward = clone(reward);
  return reply;
}

Handlers guildBattleHandlers() {
  return handlers<getGuildRaidList, createGuildRaid, getGuildRaidDetail, enterGuildRaid, receiveGuildRaidReward,
                  getGuildExpDungeonList, createGuildExpDungeon, enterGuildExpDungeon, subscribeCastles, bidForCastle,
                  enterCastle, getGuildPvPRanking, receiveSeasonReward>();
}

}  // namespace host
