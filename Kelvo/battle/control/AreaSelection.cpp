/*
 * Collects the areas of a field that have the wanted NPC types and keeps one flag per line, where
 * a line stands for the areas sharing a uid. The flags are indexed like the lines, so both are
 * rebuilt together. Selected lines are expanded to their areas only when the selection is read.
 */
#include "Kelvo/battle/control/AreaSelection.h"

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {

void AreaSelection::loadField(const Text& fieldId, std::initializer_list<NpcType> kinds) {
  areas_.clear();
  lines_.clear();
  if (auto field = Data::row<FieldTable>(fieldId))
    for (auto kind : kinds)
      for (auto& point : field->npcs)
        if (point->npcType == kind) areas_.add(point);
  for (auto& place : areas_)
    if (!lines_.any([&](auto& line) { return line->uid() == place->uid(); })) lines_.add(place);
  selected_ = List<bool>::filled(lines_.size(), false);
}

AreaSelection::Points AreaSelection::selected() const {
  Points chosen = empty;
  for (auto& place : areas_)
    for (int i = 0; i < lines_.size(); ++i)
      if (selected_[i] && lines_[i]->uid() == place->uid()) chosen.add(place);
  return chosen;
}

void AreaSelection::selectOnly(FunctionRef<bool(const NpcPointData&)> which) {
  for (int i = 0; i < lines_.size(); ++i) selected_[i] = which(*lines_[i]);
}

bool AreaSelection::toggle(int line) {
  if (!lines_.has(line)) return false;
  bool on = selected_[line] = !selected_[line];
  // With `on` false the loop ends at once, so deselecting a line leaves the others alone.
  for (int i = 0; i < lines_.size() && on; ++i)
    if (lines_[i]->npcType != lines_[line]->npcType) selected_[i] = false;
  return on;
}

}  // namespace Kelvo
