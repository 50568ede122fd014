#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemIconWidget;

// Base of windows that enhance a single item, which is passed as the window's parameter.
class ItemUpgradeWindow : public WidgetWindow {
 public:
  using Param = Ref<ItemSchema>;
  Text effLoopPath, effFailPath, effSuccessPath;  // paths for showEff()
  Live<ItemIconWidget> icon;
  Live<Button> btn;
  Live<Label> tmp_price;
  FIELDS(base<WidgetWindow>(this), effLoopPath, effFailPath, effSuccessPath, icon, btn, tmp_price)

  virtual void OnBtn() = 0;  // called when the player clicks `btn`
  virtual void Clear();
  virtual void Set(const Ref<ItemSchema>& item, bool invalidate);
  Live<Node> showEff(const Text& path, Node& parent);  // adds a new effect each time

  void DoInvalidate() override;
  void onWake() override;

 protected:
  // For plain templates: adds the icon, and returns the label for the name.
  static Live<Label> addHead(Node& node, ItemUpgradeWindow& window);
  bool isOwned() const;                    // false once the item has broken
  void showName(Live<Label> label) const;  // resizes the label's parent to the name
  OpenRequest openRequest_;

  Ref<ItemSchema> mainItem;
  Ptr<const ItemData> mainItemData;
};

}  // namespace Kelvo
