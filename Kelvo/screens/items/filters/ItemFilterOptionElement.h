#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/screens/items/filters/ItemFilterRules.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

class TabMenu;

// A cell of the pages that edit the rules: a category to open, or something that the player can tick.
class ItemFilterOptionElement : public Component {
 public:
  using CategoryType = ItemFilterRules::CategoryType;
  Live<Node> objMain;  // seen for what can be ticked
  Live<TabMenu> tabCheck;
  Live<Image> icon;
  Live<Label> tmpIconText;
  Live<Node> objCategory;  // seen for a category
  Live<Button> btnCategory;
  Live<Label> tmpTabText;
  FIELDS(objMain, tabCheck, icon, tmpIconText, objCategory, btnCategory, tmpTabText)
  static void plain(Node& node);

  void SetCategory(CategoryType category, Callback<> onClick);
  void SetElement(CategoryType category, const Text& name);  // only shows it
  void SetElement(CategoryType category, const Text& name, bool isOn, Callback<bool> onTick);

  static TexturePath GetIconPath(CategoryType category, const Text& name);  // not of items
  static Text StringTagRemove(const Text& text);

 private:
  void show(bool isCategory);
};

}  // namespace Kelvo
