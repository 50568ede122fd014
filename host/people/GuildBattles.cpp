/*
 * Runs castle sieges, the season of flag battles and guild raids, with the lasting state in one
 * GuildBattleBook. Regular calls of advance close raids and dungeons that have run out, then move
 * the castle and season phases on. Bids collected in one castle phase decide who may besiege in
 * the battle phase, and endSieges turns the outcome into owners, rewards and news. Raid damage
 * gathers in the book's fighters until endRaid sends goods by rank. Code must reach the state
 * through book(), which fills it on the first use.
 */
#include "host/people/GuildBattles.h"

#include <algorithm>

#include "host/Announcements.h"
#include "host/fields/CastleSiege.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

using CastlePhase = CastleInfo::Phase;
using SeasonPhase = GuildPvPSeasonPhase;

// The id is that of the castle's field. An ownerId of 0 means no owner. Owners and bidders may
// have been disbanded since, so their ids are looked up before use.
struct Castle : Record {
  Text id = "";
  uint64_t ownerId = 0;
  List<Ref<CastleBattleBid>> bids = empty;  // highest first
  FIELDS(id, ownerId, bids)
};

struct GuildBattleBook : Record {
  static constexpr const char* file = "guildbattles";
  List<Ref<Castle>> castles = empty;
  CastlePhase castlePhase{};
  uint32_t castleEnd = 0;  // 0 before the first use
  int season = 1;          // starts at 1, since clients read 0 as no season
  SeasonPhase seasonPhase{};
  uint32_t seasonEnd = 0;
  List<Ref<GuildRaidParticipant>> fighters = empty;
  FIELDS(castles, castlePhase, castleEnd, season, seasonPhase, seasonEnd, fighters)
};

RECORDS(Castle, GuildBattleBook)

static uint32_t now() { return uint32_t(TimeUtil::GetCurrentUSec()); }

// Returns the duration in seconds.
static uint32_t lengthOf(CastlePhase phase) {
  // Indexed by the phase, so the order must follow the enum. The four entries match the wrap at 4
  // in nextCastlePhase.
  constexpr uint32_t minute = 60, lengths[] = {60 * minute, 10 * minute, 20 * minute, 10 * minute};
  return lengths[int(phase)];
}
static uint32_t lengthOf(SeasonPhase phase) {
  // The three entries match the wrap at 3 in nextSeasonPhase.
  constexpr uint32_t hour = 60 * 60, lengths[] = {24 * hour, hour, hour};
  return lengths[int(phase)];
}

// The fields of a siege are found by castle and this id, which separates one round of sieges from
// the next.
GuildBattles::GuildBattles(Host& host) : host_(host), siegeId_(Uid::genUnique()) {}

// On the first use, gives a castle to one server-controlled guild.
GuildBattleBook& GuildBattles::book() const {
  auto& book = host_.books.open<GuildBattleBook>();
  if (book.castleEnd) return book;
  // Must be set before placeServerBids is called below: that function calls book() again, which
  // would otherwise start the setup anew without end.
  book.castleEnd = now() + lengthOf(book.castlePhase);
  book.seasonEnd = now() + lengthOf(book.seasonPhase);
  for (auto& field : Data::table<FieldTable>()->CastleBattleDatas) book.castles.add(make<Castle>())->id = field->id;
  for (auto& guild : host_.guilds.all()) {
    auto free = book.castles.getIf([](auto& castle) { return !castle->ownerId; });
    // A guild gets one castle, however large its numCastle is, and none once all are taken.
    if (!free || guild->info->info->numCastle == 0) continue;
    free->ownerId = guild->id();
    guild->castle = free->id;
  }
  // Needs the owners from the loop above, since a guild that holds a castle doesn't bid.
  placeServerBids();
  return book;
}

