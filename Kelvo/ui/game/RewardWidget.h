#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace engine {
class GridLayout;
}
namespace KelvoBattleLib {
struct RewardInfo;
}

namespace Kelvo {

class RewardWidget : public Living {
 public:
  ENUM(RewardPointType, NoBg, WithBg);
  ENUM(GridOption, ItemOnly, PointOnly, All);
  struct GridRules {
    bool clearGrid = true, mergeItemsByType = false;
  };
  static inline Live<RewardWidget> instance;
  // A picture of the kind with the amount.
  virtual Live<Node> CreatePoint(Live<Node> parent, RewardType type, int64_t amount, RewardPointType pointType) = 0;
  // A picture for each thing that was won.
  virtual void Set(const Ref<RewardInfo>& /*reward*/, GridLayout& /*grid*/, RewardPointType, GridOption, GridRules) {}
};

}  // namespace Kelvo
