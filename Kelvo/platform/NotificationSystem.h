#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace engine {
class ServiceTask;
}

namespace Kelvo {

// Keeps the device subscribed to the topic that the server names, as long as the player wants messages.
class NotificationSystem : public Module<NotificationSystem> {
 public:
  void optionControl(bool useNotification);
  const Secret<Text>& curPushToken() const { return curPushToken_; }  // none until the service has given one

  Routine Init() override;

 private:
  Routine followOption();
  Routine subscribe();
  Routine leavePreviousTopic();
  Routine unsubscribe();
  void OnTokenReceived(Text token);

  Secret<Text> curPushToken_;
  bool prevOption_ = false;
  Handle switching_;
};

}  // namespace Kelvo
