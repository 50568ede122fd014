#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Label;
}  // namespace engine
namespace KelvoBattleLib {
class Monster;
}  // namespace KelvoBattleLib

namespace Kelvo {

// How strong somebody is, as one number.
class TeamStatsWidget : public Component {
 public:
  Live<Label> tmp_powerVal;
  FIELDS(tmp_powerVal)
  void Set(const Ref<Monster>& /*who*/) {}
};

}  // namespace Kelvo
