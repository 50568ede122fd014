/*
 * Runs a fight in which each fighter stands alone, on top of the steps that Dungeon::proceed()
 * takes. gather() collects the players and fills up with bots, mustWait() holds back the
 * preparation until all heroes are there, and outcome() then runs in each frame of the fight and
 * takes out those whose hero is dead or gone. The order of fighters_ is the team flag and the
 * place in the starting circle, so it must stay as gather() made it. Duel builds one result for
 * both sides and sends it at the end, while Showdown reports on each fighter as soon as its place
 * is known.
 */
#include "host/fields/Contest.h"

#include <algorithm>
#include <cmath>

#include "host/Characters.h"
#include "host/Goals.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/ModeObjects.h"
#include "KelvoBattleLib/battle/server/FighterBrain.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

// --- gathering

void Contest::gather(Host& host, uint64_t battleId) {
  host_ = &host;
  for (auto* session : host.sessions) {
    // A session must be heading for this very field data as well as for this battle.
    if (!session->team || session->battleId != battleId || session->destination.get() != &field_.data()) continue;
    session->team->team->savedHp = session->team->team->savedMp = 0;  // everybody starts with full health
    fighters_.push_back({.team = session->team});
  }
  // Without a fighter there is no level for the bots, and fillParam() would have nothing to read.
  if (fighters_.empty()) return;
  int level = fighters_[0].team->level();
  for (auto& bot : host.bots.all)
    if (fighters_.size() < size()) fighters_.push_back({.team = fighterLike(bot, level), .isBot = true});
  constexpr float maxLoadingTime = 20;  // seconds that a client may take to load the field
  awaitedUntil_ = GameTime::getGameTick() + GameTime::secToTicks(maxLoadingTime);
  // Must follow the filling up with bots: Duel reads the first two fighters here, and Showdown
  // adds one member per fighter.
  fillParam();
  // No client stands behind a bot, so its callback drops whatever the field passes to it.
  for (auto& fighter : fighters_)
    if (fighter.isBot) field_.enter(fighter.team, [](auto&...) {});
}

// Fighters who have left count as arrived, so nobody waits for them. If the time runs out first,
// isComplete_ stays false: a showdown then starts without the missing fighters, but a duel is
// cancelled.
bool Contest::mustWait() {
  isComplete_ =
      std::ranges::all_of(fighters_, [&](auto& fighter) { return fighter.isOut || field_.hero(fighter.team->Id()); });
  return !isComplete_ && GameTime::getGameTick() < awaitedUntil_;
}

// The flag is the index in fighters_: 0 for the first fighter, 1 for the second. Teams that aren't
// fighting are observers.
int Contest::flagOf(uint64_t teamId) const {
  auto found = std::ranges::find(fighters_, teamId, [](auto& fighter) { return fighter.team->Id(); });
  return found == fighters_.end() ? int(MonsterTeamFlagType::Observer) : int(found - fighters_.begin());
}

// The start circle and the storm share this centre: the position of the first area, or else the
// centre of the field.
static Vector3 middleOf(const FieldData& field) {
  auto area = field.areas.isEmpty() ? nullptr : field.areas.first();
  return area && area->pos ? Vec3::ToVector3(*area->pos) : field.getCenterPos().pos;
}

// Places the fighters in a circle, facing its centre. Neighbours can see each other, or automatic fights wouldn't
// start.
std::optional<PosRot> Contest::placeFor(Monster& hero) const {
  constexpr float apart = 6, round = 360;
  float angle = round * float(hero.teamFlag) / float(size()), radians = angle * float(M_PI) / 180;
  // Neighbours on a circle of radius r are 2 * r * sin(pi / size) apart; this solves it for r. Two
  // fighters stand 3 from the centre, five about 5.1.
  float away = apart / 2 / std::sin(float(M_PI) / float(size()));
  auto centre = middleOf(field_.data());
  auto pos = centre + Vector3{std::sin(radians) * away, 0, std::cos(radians) * away};
  // A spot that can't be walked on is replaced by the centre. Half a turn makes the hero look
  // inwards: flag 1 of 5 stands at 72 degrees and faces 252.
  return PosRot{hero.world().isMovable(pos) ? pos : centre, angle + round / 2};
}

