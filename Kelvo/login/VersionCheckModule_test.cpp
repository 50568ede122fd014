/*
 * Runs the version check against local files and compares what it reports with the expected text.
 * The fixture makes a folder the base address of the only region. check() then writes the group,
 * server and data files there, adds the module anew and runs frames until its routine is done.
 * Reporter joins the reported errors and steps into one string, so an empty result means that the
 * start went through without either.
 */
#include "Kelvo/login/VersionCheckModule.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <thread>

#include "engine/platform/Device.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"

namespace Kelvo {
namespace {

struct Reporter : Component, IModuleEventHandler {
  // An error is written as "text > action;" and a step as "text;". Both go into one string, so a
  // test also sees their order.
  void OnError(const Text& error, ErrorNextAction next) override { story += format("{0} > {1};", error, next); }
  void OnLoadStep(ModuleBase&, const Text& step, float, float, float) override { story += step.str() + ';'; }
  std::string story;
};

// A folder with status files replaces the host.
struct VersionCheckTest : KelvoTest {
  static constexpr auto open = R"({"ServerInfo": {"ServerState": {"State": "Normal"}}})";

  VersionCheckTest() {
    auto editions = make<KelvoBuildSetting>();
    auto edition = make<KelvoBuildSetting::Setting>();
    auto region = make<AwsRegion>();
    region->cloudFrontBaseUrl = blankDevice.folder + "/host";
    edition->feRegions = {region};
    editions->settings = {edition};
    KelvoBuildSetting::setInstance(editions);
    ModuleManager::SetModuleEventHandler(reporter);
  }
  // The setting is shared by the whole program, so it must not outlast the test.
  ~VersionCheckTest() override { KelvoBuildSetting::setInstance(nullptr); }

  void put(const std::string& name, std::string_view content) {
    files::write(blankDevice.folder + "/host/INTERNAL/" + name, bytesOf(content));
  }
  // Runs the version check, and returns what it reports to the player.
  std::string check(std::string_view group, std::string_view servers = open, std::string_view data = "{}") {
    put(format("buildcode/Android_{0}.txt", KelvoVersion::buildCode), group);
    put("servers/LIVE.txt", servers);
    // Both names get the same data, so it is found with version 12 as well as without a version.
    put("datastatus/Android_12.txt", data);
    put("datastatus/Android_lastest2.txt", data);
    // A test calls check() several times. The error and the module of the previous run have to go,
    // or the comparison below would mix two runs.
    ModuleManager::ClearError();
    ModuleManager::ReleaseModule<VersionCheckModule>();
    reporter.story.clear();
    auto adding = ModuleManager::AddModule<VersionCheckModule>();
    while (!adding->done()) {
      frame(0);  // reading a file takes real time
      std::this_thread::yield();
    }
    // A module is initialized exactly if no error was reported, so this holds for failing checks
    // too.
    EXPECT_EQ(VersionCheckModule::Instance->Initialized(), !ModuleManager::HasError());
    return reporter.story;
  }
  Reporter& reporter = create("reporter").add<Reporter>();
};

TEST_F(VersionCheckTest, ReportsEachErrorWithItsNextAction) {
  // Both replies send the player to the store, but only the first leaves a step in front of the
  // error.
  EXPECT_EQ(check("<Error><Code>NoSuchKey</Code></Error>"), "Error: NoSuchKey;gotoappmarket > GotoAppMarket;");
  EXPECT_EQ(check("access DENIED"), "gotoappmarket > GotoAppMarket;");
  for (auto* group : {"", "<html>Please pay</html>", "../LIVE", "LIVE\n"})
    EXPECT_EQ(check(group), "failed to check version > ReloadLoginScene;") << group;
  // The group name is fine here, but "x" is no version number, so the message is another one.
  EXPECT_EQ(check("LIVE;x"), "failed to parse version > ReloadLoginScene;");

  // Valid JSON, but its leading blank gets it refused. The cut-off text below begins correctly and
  // fails only when it is parsed.
  EXPECT_EQ(check("LIVE", " {}"), "status > ReloadLoginScene;");
  EXPECT_EQ(check("LIVE", R"({"ServerInfo": {"Ser)"), "failed to parse version > ReloadLoginScene;");
  // Without a message, or with an empty one, the player gets a fallback text.
  for (auto* servers : {"{}", R"({"ServerInfo": {"ServerState": {"State": "Closed", "Message": ""}}})"})
    EXPECT_EQ(check("LIVE", servers), "getserverstatusfailed > QuitApp;") << servers;
  EXPECT_EQ(check("LIVE", R"({"ServerInfo": {"ServerState": {"State": "normal", "Message": "resting"}}})"),
            "resting > QuitApp;");
  EXPECT_EQ(check("LIVE", open, "<html>"), "status > ReloadLoginScene;");

  put("notice.txt", R"({"message": "fire"})");
  auto address = "file://" + std::filesystem::absolute(blankDevice.folder).string() + "/host/INTERNAL/notice.txt";
  auto withNotice = R"({"ServerInfo": {"ServerState": {"State": "Normal"}, "EmergencyInfoURL": ")" + address + "\"}}";
  EXPECT_EQ(check("LIVE", withNotice), "fire > QuitApp;");
  // A notice that can't be read doesn't keep the player out.
  put("notice.txt", "nothing to tell");
  EXPECT_EQ(check("LIVE", withNotice), "");
}

TEST_F(VersionCheckTest, UsesThePlainDataStatusIfThereIsNoZippedOne) {
  // The third part, "more", is ignored. The group is LIVE and the version 12.
  EXPECT_EQ(check("LIVE;12;more", open, R"({"assets": {"ui": {"name": "ui"}}})"), "");
  EXPECT_EQ(VersionCheckModule::dataVersion, 12);
  EXPECT_EQ(VersionCheckModule::serverGroup(), "LIVE");
  // The JSON leaves out the size, which then is 1.
  EXPECT_EQ(VersionCheckModule::Instance->assets()["ui"]->size, 1);
  // The version is static and still 12 from the check above. A group without a version has to set
  // it back to -1.
  EXPECT_EQ(check("LIVE"), "");
  EXPECT_EQ(VersionCheckModule::dataVersion, -1);
  EXPECT_TRUE(VersionCheckModule::Instance->assets().isEmpty());
}

TEST_F(VersionCheckTest, FindsThisApplicationInTheServerStatus) {
  auto status = make<ServerStatus>();
  auto& blocked = (status->AppBlockInfo = make<AppBlockInfo>())->BlockedBundle;
  auto& metas = (status->AppMetaInfo = make<AppMetaInfo>())->AppMetas;
  for (auto* link : {"", "http://new"}) {
    auto entry = make<BlockedBundle>();
    entry->platform = "Android";
    entry->bundleId = application().id;
    entry->downloadLink = link;
    blocked.add(entry);
  }
  auto meta = make<AppMeta>();
  meta->platform = "Android";
  meta->bundleId = application().id;
  meta->metainfos = "adults;adult";
  metas.add(meta);
  EXPECT_EQ(check("LIVE"), "");
  auto& module = *VersionCheckModule::Instance;
  Text link;
  EXPECT_FALSE(module.IsOldApp() || module.IsAppBlocked(link));
  module.serverstatus = status;
  EXPECT_TRUE(module.IsOldApp() && module.IsAppBlocked(link));
  EXPECT_EQ(link, "http://new");
  // The answer is kept once it is found, so the test asks only after it has replaced the status.
  EXPECT_TRUE(module.IsAdult());
}

}  // namespace
}  // namespace Kelvo
