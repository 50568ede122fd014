/*
 * Runs a battle in which guild members and fighters of the server empty the same towers. prepare()
 * pauses the simulation, places the towers and adds fighters. mustWait() then holds the start for
 * clients that are still loading, and onFrame() forces it if none reports. From the start time on,
 * outcome() lets captures begin, and concludes the battle when the time is up or no tower is open.
 * Players and fighters share the path from operateTime() to onOperateEnded(), but just the players
 * get rewards.
 */
#include "host/fields/GuildBattlefield.h"

#include <algorithm>

#include "host/Characters.h"
#include "host/Goals.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/ModeObjects.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

// --- start

static std::vector<ClientSession*> playersOf(const Host& host, uint64_t battleId) {
  std::vector<ClientSession*> players;
  // Goes by the battle id of the session, not by its field, so it also finds players who are still
  // loading.
  std::ranges::copy_if(host.sessions, std::back_inserter(players),
                       [&](auto* session) { return session->team && session->battleId == battleId; });
  return players;
}

// Clients show the time of the simulation, so it doesn't run before the start.
bool GuildBattlefield::prepare(uint64_t battleId) {
  constexpr int size = 3;               // server-controlled fighters fill up smaller battles
  constexpr float maxLoadingTime = 20;  // seconds that a client may take to load the field
  auto& simulation = field_.simulation();
  simulation.pause(-1);
  for (auto& point : field_.data().npcs) {
    if (point->npcType != NpcType::SkyLightTowerPoint) continue;
    auto tower = make<SkyLightTower>(nullptr, simulation.world(), point->arg);
    tower->setPos(point->pos);
    simulation.world().addEntity(tower, {.spawned = true});
  }
  // Fighters get the level of the highest player, or 1 if no player has a session for this battle
  // yet.
  int level = 1;
  auto players = playersOf(*host_, battleId);
  for (auto* player : players) level = std::max(level, player->team->level());
  auto& guilds = host_->guilds.all();
  auto rival = guilds.getIf([&](auto& guild) { return host_->bots.lead(*guild); });
  // With one player, two fighters join. With three or more, none do. The cast to int matters, as
  // an unsigned difference would wrap to a huge number for a fourth player.
  if (int missing = size - int(players.size()); rival && missing > 0)
    addFighters(*rival, MonsterTeamFlagType::Red, missing, level);
  awaitedUntil_ = GameTime::getGameTick() + GameTime::secToTicks(maxLoadingTime);
  return true;
}

// Members of different guilds get the same side as the server's fighters. A player without a guild
// has no side.
int GuildBattlefield::sideOf(uint64_t teamId) const {
  auto guild = host_->guilds.of(teamId);
  return guild && guild->has(teamId) ? int(MonsterTeamFlagType::Red) : none;
}

bool GuildBattlefield::mustWait() {
  // Waits for players who belong to the battle but haven't entered this field, though no longer
  // than 20 seconds after prepare(), so a slow client can't hold up the others.
  return GameTime::getGameTick() < awaitedUntil_ &&
         std::ranges::any_of(
             playersOf(*host_, field_.battleId), [&](auto* player) { return player->field != &field_; });
}

// Begins without the clients if none of them has reported that it is ready, such as when all players have left.
void GuildBattlefield::onFrame() {
  constexpr float maxPreparation = 10;  // seconds
  // This point is 30 seconds after prepare(): 20 for loading and 10 for the preparation.
  if (GameTime::getGameTick() >= awaitedUntil_ + GameTime::secToTicks(maxPreparation)) onReady();
}

// --- towers

List<Ref<SkyLightTower>> GuildBattlefield::openTowers() const {
  auto towers = field_.simulation().world().all<SkyLightTower>();
  // Uses the same check as operateTime(), so fighters aren't sent to a tower that would refuse
  // them.
  towers.removeIf([](auto& tower) { return !tower->CheckValid(); });
  return towers;
}