// --- the fight

void Contest::activateBots() {
  // Called by outcome() in the first frame after the countdown, so bots don't act earlier. Their
  // brains report deaths and commands to the field through this contest, which must still exist
  // whenever they do.
  for (auto& fighter : fighters_) {
    auto* unit = fighter.isBot ? field_.hero(fighter.team->Id()) : nullptr;
    if (!unit) continue;
    unit->setBrain(std::make_unique<FighterBrain>(
        *unit, [this](Monster& dead, Monster* killer) { field_.onDied(dead, killer); },
        [this](Ref<Cmd> cmd) { field_.command(std::move(cmd)); }));
  }
}

int Contest::remaining() const { return int(std::ranges::count(fighters_, false, &Fighter::isOut)); }
bool Contest::hasPlayers() const {
  return std::ranges::any_of(fighters_, [](auto& fighter) { return !fighter.isBot && !fighter.isOut; });
}

void Contest::eliminate(Fighter& fighter) {
  // Counted before the fighter is marked as out, so it includes the fighter: the first of five
  // gets place 5, the last one place 1.
  int place = remaining();
  fighter.isOut = true;
  onOut(fighter, place);
}

// Only notes who killed whom; outcome() does the elimination when it finds the hero dead. The base
// version isn't called, as it would end the dungeon with the death of a boss.
void Contest::onDied(const Monster& unit, const Monster* killer) {
  for (auto& fighter : fighters_)
    if (fighter.team->Id() == unit.getUid() && killer) fighter.killer = killer->teamId();
}

// A player who leaves before the fight begins gets no place.
void Contest::onLeaving(uint64_t teamId) {
  for (auto& fighter : fighters_)
    if (fighter.team->Id() == teamId && !fighter.isOut && !isOver())
      hasBegun_ ? eliminate(fighter) : void(fighter.isOut = true);
}

std::optional<bool> Contest::outcome() {
  int64_t now = GameTime::getGameTick();
  // The step is already Fighting during the countdown, but nobody may be eliminated yet.
  if (now < startedAt_) return {};
  if (!std::exchange(hasBegun_, true)) activateBots();
  // Comes before the search for dead heroes, so that a death in the storm counts in the same
  // frame.
  onFighting();
  for (auto& fighter : fighters_) {
    auto* hero = field_.hero(fighter.team->Id());
    // If several heroes die in one frame, the earlier in fighters_ gets the worse place. When the
    // last two die together, nobody remains.
    if (!fighter.isOut && (!hero || hero->IsDead())) eliminate(fighter);
  }
  // The fight goes on while two fighters and a real player are left and the time isn't up. Bots
  // alone don't continue it.
  if (remaining() > 1 && hasPlayers() && (endsAt_ == 0 || now < endsAt_)) return {};
  return finishContest();
}

// --- Duel

void Duel::fillParam() {
  auto param = field_.param().as<ArenaBattleParam>();
  // The first fighter is red and the second blue, as in finishContest().
  for (auto [info, unit, fighter] : {std::tuple(&param->redInfo, &param->redMonster, &fighters_[0]),
                                     {&param->blueInfo, &param->blueMonster, &fighters_[1]}}) {
    *info = make<ArenaOpponentInfo>(fighter->team->Id(), fighter->team->arena->rating);
    *unit = heroOf(*fighter->team, host_->guilds.membershipOf(fighter->team->Id()));
  }
}

// Called after the duel has been entered in the rankings, so rating and wins in a row are read as
// they stand then.
static void countDuel(TeamInfo& team, bool won) {
  using enum AchievementTaskType;
  Goals::count(team, ArenaCount);
  Goals::setProgress(team, ArenaMaxRating, team.arena->rating);
  if (!won) return;
  Goals::count(team, ArenaWin);
  Goals::setProgress(team, ArenaWinInRow, team.arena->wininrow);
}

