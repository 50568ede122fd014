#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Lets the player choose one of some materials:
//
//   stones->Init({ItemType::StrengthenStone_01}, *this);
//
// A redraw takes back the choice of what has run out, so redraw it first (InvalidateNow) and then ask GetSelected.
class MaterialSelectGrid : public WidgetBase {
 public:
  struct Handler {
    virtual ~Handler() = default;
    virtual void onChanged() = 0;  // the player has chosen
  };
  Live<SmartGrid> listGrid;
  Live<ItemIconWidget> selectedIcon;  // repeats the chosen one
  FIELDS(listGrid, selectedIcon)
  static void plain(Node& node);

  // With a road to the shop, a press on what the player lacks leads there. Without one it is chosen until the next
  // redraw, so that the handler can say what is missing.
  void Init(List<ItemType> types, Live<Handler> handler, std::function<void(ItemType)> gotoshop = {});
  ItemType GetSelected() const { return selected_; }  // None for none
  bool hasAny() const {                               // of what is offered
    return counts_.any([](int count) { return count > 0; });
  }
  void setSelectItem(ItemType type);  // as a tap does; nothing happens when it isn't offered

  void Show(bool show) override;
  void DoInvalidate() override;

 private:
  void RefreshCounts();
  void fillCell(int idx, ItemIconWidget& icon);
  void OnListItemClicked(ItemType type);

  List<ItemType> types_ = empty;
  List<int> counts_ = empty;
  Live<Handler> handler_;
  std::function<void(ItemType)> gotoshop_;
  ItemType selected_{};
};

}  // namespace Kelvo
