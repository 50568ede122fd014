#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

ENUM(UIEventType, Click, Enable);

// Plays a sound when its node is clicked or activated.
class UISound : public Component {
 public:
  UIEventType EventType{};
  Text soundid = "";
  FIELDS(EventType, soundid)

  void OnClick();
  void onEnable() override;
};

}  // namespace Kelvo
