#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Button for the items that didn't fit into the bag, with the time until they expire.
class TempInventoryButton : public Component {
 public:
  Live<Label> tmp_text;
  Live<Node> alertEffect;  // shown in the last hour
  FIELDS(tmp_text, alertEffect)
  void plain(Node& node);

  void Show(Callback<> onClick);
  void Hide();
  void onWake() override;

 private:
  Callback<> onClickCallback_;
};

// The items that didn't fit into the bag. Those that expire first are at the front.
class TempInventoryWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Button> Btn_Close, Btn_MoveAll;
  FIELDS(grid, Btn_Close, Btn_MoveAll)
  void plain(Node& node);

  // Returns every entry that would fit into the bag on its own. The server decides how many of them are moved.
  static List<uint64_t> getMoveableItems(const TeamInfo& team);
  void OnClickMoveAll();

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void OnClickItem(ItemIconWidget& icon);
};

}  // namespace Kelvo
