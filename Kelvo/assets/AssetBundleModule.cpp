/*
 * Brings the stored archives up to date in stages and hands them to the manager. Init() comes
 * first, since it creates the manager and loads the manifest that later stages need. Each stage
 * passes its list to LoadAssetBundlesFromServer(), which tries packed groups if given, then single
 * archives, and finally calls buildAssetBundleDBs() to link dependencies and add the archives. The
 * shared table dbs_ records what has been dealt with, so a later stage skips it. Failures that
 * rule out playing end in Fail() with QuitApp.
 */
#include "Kelvo/assets/AssetBundleModule.h"

#include <filesystem>

#include "engine/platform/Files.h"
#include "Kelvo/assets/AssetBundleManager.h"
#include "Kelvo/assets/AssetBundleUtil.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {
namespace {

constexpr const char* localStrings = "customassetbundles/binlocalstring";

Ref<DataStatus> dataStatus() {
  return VersionCheckModule::Instance ? VersionCheckModule::Instance->datastatus : nullptr;
}
Ref<AssetUrl> manifestUrl() {
  return VersionCheckModule::Instance ? VersionCheckModule::Instance->GetManifestUrl() : nullptr;
}

bool hasSpace(int64_t bytes) {
  std::error_code isUnknown;
  auto disk = std::filesystem::space(files::dataFolder(), isUnknown);
  // If the free space can't be determined, it counts as sufficient, so a failed query doesn't stop
  // a download.
  return isUnknown || disk.available >= uintmax_t(bytes);
}

// Names are used as paths, so removes those that lead out of the folder.
void removeUnsafeNames(Dict<Text, Ref<AssetUrl>>& urls) {
  for (auto [name, url] : urls) {
    // Entries without a URL are removed too, so later loops over the table can use `url` without a
    // check.
    if (url && files::staysInside(url->name)) continue;
    Logger::error(format("Skipped the archive \"{0}\": its name leads out of the folder", name));
    urls.remove(name);
  }
}

}  // namespace

Live<IAssetBundleManager> AssetBundleModule::GetBundleMgr() const { return bundleMgr_; }

Routine AssetBundleModule::Init() {
  bundleMgr_ = node().add<AssetBundleManager>();
  AssetBundleUtil::ClearInterruptedDownloads();
  auto status = dataStatus();
  if (status) {
    // Has to precede the downloads, which build their paths from these names; a group's name also
    // forms its download folder.
    removeUnsafeNames(status->assets);
    removeUnsafeNames(status->groups);
  }
  co_await downloader_->Initialize(manifestUrl(), {*this, &AssetBundleModule::OnDownloading});
  // Remembers the version this start works with. isOutdated() returns true once the server
  // announces a manifest with another one.
  if (manifestUrl()) version_ = manifestUrl()->version();
  if (!status || !AssetBundleDownloader::IsInitialized()) {
    Fail("Failed to load assetbundle manifest", ErrorNextAction::QuitApp);
    co_return;
  }
  auto texts = status->assets.get(localStrings);
  if (!texts) {
    Fail(Text("Assetbundle Download failed ") + localStrings, ErrorNextAction::QuitApp);
    co_return;
  }
  co_await doDownloadBundle(texts);
  // Only records the archive. It reaches the manager with the next batch, when
  // buildAssetBundleDBs() runs.
  onDownloaded(*texts, texts->version());
  co_await DownloadPreAssetBundles();
}

bool AssetBundleModule::isOutdated() const { return manifestUrl() && manifestUrl()->version() != version_; }

int64_t AssetBundleModule::CalcDownloadSize() {
  int64_t size = 0;
  auto status = dataStatus();
  if (!status) return size;
  for (auto [name, url] : status->assets) {
    if (url == manifestUrl() || dbs_.has(name)) continue;  // won't be downloaded before a restart
    Hash128 hash;
    if (url->ShouldBeDownloaded(hash, false)) size += url->size;
  }
  return size;
}

Routine AssetBundleModule::DownloadPreAssetBundles() {
  // Removes these from the list of all archives, so that the patch neither counts nor downloads them again.
  auto first = BuildPreDownloadList(
      dataStatus()->assets,
      {"customassetbundles/etclist", localStrings, "customassetbundles/binlocaldata", "effect", "shaders", "font"});
  co_await LoadAssetBundlesFromServer(nullptr, first);
}

