/*
 * Loads the settings of all build stages from one JSON file and turns them into file keys and
 * URLs. A single shared instance holds them, and the static look-ups go through instance(). A URL
 * is made in two steps: the setting builds a key that begins with a stage, then a region puts its
 * own base before it. Unknown stages end in an exception, not in a default.
 */
#include "Kelvo/core/KelvoBuildSetting.h"

#include <algorithm>
#include <filesystem>

#include "engine/platform/Device.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Json.h"

namespace Kelvo {

RECORDS(AwsRegion, ErrorReportSetting, KelvoBuildSetting, KelvoBuildSetting::Setting)

Text AwsRegion::GetUrl(const Text& key) const {
  // The first filled field decides: cloudFrontBaseUrl wins over region, and region over
  // serviceUrl. A local folder becomes an absolute file URL, because a relative path has no place
  // in one.
  if (!cloudFrontBaseUrl.isEmpty()) {
    bool isFolder = cloudFrontBaseUrl.view().find("://") == std::string_view::npos;
    auto base = isFolder ? "file://" + std::filesystem::absolute(cloudFrontBaseUrl.str()).lexically_normal().string()
                         : cloudFrontBaseUrl.str();
    return base + "/" + key.str();
  }
  if (!region.isEmpty()) return format("https://{0}.{1}/{2}", bucketName, region, key);
  return format("https://{0}/{1}/{2}", serviceUrl, bucketName, key);
}

// --- files of a build stage

Text KelvoBuildSetting::Setting::GetServerStatusFile(const Text& server) const {
  return format("{0}/servers/{1}.txt", runtimeStage, server);
}
Text KelvoBuildSetting::Setting::GetServerListFile() const {
  return format("{0}/servers/_serverlist.txt", runtimeStage);
}
Text KelvoBuildSetting::Setting::GetDataStatusFile(const Text& platform, int dataVersion) const {
  // Version 37 for iOS gives "iOS_37.txt", and -1 gives "iOS_lastest2.txt". The spelling of that
  // postfix is part of the file's name.
  auto version = dataVersion == -1 ? std::string(LatestDataVersionPostfix) : std::to_string(dataVersion);
  return format("{0}/datastatus/{1}_{2}.txt", runtimeStage, platform, version);
}
Text KelvoBuildSetting::Setting::GetBuildCodeFile(const Text& platform, int buildCode) const {
  // Uses buildStage, unlike the keys above: builds that share the servers of another stage still
  // have their own build codes.
  return format("{0}/buildcode/{1}_{2}.txt", buildStage, platform, buildCode);
}

Text KelvoBuildSetting::Setting::urlInRegion(int idx, const Text& key) const {
  if (feRegions.isEmpty()) return {};
  // With two regions, index -1 gives the first and 5 the second. The test for an empty list must
  // come first, since the upper limit would be -1 otherwise.
  return feRegions[std::clamp(idx, 0, feRegions.size() - 1)]->GetUrl(key);
}

Text KelvoBuildSetting::Setting::storePage(const Text& own) const {
  // Tests for an absent text, not for an empty one.
  return own.isAbsent() ? "market://details?id=" + packageName_And : own;
}

// --- loading and look-up

void KelvoBuildSetting::load(const std::string& path) {
  auto bytes = FileSystemDataProvider::loadFile(path);
  auto settings = make<KelvoBuildSetting>();
  try {
    fromJson({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, *settings);
  } catch (const Error& failure) {
    throw Error(path + ": " + failure.message());
  }
  // Reached only if the whole file was read, so a failed load leaves the previous instance in
  // place.
  setInstance(settings);
}

const KelvoBuildSetting& KelvoBuildSetting::instance() {
  if (!instance_) {
    instance_ = make<KelvoBuildSetting>();
    // Without this entry, currentSetting() would throw, because getSetting() finds stages only in
    // the list.
    instance_->settings.add(make<Setting>());
  }
  return *instance_;
}

// The setting belongs to the instance, so don't keep this reference across a call of
// setInstance().
const KelvoBuildSetting::Setting& KelvoBuildSetting::currentSetting() { return *getSetting(instance().current); }

Ref<KelvoBuildSetting::Setting> KelvoBuildSetting::getSetting(BuildStage stage) {
  auto found = instance().settings.find([&](auto& setting) { return setting->buildStage == stage; });
  if (!found) throw Error(format("BuildStage Error = {0}", stage));
  return *found;
}
Ref<KelvoBuildSetting::Setting> KelvoBuildSetting::getSetting(const Text& stageName) {
  BuildStage stage;
  // Comparing with the stage's own text lets only the exact name through: even if "0" were parsed
  // as INTERNAL, the two texts differ.
  if (!tryParseEnum(stageName, false, stage) || !(stageName == toText(stage)))
    throw Error("BuildStage Error = " + stageName.str());
  return getSetting(stage);
}

Text KelvoBuildSetting::getPackageName(BuildStage stage, bool useIosBuild) {
  auto setting = getSetting(stage);
  return useIosBuild ? setting->packageName_Ios : setting->packageName_And;
}

Text KelvoBuildSetting::GetBuildVersionFile(BuildStage stage, const Text& platform) {
  return format("BuildSetting/BUILDCODE_{0}_{1}.txt", stage, platform);
}
Text KelvoBuildSetting::GetBuildVersionUrl(BuildStage stage, const Text& platform) {
  return instance().buildSettingRegion->GetUrl(GetBuildVersionFile(stage, platform));
}

// Only sets a flag, so the caller continues to run after this.
void AppHelper::Quit() { application().quitting = true; }

}  // namespace Kelvo
