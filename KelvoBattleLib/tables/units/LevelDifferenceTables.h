#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// Factors for damage and for the chance of crowd control, by the attacker's level minus the target's.
struct ReduceData : CSVTableData {
  int lvDiff = 0;
  Ref<Amount> rate_pvp;  // also between monsters
  Ref<Amount> rate_playerToMob;
  Ref<Amount> rate_mobToPlayer;
  Ref<Amount> rate_pvpCCRate;
  int GetId() const { return lvDiff; }
  bool isValid() const { return true; }  // 0 is a valid difference
  FIELDS(lvDiff, rate_pvp, rate_playerToMob, rate_mobToPlayer, rate_pvpCCRate)
  COLUMNS(lvDiff, orElse(rate_pvp, Amount::Rate(0)), orElse(rate_playerToMob, Amount::Rate(0)),
          orElse(rate_mobToPlayer, Amount::Rate(0)), orElse(rate_pvpCCRate, Amount::Rate(0)))
};

// Differences outside the table use its first or last row. Without any rows, all values are 0.
class LevelDifferReduceTable : public DataTable<ReduceData> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;
  float getReduce(int lvDiff, bool attackerIsPlayer, bool targetIsPlayer) const;  // factor for the damage, from 0 to 1
  float getCCRate(int lvDiff) const;

 private:
  Ptr<const ReduceData> find(int lvDiff) const;
  List<Ptr<const ReduceData>> sortedList_ = empty;
};

struct DefenderHitRate : Record {
  RaceType defender;
  float dmgRate = 0;
  bool isNull() const { return defender.isAbsent(); }
  FIELDS(defender, dmgRate)
};

// The damage factors of a playable class against the others.
struct DamageClassData : CSVTableDataMultiLine {
  Text attackerId;  // race of the attacker
  List<Ref<const DefenderHitRate>> items = empty;
  Text GetId() const { return attackerId; }
  bool isValid() const { return !attackerId.isEmpty(); }
  FIELDS(attackerId, items)

  Ref<const DefenderHitRate> GetClassInfo(RaceType defender) const;  // null if there is no factor for the race
};
struct DamageClassAdTable : DataTable<DamageClassData> {};

}  // namespace KelvoBattleLib
