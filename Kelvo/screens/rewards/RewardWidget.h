#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class RewardWidget : public Living {
 public:
  ENUM(RewardPointType, NoBg, WithBg);
  static inline Live<RewardWidget> instance;
  // A picture of the kind with the amount.
  virtual Live<Node> CreatePoint(Live<Node> parent, RewardType type, int64_t amount, RewardPointType pointType) = 0;
};

}  // namespace Kelvo
