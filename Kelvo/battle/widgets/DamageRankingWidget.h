#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/battle/units/DamageRank.h"

namespace Kelvo {

// Who has done how much in this fight.
class DamageRankingWidget : public WidgetBase {
 public:
  void Set(const List<Ref<DamageRank::Elem>>& /*elems*/) {}
};

}  // namespace Kelvo
