/*
 * Runs a tower climb floor by floor: it picks the first floor from the player's record, spawns the
 * waves of the current floor, and pays each player when the floor is cleared. The base class calls
 * these overrides, and they share area_, the current floor, and wave_, the next wave in it.
 * Rewards go to the players at once and are also summed in won_, which supplies the final result.
 */
#include "host/fields/Tower.h"

#include "host/Announcements.h"
#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/fields/MonsterSpawner.h"
#include "host/Goals.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/GameTime.h"

namespace host {

void Tower::begin(TeamInfo& first) {
  if (!first.infTower) first.infTower = make<InfTowerSchema>(first.Id());
  // A player who has cleared 7 floors begins on floor 8. A new record is made first if the player
  // has none.
  area_ = first.infTower->GetCleared() + 1;
  auto param = field_.param().as<InfTowerBattleParam>();
  param->curArea = param->stage = area_;
}

int Tower::nextArea() const { return Data::row<InfTowerTable>(area_ + 1) ? area_ + 1 : none; }

// Heroes keep their position. Raises very low health, as the client does with all heroes that have a place.
std::optional<PosRot> Tower::placeFor(Monster& hero) const {
  constexpr float minRatio = 0.3f;
  if (hero.IsDead()) return {};
  // With 1000 maximum health, a hero at 200 is raised to 300, and one at 300 or more is left
  // alone. Dead heroes get no place above, so they aren't healed here.
  if (hero.getCurHpRatio() < minRatio) hero.setCurHp(minRatio * hero.getMaxHp());
  return PosRot{hero.getPos(), hero.getRot()};
}

int64_t Tower::endOf(int64_t startTick) const {
  auto& data = dynamic_cast<const InfTowerDungeonData&>(field_.data());
  // An end that is already set is kept, so later floors don't extend the shared time limit.
  return endsAt_ ? endsAt_ : startTick + GameTime::secToTicks(float(data.limitTime));
}

// --- monsters

Vector3 Tower::placeForBeast() const {
  constexpr float away = 6;
  constexpr int tries = 20;
  auto& world = field_.simulation().world();
  auto centre = field_.data().getCenterPos().pos;
  // Tries random points in a square of 12 by 12 around the centre. After 20 blocked points the
  // centre itself is used, so the search always ends.
  for (int i = 0; i < tries; ++i) {
    auto& random = world.getRandom();
    float x = random.Next(-away, away), z = random.Next(-away, away);
    if (auto pos = centre + Vector3{x, 0, z}; world.isMovable(pos)) return pos;
  }
  return centre;
}

bool Tower::spawnNextWave() {
  auto floor = Data::row<InfTowerTable>(area_);
  // False means that the floor has no further wave, or that there is no such floor.
  if (!floor || !floor->waves.has(wave_)) return false;
  if (wave_ == 0) {
    auto news = make<InfTower_StageNotify>();
    news->stage = floor->stage;
    field_.sendToAll(news);
  }
  // The index moves on once, as the loop starts, so the next call takes the following wave.
  for (auto& spawn : floor->waves[wave_++]->spawns) {
    auto group = Data::row<InfTowerSpawnInfoTable>(spawn->group);
    for (int i = 0; group && i < spawn->count; ++i) {
      auto kind = group->Pick(field_.simulation().world().getRandom());
      if (!kind) continue;
      auto point = make<SpawnPointData>();
      point->area = area_;
      point->pos = Vec3(placeForBeast());
      field_.spawner().spawnOnce(*kind, spawn->level, point);
    }
  }
  return true;
}

// --- rewards

void Tower::onCleared() {
  // The next floor must start with its first wave, which also triggers the stage message.
  wave_ = 0;
  auto floor = Data::row<InfTowerTable>(area_);
  for (auto id : field_.players()) {
    auto& team = *field_.team(id);
    team.setInfTowerScore(area_);
    auto preset = Data::row<RewardTable>(floor->reward);
    if (auto reward = rollReward(team, preset)) {
      takeReward(team, reward, BattleRewardMailSender{field_.data().id});
      // The sum has its own object, so merging later floors doesn't alter the reward of a single
      // floor.
      auto& all = won_[id];
      if (!all) all = make<RewardInfo>();
      all->Merge(reward);
    }
    Goals::count(team, AchievementTaskType::InfTowerPlayed);
    Goals::setProgress(team, AchievementTaskType::InfTowerMaxLevel, area_);
    if (area_ >= Data::table<GameParameters>()->systemMsgConfigs->InfTowerScore) {
      auto event = make<InfTowerScore>();
      event->avt = field_.avatar(id);
      event->stage = area_;
      announce(event);
    }
  }
}

Ref<NetMsgResult> Tower::giveReward(TeamInfo& team) {
  auto news = make<InfTower_Result::Result>();
  news->stageRecord = team.infTower->GetCleared();
  // Only reports, since onCleared() has already handed out the rewards. A player who won nothing
  // gets an empty reward instead of null.
  auto& reward = won_[team.Id()];
  news->reward = reward ? reward : make<RewardInfo>();
  return news;
}

}  // namespace host
