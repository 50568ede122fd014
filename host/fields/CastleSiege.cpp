/*
 * Runs a siege in one field. prepare() sets up the guilds, the clock, the towers and the gates,
 * onFrame() opens the gates when the start has come, and end() ranks the guilds. Work at a tower
 * goes from operateTime() through onOperateStarted() and onOperateEnded() to capture(), while
 * builders_ holds who is at work. What clients see is kept in the CastleBattleParam of the field,
 * and send() passes it on whole with each event. resultFor() reads standings_, which end() fills
 * before it calls conclude().
 */
#include "host/fields/CastleSiege.h"

#include <algorithm>

#include "host/Characters.h"
#include "host/Host.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

static const CastleBattleParameters& rules() { return *Data::table<GameParameters>()->castleBattle; }

static const CastleBattleData& castleOf(const Field& field) {
  return dynamic_cast<const CastleBattleData&>(field.data());
}

Ref<CastleBattleParam> CastleSiege::siege() const { return field_.param().as<CastleBattleParam>(); }

// --- guilds

bool CastleSiege::prepare(uint64_t battleId) {
  constexpr float gathering = 20;  // seconds until the start areas open
  auto& battles = host_->guildBattles;
  // Refuses a field that was asked for with the id of any siege but the current one.
  if (battleId != battles.siegeId()) return false;
  auto& param = *siege();
  param.castleId = field_.data().id;
  param.guilds = empty;
  // The index in this list serves as the side of the guild, and end() relies on the order to
  // decide ties.
  for (auto id : battles.besiegersOf(param.castleId)) param.guilds.add(host_->guilds.find(id)->info->GetSimpleInfo());
  auto now = TimeUtil::GetCurrentTick();
  param.startTick = now + TimeUtil::SecondsToTicks(gathering);
  // Both ticks count from now, so the 20 seconds of gathering are part of the siege and don't
  // postpone its end.
  param.limitTick = now + TimeUtil::SecondsToTicks(float(TimeUtil::GetRemainUSec(battles.siege().end)));
  param.towerStates = empty;
  for (auto& point : castleOf(field_).towers()) param.towerStates.add(make<Tower>())->towerId = point->uid();
  // Has to follow the loop over the besiegers, because it makes gates for as many sides as there
  // are guilds in the list.
  closeGates();
  return true;
}

int CastleSiege::sideOf(uint64_t teamId) const {
  auto guild = host_->guilds.of(teamId);
  return guild && guild->has(teamId) ? siege()->getTeamFlag(guild->id()) : none;
}

// First fills the guilds of players, as far as the server controls members of them, and then gives the others as many
// fighters. So a player whose guild has no other members fights a single opponent of each guild.
void CastleSiege::fillSides(int level) {
  auto& guilds = siege()->guilds;
  std::vector<int> players(size_t(guilds.size()));
  for (auto id : field_.players())
    if (int side = flagOf(id); isPlayer(id) && side != none) ++players[size_t(side)];
  // Tops up either the sides with players or those without, and returns the size of the largest of
  // them after that.
  auto fill = [&](bool ofPlayers, int wanted) {
    int largest = 0;
    for (int side = 0; side < guilds.size(); ++side) {
      int present = players[size_t(side)];
      auto guild = host_->guilds.find(guilds[side]->id);
      if (!guild || (present > 0) != ofPlayers) continue;
      // The number passed on is measured against the players and not against countOf(): with 3
      // wanted, one player and one fighter already there, it is 2.
      if (countOf(side) < wanted) addFighters(*guild, side, wanted - present, level);
      largest = std::max(largest, countOf(side));
    }
    return largest;
  };
  // The inner call runs first, and the size it reaches is the number wanted for the others. With
  // sides of 3, 1 and 0 players, the first two are filled up to 3, and then the third up to 3. The
  // maximum needs at least one guild in the list.
  fill(false, fill(true, std::max(minFighters, std::ranges::max(players))));
}

void CastleSiege::onArrival(TeamInfo& team) { fillSides(team.level()); }

void CastleSiege::onLeaving(uint64_t teamId) { leftAt_[teamId] = GameTime::getGameTick(); }

bool CastleSiege::mustRest(uint64_t teamId) const {
  constexpr float rest = 30;  // seconds
  // Entries aren't erased: they lose their effect after the rest, and leaving again overwrites the
  // tick.
  auto left = leftAt_.find(teamId);
  return left != leftAt_.end() && GameTime::getGameTick() < left->second + GameTime::secToTicks(rest);
}

// --- start

