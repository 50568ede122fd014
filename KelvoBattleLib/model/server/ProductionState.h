#pragma once
#include <optional>

#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/server/TimedIncValue.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct MineInfo {
  uint64_t id = 0;
  RewardType type{};  // what it produces
  int total = 0;
};

// The state of a mine. A copy is independent of the original. Times are in ticks.
struct ProductionState {
  MineInfo mineInfo;
  TimedIncValue value;  // amount produced so far
  List<Text> workers = empty;
  List<std::optional<TowerInfo>> towers = empty;
  TimedIncValue shield;  // protection from plunder: minus the number of seconds left

  uint64_t id() const { return mineInfo.id; }
  RewardType type() const { return mineInfo.type; }
  bool isWorking() const { return true; }

  void update(int64_t date) { value.getAmount(date); }
  float getMax() const { return value.maxValue; }
  float getSpeed() const { return value.incRate; }
  bool isDone(int64_t time) { return value.getAmount(time) >= value.maxValue; }
  int64_t calcRemainTicks(int64_t time) { return value.calcRemainTicks(time); }
  void reduceValue(int64_t time, int point);  // reduces both the amount produced and the maximum

  void setShield(int64_t time, int durationInSec);
  float getShieldTime(int64_t time) { return shield.getAmount(time); }
  void clearShield() { shield.clear(); }

  std::optional<TowerInfo> getTower(int towerIdx) const { return towers.get(towerIdx); }
  void setTower(int towerIdx, std::optional<TowerInfo> tower) { towers.set(towerIdx, tower); }
};

}  // namespace KelvoBattleLib
