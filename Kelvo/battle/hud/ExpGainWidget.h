#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class PriceWidget;

// Shows experience or points that the player has just gained.
class ExpGainWidget : public Component {
 public:
  Live<Label> expLabel;
  Live<PriceWidget> point;
  FIELDS(expLabel, point)
  void plain(Node& node);

  void AddExp(int64_t exp);
  void AddPoint(RewardType type, int64_t amount);
};

}  // namespace Kelvo