void GuildBattles::advance() {
  auto to = now(), from = std::exchange(advancedTo_, to);
  auto& book = this->book();
  // Without the time of an earlier call there is no interval to check, so such a call just records
  // the time.
  if (from)
    for (auto& guild : host_.guilds.all()) closeOld(*guild, from, to);
  // Phases wait while nobody is online, but a siege that players have begun ends in time.
  bool isFought = book.castles.any([&](auto& castle) { return host_.findField(castle->id, siegeId_); });
  if (host_.sessions.empty() && !isFought) return;
  // Takes one step at most, and the next phase gets its full length from now on. If a phase ended
  // three hours ago while nobody was online, the missed ones aren't made up for.
  if (to >= book.castleEnd) nextCastlePhase();
  if (to >= book.seasonEnd) nextSeasonPhase();
}

// --- castles

void GuildBattles::watch(uint64_t teamId, bool on) {
  // The casts give both branches the same type, as insert and erase return different ones.
  on ? void(watching_.insert(teamId)) : void(watching_.erase(teamId));
  // A new watcher gets the current state at once instead of waiting for the next change.
  if (on) host_.send(teamId, castles());
}

GuildBattles::Siege GuildBattles::siege() const {
  auto& book = this->book();
  return {book.castlePhase, book.castleEnd};
}

static Ref<CastleBattleBidDetail> detailOf(const Guild& guild, int bid, int rank) {
  auto detail = make<CastleBattleBidDetail>();
  detail->guildInfo = guild.info->GetSimpleInfo();
  detail->bid = bid;
  detail->bidRank = rank;
  return detail;
}

Ref<CastleStateNotify> GuildBattles::castles() const {
  auto& book = this->book();
  auto news = make<CastleStateNotify>();
  news->phase = book.castlePhase;
  news->phaseEndSec = book.castleEnd;
  news->castles = empty;
  for (auto& castle : book.castles) {
    auto& info = *news->castles.add(make<CastleStateNotify::Info>());
    info.castleId = castle->id;
    info.bidList = empty;
    if (auto owner = host_.guilds.find(castle->ownerId)) {
      info.ownerGuild = owner->info->GetSimpleInfo();
      // The owner comes first, with bid and rank 0. Bidders have ranks from 1.
      info.bidList.add(detailOf(*owner, 0, 0));
    }
    // The rank is the position in the stored list, so a disbanded guild leaves a gap: if the first
    // bidder is gone, the next one is still shown as second.
    for (auto& bid : castle->bids)
      if (auto bidder = host_.guilds.find(bid->guildId))
        info.bidList.add(detailOf(*bidder, bid->bid, castle->bids.indexOf(bid) + 1));
  }
  return news;
}

void GuildBattles::sendCastles(bool everybody) const {
  auto news = castles();
  // Sessions that have no character yet are skipped, even when everybody is addressed.
  for (auto* one : host_.sessions)
    if (one->team && (everybody || watching_.contains(one->team->Id()))) one->Send(news);
}

void GuildBattles::bid(Guild& guild, const Text& castleId, int stones) {
  auto& book = this->book();
  if (book.castlePhase != CastlePhase::Bid) throw Refusal("notavailable_period");
  auto castle = book.castles.getIf([&](auto& one) { return one->id == castleId; });
  // A guild may fight for one castle at a time. It is turned away if it owns any castle, including
  // this one, or has bid for another. Raising its bid for the same castle is allowed.
  bool isElsewhere = book.castles.any([&](auto& one) {
    return one->ownerId == guild.id() ||
           (one != castle && one->bids.any([&](auto& bid) { return bid->guildId == guild.id(); }));
  });
  if (!castle || isElsewhere) throw Refusal("castle.nobid");
  // CastleInfo holds the rules for bids, so they are applied to a temporary one and the resulting
  // list is stored afterwards. All refusals come before AddBid, when no stones have moved yet.
  CastleInfo rules;
  if (host_.guilds.find(castle->ownerId)) rules.ownerId = castle->ownerId;  // the owner may have been disbanded
  rules.bids = castle->bids;
  auto own = rules.Find(guild.id());
  // The guild's earlier bid counts as available. With 10 stones left and 5 already bid, it can
  // offer up to 15.
  if (stones < rules.GetMinBidPrice() || stones > guild.info->info->skylight + (own ? own->bid : 0))
    throw Refusal("castle.nobid");
  // AddBid reports each change of stones with the guild concerned, which needn't be the one that
  // bids now. Disbanded guilds are passed over.
  rules.AddBid(guild.id(), stones, [&](uint64_t payer, int change) {
    if (auto other = host_.guilds.find(payer)) host_.guilds.addStones(*other, change);
  });
  castle->bids = rules.bids;
  sendCastles(false);
}

