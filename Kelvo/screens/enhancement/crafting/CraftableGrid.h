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

// Something that can be made. A tap tells the caller, unless the character may not make it.
class CraftIconWidget : public Component {
 public:
  Live<Image> icon;
  Live<Node> notFound;        // also over what is unavailable
  Live<Label> tmp_noPicture;  // the name, where a picture is missing
  FIELDS(icon, notFound, tmp_noPicture)
  static void plain(Node& node);

  void Set(ItemType type, bool isAvailable, Callback<ItemType> onClick);
  void onClickItem();
  void onWake() override;

 private:
  ItemType itemType_{};
  bool available_ = false;
  Callback<ItemType> onClickCallback_;
};

// Recipes that use a material.
class CraftableGrid : public WidgetBase {
 public:
  Live<Label> tmp_count;
  Live<SmartGrid> grid;
  FIELDS(tmp_count, grid)
  static void plain(Node& node);

  void Set(ItemType material, Callback<ItemType> onclick);  // hides it when there is nothing
  void OnClickCraftableAll();                               // back to the first one
};

// Recipes that use a material, in a few fixed places, and how many found none.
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

// Presents a new recipe. A tap hides it.
class ItemCraftNewNotifierWidget : public Component {
 public:
  Live<ItemIconWidget> itemIcon;
  Live<Label> tmp_name;
  FIELDS(itemIcon, tmp_name)
  const Ref<EnumTable> table;  // what is seen for each trade

  ItemCraftNewNotifierWidget();
  void Show(const CraftData& recipe);
  void onWake() override;
};

}  // namespace Kelvo
