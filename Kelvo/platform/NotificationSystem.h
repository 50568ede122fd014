#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace engine {
class ServiceTask;
}

namespace Kelvo {

// Subscribes the device to the server's topic, if the player wants push notifications.
class NotificationSystem : public Module<NotificationSystem> {
 public:
  void optionControl(bool useNotification);
  const Secret<Text>& curPushToken() const { return curPushToken_; }  // absent until the service has sent one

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
