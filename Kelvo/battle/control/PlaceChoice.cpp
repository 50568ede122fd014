/*
 * Keeps the selectable areas of a field and which of them are chosen. read() must come first: it
 * collects the areas, makes the first one of each uid a line and creates one flag per line, so
 * lines_ and chosen_ share their indices.
 */
#include "Kelvo/battle/control/PlaceChoice.h"

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {

void PlaceChoice::read(const Text& fieldId, std::initializer_list<NpcType> kinds) {
  places_.clear();
  lines_.clear();
  // An unknown field leaves everything empty. Otherwise the areas are ordered by kinds, then as in
  // the table.
  if (auto field = Data::row<FieldTable>(fieldId))
    for (auto kind : kinds)
      for (auto& point : field->npcs)
        if (point->npcType == kind) places_.add(point);
  // Areas with the uids 7, 7 and 9 give two lines; chosen() later returns both areas for the
  // first.
  for (auto& place : places_)
    if (!lines_.any([&](auto& line) { return line->uid() == place->uid(); })) lines_.add(place);
  chosen_ = List<bool>::filled(lines_.size(), false);
}

PlaceChoice::Points PlaceChoice::chosen() const {
  Points chosen = empty;
  for (auto& place : places_)
    for (int i = 0; i < lines_.size(); ++i)
      if (chosen_[i] && lines_[i]->uid() == place->uid()) chosen.add(place);
  return chosen;
}

void PlaceChoice::choose(FunctionRef<bool(const NpcPointData&)> which) {
  for (int i = 0; i < lines_.size(); ++i) chosen_[i] = which(*lines_[i]);
}

bool PlaceChoice::turn(int line) {
  if (!lines_.has(line)) return false;
  bool on = chosen_[line] = !chosen_[line];
  // The loop ends at once if the line was deselected, so the other lines then stay as they are.
  for (int i = 0; i < lines_.size() && on; ++i)
    if (lines_[i]->npcType != lines_[line]->npcType) chosen_[i] = false;
  return on;
}

}  // namespace Kelvo
