#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// Reduction of damage, and of the chance to stop somebody, by how many levels the attacker is ahead.
struct ReduceData : CSVTableData {
  int lvDiff = 0;
  Ref<Amount> rate_pvp;  // also between monsters
  Ref<Amount> rate_playerToMob;
  Ref<Amount> rate_mobToPlayer;
  Ref<Amount> rate_pvpCCRate;
  int GetId() const { return lvDiff; }
  bool isValid() const { return true; }  // also without a difference
  FIELDS(lvDiff, rate_pvp, rate_playerToMob, rate_mobToPlayer, rate_pvpCCRate)
  COLUMNS(lvDiff, orElse(rate_pvp, Amount::Rate(0)), orElse(rate_playerToMob, Amount::Rate(0)),
          orElse(rate_mobToPlayer, Amount::Rate(0)), orElse(rate_pvpCCRate, Amount::Rate(0)))
};

// A difference beyond the table has what its last row on that side has; without any row all is 0.
class LevelDifferReduceTable : public DataTable<ReduceData> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;
  float getReduce(int lvDiff, bool attackerIsPlayer, bool targetIsPlayer) const;  // 0 to 1
  float getCCRate(int lvDiff) const;

 private:
  Ptr<const ReduceData> find(int lvDiff) const;
  List<Ptr<const ReduceData>> sortedList_ = empty;
};

struct DefenderHitRate : Record {
  RaceType defender;
  float dmgRate = 0;
  bool isNull() const { return defender.isNone(); }
  FIELDS(defender, dmgRate)
};

// How well a class that players choose does against the others.
struct DamageClassData : CSVTableDataMultiLine {
  Text attackerId;  // its race
  List<Ref<const DefenderHitRate>> items = empty;
  Text GetId() const { return attackerId; }
  bool isValid() const { return !attackerId.isEmpty(); }
  FIELDS(attackerId, items)

  Ref<const DefenderHitRate> GetClassInfo(RaceType defender) const;  // none for a race without a rate
};
struct DamageClassAdTable : DataTable<DamageClassData> {};

}  // namespace KelvoBattleLib
