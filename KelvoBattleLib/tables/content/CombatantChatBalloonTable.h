#pragma once
#include "KelvoBattleLib/tables/LocalStringTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

// Lines that monsters of one kind say while they stand around, and when they die.
struct CombatantChatData : CSVTableDataMultiLine {
  Text id;                 // the kind's name up to its first "_"
  float idleInterval = 0;  // seconds between two picks
  Ref<Amount> idleProb, dieProb;
  List<Ref<const LocalStringSet>> idleMsgs, dieMsgs;
  FIELDS(id, idleInterval, idleProb, dieProb, idleMsgs, dieMsgs)
  COLUMNS(id, idleInterval, orElse(idleProb, Amount::Rate(0)), orElse(dieProb, Amount::Rate(0)), upTo<2>(idleMsgs),
          upTo<2>(dieMsgs))

  bool hasIdleProperty() const;
  bool hasDieProperty() const;
  // A line, or "" when chance says so.
  Text pickIdleMsg(MersenneTwister& random, LanguageType nation) const;
  Text pickDieMsg(MersenneTwister& random, LanguageType nation) const;
};

class CombatantChatBalloonTable : public DataTable<CombatantChatData>, public ILocalTableBase {
 public:
  // Keeps the texts of the table's language. A later row takes the place of an earlier one.
  void SetFromRawData(const CSVTableData& csvData) override;
};

}  // namespace KelvoBattleLib
