#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

namespace engine {

class Archive;
class ArchiveFiles;
class Sprite;

// Text or data file of an archive, of a kind that has no loader of its own.
struct TextAsset : Object {
  explicit TextAsset(Bytes b) : bytes(std::move(b)) {}
  Bytes bytes;
  std::string_view text() const { return {reinterpret_cast<const char*>(bytes.data()), size_t(bytes.size())}; }
};

// File of an archive, as a loader gets it to make assets of it.
class AssetFile {
 public:
  const Text& name() const { return name_; }
  Text title() const;  // "sword" of "assets/data/sword.mesh"
  const Bytes& content() const { return content_; }

  // The main asset comes first, its parts follow. Added before the references are looked up, it may take part in a
  // circle of them; such a circle stays in memory.
  void add(Ref<Object> asset) { assets_.add(std::move(asset)); }

  // An asset that this one refers to by its full name: from its own archive, the open ones that this depends on, or the
  // built-in assets.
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

// How files become assets, by their extension: ".png". The package that defines a kind of asset adds its row at the
// start; a file without a row is a TextAsset.
using FileLoader = void (*)(AssetFile&);
Dict<Text, FileLoader>& fileLoaders();

class AssetLoad;

// An open archive of assets: a zip file or a folder, with ordinary files under their full asset names. "archive.json"
// tells its name and the archives that its assets refer to: {"name": "ui", "dependencies": ["font"]}.
//
// It keeps what it loaded, so that the same name gives the same object. Names match in any case, and also without their
// extension. For the main thread.
class Archive : public Object {
 public:
  // Refuses an archive that is damaged or unsafe with an Error.
  static Ref<Archive> open(std::string_view file);
  static Ref<Archive> open(Bytes archive);  // the content of the file
  // The reply is none when the archive is refused; the log then tells why.
  static Ref<AsyncOp> openAsync(std::string_view file, Callback<Ref<Archive>> onDone);
  // The files of a folder, each with the prefix before its name. It doesn't count as opened.
  static Ref<Archive> ofFolder(std::string_view folder, std::string_view prefix);
  // Built-in assets: the folder "data" of the application, under full asset names.
  static Archive& builtIn();
  static const List<Ref<Archive>>& opened();

  // None for a missing asset, one of another kind, and a damaged one, which is logged.
  template <class T>
  Ref<T> load(std::string_view name) {
    return Ref<T>(static_cast<T*>(find(name, [](Object& o) -> void* { return dynamic_cast<T*>(&o); })));
  }
  Ref<AssetLoad> loadAsync(std::string_view name);
  List<Ref<Sprite>> sprites(std::string_view name);

  const Text& name() const { return name_; }
  List<Text> names() const;   // sorted
  List<Text> scenes() const;  // those of them that are scenes

  // Closes the archive. Assets in use live on.
  void unload();
  bool gone() const override { return !files_; }

  // The part of unloadUnused() (Scene.h) that falls to archives: frees the assets that nothing refers to, and is true
  // if there were any. Templates go with the next sweep of nodes, and only then let go of other assets.
  static bool freeUnused();

  explicit Archive(Ref<ArchiveFiles> files);

 private:
  friend class AssetFile;
  friend class AssetLoad;
  using Cast = void* (*)(Object&);
  struct Entry {
    Text name;
    List<Ref<Object>> assets = empty;
    bool complete = false;  // false before loading, and when a part of the assets was freed
  };

  void* find(std::string_view name, Cast cast);
  void* findReference(std::string_view name, Cast cast);
  List<int> matches(std::string_view name) const { return index_.get(lower(name)); }
  // Loads them when needed; `content` spares reading the file.
  List<Ref<Object>>& assetsOf(int entry, Bytes content = {});

  Ref<ArchiveFiles> files_;
  Text name_ = empty;
  List<Text> dependencies_ = empty;
  List<Entry> entries_ = empty;
  Dict<Text, List<int>> index_;  // by lower-case name, with and without extension
};

// An asset whose file is read in the background.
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
