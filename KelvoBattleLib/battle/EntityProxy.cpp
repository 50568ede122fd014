#include "KelvoBattleLib/battle/EntityProxy.h"

namespace KelvoBattleLib {

IMonsterProxy& IMonsterProxy::none() { throw Error("not built"); }

}  // namespace KelvoBattleLib
