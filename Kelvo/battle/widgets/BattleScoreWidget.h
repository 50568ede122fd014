#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class CountingWidget;

// A score that counts up, and shakes with it.
class BattleScoreWidget : public Component {
 public:
  Live<CountingWidget> countingWidget;
  bool UseShake = true;
  float ShakeIntensity = 10;
  float Duration = 0.5f;  // seconds, of both
  FIELDS(countingWidget, UseShake, ShakeIntensity, Duration)

  void SetScore(int score, bool force);  // by force it is there at once
  void onBegin() override;

 private:
  int score_ = -1;  // nothing shown yet
};

}  // namespace Kelvo
