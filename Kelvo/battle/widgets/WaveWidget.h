#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A row of marks, of which that of the wave at hand is seen.
class WaveWidget : public Component {
 public:
  List<Live<Node>> points = empty;
  FIELDS(points)
  void SetWave(int wave);  // from 0 on
};

// Marks what a mode shows of a monster.
class BattleMonsterInfoWidget : public Component {};

}  // namespace Kelvo
