#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class Monster;
}  // namespace KelvoBattleLib

namespace Kelvo {

// A unit's health with its shields; a boss has several bars behind each other.
class HPBarWidget : public Component {
 public:
  void Set(const Monster* monster);
  int getCurGauge() const;
};

}  // namespace Kelvo
