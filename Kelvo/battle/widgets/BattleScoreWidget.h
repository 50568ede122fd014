#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class CountingWidget;

// A score that counts up and shakes when it changes.
class BattleScoreWidget : public Component {
 public:
  Live<CountingWidget> countingWidget;
  bool UseShake = true;
  float ShakeIntensity = 10;
  float Duration = 0.5f;  // seconds for the counting and the shaking
  FIELDS(countingWidget, UseShake, ShakeIntensity, Duration)

  void SetScore(int score, bool force);  // `force` shows the score immediately
  void onBegin() override;

 private:
  int score_ = -1;  // -1 until a score has been set
};

}  // namespace Kelvo
