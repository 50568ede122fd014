#include "KelvoBattleLib/tables/content/SocialTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(EmotionData, NationData)
TABLES(EmotionTable, NationTable)

[[noreturn]] static void notBuilt() { throw Error("not built"); }

const List<Ptr<const EmotionData>>& EmotionTable::anis() const { notBuilt(); }
const List<Ptr<const EmotionData>>& EmotionTable::emoticons() const { notBuilt(); }
bool NationData::IsMatch(const Text&, int) const { notBuilt(); }
Nationality NationTable::FindNationality(const Text&, int) const { notBuilt(); }

}  // namespace KelvoBattleLib
