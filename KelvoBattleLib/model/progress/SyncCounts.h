#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

// Counts by id, as so many pairs. The caller has visited their number.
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
