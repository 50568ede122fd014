#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class ScaleTween;

// Base class of pop-ups that appear over the game.
class PopUpBase : public Component {
 public:
  Event<PopUpBase&> OnClose;
  bool showTweenEnabled = true;
  bool isClosingDelayPlay = true;  // false pauses the countdown of a delayed close

  bool isActive() const;
  ScaleTween& showTween();  // created on first use
  void DoShow();
  void Close(float delay = 0);  // in seconds; does nothing if negative
  float timeLeft() const { return closingAfter_; }
  virtual void DoClose();  // overrides must call the base

  void onFrame() override;  // overrides must call the base

 private:
  float closingAfter_ = 0;  // seconds until a delayed close; 0 if there is none
  Live<ScaleTween> showTween_;
};

}  // namespace Kelvo
