#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class SmartGrid;

// One line in the list of an item's abilities.
struct ItemAbility {
  MonsterAbilityType abilType = MonsterAbilityType::None;
  Amount::Type amountType = Amount::Type::POINT;
  float amountValBase = 0;  // without strengthening
  float amountVal = 0;
  float nextVal = 0;   // after the next strengthening
  float duration = 0;  // seconds; if set, the line shows nothing else
};

class ItemAbilityWidgetElem : public Component, public LayoutElement {
 public:
  Live<Label> tmp_type, tmp_val, tmp_nextval;
  bool finalOnly = false;  // hides the value without strengthening
  FIELDS(tmp_type, tmp_val, tmp_nextval, finalOnly)
  static constexpr Vector2 plainSize{300, 36};
  void plain(Node& node);

  // If there are options, shows the range of their values.
  void Set(const ItemAbility& ability, bool unidentified, const RaceType& race,
           const ItemOptionListTable::Options& options = nullptr);

  float minSize(Axis axis) override { return along(axis, Rect::of(node()).size()); }
  float preferredSize(Axis axis) override { return minSize(axis); }
  float flexibleSize(Axis axis) override { return minSize(axis); }
  int layoutPriority() override { return 1; }

 private:
  void writeValue(const Text& text);
};

// The abilities that an item gives when it is worn or used.
class ItemAbilityWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  bool includeNextStr = false;  // also shows abilities that begin with the next strengthening
  FIELDS(grid, includeNextStr)
  void plain(Node& node);

  // Returns whether there is anything to show. `mobLv` and `race` are those of the item's owner.
  bool SetItem(int mobLv, const ItemSchema& item, const RaceType& race);
  bool SetItem(int mobLv, ItemType type, int strengthen, int tier, int itemFlag, const RaceType& race);
  const List<ItemAbility>& abilities() const { return abilities_; }

 private:
  void addDrawnBonus(GradeType grade);
  void addBuffs(const List<Ref<const SkillBuffUnit>>& buffs);
  void addEquip(int mobLv, const ItemData& item, int strengthen, int tier);
  void show(const RaceType& race);

  int itemFlag_ = 0;
  List<ItemAbility> abilities_ = empty;
};

// The ability that an option stone may give, in one line with its range.
class GetAbilityWidget : public Component {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);
  void SetItem(ItemType type, const RaceType& race);
};

}  // namespace Kelvo