// Lets each server-controlled guild bid for the castle that the fewest of them fight for, so that all other guilds have
// an opponent. Prefers castles of players, who would otherwise have nobody to fight.
void GuildBattles::placeServerBids() const {
  constexpr int stones = 3;
  auto& castles = book().castles;
  auto isServers = [&](uint64_t guildId) {
    auto guild = host_.guilds.find(guildId);
    return guild && host_.bots.lead(*guild);
  };
  // The owner counts as one more fighter if its guild is led by the server, as the bool adds 0 or
  // 1.
  auto fighting = [&](const Ref<Castle>& castle) {
    return castle->bids.count([&](auto& bid) { return isServers(bid->guildId); }) + isServers(castle->ownerId);
  };
  // Players may also be members of a server-controlled guild.
  auto belongsToPlayers = [&](const Ref<Castle>& castle) {
    auto owner = host_.guilds.find(castle->ownerId);
    return owner && owner->info->members.any(
                        [&](auto& member) { return owner->has(member->teamId) && !host_.bots.find(member->teamId); });
  };
  for (auto& guild : host_.guilds.all()) {
    if (!isServers(guild->id()) || castles.any([&](auto& castle) { return castle->ownerId == guild->id(); })) continue;
    Ref<Castle> wanted;
    // The count is negated so that the greatest pair has the fewest server-controlled guilds, and
    // a player's castle decides between equals. A player's castle with none gives (0, true) and
    // beats a castle with one, which gives (-1, false).
    auto priority = [&](auto& castle) { return std::pair(-fighting(castle), belongsToPlayers(castle)); };
    // Among equal castles the last one wins. Each bid is stored before the next guild chooses, so
    // the guilds spread out.
    for (auto& castle : castles)
      if (!wanted || priority(castle) >= priority(wanted)) wanted = castle;
    if (!wanted) return;
    // Entered directly, without CastleInfo and without taking stones from the guild.
    auto& bid = *wanted->bids.add(make<CastleBattleBid>());
    bid.guildId = guild->id();
    bid.bid = stones;
  }
}

// Outside the battle phase this is 0, although siegeId_ already has a value.
uint64_t GuildBattles::siegeId() const { return book().castlePhase == CastlePhase::Battle ? siegeId_ : 0; }

std::vector<uint64_t> GuildBattles::besiegersOf(const Text& castleId) const {
  std::vector<uint64_t> guilds;
  auto castle = book().castles.getIf([&](auto& one) { return one->id == castleId; });
  if (!castle) return guilds;
  auto add = [&](uint64_t id) {
    if (host_.guilds.find(id)) guilds.push_back(id);  // it may have been disbanded
  };
  // The owner comes first if it still exists, then the bidders from the highest down. endSieges
  // relies on this order.
  add(castle->ownerId);
  for (auto& bid : castle->bids) add(bid->guildId);
  return guilds;
}

