#pragma once
#include "Kelvo/screens/characters/collections/CollectionRules.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class SmartGrid;

// Contribution of one collection to an ability.
class CollectionBuffDetailElem : public Component {
 public:
  Live<Label> tmp_name, tmp_abiltype, tmp_amount;
  FIELDS(tmp_name, tmp_abiltype, tmp_amount)
  void Set(const CollectionRules::Buff& buff, const CollectionRules::Share& share);
};

// Tooltip with the collections that raise an ability, shown while the ability's row is held down.
class CollectionBuffDetailToolTip : public TooltipWidget {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);
  void Show(const CollectionRules::Buff& buff);
};

class CollectionBuffListItem : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_abilname, tmp_val;
  FIELDS(icon, tmp_abilname, tmp_val)
  void plain(Node& node);
  void Set(const CollectionRules::Buff& buff);
  void onWake() override;

 private:
  CollectionRules::Buff buff_{};
};

// Total ability bonuses of all completed collections.
class CollectionBuffListWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<CollectionBuffDetailToolTip> tooltip;
  FIELDS(grid, tooltip)
  void plain(Node& node);
  void DoInvalidate() override;
};

}  // namespace Kelvo
