#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace Kelvo {

// The areas of a field from which the player selects some. Areas with the same uid share a line.
class AreaSelection {
 public:
  using Points = List<Ref<const NpcPointData>>;

  void loadField(const Text& fieldId, std::initializer_list<NpcType> kinds);  // resets the selection
  const Points& lines() const { return lines_; }
  bool isSelected(int line) const { return selected_.get(line); }
  bool hasAny() const { return selected_.contains(true); }
  Points selected() const;  // all areas of the selected lines

  void selectOnly(FunctionRef<bool(const NpcPointData&)> which);  // selects exactly the lines that match
  // Toggles a line and returns whether it is selected now; selecting it deselects lines of other types.
  bool toggle(int line);

 private:
  Points areas_ = empty, lines_ = empty;
  List<bool> selected_ = empty;
};

}  // namespace Kelvo
