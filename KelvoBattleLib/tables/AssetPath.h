#pragma once
#include <functional>

#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// An asset as design rows name it, "Characters/Hero01/Body/Hero01.png", and where the client finds it: the archive
// "characters/characters_hero01" and the name in there, "Hero01.png". A path without text is none.
class AssetPath {
 public:
  AssetPath() = default;
  explicit AssetPath(std::string_view path);  // throws for an archive of a split bundle without its second folder
  static AssetPath ofFullpath(std::string_view bundle, std::string_view fullpath);  // the name is the whole path

  bool isNone() const { return path_.isEmpty(); }
  bool isEmpty() const { return isNone() || assetname_.isEmpty(); }  // also a bare folder
  const Text& path() const { return path_; }
  const Text& bundle() const { return bundle_; }
  const Text& assetname() const { return assetname_; }
  int32_t hashcode() const { return hashcode_; }  // stored data holds it

  // Whatever kind of asset they name. Folders count in any letter case, the name as it is written.
  friend bool operator==(const AssetPath& a, const AssetPath& b);

 protected:
  void syncParts(ISynchronizer& s);

 private:
  Text path_, bundle_, assetname_;
  int32_t hashcode_ = 0;
};

// Cache for what the client loaded last for a path, perhaps in a variant. A copy of the path begins without it.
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
  mutable Ref<Object> object_;  // rows don't change, what is loaded for them does
  mutable Text variant_;
};

struct TexturePath : AssetPath {
  using AssetPath::AssetPath;
  LoadedAsset sprite;
};
struct ResourcePath : AssetPath {  // a model, an effect, a screen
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

// In table lines a path may leave out its extension: .png, .template or .wav.
void syncMember(ISynchronizer& s, TexturePath& path);
void syncMember(ISynchronizer& s, ResourcePath& path);
void syncMember(ISynchronizer& s, SoundPath& path);
void syncMember(ISynchronizer& s, MaterialPath& path);

// The same for a text that isn't a cell.
ResourcePath parseResource(std::string_view text);

// Tells whether an asset that a table names is there; the missing ones are logged. Nobody asks as long as it is empty.
inline std::function<bool(const AssetPath&)> resourceChecker;

}  // namespace KelvoBattleLib

template <std::derived_from<KelvoBattleLib::AssetPath> P>
struct std::hash<P> {
  size_t operator()(const P& path) const { return size_t(path.hashcode()); }
};
