#pragma once
#include "engine/Base.h"

namespace engine {

// A value over time, defined by keys sorted by time. Between two keys, the curve begins with the `out` slope of the
// first and ends with the `in` slope of the second; an infinite slope holds the value until the next key. Before the
// first and after the last key, the value is constant.
struct Curve {
  struct Key {
    float time = 0, value = 0, in = 0, out = 0;
    FIELDS(time, value, in, out)
    friend bool operator==(const Key&, const Key&) = default;
  };
  List<Key> keys = empty;
  FIELDS(keys)

  static Curve line(float startTime, float start, float endTime, float end);

  float at(float time) const;  // 0 if there are no keys
  float length() const { return keys.isEmpty() ? 0 : keys.last().time; }
  friend bool operator==(const Curve&, const Curve&) = default;
};

}  // namespace engine
