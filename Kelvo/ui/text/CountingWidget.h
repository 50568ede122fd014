#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A number that counts up or down to a new value.
class CountingWidget : public Component {
 public:
  Live<Label> tmp_labelNumber;
  bool useSign = true;           // shows positive numbers with a plus sign
  float poppingEffectScale = 1;  // scale of the label at each step; isn't reset here
  float delay = 0.5f;            // seconds before it starts
  float interval = 0;            // seconds per step; 0 updates the number in each frame
  FIELDS(tmp_labelNumber, useSign, poppingEffectScale, delay, interval)

  // A new count replaces the old one. The old one ends at its next step, which also sets IsDone().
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
  int id_ = 0;  // identifies the newest count
  std::optional<int> curNumber_;
  Vector3 initialScale_ = Vector3::one;
};

}  // namespace Kelvo
