#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Kelvo {

// A class with its picture and name.
class MonsterClassWidget : public WidgetBase {
 public:
  Live<Image> icon;
  Live<Label> tmp_name;
  FIELDS(icon, tmp_name)
  void Set(BaseAbilityClassType /*classType*/) {}
  void Set(const RaceType& /*race*/) {}
};

}  // namespace Kelvo
