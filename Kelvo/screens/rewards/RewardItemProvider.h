#pragma once
#include "Kelvo/ui/lists/SmartGrid.h"

namespace KelvoBattleLib {
struct RewardPoint;
}

namespace Kelvo {

// Possible content of some rewards, for a preview: with the rewards within them, item by item, and each kind of points
// once. Gold and experience are left out. Its cells are RewardWidget_Items:
//
//   grid->needCell<RewardWidget_Item>();
//   grid->SetData(provider);
class RewardItemProvider : public SmartGrid::IDataProvider {
 public:
  struct Elem {  // one of them is there
    Ptr<const ItemData> itemData;
    Ref<const RewardItem> rewardItem;
  };
  void Set(const Text& rewardId) { Set({rewardId}, empty); }
  void Set(const List<Text>& rewardIds, const List<Text>& more = empty);
  void Clear() { list_.clear(); }
  const List<Elem>& list() const { return list_; }
  int count() override { return list_.size(); }
  void Set(int idx, Node& cell) override;

 private:
  void AddToList(const Text& rewardId);
  void addPoint(const RewardPoint& point);

  List<Elem> list_ = empty;
  List<Text> adding_ = empty;  // the rewards around the one at hand
};

}  // namespace Kelvo
