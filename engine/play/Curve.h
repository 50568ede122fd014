#pragma once
#include "engine/Base.h"

namespace engine {

// A value that changes over time, through keys in the order of their times. Between two keys it leaves the one by its
// `out` slope and reaches the other by its `in` slope; an infinite slope holds the value until the next key. Before the
// first and after the last key it stays.
struct Curve {
  struct Key {
    float time = 0, value = 0, in = 0, out = 0;
    FIELDS(time, value, in, out)
    friend bool operator==(const Key&, const Key&) = default;
  };
  List<Key> keys = empty;
  FIELDS(keys)

  static Curve line(float startTime, float start, float endTime, float end);

  float at(float time) const;  // 0 without keys
  float length() const { return keys.isEmpty() ? 0 : keys.last().time; }
  friend bool operator==(const Curve&, const Curve&) = default;
};

}  // namespace engine