List<Ref<AssetUrl>> AssetBundleModule::BuildPreDownloadList(Urls& table,
                                                            std::initializer_list<const char*> priorities) {
  List<Ref<AssetUrl>> found = empty;
  // The result follows the order of the priorities, not that of the table; names the table lacks
  // are skipped.
  for (auto* name : priorities) {
    if (!table.has(name)) continue;
    found.add(table[name]);
    table.remove(name);
  }
  return found;
}

Routine AssetBundleModule::DownloadStoryBundle() {
  // If there is no such archive the list holds null, which the loading loop skips. Without a
  // status, no packed groups are considered.
  co_await LoadAssetBundlesFromServer(nullptr, {dataStatus()->assets.get("story")});
}

// Outdated archives are normally deleted after the download. If 300 MB are missing and less than
// 600 MB is free, they are deleted before it as well.
Routine AssetBundleModule::DownloadAssetBundles() {
  auto status = dataStatus();
  List<Ref<AssetUrl>> all = empty;
  for (auto [name, url] : status->assets) all.add(url);
  // A packed group needs twice its size while it is unpacked.
  if (!hasSpace(2 * CalcDownloadSize())) removeUnlisted();
  co_await LoadAssetBundlesFromServer(status, all);
  removeUnlisted();
}

void AssetBundleModule::removeUnlisted() {
  auto folder = AssetBundleUtil::BundleBaseFolder();
  auto& listed = dataStatus()->assets;
  for (auto& file : files::list(folder, true)) {
    // A file is named after its archive and version, joined by an underscore. The last one
    // separates them, so "map/old_town_" plus a hash belongs to "map/old_town".
    auto end = file.view().rfind('_');
    Hash128 hash;
    if (end == std::string_view::npos || !tryParse(file.view().substr(end + 1), hash)) continue;  // not an archive
    Text name = file.view().substr(0, end);
    auto used = dbs_.get(name);
    auto url = listed.get(name);
    // Keeps versions that are in use or that the list accepts. The first test matters for the
    // archives fetched by DownloadPreAssetBundles(), which are no longer in the list.
    if ((used && used->Hash() == toText(hash)) || (url && url->accepts(hash))) continue;
    try {
      files::remove(files::inside(folder, file));
    } catch (const Error&) {
      // A file that can't be deleted is logged, and the loop goes on with the next.
      Logger::exception();
    }
  }
}

Routine AssetBundleModule::LoadAssetBundlesFromServer(Ref<DataStatus> groups, List<Ref<AssetUrl>> assets) {
  Log("LoadAssetBundlesFromServer");
  if (groups) co_await RearrangeAssetUrlsByGroups(groups, assets);
  for (auto& url : assets) {
    // Archives that were just unpacked from a group are in dbs_ by now and are skipped here.
    if (!url || url == manifestUrl() || dbs_.has(url->name)) continue;
    LoadStep(url->name, 0, 0, 0);
    Hash128 hash;
    if (url->ShouldBeDownloaded(hash, false)) {
      co_await doDownloadBundle(url);
      onDownloaded(*url, url->version());
    } else {
      // Records the version that ShouldBeDownloaded() has reported, which may differ from the
      // listed one.
      onDownloaded(*url, hash);
    }
    LoadStep(url->name, float(url->size), 1, 0);
  }
  // Runs after the loop, so that dependencies within the same batch are in dbs_ whatever their
  // order.
  buildAssetBundleDBs();
}

// Detects another version, which the host may send while it is updated, and the page of a proxy.
static bool hasSize(const AssetUrl& url, int64_t bytes) {
  constexpr int64_t unknown = 1;  // the default
  // With a listed size of 5000, a response of 1200 bytes is rejected; with a listed size of 1, any
  // number passes.
  return bytes == url.size || url.size == unknown;
}

