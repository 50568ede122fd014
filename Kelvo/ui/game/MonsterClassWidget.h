#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// A class with its icon and name.
class MonsterClassWidget : public WidgetBase {
 public:
  Live<Image> img;
  Live<Label> tmp_label;
  bool largeIcon = true;
  FIELDS(img, tmp_label, largeIcon)
  void plain(Node& node);

  void Set(BaseAbilityClassType classType);
  void Set(const RaceType& race);
};

}  // namespace Kelvo
