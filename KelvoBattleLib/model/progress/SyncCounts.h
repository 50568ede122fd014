#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

// Synchronizes counts by id, as a sequence of `size` pairs. The caller has to synchronize the size itself.
inline void syncCounts(ISynchronizer& s, const char* names, int size, Dict<int, List<int>>& counts) {
  if (s.reading()) {
    counts = empty;
    for (int i = 0; i < size; ++i) {
      int id = 0;
      List<int> list;
      s.all(names, id, list);
      counts.set(id, std::move(list));
    }
  } else {
    for (auto [key, list] : counts) {
      int id = key;
      s.all(names, id, list);
    }
  }
}

}  // namespace KelvoBattleLib
