/*
 * Turns the names and versions of archives into paths below the data folder, and finds out what is
 * cached by listing folders and comparing file sizes. No state is kept in memory, so the files
 * themselves are the only record. Downloads are saved under the path that the lookups search, so a
 * finished one is found without being registered.
 */
#include "Kelvo/assets/AssetBundleUtil.h"

#include "engine/platform/Files.h"

namespace Kelvo::AssetBundleUtil {

std::string BundleBaseFolder() { return files::inside(files::dataFolder(), "_bundles"); }
std::string GroupBaseFolder() { return files::inside(files::dataFolder(), "_groups"); }

Text GetGroup(const Text& bundle) {
  auto slash = bundle.view().find('/');
  return slash == std::string_view::npos ? Text() : Text(bundle.view().substr(0, slash));
}

// Without a slash, rfind() returns npos, and adding 1 gives 0, so "ui" is returned whole.
Text FileName(const Text& bundle) { return bundle.view().substr(bundle.view().rfind('/') + 1); }

std::string GetCachedPath(const Text& bundle, const Hash128& hash) {
  return files::inside(BundleBaseFolder(), bundle + "_" + toText(hash));
}

std::string GetLocalDownloadBaseFolder(const Text& group) { return files::inside(GroupBaseFolder(), group); }

Text BuildLocalDownloadUrl(const Text& bundle, const Text& folder) {
  return "file://" + folder.str() + "/" + FileName(bundle).str();
}

List<Hash128> GetCachedVersions(const Text& bundle) {
  auto folder = files::inside(BundleBaseFolder(), bundle);
  // Cuts off the last part of the name to get its folder: for "map/town" the folder "map" below
  // "_bundles" is listed.
  folder.erase(folder.rfind('/'));
  auto start = FileName(bundle) + "_";

  List<Hash128> versions = empty;
  for (auto& file : files::list(folder)) {
    Hash128 hash;
    // The whole rest of the name must be a hash, which leaves out files with ".part" at the end.
    if (file.view().starts_with(start) && tryParse(file.view().substr(start.byteCount()), hash)) versions.add(hash);
  }
  return versions;
}

bool IsVersionCached(const Text& bundle, const Hash128& hash, int64_t size) {
  // Compares only the length; a damaged file of the right size counts as cached.
  return files::size(GetCachedPath(bundle, hash)) == size;
}

void ClearOtherCachedVersions(const Text& bundle, const Hash128& exceptHash) {
  for (auto& hash : GetCachedVersions(bundle))
    if (hash != exceptHash) files::remove(GetCachedPath(bundle, hash));
}

void ClearAllCachedVersions(const Text& bundle) {
  for (auto& hash : GetCachedVersions(bundle)) files::remove(GetCachedPath(bundle, hash));
}

void ClearDownloadGroup(const Text& group) { files::remove(GetLocalDownloadBaseFolder(group)); }

void ClearInterruptedDownloads() {
  files::remove(GroupBaseFolder());
  for (auto& file : files::list(BundleBaseFolder(), true))
    if (file.view().ends_with(".part")) files::remove(files::inside(BundleBaseFolder(), file));
}

static bool isOwnServer(std::string_view url) {
  constexpr std::string_view self = "http://127.0.0.1:";
  if (!url.starts_with(self)) return false;
  auto end = url.find_first_not_of("0123456789", self.size());
  return end != url.npos && url[end] == '/';
}

Text CompleteUrl(const Text& url) {
  bool complete = url.view().starts_with("https://") || url.view().starts_with("file:") || isOwnServer(url);
  return complete ? url : "https://" + url.str();
}

Ref<HttpRequest> CreateWebRequest(const Text& bundle, const Text& url, const Hash128& hash) {
  auto request = make<HttpRequest>(url);
  request->saveTo = GetCachedPath(bundle, hash);
  return request;
}

}  // namespace Kelvo::AssetBundleUtil
