#pragma once
#include <functional>
#include <type_traits>

#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/random/MersenneTwister.h"

// Choices by weight or chance. `getFrequency` and its like may be a function or a member: select(drops, &Drop::weight).
namespace TovakCoreLib::RandomSelector {

// Random generator of `select`; each thread has its own. Not repeatable unless somebody seeds it.
MersenneTwister& random();

// The index of one of the chances, or -1 when all are 0, and once in 30 million draws.
int select(const List<float>& chanceList);

// An element by its frequency, or the type's default when the frequencies add up to 0.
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

// The index of the first element that wins its own chance, or -1. One draw for each element that is asked.
int PickCascade(MersenneTwister& random, const List<float>& probs);
template <class T, class Chance>
int PickCascade(MersenneTwister& random, const List<T>& list, Chance getProbs) {
  return list.indexIf([&](const T& item) {
    float chance = std::invoke(getProbs, item);
    return chance > random.NextFloat();
  });
}

}  // namespace TovakCoreLib::RandomSelector