// Where no player has taken part, the highest bidder wins.
void GuildBattles::endSieges() {
  using enum GuildNewsType;
  for (auto& castle : book().castles) {
    // Collected before the owner changes, as the former owner also needs its result.
    auto guilds = besiegersOf(castle->id);
    auto* field = host_.findField(castle->id, siegeId_);
    // Null if no field was opened for this siege. The standings are then empty, and the bids
    // decide.
    auto* siege = field ? dynamic_cast<CastleSiege*>(field->dungeon()) : nullptr;
    auto standings = siege ? siege->end() : std::vector<uint64_t>();
    auto before = castle->ownerId;
    auto isBidder = [&](uint64_t id) { return id != before; };
    auto highest = std::ranges::find_if(guilds, isBidder);
    // The first in the standings wins. Without standings it is the first guild that isn't the
    // owner, thus the highest bidder. Without bidders the owner keeps the castle, and if no guild
    // is left at all, the castle has no owner. With owner A and bids of 5 by B and 3 by C, an
    // unfought castle goes to B.
    auto winner = !standings.empty() ? standings[0] : highest != guilds.end() ? *highest : guilds.empty() ? 0 : before;
    castle->ownerId = winner;
    for (auto id : guilds) {
      auto& guild = *host_.guilds.find(id);
      // Only a siege that was fought brings rewards. Standings exist only if `siege` does, so the
      // pointer can be used here.
      if (!standings.empty()) addSiege(guild, id == winner, siege->participants());
      // Losers can be cleared without a check, because a guild takes part at one castle only and
      // can't have won another in this loop.
      guild.castle = id == winner ? castle->id : "";
      auto news = id == winner ? (id == before ? CastleKeep : CastleAcquire)
                               : (id == before ? CastleLost : CastleFailedtoAcqurire);
      host_.guilds.addNews(guild, news, castle->id);
    }
    castle->bids.clear();
  }
  // From now on, lookups no longer find the fields of the finished round.
  siegeId_ = Uid::genUnique();
}

void GuildBattles::announceBesiegers() const {
  for (auto& castle : book().castles)
    for (auto& bid : castle->bids)
      if (auto guild = host_.guilds.find(bid->guildId))
        host_.guilds.addNews(*guild, GuildNewsType::CastleBidSuccess, castle->id);
}

void GuildBattles::nextCastlePhase() {
  auto& book = this->book();
  // The work of the ending phase comes first: announceBesiegers needs the bids, and endSieges
  // clears them.
  if (book.castlePhase == CastlePhase::Bid) announceBesiegers();
  if (book.castlePhase == CastlePhase::Battle) endSieges();
  book.castlePhase = CastlePhase((int(book.castlePhase) + 1) % 4);
  book.castleEnd = now() + lengthOf(book.castlePhase);
  // The bids must be placed before sendCastles, so that the message contains them.
  if (book.castlePhase == CastlePhase::Bid) placeServerBids();
  // When bidding or the battle begins, everybody is told. Other changes go to those who watch.
  sendCastles(book.castlePhase == CastlePhase::Battle || book.castlePhase == CastlePhase::Bid);
  announce(seasonPhase(ContentType::Battle_Castle, int(book.castlePhase), book.castleEnd));
  host_.books.save();
}

// --- the season

GuildBattles::Season GuildBattles::season() const {
  auto& book = this->book();
  return {book.season, book.seasonPhase, book.seasonEnd};
}

uint32_t GuildBattles::battlesEnd() const {
  auto [number, phase, end] = season();
  // Walks back from the current phase to InBattle, which must be the first value of the enum for
  // this to end. In the third phase, two pauses of an hour are subtracted from its end. During the
  // battles the end is returned as it is.
  for (; phase != SeasonPhase::InBattle; phase = SeasonPhase(int(phase) - 1)) end -= lengthOf(phase);
  return end;
}

void GuildBattles::sendSeason() const {
  auto [number, phase, end] = season();
  auto news = make<GuildPvPStateNotify>();
  news->season = number;
  news->phase = phase;
  news->phaseEndSec = end;
  host_.sendToAll(news);
}

