#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

ENUM(UIEventType, Click, Enable);

// The sound of something on the screen.
class UISound : public Component {
 public:
  UIEventType EventType{};
  Text soundid = "";
  FIELDS(EventType, soundid)

  void OnClick();
  void onEnable() override;
};

}  // namespace Kelvo
