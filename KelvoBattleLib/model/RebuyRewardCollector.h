#pragma once
#include "KelvoBattleLib/tables/content/RewardTable.h"

namespace KelvoBattleLib {

struct ItemData;
struct PetData;
struct RewardInfo;
struct VehicleData;

// After a random draw, the store offers to exchange the result for another one of the same type and grade. This class
// collects the candidates from the preset and its nested presets, and picks one of them.
template <class Row>
class RebuyRewardCollector {
 public:
  struct Entry {
    List<Ptr<const Row>> datas;  // equally likely candidates
    float prob = 0;              // probability of the entry, multiplied by those of all enclosing presets
  };

  // Excludes `src`, the thing to exchange, which may be null. Candidates must have exactly the grade minGradeType.
  RebuyRewardCollector(Ptr<const Row> src, GradeType minGradeType) : src_(src), minGradeType_(minGradeType) {}

  void Collect(Ptr<const RewardData> reward);
  Ref<RewardInfo> Pick() const;  // null if there are no candidates
  const List<Entry>& entries() const { return entries_; }

  // Returns whether the preset can give anything of grade RS. Only then is an exchange offered.
  static bool IsIncluded(Ptr<const RewardData> reward);

 private:
  void addEntry(Ptr<const Row> row, float prob);

  Ptr<const Row> src_;
  GradeType minGradeType_;
  List<Entry> entries_ = empty;
};

using RebuyItemCollector = RebuyRewardCollector<ItemData>;
using RebuyPetCollector = RebuyRewardCollector<PetData>;
using RebuyVehicleCollector = RebuyRewardCollector<VehicleData>;

}  // namespace KelvoBattleLib