// Returns only if the archive is present or has been received. After the last failure it waits
// forever, so callers can go on to onDownloaded() without checking a result.
Routine AssetBundleModule::doDownloadBundle(Ref<AssetUrl> assetUrl) {
  Hash128 hash;
  if (!assetUrl->ShouldBeDownloaded(hash, false)) co_return;
  bool isDiskFull = false;
  for (int failures = 0; failures < RETRY_COUNT; ++failures) {
    Text error;
    try {
      auto download = downloader_->DownloadAssetBundle(*assetUrl, false, {*this, &AssetBundleModule::OnDownloading});
      while (download->keepWaiting()) co_await nextFrame();
      bool isReceived = !download->isError() && !download->isDelay();
      // The byte count and the error message are read before Dispose(), which drops the request
      // and would turn the count into 0.
      if (isReceived && hasSize(*assetUrl, download->GetDownloadedBytes())) co_return;
      error = isReceived ? "The size is wrong" : download->GetErrorMsg();
      download->Dispose();
      // Otherwise the wrong content could be taken for a present archive at the next attempt.
      if (isReceived) AssetBundleUtil::ClearAllCachedVersions(assetUrl->name);
    } catch (const Error& failure) {  // an old version can't be deleted
      error = failure.message();
    }
    // The number counts down the attempts, from 5 at the first failure to 1 at the last.
    Log(format("{0} - {1} ({2})", assetUrl->name, RETRY_COUNT - failures, error));
    isDiskFull = !hasSpace(assetUrl->size);
    // A full disk ends the loop at once, as waiting a second wouldn't free space.
    bool isLast = isDiskFull || failures + 1 == RETRY_COUNT;
    // Replaces the log line on the screen.
    LoadStep(isLast ? Text("") : LocalStringMgr::GetBuiltInMsg("download.retry"), 0, 0, 0);
    if (isLast) break;
    co_await seconds(1);
  }
  Fail(isDiskFull ? Text("download.nospace") : "Assetbundle Download failed " + assetUrl->name.str(),
       ErrorNextAction::QuitApp);
  while (true) co_await nextFrame();  // until the application quits
}

void AssetBundleModule::onDownloaded(AssetUrl& assetUrl, const Hash128& downloadedHash) {
  // Replaces an earlier entry of the same name. The new one has no dependencies until
  // buildAssetBundleDBs() adds them.
  dbs_.set(assetUrl.name, make<AssetBundleDB>(assetUrl.name, downloadedHash, assetUrl.crc));
  assetUrl.onDownloaded();
}

void AssetBundleModule::OnDownloading(const AssetBundleDownloader::Download& download) {
  // Reports 0 completed bytes, because the size of an archive is counted once, when it is
  // finished.
  LoadStep(nullptr, 0, download.GetProgress(), download.GetSpeed());
}

void AssetBundleModule::buildAssetBundleDBs() {
  auto& manifest = AssetBundleDownloader::manifest();
  for (auto [name, db] : dbs_) {
    // Makes repeated calls after each batch harmless: archives that were added before are left
    // alone.
    if (bundleMgr_->HasAssetBundleLoaded(name)) continue;
    // Linked before the archive is added, because AddCustomBundle() opens it immediately.
    // Dependencies that aren't in dbs_ are left out.
    for (auto& dependency : manifest->dependencies(name))
      if (auto other = dbs_.get(dependency)) db->AddDependency(other);
    try {
      if (name.view().starts_with("customassetbundles/"))
        bundleMgr_->AddCustomBundle(*db);
      else if (name.view().starts_with("map/"))
        bundleMgr_->AddLevelBundle(db);
      else
        bundleMgr_->AddAssetBundle(db);
    } catch (const files::DiskFullError&) {
      Logger::exception();
      // A full disk ends the loop, while another error below costs just the one archive.
      return Fail("download.nospace", ErrorNextAction::QuitApp);
    } catch (const Error&) {
      Logger::exception();
    }
  }
}

void AssetBundleModule::UnloadAssetBundle(const Text& bundle) {
  // Searches dbs_ and thus finds maps too, which the manager's method of the same name doesn't.
  // Archives with KeepAlways stay open.
  if (auto db = dbs_.get(bundle)) db->Unload();
}

void AssetBundleModule::ClearAllCached() {
  for (auto [name, url] : dataStatus()->assets) AssetBundleUtil::ClearAllCachedVersions(url->name);
}

void AssetBundleModule::RegisterCallback(const Text& bundle, Callback<Text> onBundleLoaded) {
  bundleLoadedCallbacks_.add({bundle, std::move(onBundleLoaded)});
}

void AssetBundleModule::UnregisterCallback(const Callback<Text>& onBundleLoaded) {
  // Removes the callback for every archive it was registered for.
  bundleLoadedCallbacks_.removeIf([&](auto& pair) { return pair.second == onBundleLoaded; });
}

const List<Ref<ICustomAssetBundleInfo>>& AssetBundleModule::customAssetBundleInfos() {
  // Created at the first call and then shared. A type that is missing here makes
  // GetCustomAssetBundleInfo() return null.
  static const List<Ref<ICustomAssetBundleInfo>> infos = {
      make<TableAssetBundleInfo>(), make<LocalStringAssetBundleInfo>(), make<CollisionDataAssetBundleInfo>()};
  return infos;
}

}  // namespace Kelvo
