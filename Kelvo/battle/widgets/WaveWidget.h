#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A row of marks that shows only the one of the current wave.
class WaveWidget : public Component {
 public:
  List<Live<Node>> points = empty;
  FIELDS(points)
  void SetWave(int wave);  // `wave` starts at 0
};

// Marks a node that shows information about a monster.
class BattleMonsterInfoWidget : public Component {};

}  // namespace Kelvo