void GuildBattles::nextSeasonPhase() {
  auto& book = this->book();
  book.seasonPhase = SeasonPhase((int(book.seasonPhase) + 1) % 3);
  // The number rises when battles begin, so the phases after them still belong to the season just
  // fought, and ranking() shows its scores.
  if (book.seasonPhase == SeasonPhase::InBattle) ++book.season;
  book.seasonEnd = now() + lengthOf(book.seasonPhase);
  sendSeason();
  announce(seasonPhase(ContentType::Battle_GuildPvP, int(book.seasonPhase), book.seasonEnd));
  host_.books.save();
}

// Ranks the guilds that have fought in this season.
Ref<GetGuildPvPRanking::Result> GuildBattles::ranking(const Guild* own) const {
  auto reply = make<GetGuildPvPRanking::Result>();
  auto [number, phase, end] = season();
  reply->season = number;
  reply->phase = phase;
  reply->phaseEndSec = end;
  reply->rankings = empty;
  // Scores equal to the default ones mean that the guild hasn't fought. A guild with nothing but
  // defeats is still listed, as its count of defeats differs.
  for (auto& guild : host_.guilds.all())
    if (auto scores = guild->info->info->GetGuildPvPScores(number); scores != GuildSchema::GuildPvPScores())
      reply->rankings.add(make<GuildPvPRankingInfo>(guild->info->GetSimpleInfo(), scores.point, 0));
  // Guilds with equal points keep their order and get successive ranks, not a shared one.
  std::ranges::stable_sort(reply->rankings, std::greater(), [](auto& one) { return one->point; });
  for (int i = 0; i < reply->rankings.size(); ++i) {
    auto& place = *reply->rankings[i];
    place.ranking = uint32_t(i) + 1;
    if (own && place.guildInfo->id == own->id()) reply->myGuildRank = place.ranking;
  }
  auto shown = uint32_t(Data::table<GameParameters>()->guildPvP->dispRankingCount);
  // The list is cut after the ranks are assigned, so a guild learns its rank even if it isn't
  // shown. With 100 places shown, the guild in place 120 gets 120 as myGuildRank.
  reply->rankings.removeIf([&](auto& one) { return one->ranking > shown; });
  if (!own) return reply;
  auto scores = own->info->info->GetGuildPvPScores(number);
  reply->myGuildPoint = scores.point;
  reply->myGuildPvPWin = scores.win;
  reply->myGuildPvPLose = scores.lose;
  reply->myGuildPvPDraw = scores.draw;
  return reply;
}

// --- results of sieges and flag battles

struct Earnings {
  // Experience and activity go to the guild as a whole, contribution and goals to each fighter who
  // belongs to it.
  int exp = 0, activity = 0, contribution = 0;
  std::vector<AchievementTaskType> goals;
};

static void reward(Host& host, Guild& guild, const Earnings& earnings, const std::vector<uint64_t>& fighters) {
  // Kept to notice a rise. Several levels gained at once make one piece of news, with the final
  // level.
  int level = guild.info->Level;
  guild.info->AddExp(earnings.exp);
  if (guild.info->Level > level) host.guilds.addNews(guild, GuildNewsType::GuildLevelUp, "", guild.info->Level);
  host.guilds.addActivity(guild, earnings.activity);
  for (auto id : fighters) {
    // For a siege, the list holds the participants of all guilds, so this check picks out the
    // guild's own. It also leaves out those who have left it.
    if (!guild.has(id)) continue;
    host.guilds.contribute(guild, id, earnings.contribution);
    // Server-controlled characters have no account, so they contribute but count no goals.
    if (auto team = host.accounts.character(id))
      for (auto goal : earnings.goals) Goals::count(*team, goal);
  }
}

void GuildBattles::addSiege(Guild& guild, bool won, const std::vector<uint64_t>& fighters) {
  using enum AchievementTaskType;
  auto& rules = *Data::table<GameParameters>()->guildParameters;
  // Whoever doesn't win gets the values for a defeat, including an owner who has lost the castle.
  Earnings earnings{.exp = won ? rules.exp_castleBattleWin : rules.exp_castleBattleLose,
                    .activity = rules.activepoint_castlebattle,
                    .contribution = won ? rules.contribution_castlebattle_win : rules.contribution_castlebattle_lose,
                    .goals = {CastleWarCount}};
  // A victory counts for both goals, as the siege itself was already added.
  if (won) earnings.goals.push_back(CastleWarWin);
  reward(host_, guild, earnings, fighters);
}

