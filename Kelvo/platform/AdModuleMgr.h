#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Reports events to advertising partners. So far, they are only logged.
class AdModuleMgr : public Module<AdModuleMgr> {
 public:
  Text androidAdvertisingID = "";  // empty until the device has replied, or if it refuses

  // Settings of the running build stage, or empty.
  static Secret<Text> AppsFlyerKey();
  static Text AppsFlyerAppleId();
  static Text AppsFlyerScheme();

  static void eventPlatformFirstLogin(int accountType);
  static void eventLogin();
  static void eventTutorialScene(bool skip);
  static void eventCreateCharacter();
  static void eventLevelAchieved(int level);
  static void eventOpenPushNotification();
  static void eventLinkUninstallCheck_And(const Secret<Text>& token);
  static void eventLinkUninstallCheck_Ios(const Secret<Bytes>& token);

  Routine Init() override;
};

}  // namespace Kelvo
