/*
 * Finds the keys around a time by binary search, which needs them sorted, and blends between them
 * with a cubic Hermite curve.
 */
#include "engine/play/Curve.h"

#include <algorithm>
#include <cmath>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Curve::Key, Curve)

Curve Curve::line(float startTime, float start, float endTime, float end) {
  float slope = endTime == startTime ? 0 : (end - start) / (endTime - startTime);
  return {{Key{startTime, start, slope, slope}, Key{endTime, end, slope, slope}}};
}

float Curve::at(float time) const {
  if (keys.isEmpty()) return 0;
  // Finds the first key strictly after `time`, so keys with equal times never form a span of 0 to
  // divide by.
  auto* next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, auto& key) { return t < key.time; });
  if (next == keys.end()) return keys.last().value;
  if (next == keys.begin()) return next->value;
  auto &a = next[-1], &b = *next;
  if (std::isinf(a.out) || std::isinf(b.in)) return a.value;
  float span = b.time - a.time, t = (time - a.time) / span, left = 1 - t;
  return left * left * ((1 + 2 * t) * a.value + t * span * a.out) +
         t * t * ((3 - 2 * t) * b.value - left * span * b.in);
}

}  // namespace engine
