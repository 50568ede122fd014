#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace Kelvo {

// The areas of a field from which the player selects some. Areas with the same uid share a line.
class PlaceChoice {
 public:
  using Points = List<Ref<const NpcPointData>>;

  void read(const Text& fieldId, std::initializer_list<NpcType> kinds);  // resets the selection
  const Points& lines() const { return lines_; }
  bool isChosen(int line) const { return chosen_.get(line); }
  bool hasAny() const { return chosen_.contains(true); }
  Points chosen() const;  // all areas of the selected lines

  void choose(FunctionRef<bool(const NpcPointData&)> which);  // selects exactly the lines that match
  // Toggles a line and returns whether it is selected now; selecting it deselects lines of other types.
  bool turn(int line);

 private:
  Points places_ = empty, lines_ = empty;
  List<bool> chosen_ = empty;
};

}  // namespace Kelvo
