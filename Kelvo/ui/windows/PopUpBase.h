#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class ScaleTween;

// Base of pop-ups, which appear over the game and go again.
class PopUpBase : public Component {
 public:
  Event<PopUpBase&> OnClose;
  bool showTweenEnabled = true;
  bool isClosingDelayPlay = true;  // false holds the countdown of a later close

  bool isActive() const;
  ScaleTween& showTween();  // made on first use
  void DoShow();
  void Close(float delay = 0);  // seconds; less than 0 does nothing
  float timeLeft() const { return closingAfter_; }
  virtual void DoClose();  // who extends it calls it

  void onFrame() override;  // and this as well

 private:
  float closingAfter_ = 0;  // 0 when nothing is to come
  Live<ScaleTween> showTween_;
};

}  // namespace Kelvo
