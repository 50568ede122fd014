#pragma once
#include "engine/assets/Archive.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/util/Hash.h"

namespace Kelvo {

ENUM(AssetBundleKeepLevel, None, KeepAlways);

// An archive of the manifest that is stored on the device. It opens on first use, together with its dependencies.
class AssetBundleDB : public Object {
 public:
  AssetBundleDB(Text assetBundleName, const Hash128& hash, uint32_t crc);

  const Text& name() const { return assetBundleName_; }
  Text Hash() const { return toText(hash_); }
  uint32_t crc() const { return crc_; }
  AssetBundleKeepLevel keepLevel() const { return keepLevel_; }
  int64_t loadFromFileTime() const { return loadFromFileTime_; }  // duration of the last Load() in milliseconds
  bool isOpen() const { return bundle_ && !bundle_->isDestroyed(); }

  void AddDependency(Ref<AssetBundleDB> db);
  Ref<Archive> Get();  // null if the archive can't be opened
  void Load();
  void LoadAsync(List<Ref<AsyncOp>>& requests);
  void Unload();  // only closes archives that needn't stay open; loaded assets remain valid
  void ReloadIfLoaded();

 private:
  bool isVoice() const;
  std::string FindFile() const;  // logs an error and returns an empty string if the archive isn't on the device
  void onOpened(Ref<Archive> archive);

  const Text assetBundleName_;
  const Hash128 hash_;
  const uint32_t crc_;
  const AssetBundleKeepLevel keepLevel_;
  int64_t loadFromFileTime_ = 0;
  Ref<Archive> bundle_;
  Ref<AsyncOp> loading_;
  List<Ref<AssetBundleDB>> dependencies_ = empty;
};

}  // namespace Kelvo
