/*
 * Finds out at startup which server group, servers and data this build uses, and whether it may
 * run at all. Init loads a chain of files in which each step needs the one before: the build's
 * group and data version, then the group's server status, then the data status, and finally an
 * emergency notice. GetStatusFile does the fetching for the first three and turns errors into
 * Fail, so callers test ModuleManager::HasError() after each step. The other methods answer from
 * the loaded records, with developers' overrides where these are set.
 */
#include "Kelvo/login/VersionCheckModule.h"

#include <algorithm>

#include "engine/assets/Archive.h"
#include "engine/assets/Manifest.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/Settings.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/TestSelectWindow.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/net/WebClientExtension.h"
#include "Kelvo/net/WebPlatformClient.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// Key of the setting that holds the group a developer has chosen; an empty value means no choice.
static constexpr std::string_view developersGroup = "testserver";

// --- requests

Routine VersionCheckModule::Init() {
  FileSystemDataProvider::setOverrideDir(lower(toText(KelvoBuildSetting::runtimeStage())));
  if (testGame) {
    // Empty records in place of the files: no request is made, and the getters below find no
    // server info and return their defaults.
    serverstatus = make<ServerStatus>();
    datastatus = make<DataStatus>();
    co_return;
  }
  co_await LoadServerGroupName();
  // The routines report failure through Fail() and return normally, so without this check the next
  // request would be built from a missing group.
  if (ModuleManager::HasError()) co_return;
  co_await LoadServerStatus();
  if (ModuleManager::HasError()) co_return;
  auto state = info() ? info()->ServerState : nullptr;
  // Any state but "Normal" ends the start, and so does a missing one. The server's own message is
  // preferred to the general one.
  if (!state || state->State != "Normal") {
    bool hasMessage = state && !state->Message.isEmpty();
    Fail(hasMessage ? state->Message : "getserverstatusfailed", ErrorNextAction::QuitApp);
    co_return;
  }
  co_await LoadDataStatus(dataVersion);
}

Routine VersionCheckModule::LoadServerGroupName() {
  Logger::log("## LoadServerGroupName Started");
  auto url = KelvoBuildSetting::currentSetting().GetBuildCodeUrl(toText(platform()), KelvoVersion::buildCode);
  // The file is plain text such as "LIVE;120", hence notJson: it has no opening brace to check.
  return GetStatusFile(url, [this](const Text& text) { parseServerGroup(text); }, {.notJson = true});
}

// Rejects anything that a proxy may send instead of the file, since the group becomes a part of URLs.
static bool isGroup(std::string_view name) {
  // "QA-2" passes, while "<html>" fails at its first character. The empty name is tested
  // separately, as all_of is true for it.
  return !name.empty() &&
         std::ranges::all_of(name, [](char c) { return isalnum((unsigned char)c) || c == '_' || c == '-'; });
}

// "LIVE;120" gives the group LIVE and data version 120. "LIVE" alone is valid too: dataVersion
// becomes -1 and KelvoVersion keeps the version it has.
void VersionCheckModule::parseServerGroup(const Text& text) {
  for (std::string code : {"NoSuchKey", "AccessDenied"})
    if (text.view().find("<Code>" + code + "</Code>") != std::string_view::npos) LoadStep("Error: " + code, 0, 0, 0);
  // Checked before splitting, so that an error reply is never taken for a group. It sends the
  // player to the app market, whereas a malformed group only reloads the login scene.
  if (HasError(text)) {
    serverGroup_Received = "ERROR";
    return Fail("gotoappmarket", ErrorNextAction::GotoAppMarket);
  }
  auto parts = split(text, ";");
  if (!isGroup(parts[0])) return Fail("failed to check version", ErrorNextAction::ReloadLoginScene);
  serverGroup_Received = parts[0];
  int version = -1;
  // The exception ends up in GetStatusFile, which logs it and calls Fail.
  if (parts.size() > 1 && !tryParse(trim(parts[1]), version))
    throw Error(format("invalid data version: {0}", parts[1]));
  dataVersion = version;
  if (parts.size() > 1) KelvoVersion::setDataVersion(dataVersion);
  Logger::log(format("## LoadServerGroupName {0} {1}", serverGroup_Received, dataVersion));
  // Must follow the assignment of the group. Manager rights decide in LoadServerStatus whether a
  // developer's chosen group counts.
  if (serverGroup_Received == "DEV" || serverGroup_Received == "QA" ||
      KelvoBuildSetting::runtimeStage() == BuildStage::TOVAK)
    Session::SetManager(true);
}

