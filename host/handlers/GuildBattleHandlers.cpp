/*
 * Answers requests about guild raids, dungeons, castle battles and the season ranking. Most
 * handlers get the player's guild through guildOf, which also demands a rank, then check the
 * tables and the state of the guild, and refuse by throwing before anything changes. Opened raids
 * and dungeons are kept in the guild's own data, and their ids double as battle ids: that brings
 * members into the same field and lets countPlayers find them there. Fighters, sieges and
 * standings are kept by the host's guildBattles.
 */
#include "host/Characters.h"
#include "host/fields/CastleSiege.h"
#include "host/fields/Field.h"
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
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// Raids, dungeons, castles and the season of guilds.
namespace host {

using Rank = GuildSchema::MemberType;

// Leaves the refusal to requireRank, so callers can use the result without a check. The default
// suits requests open to every full member, while opening a raid or dungeon takes an Elder and
// bidding for a castle a SubMaster.
static Guild& guildOf(ClientSession& session, Rank rank = Rank::Member) {
  return session.host.guilds.requireRank(session.team->Id(), rank);
}
static const GuildParameters& rules() { return *Data::table<GameParameters>()->guildParameters; }

// All players who enter with the same id meet in one battle.
template <class Request>
static void enter(ClientSession& session, const Request& request, const Text& fieldId, uint64_t battle) {
  // The checks come before the answer, so a refusal takes the place of the reply and never follows
  // it.
  if (!Data::row<FieldTable>(fieldId)) throw Refusal("UnknownError");
  session.livingHero();
  // The client gets its reply before the messages that entering the field causes.
  session.answer(request, make<typename Request::Result>());
  session.enterField(fieldId, battle);
}

// --- opening raids and dungeons with stones

template <class Field>
static const FieldInfoData& openable(const Guild& guild, const Text& fieldId) {
  // The class of the table row tells raids from dungeons, so the id of a dungeon sent in a raid
  // request is refused like an unknown one. The returned reference relies on the table keeping its
  // rows.
  auto field = Data::row<FieldTable>(fieldId);
  auto info = Data::row<FieldInfoTable>(fieldId);
  if (!dynamic_cast<const Field*>(field.get()) || !info || info->isDevelopState() ||
      guild.info->Level < info->reqGuildLevel || !guild.info->info->hasSkylight(info->reqSkylight))
    throw Refusal("guild.norights");
  return *info;
}

// Fills in what raids and dungeons have in common. The new Id later serves as the battle id, so it
// must be unique. With a creation time of 1000 and a cooltime of 7200, timeLimit becomes 8200.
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
static void answerOpened(ClientSession& session, const Request& request, Guild& guild, const Ref<Schema>& made,
                         int price, GuildNewsType news) {
  auto& guilds = session.host.guilds;
  // Takes the price without telling the clients yet. With 100 stones and a price of 5, the guild
  // now has 95; a client that heard of the 95 before the reply would subtract again and show 90.
  guild.info->removeSkylight(price);
  guilds.addNews(guild, news, made->fieldId);
  auto reply = make<typename Request::Result>();
  reply->info = made;
  session.answer(request, guilds.share(guild, session.team->Id(), reply));
  // Adds nothing and is called only for the message with the new number.
  guilds.addStones(guild, 0);
}

// Counts anew for each request instead of keeping a counter. This works because enter uses the Id
// of a raid or dungeon as the battleId of its field; sessions without a field don't count.
template <class Schema>
static void countPlayers(const Host& host, List<Ref<Schema>>& summoned) {
  for (auto& one : summoned)
    one->curPlayers = int(std::ranges::count_if(
        host.sessions, [&](auto* session) { return session->field && session->field->battleId == one->Id; }));
}

// --- raids

static Ref<GetGuildRaidList::Result> getGuildRaidList(ClientSession& session, const GetGuildRaidList&) {
  auto& guild = guildOf(session);
  auto reply = make<GetGuildRaidList::Result>();
  reply->guildId = guild.id();
  reply->list = guild.info->raids;
  countPlayers(session.host, reply->list);
  reply->myParticipants = session.host.guildBattles.raidsOf(session.team->Id());
  return reply;
}

// Keeps at most one raid per field in the guild's list: a raid that is still in its cooltime
// blocks a new one, and an older one is removed before the new one is added.
static void createGuildRaid(ClientSession& session, const CreateGuildRaid& request) {
  constexpr float health = 100'000;
  auto& guild = guildOf(session, Rank::Elder);
  auto& field = openable<GuildRaidData>(guild, request.fieldId);
  auto& raids = guild.info->raids;
  // The list may be absent before the first raid, and the steps below need a real one.
  if (raids.isAbsent()) raids = empty;
  if (raids.any([&](auto& raid) { return raid->fieldId == field.id && raid->isInCooltime(); }))
    throw Refusal("guild.norights");
  raids.removeIf([&](auto& raid) { return raid->fieldId == field.id; });
  session.host.guildBattles.forgetOldRaids();
  auto raid = raids.add(opened<GuildRaidSchema>(guild, field));
  // Health is kept as a share of the whole, so 1 is an unhurt boss. With a bossMaxHp of 100'000, a
  // remainHp of 0.25 means 25'000 points.
  raid->remainHp = 1;
  raid->bossMaxHp = health;
  session.host.guilds.addActivity(guild, rules().activepoint_raid_open);
  answerOpened(session, request, guild, raid, field.reqSkylight, GuildNewsType::RaidCreated);
}

// Searches only the given guild, so the raid of another guild is refused in the same way as an
// unknown id.
static Ref<GuildRaidSchema> raidOf(const Guild& guild, uint64_t raidId) {
  auto raid = guild.info->findRaid(raidId);
  if (!raid) throw Refusal("guild.norights");
  return raid;
}

static Ref<GetGuildRaidDetail::Result> getGuildRaidDetail(ClientSession& session, const GetGuildRaidDetail& request) {
  // Called only for its refusal, so that players can't list the fighters of other guilds' raids.
  raidOf(guildOf(session), request.raidId);
  auto reply = make<GetGuildRaidDetail::Result>();
  reply->participants = session.host.guildBattles.fightersOf(request.raidId);
  return reply;
}

static void enterGuildRaid(ClientSession& session, const EnterGuildRaidBattle& request) {
  auto raid = raidOf(guildOf(session), request.raidId);
  if (!raid->isActive()) throw Refusal("notavailable_period");
  enter(session, request, raid->fieldId, raid->Id);
}

// --- dungeons

// Includes a dungeon that was opened before midnight and is still active.
static List<Ref<GuildExpDungeonSchema>> dungeonsOfToday(const Guild& guild) {
  // An absent list counts as empty. Listing dungeons doesn't store the filtered result; only
  // createGuildExpDungeon writes it back.
  auto found = guild.info->expDungeons.isAbsent() ? List<Ref<GuildExpDungeonSchema>>(empty) : guild.info->expDungeons;
  found.removeIf([](auto& one) { return !one->isActive() && !one->isInCooltime(); });
  return found;
}

static Ref<GetGuildExpDungeonList::Result> getGuildExpDungeonList(ClientSession& session,
                                                                  const GetGuildExpDungeonList&) {
  auto& guild = guildOf(session);
  auto reply = make<GetGuildExpDungeonList::Result>();
  reply->guildId = guild.id();
  reply->list = dungeonsOfToday(guild);
  countPlayers(session.host, reply->list);
  return reply;
}

static void createGuildExpDungeon(ClientSession& session, const CreateGuildExpDungeon& request) {
  auto& guild = guildOf(session, Rank::Elder);
  auto& field = openable<GuildExpDungeonData>(guild, request.fieldId);
  auto today = dungeonsOfToday(guild);
  // Closed dungeons still count towards the daily maximum. With a maximum of 1, a dungeon that was
  // opened and closed this morning makes this 1 and blocks another one, although isOpen is false.
  // With a higher maximum, isOpen still prevents two open dungeons of the same field.
  auto same = today.count([&](auto& one) { return one->fieldId == field.id; });
  bool isOpen = today.any([&](auto& one) { return one->fieldId == field.id && one->isActive(); });
  if (isOpen || same >= rules().maxExpDungeonPerDay) throw Refusal("guild.norights");
  guild.info->expDungeons = today;
  auto dungeon = guild.info->expDungeons.add(opened<GuildExpDungeonSchema>(guild, field));
  // Replaces the limit that was derived from the cooltime, because dungeons are limited per game
  // day and not by a fixed pause.
  dungeon->timeLimit = TimeUtil::getNextGameDayUsec();
  answerOpened(session, request, guild, dungeon, field.reqSkylight, GuildNewsType::ExpDungeonOpen);
}

static void enterGuildExpDungeon(ClientSession& session, const EnterGuildExpDungeonBattle& request) {
  auto dungeon = guildOf(session).info->findExpDungeon(request.dungeonId);
  if (!dungeon || !dungeon->isActive()) throw Refusal("notavailable_period");
  enter(session, request, dungeon->fieldId, dungeon->Id);
}

// --- castles

static void subscribeCastles(ClientSession& session, const CastleState_Subscribe& request) {
  session.host.guildBattles.watch(session.team->Id(), request.subscribe);
}

static Ref<CastleBattleBid_Request::Result> bidForCastle(ClientSession& session,
                                                         const CastleBattleBid_Request& request) {
  session.host.guildBattles.bid(guildOf(session, Rank::SubMaster), request.castleId, request.bid);
  return make<CastleBattleBid_Request::Result>();
}

static void enterCastle(ClientSession& session, const CastleBattle_Enter& request) {
  auto& battles = session.host.guildBattles;
  auto& guild = guildOf(session);
  // A siege id of 0 means that no siege is running.
  auto battle = battles.siegeId();
  if (!battle) throw Refusal("notavailable_period");
  if (!std::ranges::count(battles.besiegersOf(request.castleId), guild.id())) throw Refusal("castle.noplace");
  // No field exists until somebody has entered this castle. Then siege stays null and nobody has
  // to wait.
  auto* field = session.host.findField(request.castleId, battle);
  auto* siege = field ? dynamic_cast<CastleSiege*>(field->dungeon()) : nullptr;
  // Players who are inside could otherwise jump back to their start.
  bool mustWait = siege && (session.field == field || siege->mustRest(session.team->Id()));
  if (mustWait) throw Refusal("cooltime_for_castlebattle");
  // The castle's id is also its field id. The siege id is the same for all castles, so only both
  // together identify the battle.
  enter(session, request, request.castleId, battle);
}

// --- the season

static Ref<GetGuildPvPRanking::Result> getGuildPvPRanking(ClientSession& session, const GetGuildPvPRanking&) {
  // Also answers players without a guild. An applicant has a guild here but isn't a full member
  // yet, so the ranking is made without an own guild.
  auto guild = session.host.guilds.of(session.team->Id());
  return session.host.guildBattles.ranking(guild && guild->has(session.team->Id()) ? guild.get() : nullptr);
}

static Ref<ReceiveGuildPvPRankingReward::Result> receiveSeasonReward(ClientSession& session,
                                                                     const ReceiveGuildPvPRankingReward&) {
  auto& team = *session.team;
  auto& guild = guildOf(session);
  auto standing = session.host.guildBattles.ranking(&guild);
  // Otherwise the first victory of a season would give the first prize.
  if (standing->phase == GuildPvPSeasonPhase::InBattle) throw Refusal("notavailable_period");
  bool isLate = guild.info->findMember(team.Id())->joined > session.host.guildBattles.battlesEnd();
  if (isLate) throw Refusal("guild.joinedlate");  // players could join the best guild for its prize
  auto place = Data::table<GuildPvPRankRewardTable>()->getRankReward(standing->myGuildRank);
  auto row = place ? Data::row<RewardTable>(place->rewardId) : nullptr;
  // There is no place for a rank without a prize, and no second prize in the same season. The
  // season is remembered with the character, so changing guilds doesn't bring another reward.
  if (!row || team.team->guildPvPRewardReceivedSeason == standing->season) throw Refusal("UnknownError");
  auto reward = rollReward(team, row);
  takeReward(team, reward);
  auto reply = make<ReceiveGuildPvPRankingReward::Result>();
  // Marks the season as received, which makes the check above refuse the next request.
  reply->receivedSeason = team.team->guildPvPRewardReceivedSeason = standing->season;
  reply->reward = clone(reward);
  return reply;
}

// Lets managers fight a server-controlled guild, even without a guild of their own.
static void testFlagBattle(ClientSession& session, const GuildPvP_TestBattle& request) {
  // The type check keeps this request from opening fields of other kinds.
  auto field = Data::row<FieldTable>(request.dungeonId);
  if (!field || field->type != BattleType::GuildPvP) throw Refusal("UnknownError");
  session.answer(request, make<GuildPvP_TestBattle::Result>());
  session.enterField(field->id);
}

Handlers guildBattleHandlers() {
  // A handler must be listed here to be reached. Those that return a result leave the sending to
  // the caller; the void ones answer by themselves where something has to follow the reply, and
  // subscribeCastles sends no reply of its own.
  return handlers<getGuildRaidList, createGuildRaid, getGuildRaidDetail, enterGuildRaid, getGuildExpDungeonList,
                  createGuildExpDungeon, enterGuildExpDungeon, subscribeCastles, bidForCastle, enterCastle,
                  getGuildPvPRanking, receiveSeasonReward, forManagers<testFlagBattle>>();
}

}  // namespace host
