#pragma once
#include "KelvoBattleLib/tables/LocalStringTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

// Lines that monsters of one kind say while idle, and when they die.
struct CombatantChatData : CSVTableDataMultiLine {
  Text id;                 // name of the monster kind, up to its first "_"
  float idleInterval = 0;  // seconds between two attempts to speak
  Ref<Amount> idleProb, dieProb;
  List<Ref<const LocalStringSet>> idleMsgs, dieMsgs;
  FIELDS(id, idleInterval, idleProb, dieProb, idleMsgs, dieMsgs)
  COLUMNS(id, idleInterval, orElse(idleProb, Amount::Rate(0)), orElse(dieProb, Amount::Rate(0)), upTo<2>(idleMsgs),
          upTo<2>(dieMsgs))

  bool hasIdleProperty() const;
  bool hasDieProperty() const;
  // Returns a random line, or "" if the chance fails.
  Text pickIdleMsg(MersenneTwister& random, LanguageType nation) const;
  Text pickDieMsg(MersenneTwister& random, LanguageType nation) const;
};

class CombatantChatBalloonTable : public DataTable<CombatantChatData>, public ILocalTableBase {
 public:
  // Keeps only the texts in the table's language. Replaces an earlier row with the same id.
  void SetFromRawData(const CSVTableData& csvData) override;
};

}  // namespace KelvoBattleLib
