#pragma once
#include "Kelvo/ui/lists/SmartGrid.h"

namespace KelvoBattleLib {
struct RewardPoint;
}

namespace Kelvo {

// Lists the possible content of rewards, for a preview: all items, also those of nested rewards, and each type of
// points once. Gold and experience are omitted. The cells are RewardWidget_Items:
//
//   grid->needCell<RewardWidget_Item>();
//   grid->SetData(provider);
class RewardItemProvider : public SmartGrid::IDataProvider {
 public:
  struct Elem {  // only one member is set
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
  List<Text> adding_ = empty;  // ids of the rewards that contain the current one, to avoid endless recursion
};

}  // namespace Kelvo
