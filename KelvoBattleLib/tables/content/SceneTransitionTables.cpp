#include "KelvoBattleLib/tables/content/SceneTransitionTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace KelvoBattleLib {

RECORDS(TransitionPath, SceneTransitionData, SceneTransitionCommonData)
TABLES(SceneTransitionTable, SceneTransitionCommonTable)

ResourcePath SceneTransitionData::getRandomOne(bool& commonMode) const {
  commonMode = false;
  float total = 0;
  for (auto& choice : transition) total += choice->prob;
  float left = RandomSelector::random().Next(0.f, total);
  for (auto& choice : transition) {
    if (left < choice->prob) {
      auto common = choice->isCommonLoad() ? Data::row<SceneTransitionCommonTable>(choice->tag) : nullptr;
      if (!common) return choice->path;
      commonMode = true;
      return common->getRandomOne();
    }
    left -= choice->prob;
  }
  return {};
}

Text SceneTransitionData::getRandomDesc() const { return Pick(descs, RandomSelector::random()); }

ResourcePath SceneTransitionCommonData::getRandomOne() const { return Pick(transitions, RandomSelector::random()); }

}  // namespace KelvoBattleLib
