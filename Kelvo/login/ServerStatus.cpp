#include "Kelvo/login/ServerStatus.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ServerState, AuthServer, CrashReport, UrlsInfo, ServerInfoStatus, BlockedBundle, AppBlockInfo, AppMeta,
        AppMetaInfo, ServerStatus, AssetUrl, DataStatus, EmergencyNotice)

bool AssetUrl::ShouldBeDownloaded(Text&, bool) { return {}; }
bool AssetUrl::GetDownloadedHash(Text&) { return {}; }
void AssetUrl::onDownloaded() {}

}  // namespace Kelvo
