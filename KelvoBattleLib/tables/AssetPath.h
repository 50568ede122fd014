#pragma once
#include <functional>

#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// The path of an asset in design rows, such as "Characters/Hero01/Body/Hero01.png", and where the client finds it: the
// archive "characters/characters_hero01" and the name "Hero01.png" in it. An empty path stands for no asset, see
// isAbsent().
class AssetPath {
 public:
  AssetPath() = default;
  explicit AssetPath(std::string_view path);  // throws if the path of a split bundle lacks its second folder
  // Uses the whole path as the asset's name.
  static AssetPath ofFullpath(std::string_view bundle, std::string_view fullpath);

  bool isAbsent() const { return path_.isEmpty(); }
  bool isEmpty() const { return isAbsent() || assetname_.isEmpty(); }  // also true for a folder without an asset
  const Text& path() const { return path_; }
  const Text& bundle() const { return bundle_; }
  const Text& assetname() const { return assetname_; }
  int32_t hashcode() const { return hashcode_; }  // part of stored data, so its algorithm must not change

  // Compares paths of any asset type. Folders ignore case, the asset's name doesn't.
  friend bool operator==(const AssetPath& a, const AssetPath& b);

 protected:
  void syncParts(ISynchronizer& s);

 private:
  Text path_, bundle_, assetname_;
  int32_t hashcode_ = 0;
};

// Caches the object that the client loaded last for a path, optionally in a variant. Copying a path doesn't copy the
// cache.
class LoadedAsset {
 public:
  LoadedAsset() = default;
  LoadedAsset(const LoadedAsset&) {}
  LoadedAsset& operator=(const LoadedAsset&) {
    object_ = nullptr;
    return *this;
  }
  Ref<Object> get(const Text& variant = {}) const { return variant == variant_ ? object_ : nullptr; }
  void set(Ref<Object> object, Text variant = {}) const {
    object_ = std::move(object);
    variant_ = std::move(variant);
  }

 private:
  mutable Ref<Object> object_;  // mutable, since design rows are constant
  mutable Text variant_;
};

struct TexturePath : AssetPath {
  using AssetPath::AssetPath;
  LoadedAsset sprite;
};
struct ResourcePath : AssetPath {  // path of a model, an effect or a screen
  using AssetPath::AssetPath;
};
struct SoundPath : AssetPath {
  using AssetPath::AssetPath;
  bool isVoice() const { return bundle().view().find("voice") != std::string_view::npos; }
  friend void syncMember(ISynchronizer& s, SoundPath& path);
};
struct MaterialPath : AssetPath {
  using AssetPath::AssetPath;
  LoadedAsset material;
  friend void syncMember(ISynchronizer& s, MaterialPath& path);
};

std::string toText(const TexturePath& path);  // [TexturePath]ui.ui/sword.png
std::string toText(const ResourcePath& path);
std::string toText(const SoundPath& path);
std::string toText(const MaterialPath& path);

// In table lines, the extensions .png, .template and .wav may be omitted.
void syncMember(ISynchronizer& s, TexturePath& path);
void syncMember(ISynchronizer& s, ResourcePath& path);
void syncMember(ISynchronizer& s, SoundPath& path);
void syncMember(ISynchronizer& s, MaterialPath& path);

// The same for a text outside a table line.
ResourcePath parseResource(std::string_view text);

// If set, called for each asset path in a table. Returns whether the asset exists; missing ones are logged.
inline std::function<bool(const AssetPath&)> resourceChecker;

}  // namespace KelvoBattleLib

template <std::derived_from<KelvoBattleLib::AssetPath> P>
struct std::hash<P> {
  size_t operator()(const P& path) const { return size_t(path.hashcode()); }
};