bool Duel::finishContest() {
  constexpr int cancelled = -1;
  auto &red = *fighters_[0].team, &blue = *fighters_[1].team;
  bool redWins = !fighters_[0].isOut;
  // onLeaving() may have finished the duel already; when outcome() gets here again, it must not be
  // ranked and counted twice.
  if (result_) return redWins;
  for (auto* team : {&red, &blue})  // stores the character's own level, not the one set for this fight
    if (auto* bot = host_->bots.find(team->Id())) team->team->level = bot->team->level();
  auto news = make<Arena_EndBattle::Result>();
  // A player who never arrived is eliminated in the first frame of the fight. That must not count
  // as a defeat, so there is no ranking, no goal and no points.
  if (!isComplete_) {
    news->winTeamFlag = cancelled;
  } else if (remaining() != 1) {
    // Either both are left when the time is up, or both died in the same frame.
    news->winTeamFlag = MonsterTeamFlagType::Draw;
    host_->rankings.addDraw(red, blue);
  } else {
    auto &winner = redWins ? red : blue, &loser = redWins ? blue : red;
    host_->rankings.addDuel(winner, loser);
    news->winTeamFlag = redWins ? MonsterTeamFlagType::Red : MonsterTeamFlagType::Blue;
    news->winnerArenaTeam = winner.arena;
    news->loserArenaTeam = loser.arena;
  }
  for (auto& fighter : fighters_)
    if (isComplete_ && !fighter.isBot) countDuel(*fighter.team, remaining() == 1 && !fighter.isOut);
  host_->books.save();
  result_ = news;
  return redWins;
}

// Players who stay until the end receive arena points.
Ref<NetMsgResult> Duel::giveReward(TeamInfo& team) {
  constexpr int forWinning = 20, forFighting = 10;
  // Each player gets a copy, because the points differ: 20 for the winner, 10 for the loser. A
  // draw has no winnerArenaTeam, so both get 10.
  auto news = make<Arena_EndBattle::Result>(*result_.as<Arena_EndBattle::Result>());
  bool won = news->winnerArenaTeam && news->winnerArenaTeam->teamId == team.Id();
  if (isComplete_) team.addPoint(make<PointElem>(RewardType::ArenaPoint, won ? forWinning : forFighting), news->points);
  return news;
}

// Sends the result before the player leaves the field.
void Duel::onLeaving(uint64_t teamId) {
  if (isOver() || result_) return;
  Contest::onLeaving(teamId);
  // Once both have arrived, leaving is a defeat, even during the countdown. Before that, no result
  // is sent.
  if (!isComplete_) return;
  finishContest();
  field_.saveAndSend(teamId, result_);
}

// --- Showdown

void Showdown::fillParam() {
  constexpr float gathering = 10;  // approximate seconds until the fight starts
  auto param = field_.param().as<ShowDownSingleBattleParam>();
  param->startTick = TimeUtil::GetCurrentTick() + TimeUtil::SecondsToTicks(gathering);
  for (auto& fighter : fighters_)
    param->members.add(make<ShowDownSingleBattleParam::Member>())->showdown = clone(fighter.team->showDownSingle);
}

static Ref<RewardInfo> rewardOf(int place, int fighters) {
  auto points = Data::table<ShowDownSingleBattleRewardTable>()->GetBattleRewards(uint32_t(place), fighters);
  return Reward::createRewardInfo(
      List<Reward::PointDefInfo>{
          {RewardType::Topaz, points.topaz}, {RewardType::Gold, points.gold}, {RewardType::SkyLight, points.skylight}},
      empty);
}

