#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/screens/items/filters/ItemFilterRules.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

class TabMenu;

// A cell on the pages for editing rules: either a category to open, or a choice with a check box.
class ItemFilterOptionElement : public Component {
 public:
  using CategoryType = ItemFilterRules::CategoryType;
  Live<Node> objMain;  // shown for a choice
  Live<TabMenu> tabCheck;
  Live<Image> icon;
  Live<Label> tmpIconText;
  Live<Node> objCategory;  // shown for a category
  Live<Button> btnCategory;
  Live<Label> tmpTabText;
  FIELDS(objMain, tabCheck, icon, tmpIconText, objCategory, btnCategory, tmpTabText)
  void plain(Node& node);

  void SetCategory(CategoryType category, Callback<> onClick);
  void SetElement(CategoryType category, const Text& name);  // without a check box
  void SetElement(CategoryType category, const Text& name, bool isOn, Callback<bool> onTick);

  // Returns an empty path for items, which have their own icons.
  static TexturePath GetIconPath(CategoryType category, const Text& name);
  static Text StringTagRemove(const Text& text);

 private:
  void show(bool isCategory);
};

}  // namespace Kelvo
