#pragma once
#include <functional>
#include <optional>

#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/login/ServerStatus.h"
#include "KelvoBattleLib/model/CashRecords.h"

namespace Kelvo {

// Asks the content delivery host whether this program may start, and where its servers and data are. From then on the
// whole client asks it for that.
class VersionCheckModule : public Module<VersionCheckModule> {
 public:
  static inline bool testGame = false;  // reads nothing
  static inline int dataVersion = -1;   // the latest
  static inline Text serverGroup_Received;
  static void StaticInit();

  Text testPlatformServer, testLoginServer;  // in place of those that the host names
  Ref<ServerStatus> serverstatus;
  Ref<DataStatus> datastatus;

  Dict<Text, Ref<AssetUrl>> groups() const { return datastatus ? datastatus->groups : nullptr; }
  Dict<Text, Ref<AssetUrl>> assets() const { return datastatus ? datastatus->assets : nullptr; }
  Ref<AssetUrl> GetManifestUrl() const;
  static Text GetPlatformFolderForAssetBundles();

  // None when the host names none.
  Text loginServerAddr() const;
  Text platformServerAddr() const;
  Text crashReportUrl() const;
  Text PhotoUploadUrl() const;  // else that of the game server
  Text ErrorReportUrl() const;  // the same
  Text badWordInfoURL() const;

  static Text serverGroup();  // "LIVE", or what a developer has chosen
  static Text serverGroup_Test();
  static void setServerGroup_Test(const Text& group);
  static Platform platform();
  static Platform marketType();  // the store that sold this program
  static Text OSTYPE();
  static Text appVersion();

  bool IsAdult();                               // asked once
  bool IsOldApp() const;                        // it is blocked
  bool IsAppBlocked(Text& downloadLink) const;  // and there is a newer one at that address
  bool ShouldShowMappingKeyPopUp(int loginType) const;

  Routine Init() override;
  Routine LoadServerGroupName();
  Routine LoadServerStatus();
  Routine LoadDataStatus(int version);
  Routine GetEmergencyFile();
  Routine ShowChangeServer();  // for developers

  // Hands over the text of a file that can be used; else it reports why not.
  struct Form {
    bool notJson = false;
    bool checkZip = false;  // looks for "URL.zip" first
  };
  Routine GetStatusFile(Text url, std::function<void(const Text&)> take, Form form);
  static bool HasError(std::string_view text);  // what storage services answer in place of a file

  // For developers who try other files, or archives that they have just built.
  static bool UseLocalStatusFile(const Text& url, Text& text);
  static void loadTestConfig(const Text& file, const Callback<Text>& callback);
  void buildLocalTestDataStatus(const Text& folder);
  static List<Text> GetFilePathesWithExtention(const List<Text>& extensions, const Text& folder);

 private:
  const ServerInfoStatus* info() const { return serverstatus ? serverstatus->ServerInfo.get() : nullptr; }
  void takeGroup(const Text& text);
  bool CheckAdultVersion() const;
  std::optional<bool> isAdult_;
};

}  // namespace Kelvo