Routine VersionCheckModule::LoadServerStatus() {
  auto group = serverGroup_Received;
  // The chosen group replaces the received one only for a manager; for others, a leftover setting
  // has no effect on this address.
  if (auto chosen = serverGroup_Test(); Session::IsManager() && !chosen.isEmpty()) group = chosen;
  auto url = KelvoBuildSetting::currentSetting().GetServerStatusUrl(group);
  return GetStatusFile(url,
                       [this](const Text& text) {
                         serverstatus = JsonSerialize::deserializeFromJson<ServerStatus>(text);
                         if (!serverstatus) throw Error("the server status is damaged");  // the file may be incomplete
                       },
                       {});
}

Routine VersionCheckModule::LoadDataStatus(int version) {
  // A data status that is already there, for instance from buildLocalTestDataStatus(), is kept and
  // not requested. The emergency notice is still looked up.
  if (!datastatus) {
    auto url = KelvoBuildSetting::currentSetting().GetDataStatusUrl(toText(platform()), version,
                                                                    serverGroup() == "LIVE" ? 0 : 1);
    co_await GetStatusFile(
        url, [this](const Text& text) { datastatus = JsonSerialize::deserializeFromJson<DataStatus>(text); },
        {.checkZip = true});
    if (ModuleManager::HasError()) co_return;
  }
  co_await GetEmergencyFile();
}

// A notice stops the game. Errors of the request don't.
Routine VersionCheckModule::GetEmergencyFile() {
  if (!info() || info()->EmergencyInfoURL.isEmpty()) co_return;
  auto request = make<HttpRequest>(info()->EmergencyInfoURL);
  co_await WebClientExtension::fetch(request);
  auto text = WebClientExtension::readText(*request);
  auto notice = JsonSerialize::deserializeFromJson<EmergencyNotice>(text, false);
  if (notice && !notice->message.isEmpty()) Fail(notice->message, ErrorNextAction::QuitApp);
}

// Tries up to three sources: a local file if that is enabled, a zipped copy if the form asks for
// it, and the plain file whenever the text is still empty. `take` gets the text only after the
// checks, and an exception from it becomes a failed start.
Routine VersionCheckModule::GetStatusFile(Text url, std::function<void(const Text&)> take, Form form) {
  Text text;
  if (!UseLocalStatusFile(url, text) && form.checkZip) {
    auto zipped = make<HttpRequest>(url.str() + ".zip");
    co_await WebClientExtension::fetch(zipped);
    text = WebClientExtension::readZippedText(*zipped);  // if this fails, uses the plain file
  }
  if (text.isEmpty()) {
    auto request = make<HttpRequest>(url);
    co_await WebClientExtension::fetch(request);
    text = WebClientExtension::readText(*request);
    // A status of 0 fails for every kind of file. Other bad statuses fail here only for plain text
    // without error words: a 403 with "AccessDenied" goes on to parseServerGroup, which has its
    // own answer to it. JSON is judged by its first character below.
    if (request->status() == 0 || (form.notJson && request->status() != 200 && !HasError(text))) {
      Logger::warning(url.str() + ": " + request->error().str());
      Fail("failed to check version", ErrorNextAction::ReloadLoginScene);
      co_return;
    }
  }
  // Rejects web pages and error documents, which start with '<', before they reach the parser. The
  // brace has to be the very first character, so leading blanks are refused as well.
  if (!form.notJson && !text.view().starts_with('{')) {
    Logger::warning(url.str() + ": " + text.str());
    Fail("status", ErrorNextAction::ReloadLoginScene);
    co_return;
  }
  try {
    // Callbacks may throw on damaged content. Caught here, this leads to a message and a reload of
    // the login scene instead of ending the routine with an exception.
    take(text);
  } catch (...) {
    Logger::exception("When reading " + url.str());
    Fail("failed to parse version", ErrorNextAction::ReloadLoginScene);
  }
}

bool VersionCheckModule::HasError(std::string_view text) {
  // Lower case makes the search independent of spelling: "AccessDenied" becomes "accessdenied",
  // which contains "denied". The words count anywhere in the text, even inside a longer one.
  auto small = lower(text);
  return small.find("error") != small.npos || small.find("denied") != small.npos;
}

// --- addresses

Ref<AssetUrl> VersionCheckModule::GetManifestUrl() const { return assets().get(GetPlatformFolderForAssetBundles()); }
// More than a folder name: it is also the key of the manifest among the assets, and the file name
// of the manifest archive in buildLocalTestDataStatus().
Text VersionCheckModule::GetPlatformFolderForAssetBundles() { return "Android"; }