// The rules don't mention experience for a draw, so the guild receives as much as for a defeat.
void GuildBattles::addFlagBattle(Guild& guild, Outcome outcome, const Text& opponent,
                                 const std::vector<uint64_t>& fighters) {
  using enum AchievementTaskType;
  auto& rules = *Data::table<GameParameters>()->guildParameters;
  auto& points = *Data::table<GameParameters>()->guildPvP;
  bool won = outcome == Outcome::Victory, drawn = outcome == Outcome::Draw;
  int season = this->season().number;
  // This is a copy, so the changes take effect only with SetGuildPvPScores below.
  auto scores = guild.info->info->GetGuildPvPScores(season);
  ++(won ? scores.win : drawn ? scores.draw : scores.lose);
  scores.point += won ? points.winner_point : drawn ? points.draw_point : points.loser_point;
  guild.info->info->SetGuildPvPScores(season, scores);
  Earnings earnings{.exp = won ? rules.exp_guildPvPWin : rules.exp_guildPvPLose,
                    .activity = rules.activepoint_guildpvp,
                    .contribution = won     ? rules.contribution_guildpvp_win
                                    : drawn ? rules.contribution_guildpvp_draw
                                            : rules.contribution_guildpvp_lose,
                    .goals = {GuildBattleCount}};
  if (won) earnings.goals.push_back(GuildBattleWin);
  reward(host_, guild, earnings, fighters);
  if (!drawn) host_.guilds.addNews(guild, won ? GuildNewsType::GuildPvPWin : GuildNewsType::GuildPvPLose, opponent);
}

// --- raids

GuildBattles::Participants GuildBattles::fightersOf(uint64_t raidId) const {
  // Filters a copy of the list, so the book keeps the participants of other raids.
  auto found = book().fighters;
  found.removeIf([&](auto& one) { return one->raidId != raidId; });
  return found;
}
GuildBattles::Participants GuildBattles::raidsOf(uint64_t teamId) const {
  auto found = book().fighters;
  found.removeIf([&](auto& one) { return one->teamId != teamId; });
  return found;
}

void GuildBattles::forgetOldRaids() {
  // A participant is kept as long as any guild still has the raid.
  book().fighters.removeIf([&](auto& one) {
    return !host_.guilds.all().any([&](auto& guild) { return bool(guild->info->findRaid(one->raidId)); });
  });
}

void GuildBattles::damageBoss(Guild& guild, GuildRaidSchema& raid, uint64_t teamId, float share) {
  if (!raid.isActive()) return;
  // The share is a fraction of the boss's full health. It is limited to what is left, so that
  // nobody is credited with more: if 0.1 remains, a hit of 0.25 counts as 0.1, which is 100 damage
  // for a boss with 1000.
  share = std::min(share, raid.remainHp);
  // A teamId of 0 harms the boss without crediting anybody.
  if (teamId) {
    auto& fighters = book().fighters;
    auto fighter = fighters.getIf([&](auto& one) { return one->teamId == teamId && one->raidId == raid.Id; });
    if (!fighter) fighter = fighters.add(make<GuildRaidParticipant>(teamId, raid.Id));
    fighter->dmg += share * raid.bossMaxHp;
  }
  raid.remainHp -= share;
  if (raid.remainHp <= 0) endRaid(guild, raid);
}