void CastleSiege::closeGates() {
  int sides = siege()->guilds.size();
  closeStarts(sides);
  auto& world = field_.simulation().world();
  auto& points = castleOf(field_).gates();
  // If there are more guilds than gate points, the remaining sides get no gate.
  for (int side = 0; side < std::min(sides, points.size()); ++side) {
    auto& point = *points[side];
    auto gate = world.createMonster(MonsterGenerator::generateGate(1), side, point.pos, point.angle, nullptr);
    gate->immortal = true;
    gates_.push_back(gate->getUid());
    world.addEntity(gate, {.spawned = true});
  }
}

void CastleSiege::openGates() {
  // Set before the fighters are woken, since operateTime() refuses every tower until then and
  // objectiveOf() would only find them a place to guard.
  isOpen_ = true;
  for (auto id : std::exchange(gates_, {})) field_.simulation().removeEntity(id);
  openStarts();
  wakeFighters();
  send(Change::BattleStarted);
}

void CastleSiege::onFrame() {
  // isOpen_ keeps the gates from being opened again in later frames.
  if (!isOpen_ && siege()->started()) openGates();
  for (auto& tower : siege()->towerStates) updateBuilding(*tower);
}

void CastleSiege::send(Change change, int side, uint64_t first, uint64_t second) const {
  // Brings the towers up to date first, so that the message shows the state at the time of the
  // event and not that of the last frame.
  for (auto& tower : siege()->towerStates) updateBuilding(*tower);
  auto news = make<CastleBattle_StateNotify>();
  news->evt = change;
  news->evtArg = first;
  news->evtArg02 = second;
  news->teamFlag = side;
  news->param = siege();
  field_.sendToAll(news);
}

// --- towers

std::optional<float> CastleSiege::operateTime(const Monster& unit, OperateType type, uint64_t targetId) const {
  // An empty result means that the work isn't possible. Towers that another side holds or is
  // building are allowed, so several units can work at the same one.
  auto tower = type == OperateType::BuildTower ? siege()->GetTowerState(targetId) : nullptr;
  bool isOwn = tower && tower->state == Tower::State::Captured && tower->teamFlag == unit.teamFlag;
  if (!isOpen_ || isOver() || !tower || isOwn) return {};
  return rules().buildTowerDuration;
}

// A captured tower belongs to its guild until another one has finished building. An empty one shows the guild that has
// begun first.
void CastleSiege::updateBuilding(Tower& tower) const {
  if (tower.state == Tower::State::Captured) return;
  const Builder* first = nullptr;
  // If two units began at ticks 100 and 160, the first one decides the side and the rate. When it
  // stops, the tower shows the second with its own lower rate. For equal ticks the lower unit id
  // counts.
  for (auto& [unit, builder] : builders_)
    if (builder.towerId == tower.towerId && (!first || builder.since < first->since)) first = &builder;
  tower.state = first ? Tower::State::Building : Tower::State::Empty;
  tower.teamFlag = first ? first->side : none;
  float passed = first ? GameTime::ticksToSec(GameTime::getGameTick() - first->since) * field_.timeScale : 0;
  // With a duration of 10 seconds, 9 seconds give 0.9. The limit matters when the work ends a
  // little late.
  tower.buildingRate = std::min(passed / rules().buildTowerDuration, 1.f);
}

void CastleSiege::onOperateStarted(Monster& unit, OperateType type, uint64_t targetId) {
  if (type != OperateType::BuildTower || !siege()->GetTowerState(targetId)) return;
  // Recorded before sending, because send() derives the state of the tower from builders_. A unit
  // has one entry at most, so a new start replaces its former one.
  builders_[unit.getUid()] = {targetId, unit.teamFlag, GameTime::getGameTick()};
  send(Change::TowerBuildStarted, unit.teamFlag, targetId);
}

void CastleSiege::onOperateEnded(Monster& unit, OperateType type, uint64_t targetId, bool finished) {
  // erase() returns 0 for a unit without an entry, so an end without a start is ignored. The entry
  // is gone even if the siege is over, as that is checked last.
  if (type != OperateType::BuildTower || !builders_.erase(unit.getUid()) || isOver()) return;
  auto tower = siege()->GetTowerState(targetId);
  if (!finished) return send(Change::TowerBuildFailed, unit.teamFlag, targetId);
  bool isOwn = tower->state == Tower::State::Captured && tower->teamFlag == unit.teamFlag;
  if (!isOwn) capture(*tower, unit.teamFlag);  // otherwise another member was faster
}

