#pragma once
#include "Kelvo/screens/enhancement/ItemUpgradeWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/math/Colour.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class ItemOptionWidget;
class TabMenu;

// Repairs a broken item with one of two kinds of stones. Never opened, since items no longer wear out.
class ItemRestoreWindow : public ItemUpgradeWindow {
 public:
  Live<ItemOptionWidget> ability;
  List<Live<Node>> resultEffs = empty;
  Live<Label> tmp_name;
  Live<Node> resultEff;
  Live<Rect> wnd, hideSize;  // the window's body, and the size to which it shrinks while the effect plays
  Live<ItemIconWidget> stoneIcon1, stoneIcon2;
  Live<TabMenu> stone1, stone2;
  Colour enoughColor{0, 1, 0.4f, 1}, notenoughColor{0.5f, 0.5f, 0.5f, 1};
  FIELDS(base<ItemUpgradeWindow>(this), ability, resultEffs, tmp_name, resultEff, wnd, hideSize, stoneIcon1, stoneIcon2,
         stone1, stone2, enoughColor, notenoughColor)
  void plain(Node& node);

  bool closeOthers() const override { return false; }
  void OnBtn() override;
  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  std::pair<ItemType, int> CalcRestoreStoneCount(bool sub) const;
  void reset();
  Routine playEff();

  Live<TabMenu> selectedStone_;
  Vector2 initSize_;
};

}  // namespace Kelvo
