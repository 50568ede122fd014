#pragma once
#include "engine/net/HttpRequest.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/util/Hash.h"

// Archive files on the device. A version of an archive is the file NAME_HASH, and is valid if it has the right size.
// Names come from servers, so all functions throw if a name leads out of the folder.
namespace Kelvo::AssetBundleUtil {

std::string BundleBaseFolder();
std::string GroupBaseFolder();  // for packed groups while they are unpacked

Text GetGroup(const Text& bundle);  // "map" for "map/town"; absent for "ui"
Text FileName(const Text& bundle);  // "town" for "map/town"
std::string GetCachedPath(const Text& bundle, const Hash128& hash);
std::string GetLocalDownloadBaseFolder(const Text& group);
Text BuildLocalDownloadUrl(const Text& bundle, const Text& folder);

List<Hash128> GetCachedVersions(const Text& bundle);
bool IsVersionCached(const Text& bundle, const Hash128& hash, int64_t size);
void ClearOtherCachedVersions(const Text& bundle, const Hash128& exceptHash);
void ClearAllCachedVersions(const Text& bundle);
void ClearDownloadGroup(const Text& group);
void ClearInterruptedDownloads();  // of an earlier run that was killed

// Adds "https://", unless the URL already begins with it, or belongs to a file or a server on this device.
Text CompleteUrl(const Text& url);
// Returns a request that stores the archive on the device once it is complete. The caller starts it.
Ref<HttpRequest> CreateWebRequest(const Text& bundle, const Text& url, const Hash128& hash);

}  // namespace Kelvo::AssetBundleUtil
