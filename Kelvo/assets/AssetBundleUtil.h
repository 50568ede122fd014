#pragma once
#include "engine/net/HttpRequest.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/util/Hash.h"

// Archives in the device's folder. A version of one is the file NAME_HASH, and counts as present when it has the right
// size. Names come from servers: one that leads out of the folder throws.
namespace Kelvo::AssetBundleUtil {

std::string BundleBaseFolder();
std::string GroupBaseFolder();  // of packed groups while they are unpacked

Text GetGroup(const Text& bundle);  // "map" of "map/town"; "ui" has none
Text FileName(const Text& bundle);  // "town" of "map/town"
std::string GetCachedPath(const Text& bundle, const Hash128& hash);
std::string GetLocalDownloadBaseFolder(const Text& group);
Text BuildLocalDownloadUrl(const Text& bundle, const Text& folder);

List<Hash128> GetCachedVersions(const Text& bundle);
bool IsVersionCached(const Text& bundle, const Hash128& hash, int64_t size);
void ClearOtherCachedVersions(const Text& bundle, const Hash128& exceptHash);
void ClearAllCachedVersions(const Text& bundle);
void ClearDownloadGroup(const Text& group);

// Hosts are asked over https. What the device itself holds or serves may have another address.
Text CompleteUrl(const Text& url);
// Saves the archive in its place once it is complete; to be started.
Ref<HttpRequest> CreateWebRequest(const Text& bundle, const Text& url, const Hash128& hash);

}  // namespace Kelvo::AssetBundleUtil
