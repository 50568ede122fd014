#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Button to what found no place in the bag, with the time for which it stays.
class TempInventoryButton : public Component {
 public:
  Live<Label> tmp_text;
  Live<Node> alertEffect;  // in the last hour
  FIELDS(tmp_text, alertEffect)
  static void plain(Node& node);

  void Show(Callback<> onClick);
  void Hide();
  void onWake() override;

 private:
  Callback<> onClickCallback_;
};

// Things that found no place in the bag, the first to go in front.
class TempInventoryWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Button> Btn_Close, Btn_MoveAll;
  FIELDS(grid, Btn_Close, Btn_MoveAll)
  static void plain(Node& node);

  // Each entry for which there would be room if it came alone; the server decides how many of them come.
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
