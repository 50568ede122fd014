#include "KelvoBattleLib/tables/content/SceneTransitionTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(TransitionPath, SceneTransitionData, SceneTransitionCommonData)
TABLES(SceneTransitionTable, SceneTransitionCommonTable)

[[noreturn]] static void notBuilt() { throw Error("not built"); }

ResourcePath SceneTransitionData::getRandomOne(bool&) const { notBuilt(); }
Text SceneTransitionData::getRandomDesc() const { notBuilt(); }
ResourcePath SceneTransitionCommonData::getRandomOne() const { notBuilt(); }

}  // namespace KelvoBattleLib
