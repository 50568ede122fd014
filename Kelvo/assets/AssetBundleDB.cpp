/*
 * Opens one stored archive on demand, together with the archives it depends on. Load() opens the
 * file at once, while LoadAsync() adds a request to the caller's list and onOpened() later takes
 * over the result. Both store the archive in bundle_, which isOpen() tests before work is
 * repeated. AddDependency() has to come before the first load, because an archive that is already
 * open no longer visits its dependencies.
 */
#include "Kelvo/assets/AssetBundleDB.h"

#include "engine/platform/Files.h"
#include "Kelvo/assets/AssetBundleUtil.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/platform/ErrorLineChecker.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace Kelvo {

// Decides whether Unload() may close the archive: "map/town" gives None, while "effect" gives
// KeepAlways and stays open once loaded.
static AssetBundleKeepLevel keepLevelOf(std::string_view name) {
  bool leaves = name.starts_with("customassetbundles/") || name.starts_with("map/");
  return leaves ? AssetBundleKeepLevel::None : AssetBundleKeepLevel::KeepAlways;
}

// keepLevelOf() reads the member, as the parameter has been moved from; this relies on
// assetBundleName_ being declared before keepLevel_.
AssetBundleDB::AssetBundleDB(Text assetBundleName, const Hash128& hash, uint32_t crc)
    : assetBundleName_(std::move(assetBundleName)), hash_(hash), crc_(crc), keepLevel_(keepLevelOf(assetBundleName_)) {}

void AssetBundleDB::AddDependency(Ref<AssetBundleDB> db) {
  if (!dependencies_.contains(db)) dependencies_.add(std::move(db));
}

Ref<Archive> AssetBundleDB::Get() {
  Load();
  return isOpen() ? bundle_ : nullptr;
}

void AssetBundleDB::Load() {
  if (isOpen()) return;
  Stopwatch watch;
  ErrorLineChecker checker("AssetBundleDB", "Load", assetBundleName_);
  bundle_ = nullptr;
  if (auto path = FindFile(); !path.empty()) {
    try {
      bundle_ = Archive::open(path);
    } catch (const Error& failure) {
      MYLOG::Log("AssetBundle", assetBundleName_ + " " + failure.message());
      files::remove(path);  // damaged, so the next start downloads it again
    }
  }
  if (!isVoice()) checker.Check("bundle", bundle_);
  // Taken before the dependencies are loaded, so their time isn't included.
  loadFromFileTime_ = int64_t(watch.milliseconds());
  for (auto& db : dependencies_) db->Load();
  checker.Complete();
}

void AssetBundleDB::LoadAsync(List<Ref<AsyncOp>>& requests) {
  if (isOpen() || loading_) return;
  if (auto path = FindFile(); !path.empty())
    loading_ = requests.add(Archive::openAsync(path, Callback<Ref<Archive>>(*this, &AssetBundleDB::onOpened)));
  for (auto& db : dependencies_) db->LoadAsync(requests);
}

void AssetBundleDB::onOpened(Ref<Archive> archive) {
  if (!archive) return;
  if (loading_ && !isOpen())
    bundle_ = archive;
  else
    archive->unload();  // opened by Load() or unloaded meanwhile
}

// Voices are optional, so a missing archive is no error.
bool AssetBundleDB::isVoice() const { return assetBundleName_.view().find("voice") != std::string_view::npos; }

std::string AssetBundleDB::FindFile() const {
  auto hash = hash_;
  auto versions = AssetBundleUtil::GetCachedVersions(assetBundleName_);
  // If the wanted version is absent, falls back to the last cached one. A voice archive gets no
  // fallback and no log entry.
  if (!versions.contains(hash)) {
    if (isVoice()) return {};
    Logger::error(format("UNMATCH BUNDLE VER: {0} - {1} {2}", assetBundleName_, Hash(), versions.size()));
    if (versions.isEmpty()) return {};
    hash = versions.last();
  }
  return AssetBundleUtil::GetCachedPath(assetBundleName_, hash);
}

void AssetBundleDB::Unload() {
  // Cleared even if the archive stays open, so that onOpened() closes a result that arrives after
  // this point.
  loading_ = nullptr;
  if (!isOpen() || keepLevel_ == AssetBundleKeepLevel::KeepAlways) return;
  bundle_->unload();
  bundle_ = nullptr;
}

void AssetBundleDB::ReloadIfLoaded() {
  if (!isOpen()) return;
  Unload();
  Load();
}

}  // namespace Kelvo