void Showdown::onOut(Fighter& fighter, int place) {
  constexpr int pointsOfPlace = 200;
  auto param = field_.param().as<ShowDownSingleBattleParam>();
  auto& team = *fighter.team;
  auto news = make<ShowDownSingle_Result>();
  news->killerId = fighter.killer;
  news->position = uint32_t(place);
  news->season = Timetable::showdowns().number;
  news->getRating = pointsOfPlace * int(param->GetRewardPoint(news->position));
  team.showDownSingle->AddRating(news->season, news->getRating);
  // Copied after AddRating(), so that the client sees the new rating.
  news->newInfo = clone(team.showDownSingle);
  news->reward = rewardOf(place, int(fighters_.size()));
  // Place 1 credits nobody with a kill.
  if (place > 1) param->AddKillCount(fighter.killer);
  param->SetResult(news);
  if (!fighter.isBot) {
    takeReward(team, news->reward, ShowDownSingleRewardMailSender{place});
    Goals::count(team, AchievementTaskType::ShowDownSingleCount);
    if (place == 1) Goals::count(team, AchievementTaskType::ShowDownSingleWin);
  }
  field_.sendToAll(news, team.Id());
  // A fighter who is no longer in the field can't be sent a result of its own.
  if (field_.team(team.Id())) field_.saveAndSend(team.Id(), news);
}

// When the time is up, the fighter with the highest health ratio wins.
bool Showdown::finishContest() {
  auto health = [&](const Fighter* fighter) {
    auto* hero = field_.hero(fighter->team->Id());
    return hero ? hero->getCurHpRatio() : 0;
  };
  // Pointers are sorted instead of fighters_, whose order is the team flags. Eliminating from the
  // lowest health up gives the places: ratios of 0.9, 0.2 and 0.5 get places 1, 3 and 2.
  std::vector<Fighter*> left;
  for (auto& fighter : fighters_)
    if (!fighter.isOut) left.push_back(&fighter);
  std::ranges::sort(left, {}, health);
  for (auto* fighter : left) eliminate(*fighter);
  return true;
}

void Showdown::onFighting() {
  auto rules = Data::table<ShowDownSingleTable>();
  // Seconds since the storm broke out, negative before that.
  float age = GameTime::ticksToSec(GameTime::getGameTick() - startedAt_) - rules->stormTime;
  if (age < 0) return;
  auto& world = field_.simulation().world();
  auto centre = middleOf(field_.data());
  if (damageIntervals_ < 0) {
    auto storm = make<Storm>(nullptr, world, TimeUtil::GetCurrentTick(), rules->StormRadius, rules->StormReduceSpeed);
    storm->setPos(centre);
    world.addEntity(storm, {.spawned = true});
    auto news = make<ShowDownSingle_StateNotify>();
    news->evt = ShowDownSingle_StateNotify::EventType::Storm;
    field_.sendToAll(news);
    damageIntervals_ = 0;
  }
  int blows = toInt(age / rules->StormDamageInterval);
  // Damage falls when the number of intervals has changed. If one frame skips several intervals,
  // there is still a single blow.
  if (std::exchange(damageIntervals_, blows) == blows) return;
  // Shrinks at the speed given to the Storm entity above. Once it is negative, no place is inside
  // any more.
  float radius = rules->StormRadius - age * rules->StormReduceSpeed;
  float strength = std::min(age / rules->stormDamageIncMaxTime, 1.f);
  for (auto& fighter : fighters_) {
    auto* hero = field_.hero(fighter.team->Id());
    if (!hero || hero->IsDead() || Vector3::Distance(hero->getPos(), centre) <= radius) continue;
    auto news = make<ShowDownSingle_StormDamage>();
    news->teamId = fighter.team->Id();
    // A fixed part plus a share of the maximum health, both growing from their minimum to their
    // maximum: at half of stormDamageIncMaxTime, each is midway.
    news->damage = std::lerp(rules->stormDamageFixed_Min, rules->stormDamageFixed_Max, strength) +
                   std::lerp(rules->stormDamageRate_Min, rules->stormDamageRate_Max, strength) * hero->getMaxHp();
    field_.sendToAll(news);
    DamageInfo blow(AttributeType::System, news->damage, false, false);
    hero->takeDamage(nullptr, blow, {.byServer = true});
  }
}

}  // namespace host
