#pragma once
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"

// The infinite tower: its stages, each with several waves, and the groups from which the monsters of a wave are picked.
namespace KelvoBattleLib {

// A number of monsters from one group.
struct InfTowerSpawn : Record {
  int group = 0;
  int count = 0;
  int level = 0;
  Text classPrefix;
  List<Ref<const SkillBuffUnit>> buffs;
  bool isNull() const { return group == 0; }
  FIELDS(group, count, level, classPrefix, buffs)
  COLUMNS(group, count, level, classPrefix, upTo<2>(buffs))
};

struct InfTowerWave : Record {
  List<Ref<const InfTowerSpawn>> spawns = empty;
  FIELDS(spawns)
  COLUMNS(untilEmpty(spawns))
};

namespace detail {
// Reads and writes one wave per line of a stage, including its first line. The waves begin in the third column.
struct WaveLines {
  List<Ref<const InfTowerWave>>& waves;
};
void syncMember(ISynchronizer& s, WaveLines& word);
}  // namespace detail

struct InfTowerData : CSVTableDataMultiLine {
  int stage = 0;
  Text reward;
  List<Ref<const InfTowerWave>> waves;
  int GetId() const { return stage; }
  bool isValid() const { return stage > 0; }
  FIELDS(stage, reward, named("spawns", waves))
  COLUMNS(stage, reward, detail::WaveLines{waves})
};
struct InfTowerTable : DataTable<InfTowerData> {};

// A monster that can be picked from a group of the tower.
struct InfTowerSpawnInfo : Record, ISpawnInfoData {
  bool isNull() const { return race.isAbsent(); }
  FIELDS(race, clsType, level, dispName, spawnRange, moveAroundRange, sightRange, respawndelayMin, respawndelayMax,
         pursuitRange, helpRange, rewardIds, rewardIdByDice, rewardIdByRank, rankRewardCount, bonusExp, withSkill,
         legacyState, buffs)
  COLUMNS(race, clsType, orElse(level, 0), dispName, orElse(spawnRange, 0.f), orElse(moveAroundRange, 0.f), sightRange,
          orElse(respawndelayMin, 0.f), orElse(respawndelayMax, 0.f), orElse(pursuitRange, 0.f), helpRange, rewardIds,
          rewardIdByDice, rewardIdByRank, rankRewardCount, orElse(bonusExp, Amount::Point(0)), orElse(withSkill, false),
          legacyState, untilEmpty(buffs))
};

struct InfTowerSpawnInfoData : CSVTableDataMultiLine {
  int groupId = 0;
  List<Ref<const InfTowerSpawnInfo>> infos = empty;
  int GetId() const { return groupId; }
  bool isValid() const { return groupId > 0; }
  bool checkError() const override { return groupId > 0; }
  FIELDS(groupId, infos)
  COLUMNS(groupId, withFirst(lines(infos)))

  Ref<const InfTowerSpawnInfo> Pick(MersenneTwister& random) const;  // null if the group is empty
};
struct InfTowerSpawnInfoTable : DataTable<InfTowerSpawnInfoData> {
  void OnPostLoadData(bool) override {}
  bool CheckTableError() override;
};

}  // namespace KelvoBattleLib
