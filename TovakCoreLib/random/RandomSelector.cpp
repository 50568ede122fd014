/*
 * Selects an index by weight with a generator that each thread creates on first use, and forwards
 * plain chances to the PickCascade template.
 */
#include "TovakCoreLib/random/RandomSelector.h"

namespace TovakCoreLib::RandomSelector {

MersenneTwister& random() {
  static thread_local auto own = MersenneTwister::unpredictable();
  return own;
}

int select(const List<float>& chanceList) {
  float sum = 0;
  for (float chance : chanceList) sum += chance;
  if (sum == 0) return -1;
  float drawn = random().NextFloat() * sum;
  float reached = 0;
  // For the weights 1 and 3, a draw of 2.5 passes 1 and stops at 4, index 1.
  return chanceList.indexIf([&](float chance) { return drawn < (reached += chance); });
}

int PickCascade(MersenneTwister& random, const List<float>& probs) {
  return PickCascade(random, probs, [](float prob) { return prob; });
}

}  // namespace TovakCoreLib::RandomSelector
