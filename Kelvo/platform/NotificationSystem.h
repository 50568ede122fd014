#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class NotificationSystem : public Module<NotificationSystem> {
 public:
  virtual void optionControl(bool on) = 0;
  virtual Secret<Text> curPushToken() const = 0;
};

}  // namespace Kelvo
