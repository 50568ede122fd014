/*
 * Asks the device for its advertising ID, looks up the partner settings of the running build
 * stage, and logs events. The getters search the settings anew on each call and keep nothing, so
 * they need no module instance, and neither do the event functions. Only the advertising ID is
 * stored in the module.
 */
#include "Kelvo/platform/AdModuleMgr.h"

#include "engine/platform/Device.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/net/WebPlatformClient.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Routine AdModuleMgr::Init() {
  // Init doesn't wait for the reply, so the ID may still be empty when it ends. The Live handle
  // covers a reply that comes after the module is gone.
  device().requestAdvertisingId([self = Live(*this)](Text id) {
    if (self) self->androidAdvertisingID = id;
  });
  co_return;
}

// Returns the settings of the running build stage. Null if they aren't in the list, since a build may run with the
// content of another stage.
static Ref<KelvoBuildSetting::Setting> running() {
  return KelvoBuildSetting::instance().settings.getIf(
      [](auto& setting) { return setting->buildStage == KelvoBuildSetting::runtimeStage(); });
}
Secret<Text> AdModuleMgr::AppsFlyerKey() { return running() ? running()->appsFlyerKey : Text(""); }
Text AdModuleMgr::AppsFlyerAppleId() { return running() ? running()->appsFlyerAppleId : ""; }
Text AdModuleMgr::AppsFlyerScheme() { return running() ? running()->appsFlyerScheme : ""; }

void AdModuleMgr::eventPlatformFirstLogin(int accountType) {
  Logger::log(format("eventPlatformFirstLogin {0}", AccountType(accountType)));
}
void AdModuleMgr::eventLogin() { Logger::log("eventLogin"); }
void AdModuleMgr::eventTutorialScene(bool skip) { Logger::log(format("eventTutorialScene {0}", skip)); }
void AdModuleMgr::eventCreateCharacter() { Logger::log("eventCreateCharacter"); }
void AdModuleMgr::eventLevelAchieved(int level) { Logger::log(format("eventLevelAchieved {0}", level)); }
void AdModuleMgr::eventOpenPushNotification() { Logger::log("eventOpenPushNotification"); }
// The token stays unnamed here and below, and only the event's name is logged, which keeps the
// secret out of the log.
void AdModuleMgr::eventLinkUninstallCheck_And(const Secret<Text>&) { Logger::log("eventLinkUninstallCheck_And"); }
void AdModuleMgr::eventLinkUninstallCheck_Ios(const Secret<Bytes>&) { Logger::log("eventLinkUninstallCheck_Ios"); }

}  // namespace Kelvo