static SkyLightTower* findTower(const Field& field, uint64_t uid) {
  // The cast gives null if the id belongs to another kind of entity, so callers have to check the
  // result.
  return dynamic_cast<SkyLightTower*>(field.simulation().world().findEntity(uid));
}

std::optional<float> GuildBattlefield::operateTime(const Monster&, OperateType type, uint64_t targetId) const {
  auto* tower = type == OperateType::CaptureSkyLightTower ? findTower(field_, targetId) : nullptr;
  // An empty result refuses the command. A tower isn't reserved by starting a capture.
  if (!isFighting_ || isOver() || !tower || !tower->CheckValid()) return {};
  return Data::table<GuildBattleFieldTable>()->SkyLightTowerDuration;
}

// Several fighters may capture the same tower at once. The last skylight goes to the first of them.
void GuildBattlefield::onOperateEnded(Monster& unit, OperateType type, uint64_t targetId, bool finished) {
  // An interrupted capture leaves this null and has no effect. The tower is checked again below
  // because another fighter may have taken its last skylight in the meantime.
  auto* tower = type == OperateType::CaptureSkyLightTower && finished ? findTower(field_, targetId) : nullptr;
  if (isOver() || !tower || !tower->CheckValid()) return;
  tower->OnCaptured();
  // Also moves the fighter on to its next tower in objectiveOf().
  ++captures_[unit.getUid()];
  auto state = make<GuildBattleField_SkyLightTowerStateNotify>();
  state->towerUid = targetId;
  state->remainCount = tower->GetRemainCount();
  field_.sendToAll(state);
  // Server fighters lower the count for everyone, but have no team to reward.
  if (!isPlayer(unit.getUid())) return;
  auto& team = *field_.team(unit.getUid());
  auto news = make<GuildBattleField_SkyLightTowerRewardNotify>();
  news->towerUid = targetId;
  news->reward = Reward::createRewardInfo(
      List<Reward::PointDefInfo>{{RewardType::SkyLight, Data::table<GuildBattleFieldTable>()->SkyLightTowerPoint}},
      empty);
  takeReward(team, news->reward);
  Goals::count(team, AchievementTaskType::GuildBattleFieldHarvest);
  field_.saveAndSend(team.Id(), news);
}

// After each capture, the fighter goes to another tower.
std::optional<Objective> GuildBattlefield::objectiveOf(const Monster& fighter) const {
  auto towers = openTowers();
  if (towers.isEmpty()) return {};
  auto captures = captures_.find(fighter.getUid());
  // The uid spreads the fighters over the towers. With 4 open towers, fighter 10 starts at index 2
  // and goes to index 3 after one capture. The remainder is taken from the current list, so the
  // index stays valid when towers close.
  auto turn = fighter.getUid() + (captures == captures_.end() ? 0 : captures->second);
  auto& tower = *towers[int(turn % uint64_t(towers.size()))];
  return Objective{.place = tower.getPos(), .targetId = tower.getUid(), .operation = OperateType::CaptureSkyLightTower};
}

// --- end

std::optional<bool> GuildBattlefield::outcome() {
  int64_t now = GameTime::getGameTick();
  if (now < startedAt_) return {};
  // Happens once, in the first call after the start. From then on, operateTime() accepts captures.
  if (!std::exchange(isFighting_, true)) wakeFighters();
  if (now >= endsAt_ || openTowers().isEmpty()) conclude();
  // Stays empty even after conclude(), as there is no victory or defeat to report.
  return {};
}

// Counts taking part, whether or not the player is still here. The result has no reward to fill
// in, since skylight is given with each capture.
Ref<NetMsgResult> GuildBattlefield::resultFor(TeamInfo& team, bool /*isHere*/) {
  Goals::count(team, AchievementTaskType::GuildBattleFieldCount);
  return make<GuildBattleField_Result>();
}

}  // namespace host
