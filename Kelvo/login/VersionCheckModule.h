#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/login/ServerStatus.h"
#include "KelvoBattleLib/model/CashRecords.h"

namespace Kelvo {

// Asks the host whether this program may start, and where its servers and data are.
class VersionCheckModule : public Module<VersionCheckModule> {
 public:
  static inline bool testGame = false;  // reads nothing
  static inline int dataVersion = -1;   // the latest
  Ref<ServerStatus> serverstatus;
  Ref<DataStatus> datastatus;

  Dict<Text, Ref<AssetUrl>> groups() const { return datastatus ? datastatus->groups : nullptr; }
  Dict<Text, Ref<AssetUrl>> assets() const { return datastatus ? datastatus->assets : nullptr; }
  Ref<AssetUrl> GetManifestUrl() const;
  static Text GetPlatformFolderForAssetBundles();
  Text loginServerAddr() const;
  Text platformServerAddr() const;
  Text crashReportUrl() const;
  Text PhotoUploadUrl() const;
  Text ErrorReportUrl() const;
  Text badWordInfoURL() const;
  static Text serverGroup();  // "LIVE"
  static Platform platform();
  static Platform marketType();
  static Text OSTYPE();
  static Text appVersion();
  bool IsAdult();
  bool IsOldApp() const;
  bool IsAppBlocked(Text& downloadLink) const;

  Routine Init() override;
  Routine LoadServerStatus();
};

}  // namespace Kelvo
