/*
 * Synchronizes items and material stacks, and registers the buff and potion records.
 */
#include "KelvoBattleLib/model/ItemRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(ItemSkillBuffSchema, PotionAbsoluteValue)

void ItemSchema::sync(ISynchronizer& s) {
  ISynchronizer::visitLists(s, *this);
  // A rating cached before the read belongs to the old field values.
  if (s.reading()) ClearCachedRating();
}

void MaterialSchema::sync(ISynchronizer& s) {
  TeamCombinedElementSchemaBase::sync(s);
  s.all("num, expiredTick", num, expiredTick);
  if (s.lists() == ISynchronizer::Lists::Members) {
    // A local copy, so reading "type" never changes subId.
    int type = subId;
    s("type", type);  // for readers only
  } else {
    bool destroyed = false;
    s("destroyed", destroyed);  // nobody means anything by it
  }
}

}  // namespace KelvoBattleLib
