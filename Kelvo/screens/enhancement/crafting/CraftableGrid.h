#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct CraftData;
}

namespace Kelvo {

class EnumTable;
class ItemIconWidget;
class SmartGrid;

// A recipe as an icon. A click runs the callback, unless the recipe is unavailable.
class CraftIconWidget : public Component {
 public:
  Live<Image> icon;
  Live<Node> notFound;        // also covers unavailable recipes
  Live<Label> tmp_noPicture;  // shows the name if there is no icon
  FIELDS(icon, notFound, tmp_noPicture)
  void plain(Node& node);

  void Set(ItemType type, bool isAvailable, Callback<ItemType> onClick);
  void onClickItem();
  void onWake() override;

 private:
  ItemType itemType_{};
  bool available_ = false;
  Callback<ItemType> onClickCallback_;
};

// Lists the recipes that use a material.
class CraftableGrid : public WidgetBase {
 public:
  Live<Label> tmp_count;
  Live<SmartGrid> grid;
  FIELDS(tmp_count, grid)
  void plain(Node& node);

  void Set(ItemType material, Callback<ItemType> onclick);  // hides the widget if there are none
  void OnClickCraftableAll();                               // scrolls back to the first recipe
};

// Shows recipes that use a material in a fixed number of cells, and how many more there are.
class CraftableWidget : public WidgetBase {
 public:
  List<Live<CraftIconWidget>> craftables = empty;
  Live<Label> tmp_noShowCount;
  Live<SmartGrid> grid;
  Live<Node> objCraftablesAll;
  FIELDS(craftables, tmp_noShowCount, grid, objCraftablesAll)

  void Set(ItemType material, Callback<ItemType> onclick);
  void OnClickCraftableAll();
};

// Announces a new recipe. A click hides it.
class ItemCraftNewNotifierWidget : public Component {
 public:
  Live<ItemIconWidget> itemIcon;
  Live<Label> tmp_name;
  FIELDS(itemIcon, tmp_name)
  const Ref<EnumTable> table;  // nodes to show for each trade

  ItemCraftNewNotifierWidget();
  void Show(const CraftData& recipe);
  void onWake() override;
};

}  // namespace Kelvo
