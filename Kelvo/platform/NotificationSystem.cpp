#include "Kelvo/platform/NotificationSystem.h"

#include "engine/platform/Services.h"
#include "engine/Settings.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/AdModuleMgr.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"

namespace Kelvo {

namespace {

constexpr std::string_view subscribed = "NotiPrevTopic";  // empty when the device has none

Text prevTopic() { return settings().get(subscribed, Text("")); }
void setPrevTopic(const Text& topic) {
  settings().set(subscribed, topic);
  settings().flush();
}

// None, and not an empty one, as long as the server's state isn't known.
Text currentTopic() {
  auto check = VersionCheckModule::Instance;
  auto status = check ? check->serverstatus : nullptr;
  return status && status->ServerInfo ? status->ServerInfo->getFCMTopic() : nullptr;
}

constexpr float patience = 5;  // seconds

Routine wait(Ref<ServiceTask> task) {
  double end = frameTime.sinceStart + patience;
  co_await until([=] { return task->done() || frameTime.sinceStart > end; });
}

}  // namespace

Routine NotificationSystem::Init() {
  prevOption_ = OptionManager::options().notification.get() == 1;
  services().push->onToken.add(*this, &NotificationSystem::OnTokenReceived);  // it may ask for one on the way
  if (prevOption_) co_await subscribe();
}

void NotificationSystem::OnTokenReceived(Text token) {
  curPushToken_ = token;
  AdModuleMgr::eventOpenPushNotification();
  AdModuleMgr::eventLinkUninstallCheck_And(curPushToken_);
}

void NotificationSystem::optionControl(bool useNotification) {
  if (std::exchange(prevOption_, useNotification) == useNotification) return;
  if (!switching_ || switching_->done()) switching_ = start(followOption());
}

// A player who changes his mind meanwhile waits for the first switch: both at once would leave it to chance which one
// the service takes last.
Routine NotificationSystem::followOption() {
  for (bool isOn = !prevOption_; isOn != prevOption_;) {
    isOn = prevOption_;
    auto lock = LockUI::Lock(patience, true);
    co_await (isOn ? subscribe() : unsubscribe());
    lock->Dispose();
  }
}

Routine NotificationSystem::subscribe() {
  co_await leavePreviousTopic();
  auto topic = currentTopic();
  if (!prevTopic().isEmpty() || topic.isEmpty()) co_return;
  auto task = services().push->subscribe(topic);
  co_await wait(task);
  if (task->succeeded()) setPrevTopic(topic);
}

// What the server doesn't confirm is tried again at the next start.
Routine NotificationSystem::leavePreviousTopic() {
  auto previous = prevTopic();
  if (previous.isEmpty() || previous == currentTopic()) co_return;
  auto push = services().push;
  co_await wait(push->deleteToken());
  co_await wait(push->requestToken());
  auto task = push->unsubscribe(previous);
  co_await wait(task);
  if (task->succeeded()) setPrevTopic("");
}

// It may still have the topic of an earlier start.
Routine NotificationSystem::unsubscribe() {
  auto topic = prevTopic().isEmpty() ? currentTopic() : prevTopic();
  if (topic.isEmpty()) co_return;
  auto task = services().push->unsubscribe(topic);
  co_await task;
  if (task->succeeded()) setPrevTopic("");
}

}  // namespace Kelvo
