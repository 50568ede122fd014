/*
 * Evaluates a gradient, using one search through sorted keys for both colour and opacity.
 */
#include "engine/view/Gradient.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Gradient::ColourKey, Gradient::AlphaKey, Gradient)

namespace {

template <class Key, class Value>
Value between(const List<Key>& keys, float place, Value Key::* value, Value none) {
  if (keys.isEmpty()) return none;
  // Keys at `place` itself count as passed, so the divisor below is above 0 even if keys coincide.
  // Alphas 1 at 0.2 and 0 at 0.6 give 0.75 at 0.3.
  auto* next = keys.find([&](auto& key) { return key.at > place; });
  if (!next) return keys.last().*value;
  if (next == keys.begin()) return next->*value;
  return mix(next[-1].*value, next->*value, (place - next[-1].at) / (next->at - next[-1].at));
}

}  // namespace

Colour Gradient::at(float place) const {
  auto colour = between(colours, place, &ColourKey::colour, Colour());
  // Overwrites the alpha that was mixed from the colour keys.
  colour.a = between(alphas, place, &AlphaKey::alpha, 1.f);
  return colour;
}

}  // namespace engine
