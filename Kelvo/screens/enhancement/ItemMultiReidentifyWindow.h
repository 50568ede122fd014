#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/enhancement/ItemMultiWindow.h"
#include "Kelvo/screens/enhancement/ResultListItems.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class TabMenuGroupWidget;

// Changes the tiers of several items at once. An item stays selected for the next attempt until its tier is above the
// one that the player has set.
class ItemMultiReidentifyWindow : public ItemMultiWindow {
 public:
  using Param = Ptr<const ItemData>;  // the stone to use
  Live<TabMenuGroupWidget> tierBtns;
  FIELDS(base<ItemMultiWindow>(this), tierBtns)
  void plain(Node& node);

  void RefreshItems(List<Ref<ItemSchema>>& items) override;
  void Show(bool show) override;
  void DoInvalidate() override;

 private:
  List<ItemType> getStones() const override;
  bool isSuitable(const ItemSchema& item) const override;
  void OnConfirm() override;
  void onReply(const List<Ref<ItemSchema>>& items, const ReidentifyItem::Result& reply);

  int tierFilter_ = 10;  // highest tier of items that can be selected
  SentItems sent_;
  OpenRequest openRequest_;
};

}  // namespace Kelvo
