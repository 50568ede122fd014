#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Something that appears over the game and goes again.
class PopUpBase : public Component {
 public:
  Event<PopUpBase&> OnClose;
  bool showTweenEnabled = true;
  bool isClosingDelayPlay = true;  // false holds the countdown of a later close

  bool isActive() const;
  void DoShow();
  void Close(float delay = 0);  // seconds
  virtual void DoClose();       // who extends it calls it

  void onFrame() override;  // and this as well
};

}  // namespace Kelvo
