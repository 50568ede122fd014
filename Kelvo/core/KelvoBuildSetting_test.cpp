/*
 * Tests how settings become URLs and how stages are looked up by name. The fixture installs its
 * own instance in place of a loaded file, and the tests reach it through the static functions. The
 * last test needs no instance, because a region builds its URLs alone.
 */
#include "Kelvo/core/KelvoBuildSetting.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace Kelvo {
namespace {

// Creates two stages. STAGE3 is the current one and uses the servers of STAGE2, so a key with the
// wrong kind of stage is noticed. Each stage has a web address as its first region and a local
// folder as its second.
struct KelvoBuildSettingTest : testing::Test {
  KelvoBuildSettingTest() {
    auto editions = make<KelvoBuildSetting>();
    editions->current = BuildStage::STAGE3;
    for (auto stage : {BuildStage::INTERNAL, BuildStage::STAGE3}) {
      auto setting = editions->settings.add(make<KelvoBuildSetting::Setting>());
      setting->buildStage = stage;
      setting->runtimeStage = stage == BuildStage::INTERNAL ? stage : BuildStage::STAGE2;
      setting->packageName_And = "game.kelvo";
      for (auto front : {"https://near", "status"})
        setting->feRegions.add(make<AwsRegion>())->cloudFrontBaseUrl = front;
    }
    KelvoBuildSetting::setInstance(editions);
  }
  // Without an instance, the next access creates the default settings, so nothing leaks into other
  // tests.
  ~KelvoBuildSettingTest() override { KelvoBuildSetting::setInstance(nullptr); }
};

TEST_F(KelvoBuildSettingTest, BuildStageMayUseTheServersOfAnother) {
  auto& setting = KelvoBuildSetting::currentSetting();
  EXPECT_EQ(setting.GetBuildCodeUrl("Android", 986), "https://near/STAGE3/buildcode/Android_986.txt");
  EXPECT_EQ(setting.GetServerStatusUrl("LIVE"), "https://near/STAGE2/servers/LIVE.txt");
  EXPECT_EQ(setting.GetServerListUrl(), "https://near/STAGE2/servers/_serverlist.txt");
  // The index is limited to the two regions: -1 selects the first one, and 5 below selects the
  // second, which is the folder.
  EXPECT_EQ(setting.GetDataStatusUrl("iOS", 37, -1), "https://near/STAGE2/datastatus/iOS_37.txt");
  auto folder = std::filesystem::absolute("status").string();
  EXPECT_EQ(setting.GetDataStatusUrl("iOS", -1, 5), "file://" + folder + "/STAGE2/datastatus/iOS_lastest2.txt");
  EXPECT_EQ(setting.GetUpdatePage(), "market://details?id=game.kelvo");
}

TEST_F(KelvoBuildSettingTest, FindsBuildStagesByTheirExactName) {
  EXPECT_EQ(KelvoBuildSetting::getSetting("INTERNAL")->buildStage, BuildStage::INTERNAL);
  // The names fail for different reasons: wrong case, a number instead of a name, a stage without
  // settings, and an empty text. The message has the same form for all of them.
  for (Text name : {"internal", "0", "STAGE4", ""}) {
    try {
      KelvoBuildSetting::getSetting(name);
      ADD_FAILURE() << name.str();
    } catch (const Error& wrong) {
      EXPECT_EQ(wrong.message(), "BuildStage Error = " + name.str());
    }
  }
}

// Fields are filled from the lowest priority to the highest, and the earlier ones stay set. Each
// step therefore also shows that the new field overrides them.
TEST(AwsRegion, SupportsThreeKindsOfUrls) {
  AwsRegion region;
  region.serviceUrl = "store.example";
  region.bucketName = "photos";
  EXPECT_EQ(region.GetUrl("a/b"), "https://store.example/photos/a/b");
  region.region = "s3.north.example";
  EXPECT_EQ(region.GetUrl("a/b"), "https://photos.s3.north.example/a/b");
  region.cloudFrontBaseUrl = "https://near";
  EXPECT_EQ(region.GetUrl("a/b"), "https://near/a/b");
}

}  // namespace
}  // namespace Kelvo
