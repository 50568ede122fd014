#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/units/DamageRank.h"

namespace Kelvo {

// Which nation has dealt how much.
class DamageRankingByNationWidget : public Component {
 public:
  virtual void Set(const List<Ref<DamageRank::Elem>>& elems) = 0;
};

}  // namespace Kelvo
