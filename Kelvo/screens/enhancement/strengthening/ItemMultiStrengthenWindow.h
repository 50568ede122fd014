#pragma once
#include "Kelvo/screens/enhancement/ItemMultiWindow.h"

namespace Kelvo {

class TabMenuGroupWidget;

// Strengthens many items up to the same level. The player selects them here; ItemMultiStrengthenResultWindow sends the
// requests.
class ItemMultiStrengthenWindow : public ItemMultiWindow {
 public:
  int TargetStrengthenMin = 1, TargetStrengthenMax = 15;
  Live<TabMenuGroupWidget> strBtns;  // one tab per level
  FIELDS(base<ItemMultiWindow>(this), TargetStrengthenMin, TargetStrengthenMax, strBtns)
  void plain(Node& node);

  void RefreshItems(List<Ref<ItemSchema>>& items) override;
  bool closeOthers() const override { return false; }
  void Show(bool show) override;
  void DoInvalidate() override;

 private:
  List<ItemType> getStones() const override;
  bool isSuitable(const ItemSchema& item) const override;
  void OnConfirm() override;

  int targetStrengthen_ = 0;
};

}  // namespace Kelvo
