#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Lets the player select one of several materials:
//
//   stones->Init({ItemType::StrengthenStone_01}, *this);
//
// A redraw deselects a material that has run out, so call InvalidateNow() before GetSelected().
class MaterialSelectGrid : public WidgetBase {
 public:
  struct Handler {
    virtual ~Handler() = default;
    virtual void onChanged() = 0;  // called when the player changes the selection
  };
  Live<SmartGrid> listGrid;
  Live<ItemIconWidget> selectedIcon;  // shows the selected material again
  FIELDS(listGrid, selectedIcon)
  void plain(Node& node);

  // `gotoshop` is called when the player clicks a material that isn't in the bag. Without it, such a material is
  // selected until the next redraw, so that the handler can show what is missing.
  void Init(List<ItemType> types, Live<Handler> handler, std::function<void(ItemType)> gotoshop = {});
  ItemType GetSelected() const { return selected_; }  // None if nothing is selected
  void setSelectItem(ItemType type);  // like a click, which also deselects; ignores types that aren't offered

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
