#include "Kelvo/platform/NotificationSystem.h"

#include "engine/platform/Services.h"
#include "engine/Settings.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/AdModuleMgr.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"

namespace Kelvo {

namespace {

constexpr std::string_view subscribed = "NotiPrevTopic";  // key of the topic in the settings; empty if there is none

Text prevTopic() { return settings().get(subscribed, Text("")); }
void setPrevTopic(const Text& topic) {
  settings().set(subscribed, topic);
  settings().flush();
}

// Absent, not empty, while the status of the server is unknown.
Text currentTopic() {
  auto check = VersionCheckModule::Instance;
  auto status = check ? check->serverstatus : nullptr;
  return status && status->ServerInfo ? status->ServerInfo->getFCMTopic() : nullptr;
}

constexpr float timeout = 5;  // seconds

Routine wait(Ref<ServiceTask> task) {
  double end = frameTime.sinceStart + timeout;
  co_await until([=] { return task->done() || frameTime.sinceStart > end; });
}

}  // namespace

Routine NotificationSystem::Init() {
  prevOption_ = OptionManager::options().notification.get() == 1;
  services().push->onToken.add(*this, &NotificationSystem::OnTokenReceived);  // subscribe() may request a token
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

// Applies one change at a time. If both were sent at once, the service might process the last one first.
Routine NotificationSystem::followOption() {
  for (bool isOn = !prevOption_; isOn != prevOption_;) {
    isOn = prevOption_;
    auto lock = LockUI::Lock(timeout, true);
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

// If the service doesn't confirm this, tries it again at the next start.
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

// The device may still be subscribed to an earlier topic.
Routine NotificationSystem::unsubscribe() {
  auto topic = prevTopic().isEmpty() ? currentTopic() : prevTopic();
  if (topic.isEmpty()) co_return;
  auto task = services().push->unsubscribe(topic);
  co_await task;
  if (task->succeeded()) setPrevTopic("");
}

}  // namespace Kelvo
