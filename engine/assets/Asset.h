#pragma once
#include "engine/assets/Archive.h"

namespace engine {

class Node;
Ref<Node> loadTemplate(std::string_view path);

// Returns the name of an asset in archives: "assets/data/ui/sword.png" for "ui/sword.png".
std::string assetName(std::string_view path);

// Loads an asset by its path: loadAsset<Texture>("ui/sword.png"). Searches the open archives, then the built-in assets.
// Returns null if there is no asset of that name and type.
template <class T>
Ref<T> loadAsset(std::string_view path) {
  if constexpr (std::is_same_v<T, Node>) {
    return loadTemplate(path);
  } else {
    auto name = assetName(path);
    for (auto& archive : Archive::opened())
      if (auto found = archive->load<T>(name)) return found;
    return Archive::builtIn().load<T>(name);
  }
}

// Loader for files that contain the fields of one record, in the format of components in templates:
//   fileLoaders().set(".effect", loadRecordFile<EffectData>);
// The record gets the name of its file.
void readRecord(const AssetFile& file, Record& record);
template <class T>
void loadRecordFile(AssetFile& file) {
  auto record = make<T>();
  readRecord(file, *record);
  record->name = file.title();
  file.add(record);
}

// A Ref to an asset for field lists. Templates store the path of the asset.
template <class T>
class Asset : public Ref<T> {
 public:
  Asset() = default;
  Asset(Ref<T> asset) : Ref<T>(std::move(asset)) {}
  Asset(std::nullptr_t) {}
  Asset(Ref<T> asset, Text path) : Ref<T>(std::move(asset)), path_(std::move(path)) {}
  const Text& path() const { return path_; }  // absent if the asset was created by code

 private:
  Text path_;
};

// An Asset member of a field list. Synchronizers that support assets receive it through ISynchronizer::customValue(),
// with the type "Asset".
struct AssetField {
  virtual const Text& path() const = 0;
  virtual Object* object() const = 0;
  virtual void set(Object* object, const Text& path) = 0;  // the object must come from a field of the same type
  // Becomes null if the asset is missing or has another type; the path stays. `file` refers to the asset, or is null.
  virtual void load(const Text& path, const AssetFile* file) = 0;
};
void syncAsset(ISynchronizer& s, AssetField& field);

template <class T>
void syncMember(ISynchronizer& s, Asset<T>& member) {
  struct Field final : AssetField {
    explicit Field(Asset<T>& m) : asset(m) {}
    const Text& path() const override { return asset.path(); }
    Object* object() const override { return asset.object(); }
    void set(Object* object, const Text& path) override { asset = {Ref<T>(static_cast<T*>(object)), path}; }
    void load(const Text& path, const AssetFile* file) override {
      Ref<T> found;
      if (file) found = file->find<T>(assetName(path));
      if (!found) found = loadAsset<T>(path);
      asset = {found, path};
    }
    Asset<T>& asset;
  } field(member);
  syncAsset(s, field);
}

}  // namespace engine
