#pragma once
#include "TovakCoreLib/base/ISynchronizer.h"

namespace TovakCoreLib {

// A map that scenes and assets store as two parallel lists, `keys` and `values`. If a key is repeated, its last value
// counts.
template <class K, class V>
struct SerializableDictionary : Dict<K, V> {
  SerializableDictionary() : Dict<K, V>(empty) {}

  void sync(ISynchronizer& s) {
    List<K> keys = empty;
    List<V> values = empty;
    if (!s.reading()) {
      for (auto [key, value] : *this) {
        keys.add(key);
        values.add(value);
      }
    }
    SYNC(s, keys, values);
    if (!s.reading()) return;
    this->clear();
    for (int i = 0; i < keys.size(); ++i) this->set(keys[i], values[i]);
  }
};

}  // namespace TovakCoreLib
