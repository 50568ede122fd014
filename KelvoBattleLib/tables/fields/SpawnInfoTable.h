#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/math/Values.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

struct SpawnPointData;

// Which of the players who fought a monster get its reward.
ENUM(KillRewardDistributeType, Normal, KillerOnly, MostOnly);

// The properties of a monster that spawns on a field or in the tower.
struct ISpawnInfoData {
  virtual ~ISpawnInfoData() = default;
  virtual Text GetSpawnInfoId() const { return {}; }

  RaceType race;
  BaseAbilityClassType clsType{};
  int level = 1;
  Text dispName;
  float spawnRange = 3, moveAroundRange = 3;
  float sightRange = 0;
  float respawndelayMin = 10, respawndelayMax = 10;
  float pursuitRange = 5, helpRange = 0;
  float partyExpRate = 0;
  KillRewardDistributeType rewardDistributeType{};
  List<Text> rewardIds;
  Text rewardIdByDice, rewardIdByRank;
  int rankRewardCount = 0;  // number of ranks that get rewardIdByRank
  Ref<Amount> bonusExp;
  bool withSkill = true;
  MonsterStateType legacyState{};  // initial state of the monster
  List<Ref<const SkillBuffUnit>> buffs;
};

namespace detail {
// Times of day in one cell, such as 0930;1800+9.
struct TimesOfDay {
  List<int>& seconds;
};
void syncMember(ISynchronizer& s, TimesOfDay& column);
// A cell with one further element of a list.
struct FurtherElement {
  List<Text>& list;
};
void syncMember(ISynchronizer& s, FurtherElement& column);
}  // namespace detail

struct SpawnInfoData : CSVTableDataMultiLine, ISpawnInfoData {
  Text fieldId;
  int groupId = 0;
  List<int> spawnTimeInSecOfDay;  // fixed spawn times in seconds of the local day; not stored
  FIELDS(fieldId, race, clsType, groupId, level, dispName, spawnRange, moveAroundRange, sightRange, respawndelayMin,
         respawndelayMax, pursuitRange, helpRange, partyExpRate, rewardDistributeType, rewardIds, rewardIdByDice,
         rewardIdByRank, rankRewardCount, bonusExp, withSkill, legacyState, buffs)
  COLUMNS(fieldId, required(race), clsType, groupId, orElse(level, 0), dispName, orElse(spawnRange, 0.f),
          orElse(moveAroundRange, 0.f), sightRange, detail::TimesOfDay{spawnTimeInSecOfDay},
          orElse(respawndelayMin, 0.f), orElse(respawndelayMax, 0.f), orElse(pursuitRange, 0.f), helpRange,
          partyExpRate, rewardDistributeType, rewardIds, detail::FurtherElement{rewardIds}, rewardIdByDice,
          rewardIdByRank, rankRewardCount, orElse(bonusExp, Amount::Point(0)), orElse(withSkill, false), legacyState,
          trailing<4>(buffs))

  static Text MakeId(const Text& fieldId, RaceType race);
  Text GetId() const { return MakeId(fieldId, race); }
  Text GetSpawnInfoId() const override { return GetId(); }
  bool hasId(std::string_view id) const;
  bool isValid() const { return !fieldId.isEmpty() && !race.isAbsent(); }
  int getLevel(MersenneTwister&) const { return level; }
};

class SpawnInfoTable : public DataTable<SpawnInfoData> {
 public:
  using Rows = List<Ptr<const SpawnInfoData>>;
  static const SpawnInfoData& none();  // an empty row with the race "None"

  Ptr<const SpawnInfoData> find(const Text& fieldId, RaceType race) const;
  Ptr<const SpawnInfoData> find(RaceType race) const;  // first row of this race
  bool exists(const Text& id) const { return ContainsKey(id); }
  Rows getListOfField(const Text& fieldId) const;   // sorted by race name
  Rows getDatasOfField(const Text& fieldId) const;  // in table order
  Rows getListOfFieldAndGroupId(const Text& fieldId, int groupId) const;

  bool CheckTableError() override;
};

// The parameters of a single spawn.
struct SpawnData {
  SpawnData() = default;
  explicit SpawnData(const SpawnPointData& point);

  Ptr<const ISpawnInfoData> spawnInfoData;
  int area = 0;
  std::optional<Vec3> pos;
  float angle = 0;
  uint64_t monsterUid = 0;
  Text assignment;
  bool boss = false;
  float keepTime = 0;
  List<Vec3> pathPoints;
  int teamFlag = 0;
  float hpRate = 1;
  std::optional<Vec3> collisionSize;

  void SetSpawnInfoId(const Text& id);
};

}  // namespace KelvoBattleLib
