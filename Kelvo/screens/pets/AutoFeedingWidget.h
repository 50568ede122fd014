#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/screens/pets/AutoFeedManager.h"

namespace Kelvo {

// Which pet or vehicle eats what the hero finds; a tap chooses another one.
class AutoFeedingWidget : public Component {
 public:
  virtual void Set(const Ref<AutoFeedSetting>& setting) = 0;
  virtual Ref<AutoFeedSetting> GetSetting() const = 0;
  virtual void Invalidate() = 0;
};

}  // namespace Kelvo
