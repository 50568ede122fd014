#pragma once
#include "engine/assets/Archive.h"

namespace engine {

class Node;
Ref<Node> loadTemplate(std::string_view path);

// "ui/sword.png" stands in archives as "assets/data/ui/sword.png".
std::string assetName(std::string_view path);

// The way to an asset: loadAsset<Texture>("ui/sword.png"). It comes from the first open archive that has it, or from
// the built-in ones. None when there is none of that name and kind.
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

// The loader for a kind of file that holds the fields of one record, written as those of components in templates:
//   fileLoaders().set(".effect", loadRecordFile<EffectData>);
// The record is named after its file.
void readRecord(const AssetFile& file, Record& record);
template <class T>
void loadRecordFile(AssetFile& file) {
  auto record = make<T>();
  readRecord(file, *record);
  record->name = file.title();
  file.add(record);
}

// An asset in the field list of a component: a template names it by its path. It holds the same object as a Ref.
template <class T>
class Asset : public Ref<T> {
 public:
  Asset() = default;
  Asset(Ref<T> asset) : Ref<T>(std::move(asset)) {}
  Asset(std::nullptr_t) {}
  Asset(Ref<T> asset, Text path) : Ref<T>(std::move(asset)), path_(std::move(path)) {}
  const Text& path() const { return path_; }  // absent for one that code made

 private:
  Text path_;
};

// The forms that know assets get one through ISynchronizer::foreign, with the type "Asset".
struct AssetField {
  virtual const Text& path() const = 0;
  virtual Object* object() const = 0;
  virtual void set(Object* object, const Text& path) = 0;  // as a field of the same type held it
  // None when it is missing or of another kind; the path stays. `file` is the asset that refers to it, if there is one.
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
