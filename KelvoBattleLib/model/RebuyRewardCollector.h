#pragma once
#include "KelvoBattleLib/tables/content/RewardTable.h"

namespace KelvoBattleLib {

struct ItemData;
struct PetData;
struct RewardInfo;
struct VehicleData;

// After a draw, the store offers another thing of the same kind and grade in exchange. This collects what the preset
// could have given, by way of other rewards too, and picks one of them.
template <class Row>
class RebuyRewardCollector {
 public:
  struct Entry {
    List<Ptr<const Row>> datas;  // one is as good as another
    float prob = 0;              // of the entry, times those of all rewards around it
  };

  // What is exchanged isn't offered again; there may be none. Others must be of exactly that grade.
  RebuyRewardCollector(Ptr<const Row> src, GradeType minGradeType) : src_(src), minGradeType_(minGradeType) {}

  void Collect(Ptr<const RewardData> reward);
  Ref<RewardInfo> Pick() const;  // none when there is nothing to pick
  const List<Entry>& entries() const { return entries_; }

  // Whether the preset can give one of grade RS; only then there is an exchange.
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
