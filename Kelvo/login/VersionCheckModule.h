#pragma once
#include <functional>
#include <optional>

#include "engine/ResetAtStart.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/login/ServerStatus.h"
#include "KelvoBattleLib/model/CashRecords.h"

namespace Kelvo {

// Asks the content delivery network whether this version may start, and where its servers and data are. The rest of the
// client gets this information here.
class VersionCheckModule : public Module<VersionCheckModule> {
 public:
  static inline bool& testGame = resetAtStart(false);  // skips all requests
  static inline int& dataVersion = resetAtStart(-1);   // -1 for the latest
  static inline Text& serverGroup_Received = resetAtStart();

  Text testPlatformServer, testLoginServer;  // used instead of the addresses in the server status
  Ref<ServerStatus> serverstatus;
  Ref<DataStatus> datastatus;

  Dict<Text, Ref<AssetUrl>> groups() const { return datastatus ? datastatus->groups : nullptr; }
  Dict<Text, Ref<AssetUrl>> assets() const { return datastatus ? datastatus->assets : nullptr; }
  Ref<AssetUrl> GetManifestUrl() const;
  static Text GetPlatformFolderForAssetBundles();

  // Absent if the server status doesn't contain them.
  Text loginServerAddr() const;
  Text platformServerAddr() const;
  Text crashReportUrl() const;
  Text PhotoUploadUrl() const;  // defaults to the game server
  Text ErrorReportUrl() const;  // defaults to the game server
  Text badWordInfoURL() const;

  static Text serverGroup();  // "LIVE", or a group selected by a developer
  static Text serverGroup_Test();
  static void setServerGroup_Test(const Text& group);
  static Platform platform();
  static Platform marketType();  // the store that sold this program
  static Text OSTYPE();
  static Text appVersion();

  bool IsAdult();                               // checked only once
  bool IsOldApp() const;                        // whether this application is discontinued
  bool IsAppBlocked(Text& downloadLink) const;  // whether it is, and its successor can be downloaded
  bool ShouldShowMappingKeyPopUp(int loginType) const;

  Routine Init() override;
  Routine LoadServerGroupName();
  Routine LoadServerStatus();
  Routine LoadDataStatus(int version);
  Routine GetEmergencyFile();
  Routine ShowChangeServer();  // lets developers select another server group

  // GetStatusFile() passes the text of a valid file to `take`, and reports an error otherwise.
  struct Form {
    bool notJson = false;
    bool checkZip = false;  // tries "URL.zip" first
  };
  Routine GetStatusFile(Text url, std::function<void(const Text&)> take, Form form);
  static bool HasError(std::string_view text);  // whether the text is an error page of the storage service

  // For developers, who use local status files or archives.
  static bool UseLocalStatusFile(const Text& url, Text& text);
  static void loadTestConfig(const Text& file, const Callback<Text>& callback);
  void buildLocalTestDataStatus(const Text& folder);
  static List<Text> GetFilePathesWithExtention(const List<Text>& extensions, const Text& folder);

 private:
  const ServerInfoStatus* info() const { return serverstatus ? serverstatus->ServerInfo.get() : nullptr; }
  void parseServerGroup(const Text& text);
  bool CheckAdultVersion() const;
  std::optional<bool> isAdult_;
};

}  // namespace Kelvo
