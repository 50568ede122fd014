#pragma once
#include "Kelvo/screens/characters/collections/CollectionRules.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class SmartGrid;

// Share of one collection in an ability.
class CollectionBuffDetailElem : public Component {
 public:
  Live<Label> tmp_name, tmp_abiltype, tmp_amount;
  FIELDS(tmp_name, tmp_abiltype, tmp_amount)
  void Set(const CollectionRules::Buff& buff, const CollectionRules::Share& share);
};

// Which collections raise an ability, while a finger holds its line.
class CollectionBuffDetailToolTip : public TooltipWidget {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  static void plain(Node& node);
  void Show(const CollectionRules::Buff& buff);
};

class CollectionBuffListItem : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_abilname, tmp_val;
  FIELDS(icon, tmp_abilname, tmp_val)
  static void plain(Node& node);
  void Set(const CollectionRules::Buff& buff);
  void onWake() override;

 private:
  CollectionRules::Buff buff_{};
};

// Abilities from all completed collections together.
class CollectionBuffListWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<CollectionBuffDetailToolTip> tooltip;
  FIELDS(grid, tooltip)
  static void plain(Node& node);
  void DoInvalidate() override;
};

}  // namespace Kelvo
