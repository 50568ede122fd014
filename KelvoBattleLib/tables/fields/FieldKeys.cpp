/*
 * Gives the key of a field and difficulty its text form, joined by a colon.
 */
#include "KelvoBattleLib/tables/fields/FieldKeys.h"

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(FieldIdWithDifficulty)

std::string toText(const FieldIdWithDifficulty& key) { return format("{0}:{1}", key.fieldId, key.difficulty); }

}  // namespace KelvoBattleLib
