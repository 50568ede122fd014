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

// Choice of who gets a monster's reward, among all that fought it.
ENUM(KillRewardDistributeType, Normal, KillerOnly, MostOnly);

// Monster as it spawns, on a field or in the tower.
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
  int rankRewardCount = 0;  // ranks that get the latter
  Ref<Amount> bonusExp;
  bool withSkill = true;
  MonsterStateType legacyState{};  // that it begins with
  List<Ref<const SkillBuffUnit>> buffs;
};

namespace detail {
// Times of day in one cell, as in 0930;1800+9.
struct TimesOfDay {
  List<int>& seconds;
};
void syncMember(ISynchronizer& s, TimesOfDay& word);
// A cell with one more element.
struct OneMore {
  List<Text>& list;
};
void syncMember(ISynchronizer& s, OneMore& word);
}  // namespace detail

struct SpawnInfoData : CSVTableDataMultiLine, ISpawnInfoData {
  Text fieldId;
  int groupId = 0;
  List<int> spawnTimeInSecOfDay;  // of the local day; not stored
  FIELDS(fieldId, race, clsType, groupId, level, dispName, spawnRange, moveAroundRange, sightRange, respawndelayMin,
         respawndelayMax, pursuitRange, helpRange, partyExpRate, rewardDistributeType, rewardIds, rewardIdByDice,
         rewardIdByRank, rankRewardCount, bonusExp, withSkill, legacyState, buffs)
  COLUMNS(fieldId, required(race), clsType, groupId, orElse(level, 0), dispName, orElse(spawnRange, 0.f),
          orElse(moveAroundRange, 0.f), sightRange, detail::TimesOfDay{spawnTimeInSecOfDay},
          orElse(respawndelayMin, 0.f), orElse(respawndelayMax, 0.f), orElse(pursuitRange, 0.f), helpRange,
          partyExpRate, rewardDistributeType, rewardIds, detail::OneMore{rewardIds}, rewardIdByDice, rewardIdByRank,
          rankRewardCount, orElse(bonusExp, Amount::Point(0)), orElse(withSkill, false), legacyState,
          trailing<4>(buffs))

  static Text MakeId(const Text& fieldId, RaceType race);
  Text GetId() const { return MakeId(fieldId, race); }
  Text GetSpawnInfoId() const override { return GetId(); }
  bool hasId(std::string_view id) const;
  bool isValid() const { return !fieldId.isEmpty() && !race.isNone(); }
  int getLevel(MersenneTwister&) const { return level; }
};

class SpawnInfoTable : public DataTable<SpawnInfoData> {
 public:
  using Rows = List<Ptr<const SpawnInfoData>>;
  static const SpawnInfoData& none();  // a new row of the race "None"

  Ptr<const SpawnInfoData> find(const Text& fieldId, RaceType race) const;
  Ptr<const SpawnInfoData> find(RaceType race) const;  // the first one of that kind
  bool exists(const Text& id) const { return ContainsKey(id); }
  Rows getListOfField(const Text& fieldId) const;   // by the names of their races
  Rows getDatasOfField(const Text& fieldId) const;  // in the order of the table
  Rows getListOfFieldAndGroupId(const Text& fieldId, int groupId) const;

  bool CheckTableError() override;
};

// Spawn to perform.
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
