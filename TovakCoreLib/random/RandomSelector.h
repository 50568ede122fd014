#pragma once
#include <functional>
#include <type_traits>

#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/random/MersenneTwister.h"

// Selects by weight or chance. Parameters such as `getFrequency` can be a function or a pointer to a member:
// select(drops, &Drop::weight).
namespace TovakCoreLib::RandomSelector {

// Returns the thread's generator for select(). Not repeatable unless it is seeded.
MersenneTwister& random();

// Returns the index of one of the chances. Returns -1 if all are 0, but also about once in 30 million draws.
int select(const List<float>& chanceList);

// Returns an element by its frequency, or a default value if the frequencies add up to 0. If the frequencies are
// floats, throws about once in 30 million draws.
template <class T, class Frequency>
T select(const List<T>& list, Frequency getFrequency) {
  using Number =
      std::conditional_t<std::is_integral_v<std::decay_t<std::invoke_result_t<Frequency&, const T&>>>, int32_t, float>;
  Number sum = 0;
  for (const T& item : list) sum += Number(std::invoke(getFrequency, item));
  if (sum == 0) return {};
  Number left = random().Next(Number(0), sum);
  for (const T& item : list) {
    left -= Number(std::invoke(getFrequency, item));
    if (left < 0) return item;
  }
  throw Error("Random Failed!!!!");
}

// Returns the index of the first element that wins by its own chance, or -1. Takes one draw for each element tested.
int PickCascade(MersenneTwister& random, const List<float>& probs);
template <class T, class Chance>
int PickCascade(MersenneTwister& random, const List<T>& list, Chance getProbs) {
  return list.indexIf([&](const T& item) {
    float chance = std::invoke(getProbs, item);
    return chance > random.NextFloat();
  });
}

}  // namespace TovakCoreLib::RandomSelector
