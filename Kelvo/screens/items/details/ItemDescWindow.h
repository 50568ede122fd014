#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class ItemAbilityWidget;
class ItemAvailableClassesWidget;
class ItemGradeWidget;
class ItemIconWidget;
class ItemOptionGrid;

// Description of an item, for windows that show one.
class ItemDescWindow : public WidgetWindow {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name, tmp_num;
  Live<ItemAvailableClassesWidget> availableClasses;
  Live<Label> efficiency;
  Live<ItemGradeWidget> grade;
  Live<Label> tmp_type, tmp_level, tmp_tradable;
  Live<Node> belong, damaged;
  Live<ItemAbilityWidget> ability;
  Live<ItemOptionGrid> option;
  FIELDS(base<WidgetWindow>(this), icon, tmp_name, tmp_num, availableClasses, efficiency, grade, tmp_type, tmp_level,
         tmp_tradable, belong, damaged, ability, option)
  void plain(Node& node);

  Callback<> onClick;

  void Set(int mobLv, const Ref<ItemSchema>& item, const RaceType& race);  // `mobLv` is the level of the character
  void Set(const Ref<MaterialSchema>& material, const RaceType& race);
  void Set(ItemType type, const RaceType& race) { Set(type, 0, race); }
  void Set(ItemType type, int num, const RaceType& race);
  void Set(RewardType type, int num);
  void AlignPosition(const Rect& parent);  // beside `parent`, on the side with more room

  // Show how much of a drawn item's strength remains for a character below its level, and the level that it needs.
  static void showEfficiency(Live<Label> label, const ItemSchema& item, int level);
  static void showLevel(Live<Label> label, const ItemData& row, bool gotcha, int level);

  void onWake() override;

 private:
  void showKind(const ItemData& row, int num, bool noTrade, const RaceType& race);
};

}  // namespace Kelvo
