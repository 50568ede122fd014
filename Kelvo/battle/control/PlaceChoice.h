#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace Kelvo {

// The places of a field of which a player chooses some. Those of one uid share a line.
class PlaceChoice {
 public:
  using Points = List<Ref<const NpcPointData>>;

  void read(const Text& fieldId, std::initializer_list<NpcType> kinds);  // none is chosen then
  const Points& lines() const { return lines_; }
  bool isChosen(int line) const { return chosen_.get(line); }
  bool hasAny() const { return chosen_.contains(true); }
  Points chosen() const;  // all places of the chosen lines

  void choose(FunctionRef<bool(const NpcPointData&)> which);  // these and no others
  bool turn(int line);  // whether it is chosen now; then those of other kinds aren't any more

 private:
  Points places_ = empty, lines_ = empty;
  List<bool> chosen_ = empty;
};

}  // namespace Kelvo
