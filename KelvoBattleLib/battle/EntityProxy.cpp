/*
 * Provides one shared proxy that does nothing, built on first use.
 */
#include "KelvoBattleLib/battle/EntityProxy.h"

namespace KelvoBattleLib {

IMonsterProxy& IMonsterProxy::none() {
  static IMonsterProxy proxy;
  return proxy;
}

}  // namespace KelvoBattleLib