Text VersionCheckModule::loginServerAddr() const {
  // An address set for tests goes before the one from the server status. The result is null if
  // neither exists, as before the status is loaded.
  if (!testLoginServer.isEmpty()) return testLoginServer;
  return info() && info()->AuthServer ? info()->AuthServer->LoginServerAddr : nullptr;
}
Text VersionCheckModule::platformServerAddr() const {
  if (!testPlatformServer.isEmpty()) return testPlatformServer;
  return info() && info()->AuthServer ? info()->AuthServer->PlatformURL : nullptr;
}
Text VersionCheckModule::crashReportUrl() const {
  return info() && info()->CrashReport ? info()->CrashReport->URL : nullptr;
}
Text VersionCheckModule::badWordInfoURL() const { return info() ? info()->BadWordInfoURL : nullptr; }

static Text onGameServer(std::string_view path) {
  // Looked up on each call, so the address follows the game server selected at that moment.
  auto server = LoginModule::Instance ? LoginModule::Instance->selectedGameSvr() : nullptr;
  return format("http://{0}:15001/{1}", server ? server->ipAddress() : "", path);
}
Text VersionCheckModule::PhotoUploadUrl() const {
  // Tests for an absent entry, not an empty one: an entry that is present but empty is returned as
  // it is, and only a missing one falls back to the game server.
  return info() && !info()->PhotoUploadUrl.isAbsent() ? info()->PhotoUploadUrl : onGameServer("api/image");
}
Text VersionCheckModule::ErrorReportUrl() const {
  return info() && !info()->ErrorReportUrl.isAbsent() ? info()->ErrorReportUrl : onGameServer("errorreport/upload");
}

// --- this application

Text VersionCheckModule::serverGroup() {
  auto chosen = serverGroup_Test();
  // Falls back to the received group, which is itself set only after parseServerGroup().
  return chosen.isEmpty() ? serverGroup_Received : chosen;
}
Text VersionCheckModule::serverGroup_Test() { return settings().get(developersGroup, Text("")); }
void VersionCheckModule::setServerGroup_Test(const Text& group) {
  settings().set(developersGroup, group);
  // Written out at once, so the choice is there at the next start even if the game is closed
  // abruptly.
  settings().flush();
}

Platform VersionCheckModule::platform() { return Platform::Android; }
Platform VersionCheckModule::marketType() {
  auto market = KelvoBuildSetting::currentSetting().market;
  // A build without a market of its own counts as belonging to the platform's market.
  return market == Platform::None ? platform() : market;
}
Text VersionCheckModule::OSTYPE() { return "AOS"; }
Text VersionCheckModule::appVersion() {
  // Version 1.4 at stage S with build code 77 and data version 120 gives 1.4(S-AOS77-120).
  return format("{0}({1}-{2}{3}-{4})", application().version, KelvoBuildSetting::currentSetting().buildStage, OSTYPE(),
                KelvoVersion::buildCode, KelvoVersion::DataVersion());
}

// Returns whether an entry of the server status refers to this application.
static bool isMine(const auto& entry) {
  // Both must match, so an entry for the same id on another platform doesn't affect this one.
  return entry->bundleId == application().id && entry->platform == toText(VersionCheckModule::platform());
}

bool VersionCheckModule::IsAdult() {
  // The first answer is kept for good, so ask only after the server status is loaded: without it
  // the answer is false.
  if (!isAdult_) isAdult_ = CheckAdultVersion();
  return *isAdult_;
}
bool VersionCheckModule::CheckAdultVersion() const {
  if (!serverstatus || !serverstatus->AppMetaInfo) return false;
  auto mine = serverstatus->AppMetaInfo->AppMetas.getIf([](auto& entry) { return isMine(entry); });
  // Compares whole entries of the list: "beta;adult" matches, "adults" doesn't.
  return mine && std::ranges::count(split(mine->metainfos, ";"), "adult") > 0;
}
bool VersionCheckModule::IsOldApp() const {
  // An entry without a download link is enough here, while IsAppBlocked() only counts entries that
  // have one.
  return serverstatus && serverstatus->AppBlockInfo &&
         serverstatus->AppBlockInfo->BlockedBundle.any([](auto& entry) { return isMine(entry); });
}
bool VersionCheckModule::IsAppBlocked(Text& downloadLink) const {
  // Reset first, so the caller never keeps an old link when the result is false.
  downloadLink = nullptr;
  if (!serverstatus || !serverstatus->AppBlockInfo) return false;
  auto blocked = serverstatus->AppBlockInfo->BlockedBundle.getIf(
      [](auto& entry) { return isMine(entry) && !entry->downloadLink.isEmpty(); });
  if (blocked) downloadLink = blocked->downloadLink;
  return bool(blocked);
}
bool VersionCheckModule::ShouldShowMappingKeyPopUp(int loginType) const {
  return serverstatus && serverstatus->AppBlockInfo &&
         serverstatus->AppBlockInfo->MappingKeyPopUpLogins.contains(toText(AccountType(loginType)));
}

