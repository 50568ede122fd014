#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

namespace engine {

class Archive;
class ArchiveFiles;
class Sprite;

// Text or data file of an archive whose type has no loader.
struct TextAsset : Object {
  explicit TextAsset(Bytes b) : bytes(std::move(b)) {}
  Bytes bytes;
  std::string_view text() const { return {reinterpret_cast<const char*>(bytes.data()), size_t(bytes.size())}; }
};

// File of an archive, from which a loader creates assets.
class AssetFile {
 public:
  const Text& name() const { return name_; }
  Text title() const;  // "sword" for "assets/data/sword.mesh"
  const Bytes& content() const { return content_; }

  // Add the main asset first, then its parts. An asset that is added before it looks up its references can be part of a
  // reference cycle, but such a cycle stays in memory.
  void add(Ref<Object> asset) { assets_.add(std::move(asset)); }

  // Finds a referenced asset by its full name: in the same archive, in open archives that this one depends on, or among
  // the built-in assets. Returns null if there is none.
  template <class T>
  Ref<T> find(std::string_view name) const;

 private:
  friend class Archive;
  AssetFile(Archive& archive, Text name, Bytes content, List<Ref<Object>>& assets)
      : archive_(archive), name_(std::move(name)), content_(std::move(content)), assets_(assets) {}
  Archive& archive_;
  Text name_;
  Bytes content_;
  List<Ref<Object>>& assets_;
};

// Loaders by file extension, such as ".png". The module that defines an asset type adds its loader at startup. Files
// without a loader become a TextAsset.
using FileLoader = void (*)(AssetFile&);
Dict<Text, FileLoader>& fileLoaders();

class AssetLoad;

// Archive of assets: a zip file or a folder, whose files have full asset names. "archive.json" contains the name of the
// archive, and of those that its assets refer to: {"name": "ui", "dependencies": ["font"]}.
//
// Loaded assets are cached, so the same name returns the same object. Names ignore case, and the extension can be
// omitted. For the main thread only.
class Archive : public Object {
 public:
  // Throws an Error if the archive is damaged or unsafe.
  static Ref<Archive> open(std::string_view file);
  static Ref<Archive> open(Bytes archive);  // from the content of the file
  // If the archive can't be opened, logs the reason and passes null to `onDone`.
  static Ref<AsyncOp> openAsync(std::string_view file, Callback<Ref<Archive>> onDone);
  // Creates an archive from the files of a folder, with a prefix before their names. opened() doesn't include it.
  static Ref<Archive> ofFolder(std::string_view folder, std::string_view prefix);
  // Built-in assets, under full asset names: the folder "data", and what is generated from it for the first screens.
  static Archive& builtIn();
  static const List<Ref<Archive>>& opened();

  // Returns null if the asset is missing, has another type, or is damaged, which is logged.
  template <class T>
  Ref<T> load(std::string_view name) {
    return Ref<T>(static_cast<T*>(find(name, [](Object& o) -> void* { return dynamic_cast<T*>(&o); })));
  }
  Ref<AssetLoad> loadAsync(std::string_view name);
  List<Ref<Sprite>> sprites(std::string_view name);

  const Text& name() const { return name_; }
  List<Text> names() const;   // sorted
  List<Text> scenes() const;  // names of the scene files

  // Closes the archive. Assets that are still referenced stay valid.
  void unload();
  bool isDestroyed() const override { return !files_; }

  // Frees unreferenced assets, and returns whether there were any. Called by unloadUnused() (Scene.h). Freed templates
  // are released by the next sweep of nodes, and only then release other assets.
  static bool freeUnused();

  explicit Archive(Ref<ArchiveFiles> files);

 private:
  friend class AssetFile;
  friend class AssetLoad;
  using Cast = void* (*)(Object&);
  struct Entry {
    Text name;
    List<Ref<Object>> assets = empty;
    bool complete = false;  // false before loading, and after some of the assets were freed
  };

  void* find(std::string_view name, Cast cast);
  void* findReference(std::string_view name, Cast cast);
  List<int> matches(std::string_view name) const { return index_.get(lower(name)); }
  // Returns the assets of an entry, and loads them if needed. `content` avoids reading the file again.
  List<Ref<Object>>& assetsOf(int entry, Bytes content = {});

  Ref<ArchiveFiles> files_;
  Text name_ = empty;
  List<Text> dependencies_ = empty;
  List<Entry> entries_ = empty;
  Dict<Text, List<int>> index_;  // by lower-case name, with and without extension
};

// Asset that is being loaded in the background.
class AssetLoad : public AsyncOp {
 public:
  bool done() const override { return done_; }
  template <class T>
  Ref<T> asset() const {
    for (auto& asset : assets_)
      if (auto found = asset.as<T>()) return found;
    return nullptr;
  }

 private:
  friend class Archive;
  List<Ref<Object>> assets_ = empty;
  bool done_ = false;
};

template <class T>
Ref<T> AssetFile::find(std::string_view name) const {
  return Ref<T>(static_cast<T*>(archive_.findReference(name, [](Object& o) -> void* { return dynamic_cast<T*>(&o); })));
}

}  // namespace engine
