/*
 * Reads and writes the loading screens of scenes and picks one by weight. A choice holds either
 * its own template or a tag, and a tag is looked up in the common table at the time of the pick.
 * Table lines need their own cell layout; other formats go through the plain field list.
 */
#include "KelvoBattleLib/tables/content/SceneTransitionTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace KelvoBattleLib {

RECORDS(SceneTransitionData)
TABLES(SceneTransitionTable, SceneTransitionCommonTable)

// In table lines, one cell contains either the template or the tag of a common set.
void TransitionPath::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  Text choice = isCommonLoad() ? tag : path.path();
  s.sync(choice);
  if (!s.reading()) return s.sync(prob);
  // The probability cell must be skipped too, or the next choice would start one cell early.
  if (choice.isEmpty()) return Cells::of(s).skip(1);
  // The name decides: "ui/LobbyTransition" is a template, while "water" and even "ui/plain" are
  // tags.
  if (choice.view().find("Transition") != std::string_view::npos)
    path = parseResource(choice);
  else
    tag = choice;
  s.sync(prob);
}

// Each line adds an element, even without a template.
void SceneTransitionCommonData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  s.sync(tag);
  if (s.reading()) {
    do s.sync(transitions.add({}));
    while (Cells::of(s).nextLine());
    return;
  }
  for (int i = 0; i < transitions.size(); ++i) {
    if (i > 0) Cells::of(s).nextLine();
    s.sync(transitions[i]);
  }
}

ResourcePath SceneTransitionData::getRandomOne(bool& commonMode) const {
  commonMode = false;
  float total = 0;
  for (auto& choice : transition) total += choice->prob;
  // With weights 1 and 3, a number below 1 takes the first choice; otherwise 1 is subtracted and
  // the second is taken. If all weights are 0, no choice matches and the path is absent.
  float left = RandomSelector::random().Next(0.f, total);
  for (auto& choice : transition) {
    if (left < choice->prob) {
      auto common = choice->isCommonLoad() ? Data::row<SceneTransitionCommonTable>(choice->tag) : nullptr;
      // For an unknown tag this path is absent, and commonMode stays false.
      if (!common) return choice->path;
      commonMode = true;
      return common->getRandomOne();
    }
    left -= choice->prob;
  }
  return {};
}

Text SceneTransitionData::getRandomDesc() const {
  return descs.isEmpty() ? Text("") : Pick(descs, RandomSelector::random());
}

ResourcePath SceneTransitionCommonData::getRandomOne() const { return Pick(transitions, RandomSelector::random()); }

}  // namespace KelvoBattleLib
