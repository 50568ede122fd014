#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A number that counts up or down to another.
class CountingWidget : public Component {
 public:
  Live<Label> tmp_labelNumber;
  bool useSign = true;           // shows gains as +5
  float poppingEffectScale = 1;  // of the label at each step; whoever made it larger brings it back
  float delay = 0.5f;            // seconds before it starts
  float interval = 0;            // seconds for each step; 0 for one in each frame
  FIELDS(tmp_labelNumber, useSign, poppingEffectScale, delay, interval)

  // A new count ends the old one at its next step, and each of them calls itself done.
  void BeginCounting(int start, int end, float duration);
  void Set(int val, bool playEffect = false);
  bool IsDone() const { return isDone_; }

  void onWake() override;

 private:
  Routine count(int id);
  Routine countEvenly(int id);
  Routine countInSteps(int id);

  int startNumber_ = 0, endNumber_ = 0;
  float duration_ = 0;
  bool isDone_ = false;
  int id_ = 0;  // of the newest count
  std::optional<int> curNumber_;
  Vector3 initialScale_ = Vector3::one;
};

}  // namespace Kelvo
