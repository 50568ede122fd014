#include "Kelvo/login/VersionCheckModule.h"

namespace Kelvo {

Ref<AssetUrl> VersionCheckModule::GetManifestUrl() const { return assets().get(GetPlatformFolderForAssetBundles()); }
Text VersionCheckModule::GetPlatformFolderForAssetBundles() { return "Android"; }
Text VersionCheckModule::loginServerAddr() const { return {}; }
Text VersionCheckModule::platformServerAddr() const { return {}; }
Text VersionCheckModule::crashReportUrl() const { return {}; }
Text VersionCheckModule::PhotoUploadUrl() const { return {}; }
Text VersionCheckModule::ErrorReportUrl() const { return {}; }
Text VersionCheckModule::badWordInfoURL() const { return {}; }
Text VersionCheckModule::serverGroup() { return {}; }
Platform VersionCheckModule::platform() { return {}; }
Platform VersionCheckModule::marketType() { return {}; }
Text VersionCheckModule::OSTYPE() { return {}; }
Text VersionCheckModule::appVersion() { return {}; }
bool VersionCheckModule::IsAdult() { return {}; }
bool VersionCheckModule::IsOldApp() const { return {}; }
bool VersionCheckModule::IsAppBlocked(Text&) const { return {}; }
Routine VersionCheckModule::Init() { co_return; }
Routine VersionCheckModule::LoadServerStatus() { co_return; }

}  // namespace Kelvo
