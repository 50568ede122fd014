#pragma once
#include "Kelvo/ui/lists/SmartGrid.h"

namespace KelvoBattleLib {
struct ItemData;
struct RewardItem;
}  // namespace KelvoBattleLib

namespace Kelvo {

// The cells of a preview of rewards, each a RewardWidget_Item.
class RewardItemProvider : public SmartGrid::IDataProvider {
 public:
  struct Elem {  // one of them is there
    Ptr<const ItemData> itemData;
    Ref<const RewardItem> rewardItem;
  };
  void Set(const List<Text>& /*rewardIds*/) {}
  void Set(const Text& /*rewardId*/) {}
  void Set(const List<Text>& /*rewardIds*/, const List<Text>& /*more*/) {}
  void Clear() { list_.clear(); }
  const List<Elem>& list() const { return list_; }
  int count() override { return list_.size(); }
  void Set(int, Node&) override {}

 private:
  List<Elem> list_ = empty;
};

}  // namespace Kelvo
