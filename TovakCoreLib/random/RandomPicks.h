#pragma once
#include <algorithm>
#include <functional>
#include <utility>

#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/random/RandomSelector.h"

// These functions pick random elements of a list. For an empty list they return a default value, and take no draw.
namespace TovakCoreLib {

template <class T>
T Pick(const List<T>& list, MersenneTwister& random) {
  return list.isEmpty() ? T() : list[random.Next(list.size())];
}

// Picks by weight. Always takes one draw. If all weights are 0, returns the last element.
template <class T, class Weight>
T PickByProb(const List<T>& list, MersenneTwister& random, Weight getProb) {
  if (list.isEmpty()) return {};
  float total = 0;
  for (const T& item : list) total += std::invoke(getProb, item);
  float left = random.Next(0.0f, total);
  for (const T& item : list) {
    float weight = std::invoke(getProb, item);
    if (left < weight) return item;
    left -= weight;
  }
  return list.last();
}

// Returns the first element that wins by its own chance, or the last one. Takes one draw for each element tested.
template <class T, class Chance>
T PickCascade(const List<T>& list, MersenneTwister& random, Chance getProb) {
  if (list.isEmpty()) return {};
  int winner = RandomSelector::PickCascade(random, list, getProb);
  return winner < 0 ? list.last() : list[winner];
}

// Returns the first element that passes the test, starting at a random one and wrapping around.
template <class T, class Test>
T PickIf(const List<T>& list, MersenneTwister& random, Test checker) {
  if (list.isEmpty()) return {};
  int start = random.Next(list.size());
  for (int i = 0; i < list.size(); ++i) {
    const T& item = list[(start + i) % list.size()];
    if (std::invoke(checker, item)) return item;
  }
  return {};
}

template <class T>
List<T> Shuffle(const List<T>& list, MersenneTwister& random) {
  List<T> shuffled = empty;
  shuffled.addAll(list);
  for (int i = 0; i < shuffled.size(); ++i) std::swap(shuffled[i], shuffled[random.Next(i, shuffled.size())]);
  return shuffled;
}

// Picks `count` elements. No element is repeated before all others have been picked.
template <class T>
List<T> PickN(const List<T>& list, MersenneTwister& random, int count) {
  List<T> picked = empty;
  while (!list.isEmpty() && picked.size() < count) {
    List<T> round = Shuffle(list, random);
    round.resize(std::min(count - picked.size(), round.size()));
    picked.addAll(round);
  }
  return picked;
}

}  // namespace TovakCoreLib