// --- for developers

Routine VersionCheckModule::ShowChangeServer() {
  // A reference to the static pointer, not a copy, so the loop at the end notices when the window
  // is gone.
  auto& window = TestSelectWindow::instance;
  if (!window) co_return;
  List<TestSelectWindow::Option> options = empty;
  co_await GetStatusFile(KelvoBuildSetting::currentSetting().GetServerListUrl(),
                         [&](const Text& text) {
                           for (auto group : split(text, ";")) options.add({group, group});
                         },
                         {.notJson = true});
  // Its empty value removes the choice, after which serverGroup() returns the received group
  // again.
  options.add({"CLEAR", ""});
  window->Show(serverGroup_Test(), options, [](Text group) { setServerGroup_Test(group); });
  while (window && window->node().active()) co_await nextFrame();
}

bool VersionCheckModule::UseLocalStatusFile(const Text& url, Text& text) {
  // Emptied even if local files are off, so that GetStatusFile goes on to its requests.
  text = "";
  if (!ClientSaveData::UseLocalStatusFile.get()) return false;
  // Takes the part after the last slash. Without a slash, npos + 1 wraps to 0 and the whole
  // address is the name.
  auto name = url.str().substr(url.view().rfind('/') + 1);
  // Names that begin with the platform are replaced by one of two fixed names, so a local file
  // needn't be renamed for each build code or version.
  if (name.starts_with(toText(platform())))
    name = url.view().find("datastatus") == std::string_view::npos ? "version.txt" : "datastatus.txt";
  text = files::readText("build/LocalStatusFiles/" + name);
  // True means that local files are enabled, not that this one had content; with empty text the
  // caller still requests the plain file.
  return true;
}

void VersionCheckModule::loadTestConfig(const Text& file, const Callback<Text>& callback) {
  auto path = files::dataFolder() + '/' + file.str();
  // A missing file is no error: the callback just isn't called.
  if (files::exists(path)) callback(files::readText(path));
}

// Builds the data status from archives in a local folder, each recognised by the .manifest file
// beside it. LoadDataStatus() then finds it set and requests none.
void VersionCheckModule::buildLocalTestDataStatus(const Text& folder) {
  static constexpr std::string_view ending = ".manifest";
  datastatus = make<DataStatus>();
  for (auto& path : GetFilePathesWithExtention({"manifest"}, folder)) {
    // Cuts the nine characters of the ending: "data/hero.manifest" becomes "data/hero".
    auto archive = path.str().substr(0, path.length() - ending.size());
    auto url = make<AssetUrl>();
    // The 1 skips the slash, so "data/hero" in the folder "data" is named "hero". The folder must
    // therefore be given without a slash at its end.
    url->name = archive.substr(folder.length() + 1);
    url->url = "file://" + archive;
    url->size = files::size(archive);
    datastatus->assets.set(url->name, url);
  }
  // The hashes come from the platform's manifest archive, which has to exist in the folder. An
  // archive that it doesn't list keeps its hash unset, and version() then returns zeros.
  auto manifest = Archive::open(folder.str() + '/' + GetPlatformFolderForAssetBundles().str())
                      ->load<Manifest>("AssetBundleManifest");
  for (auto [name, url] : datastatus->assets)
    if (auto* entry = manifest->archives.find(name)) url->hash = entry->hash;
}

List<Text> VersionCheckModule::GetFilePathesWithExtention(const List<Text>& extensions, const Text& folder) {
  List<Text> paths = empty;
  // Paths are grouped by extension, in the order given. A file that fits two of them is listed
  // twice, as "a.tar.gz" would be for "gz" and "tar.gz".
  for (auto& extension : extensions)
    for (auto& name : files::list(folder, true))
      if (name.view().ends_with('.' + extension.str())) paths.add(folder.str() + '/' + name.str());
  return paths;
}

}  // namespace Kelvo
