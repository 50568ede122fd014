/*
 * Keeps archives in separate tables for assets, levels and unpacked design data, and serves
 * requests by archive name. Asset requests go through Open(), which opens the archive on first
 * use. Level requests open an archive, ask it for its scene and load that. Custom archives are
 * unpacked into a folder, closed, and registered with FileSystemDataProvider. An archive has to be
 * added before it is requested: an unknown name gives null or has no effect.
 */
#include "Kelvo/assets/AssetBundleManager.h"

#include "engine/assets/Zip.h"
#include "engine/platform/Files.h"
#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetBundleUtil.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {
namespace {

// Finished when no request is pending. An empty list is finished at once, for example if the
// archive was already open.
struct BundleOperation : AsyncOp {
  bool done() const override {
    return !requests.any([](auto& request) { return !request->done(); });
  }
  List<Ref<AsyncOp>> requests = empty;
};

// Closes the archive when done() first returns true.
struct LevelOperation : AsyncOp {
  bool done() const override {
    if (request && !request->done()) return false;
    // The exchange clears `db`, so repeated polling closes the archive just once; `db` is mutable
    // because done() is const. Without a request, the first call closes it.
    if (auto open = std::exchange(db, nullptr)) open->Unload();
    return true;
  }
  float progress() const override { return request ? request->progress() : 1.f; }
  Ref<AsyncOp> request;
  mutable Ref<AssetBundleDB> db;
};

// Returns the name of the first scene in an archive, without folder and extension.
Text sceneOf(const Ref<Archive>& archive) {
  // "Assets/Scenes/Old.Town.unity" gives "Old.Town", since only the part after the last dot is cut
  // off.
  auto scenes = archive ? archive->scenes() : List<Text>();
  if (scenes.isEmpty()) return nullptr;
  auto name = AssetBundleUtil::FileName(scenes.first());
  return name.view().substr(0, name.view().rfind('.'));
}

std::string textIn(const std::string& folder, std::string_view name) {
  // A missing file reads as empty text, so a folder that was never unpacked doesn't match the
  // archive's hash.
  auto path = files::inside(folder, name);
  return files::exists(path) ? files::readText(path) : "";
}

// Returns false if the archive is damaged, which leaves the folder incomplete.
bool unpack(const Bytes& content, const std::string& folder) {
  ZipReader zip(content);
  for (int i = 0; i < zip.entries().size(); ++i) {
    auto name = zip.entries()[i].name.view();
    // Names that end in a slash are folders and have no content; DS_Store files are metadata of
    // macOS.
    if (name.ends_with('/') || name.find("DS_Store") != name.npos) continue;
    Bytes file;
    try {
      file = zip.read(i);
    } catch (const Error&) {
      Logger::log("Zip file failed intergrity check!!");
      return false;
    }
    files::writeUnflushed(files::inside(folder, name), file);
  }
  files::flush(folder);  // before the hashes, which declare the folder complete
  return true;
}

// Returns the folder with the unpacked files of an archive. Unpacks them again if they have changed. Throws if the disk
// is full, and returns an empty string on other failures.
std::string LoadCustomFromZippedBundle(AssetBundleDB& db) try {
  auto folder = AssetBundleManager::GetCustomAssetBundleFolder(db.name());
  auto archive = db.Get();
  if (!archive) return {};
  auto fileName = AssetBundleUtil::FileName(db.name());
  // "customassetbundles/etclist" leads to "Assets/Data/_CustomAssetBundles/etclist", where ".txt"
  // holds the hash of the ZIP file and ".bytes" the ZIP file itself.
  auto asset = "Assets/Data/_CustomAssetBundles/" + fileName.str().substr(0, fileName.view().rfind('.'));
  auto zipHashAsset = archive->load<TextAsset>(asset + ".txt");
  std::string zipHash(zipHashAsset ? zipHashAsset->text() : "");
  // Both the version of the archive and the hash of its ZIP file must match. This is tested before
  // the ZIP file is loaded, so an unchanged archive costs little.
  if (textIn(folder, "hash") == db.Hash() && textIn(folder, "ziphash") == zipHash) return folder;

  // Removes the old hashes along with the old files, so that an interrupted unpacking is repeated
  // and no file of a former version remains.
  files::remove(folder);
  files::makeFolder(folder);
  auto zip = archive->load<TextAsset>(asset + ".bytes");
  if (!zip || !unpack(zip->bytes, folder)) {
    AssetBundleUtil::ClearAllCachedVersions(db.name());  // damaged, so the next start downloads it again
    return {};
  }
  // Written last, because matching hashes make the next start use the folder as it is.
  files::write(files::inside(folder, "ziphash"), zipHash);
  files::write(files::inside(folder, "hash"), db.Hash());
  return folder;
} catch (const files::DiskFullError&) {
  // Passed on so that buildAssetBundleDBs() can report the lack of space and stop; other errors
  // become an empty string, which AddCustomBundle() turns into its own error.
  throw;
} catch (const Error&) {
  Logger::exception("Zip file Error!!!");
  return {};
}

}  // namespace

