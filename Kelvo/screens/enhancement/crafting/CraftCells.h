#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/screens/enhancement/crafting/Crafting.h"

namespace KelvoBattleLib {
struct CraftMaterial;
}

namespace Kelvo {

class CraftNotifierWidget;
class ItemAvailableClassesWidget;
class ItemCraftWindow;
class ItemIconWidget;

// A recipe in the list. Trade and level are red while the character's level is too low.
class ItemCraftDataWidget : public Component {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name, tmp_job, tmp_reqLevel;
  Colour enoughColor{1, 1, 1, 1}, notenoughColor{1, 0, 0, 1};
  Live<CraftNotifierWidget> notifier;
  Live<ItemAvailableClassesWidget> availableClass;
  Live<Node> selected;
  FIELDS(icon, tmp_name, tmp_job, tmp_reqLevel, enoughColor, notenoughColor, notifier, availableClass, selected)
  void plain(Node& node);

  Callback<Crafting::Recipe> callback;
  void Set(Crafting::Recipe recipe, bool isSelected);
  void OnClick();
  void onWake() override;

 private:
  Crafting::Recipe data_;
};

// An entry of the class filter.
class ItemCraftFilterElement : public Component {
 public:
  Live<Node> objCheck;
  Live<Label> tmpTitle;
  Live<Image> icon;
  FIELDS(objCheck, tmpTitle, icon)
  void plain(Node& node);
  void Set(const Crafting::ClassFilter& classes, int idx);
};

// A material, with the number that the player owns and needs. Clicking it shows its sources.
class ItemCraftMaterial : public Component {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_count, tmp_itemname;
  Colour enoughColor{1, 1, 1, 1}, notenoughColor{1, 0, 0, 1};
  Live<Node> empty;  // covers a slot without a material
  FIELDS(icon, tmp_count, tmp_itemname, enoughColor, notenoughColor, empty)
  void plain(Node& node);

  void Set(const Ref<const CraftMaterial>& mat, Live<ItemCraftWindow> wnd);
  void OnClick();
  void onWake() override;

 private:
  Ref<const CraftMaterial> mainmat_;
  Live<ItemCraftWindow> wnd_;
};

}  // namespace Kelvo
