#include "Kelvo/core/KelvoBuildSetting.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AwsRegion, KelvoBuildSetting::Setting)

Text AwsRegion::GetUrl(const Text&) const { return {}; }
Text KelvoBuildSetting::Setting::GetServerStatusUrl(const Text&) const { return {}; }
Text KelvoBuildSetting::Setting::GetServerListUrl() const { return {}; }
Text KelvoBuildSetting::Setting::GetDataStatusUrl(const Text&, int, int) const { return {}; }
Text KelvoBuildSetting::Setting::GetBuildCodeUrl(const Text&, int) const { return {}; }
Text KelvoBuildSetting::Setting::GetUpdatePage() const { return {}; }
Text KelvoBuildSetting::Setting::GetReviewPage() const { return {}; }
const KelvoBuildSetting::Setting& KelvoBuildSetting::currentSetting() {
  static const Ref<Setting> setting = make<Setting>();
  return *setting;
}
Ref<KelvoBuildSetting::Setting> KelvoBuildSetting::getSetting(BuildStage) { return {}; }
Text KelvoBuildSetting::globalServerOverrideDir() { return {}; }
namespace AppHelper {
void Quit() {}
}  // namespace AppHelper

}  // namespace Kelvo
