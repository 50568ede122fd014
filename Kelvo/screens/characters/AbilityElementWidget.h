#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace engine {
class Image;
class Label;
}  // namespace engine
namespace KelvoBattleLib {
struct Amount;
class MonsterAbilityContext;
}  // namespace KelvoBattleLib

namespace Kelvo {

// One ability with its value, or how it has changed.
class AbilityElementWidget : public Component {
 public:
  MonsterAbilityType abilType{};
  Live<Image> icon, arrowImg;
  Live<Label> tmp_type, tmp_val, tmp_before;
  FIELDS(abilType, icon, arrowImg, tmp_type, tmp_val, tmp_before)
  void Set(const MonsterAbilityContext& /*context*/) {}
  void Set(MonsterAbilityType /*type*/, float /*value*/) {}
  void Set(MonsterAbilityType /*type*/, const Amount& /*amount*/) {}
  void Set(MonsterAbilityType /*type*/, float /*before*/, float /*after*/) {}
};

}  // namespace Kelvo