// Towers only count for their present owner, so the points that the former one has earned are added to its score.
void CastleSiege::capture(Tower& tower, int side) {
  if (tower.state == Tower::State::Captured) {
    int loser = tower.teamFlag;
    // The score is taken while the tower still has its owner and completion time, which are reset
    // below.
    siege()->scores.getOrAdd(loser) += int(tower.GetScore(0));
    // While the state is Captured, updateBuilding() leaves a tower alone. As Empty, the message
    // shows it without its former owner, or with another unit that is building.
    tower.state = Tower::State::Empty;
    tower.buildCompleteTime = 0;
    send(Change::TowerDestroyed, loser, tower.towerId);
  }
  // Side and rate are set again after the message, as the update in send() may have changed them.
  // From here on, Captured protects them from updateBuilding().
  tower.state = Tower::State::Captured;
  tower.teamFlag = side;
  tower.buildingRate = 1;
  tower.buildCompleteTime = uint32_t(TimeUtil::GetCurrentUSec());
  send(Change::TowerBuildCompleted, side, tower.towerId);
}

// --- fighting

void CastleSiege::onDied(const Monster& unit, const Monster* killer) {
  // Deaths without a killer or by a member of the same side bring no points, and neither do those
  // of units that aren't players.
  if (!unit.isPlayer() || !killer || killer->teamFlag == unit.teamFlag || isOver()) return;
  siege()->scores.getOrAdd(killer->teamFlag) += rules().pvpKillPoint;
  send(Change::PlayerDied, killer->teamFlag, killer->teamId(), unit.getUid());
}

// Server-controlled fighters build the nearest tower that isn't theirs, unless another member does it already. The
// others guard the towers.
std::optional<Objective> CastleSiege::objectiveOf(const Monster& fighter) const {
  constexpr float reach = 1.5f;
  // Only builders of the same side count, so a fighter may well compete with another guild for a
  // tower.
  auto isTaken = [&](uint64_t towerId) {
    return std::ranges::any_of(builders_, [&](auto& entry) {
      return entry.second.towerId == towerId && entry.second.side == fighter.teamFlag;
    });
  };
  auto& towers = castleOf(field_).towers();
  Ref<const NpcPointData> nearest;
  auto distanceTo = [&](auto& point) { return Vector3::Distance(fighter.getPos(), point->pos); };
  for (auto& point : towers)
    if (operateTime(fighter, OperateType::BuildTower, point->uid()) && !isTaken(point->uid()) &&
        (!nearest || distanceTo(point) < distanceTo(nearest)))
      nearest = point;
  if (nearest)
    return Objective{
        .place = nearest->pos, .within = reach, .targetId = nearest->uid(), .operation = OperateType::BuildTower};
  if (towers.isEmpty()) return {};
  // Reached before the gates open, after the end, or when no tower is left to build. The id picks
  // the place: with 3 towers, unit 7 guards towers[1], and it does so each time.
  return Objective{.place = towers[int(fighter.getUid() % uint64_t(towers.size()))]->pos, .within = reach};
}

// --- end

// The owner is the first of the guilds and wins a tie, otherwise the guild with the higher bid. Guilds that have been
// disbanded aren't listed.
std::vector<uint64_t> CastleSiege::end() {
  if (participants().empty()) {
    conclude();
    return {};
  }
  auto scores = siege()->GetScoreCounts();  // by guild
  for (auto& guild : siege()->guilds)
    if (host_->guilds.find(guild->id)) standings_.push_back(guild->id);
  // The sort is stable, so with 30 points each the guild that comes first in the list stays first.
  std::ranges::stable_sort(standings_, std::greater(), [&](auto id) { return scores.get(id); });
  send(Change::BattleEnded);
  conclude();
  return standings_;
}

Ref<NetMsgResult> CastleSiege::resultFor(TeamInfo& team, bool) {
  auto guild = host_->guilds.of(team.Id());
  // The winner has place 0. Players without a listed guild get the length of the list, 2 for two
  // guilds, and a mail only if the table has a reward for that place.
  auto place = std::ranges::find(standings_, guild ? guild->id() : 0) - standings_.begin();
  if (auto preset = Data::row<RewardTable>(rules().GetParticipantReward(int(place))))
    sendByMail(*host_, team.Id(), rollReward(team, preset),
               CastleBattleParticipantRewardMailSender{field_.data().id, uint32_t(place) + 1});  // shown to the player
  auto news = make<CastleBattle_Result>();
  news->castleId = field_.data().id;
  news->winnerGuild = standings_.empty() ? 0 : standings_[0];
  news->endTime = uint32_t(TimeUtil::GetCurrentUSec());
  return news;
}

}  // namespace host