void GuildBattles::damageAllBosses(Guild& guild, float share) {
  auto members = guild.info->members;
  members.removeIf([](auto& membership) { return !membership->isMember(GuildSchema::MemberType::Member); });
  // Goes through a copy of the list, since a hit may end a raid. The share is split evenly: 0.2
  // among four members is 0.05 each. Without members the inner loop doesn't run, so nothing is
  // divided by 0.
  for (auto& raid : List(guild.info->raids))
    for (auto& member : members) damageBoss(guild, *raid, member->teamId, share / float(members.size()));
}

// Gives the participants contribution points, and the guild activity points after a victory. Sends the result to all
// members.
static void closeRaid(Host& host, Guild& guild, const GuildRaidSchema& raid) {
  auto& rules = *Data::table<GameParameters>()->guildParameters;
  if (raid.isCleared()) host.guilds.addActivity(guild, rules.activepoint_raid_success);
  // Participants who have left the guild get no contribution points.
  for (auto& fighter : host.guildBattles.fightersOf(raid.Id))
    if (guild.info->findMember(fighter->teamId))
      host.guilds.contribute(guild, fighter->teamId,
                             raid.isCleared() ? rules.contribution_raid_win : rules.contribution_raid_lose);
  auto news = make<GuildRaidBattleResult>();
  news->raidId = raid.Id;
  news->winTeamFlag = raid.isCleared() ? 0 : 1;
  news->newexp = guild.info->Exp();
  host.guilds.send(guild, news);
  host.guilds.addNews(guild, raid.isCleared() ? GuildNewsType::RaidSuccess : GuildNewsType::RaidFailed, raid.fieldId);
}

// All participants receive the common reward by mail, and those with the most damage also the one for their rank.
void GuildBattles::endRaid(Guild& guild, GuildRaidSchema& raid) {
  // Must precede closeRaid, which asks the raid whether it has been cleared.
  raid.remainHp = 0;
  // Added before closeRaid, so that the newexp it sends already includes this gain.
  if (auto info = raid.infodata()) guild.info->AddExp(info->successExp);
  closeRaid(host_, guild, raid);
  auto rewards = Data::table<FieldRewardTable>();
  auto& random = Reward::randomStatic();
  auto common = rewards->GetCommonReward(raid.fieldId, 0);
  auto fighters = fightersOf(raid.Id);
  // With equal damage, the one who joined the raid first keeps the better rank.
  std::ranges::stable_sort(fighters, std::greater(), [](auto& one) { return one->dmg; });
  for (int i = 0; i < fighters.size(); ++i) {
    auto team = host_.accounts.character(fighters[i]->teamId);
    auto ofRank = rewards->GetRewardByRank(raid.fieldId, 0, i + 1);
    // A participant whose character no longer exists still takes up a rank, so those below don't
    // move up.
    if (!team || (!common && !ofRank)) continue;
    auto goods = make<RewardInfo>();
    goods->Merge(Reward::createRewardInfoNoTeam(random, {}, common));
    goods->Merge(Reward::createRewardInfo(random, *team, -1, {}, ofRank));
    auto mail = sendByMail(host_, team->Id(), goods);
    mail->type = MailType::GuildRaidReward;
    mail->msg = format("{0}/{1}", TimeUtil::NowTicks(), raid.data()->bossType());
  }
}

// Closes raids and dungeons whose time has run out.
void GuildBattles::closeOld(Guild& guild, uint32_t from, uint32_t to) {
  // The interval excludes `from` and includes `to`, so successive calls report each end once.
  // Between 100 and 160, an end at 160 belongs to this call and one at 100 to the previous call.
  auto endsNow = [&](uint32_t end) { return from < end && end <= to; };
  // Cleared raids were already closed by endRaid, and closing them again would pay the
  // contribution twice.
  for (auto& raid : guild.info->raids)
    if (!raid->isCleared() && endsNow(raid->raidPlayEndTime())) closeRaid(host_, guild, *raid);
  for (auto& dungeon : guild.info->expDungeons)
    if (endsNow(dungeon->PlayEndTime())) host_.guilds.addNews(guild, GuildNewsType::ExpDungeonClose, dungeon->fieldId);
}

}  // namespace host