void AssetBundleManager::AddAssetBundle(Ref<AssetBundleDB> db) {
  if (!assetDBs_.has(db->name())) assetDBs_.add(db->name(), db);
}
void AssetBundleManager::AddLevelBundle(Ref<AssetBundleDB> db) {
  if (!levelDBs_.has(db->name())) levelDBs_.add(db->name(), db);
}

void AssetBundleManager::AddCustomBundle(AssetBundleDB& db) {
  if (customBundles_.has(db.name())) return;
  Logger::log("AddCustomBundle " + db.name());
  auto folder = LoadCustomFromZippedBundle(db);
  // The data is read from the folder from now on. Closing comes before the check, so a failed
  // archive doesn't stay open either.
  db.Unload();
  if (folder.empty()) throw Error("customassetbundle.failedtodecompress " + db.name().str());
  FileSystemDataProvider::addAssetBundleFolder(db.name(), folder);
  Logger::log(format("addAssetBundleFolder {0} -> {1}", db.name(), folder));
  // Recorded last, so an archive that failed is tried again by the next buildAssetBundleDBs().
  customBundles_.add(db.name());
}

bool AssetBundleManager::HasAssetBundleLoaded(const Text& bundle) const {
  return assetDBs_.has(bundle) || levelDBs_.has(bundle) || customBundles_.has(bundle);
}

std::string AssetBundleManager::GetCustomAssetBundleFolder(const Text& bundle) {
  return files::inside(files::dataFolder(), bundle);
}

Text AssetBundleManager::makeCacheKey(const Text& typeName, const Text& bundle, const Text& asset) {
  // The type "Texture", archive "ui" and asset "icon" give "[Texture]ui/icon".
  return format("[{0}]{1}/{2}", typeName, bundle, asset);
}

Ref<Archive> AssetBundleManager::Open(const Text& bundle) {
  if (auto db = assetDBs_.get(bundle)) return db->Get();
  Logger::warning("AssetBundleManager.GetLoadedAssetBundle asset is NULL => " + bundle);
  return nullptr;
}

Ref<AssetLoad> AssetBundleManager::LoadAssetAsync(const Text& bundle, const Text& asset, bool withFullPath) {
  auto archive = bundle.isEmpty() || asset.isEmpty() ? nullptr : Open(bundle);
  return archive ? archive->loadAsync(withFullPath ? asset.str() : assetName(asset)) : nullptr;
}

Ref<AsyncOp> AssetBundleManager::LoadLevelAsync(const Text& bundle, const Text&, bool isAdditive) {
  auto db = levelDBs_.get(bundle);
  if (!db) return nullptr;
  auto scene = sceneOf(db->Get());
  auto operation = make<LevelOperation>();
  // Keeps the archive open while the scene loads; done() closes it afterwards. If the archive has
  // no scene, the operation has no request and is finished at the first poll.
  operation->db = db;
  if (scene.isAbsent())
    Logger::warning("bundle is null and scenePaths.Length is 0");
  else
    operation->request = loadScene(scene, isAdditive);
  return operation;
}

// Opens a level archive and its dependencies in advance, without loading the scene. Null means the
// name is unknown, not that opening failed.
Ref<AsyncOp> AssetBundleManager::LoadBundleAsync(const Text& bundle) {
  auto db = levelDBs_.get(bundle);
  if (!db) return nullptr;
  auto operation = make<BundleOperation>();
  db->LoadAsync(operation->requests);
  return operation;
}

void AssetBundleManager::LoadLevel(const Text& bundle, const Text& level, bool isAdditive) {
  auto db = levelDBs_.get(bundle);
  if (!db) return;
  auto scene = sceneOf(db->Get());
  // The caller's level name is used if the archive can't be opened or lists no scene.
  loadSceneNow(scene.isAbsent() ? level : scene, isAdditive);
}

List<Text> AssetBundleManager::GetAllAssetPaths(const Text& bundle) {
  auto archive = Open(bundle);
  if (!archive) return nullptr;
  auto names = archive->names();
  // Callers have to compare with lower-case paths.
  for (auto& name : names) name = lower(name);
  return names;
}

void AssetBundleManager::UnloadAssetBundle(const Text& bundle) {
  if (auto db = assetDBs_.get(bundle)) db->Unload();
}

void AssetBundleManager::ReloadAllBundle() {
  for (auto [name, db] : assetDBs_) db->ReloadIfLoaded();
}

}  // namespace Kelvo
