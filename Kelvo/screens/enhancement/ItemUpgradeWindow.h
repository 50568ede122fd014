#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemIconWidget;

// A window that makes one item better. Who opens it says which.
class ItemUpgradeWindow : public WidgetWindow {
 public:
  using Param = Ref<ItemSchema>;
  Text effLoopPath, effFailPath, effSuccessPath;  // for showEff
  Live<ItemIconWidget> icon;
  Live<Button> btn;
  Live<Label> tmp_price;
  FIELDS(base<WidgetWindow>(this), effLoopPath, effFailPath, effSuccessPath, icon, btn, tmp_price)

  virtual void OnBtn() = 0;  // does it
  virtual void Clear();
  virtual void Set(const Ref<ItemSchema>& item, bool invalidate);
  Live<Node> showEff(const Text& path, Node& parent);  // a new one

  void DoInvalidate() override;
  void onWake() override;

 protected:
  static Live<Label> addHead(Node& node, ItemUpgradeWindow& window);  // of a plain window: the icon, and its name
  bool isOwned() const;                                               // it may have broken
  void showName(Live<Label> label) const;                             // its parent becomes as wide
  OpenRequest asked_;

  Ref<ItemSchema> mainItem;
  Ptr<const ItemData> mainItemData;
};

}  // namespace Kelvo
