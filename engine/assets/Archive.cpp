/*
 * Opens zip files and folders as archives and loads their assets on first use. The constructor
 * lists the files and indexes them by name; find() goes through matching entries, assetsOf()
 * passes their content to the loader for the extension, and the results stay in the entry until
 * freeUnused() or unload() drops them. findReference() goes on to open dependencies and the
 * built-in archive. The asynchronous methods only read files in the background and leave the rest
 * to the main thread.
 */
#include "engine/assets/Archive.h"

#include "engine/assets/Manifest.h"
#include "engine/assets/Sprite.h"
#include "engine/assets/Zip.h"
#include "engine/platform/Files.h"
#include "engine/platform/Threads.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Json.h"

namespace engine {
namespace {

// --- built-in asset types

// A sprite that is part of a texture, or of an atlas.
struct SpriteFile : Record {
  Text atlas, texture;
  SpriteShape shape;
  FIELDS(atlas, texture, shape)
};
struct AtlasFile : Record {
  Text tag, texture;
  List<SpriteShape> sprites;
  FIELDS(tag, texture, sprites)
};
// Content of "archive.json" in an archive.
struct ArchiveInfo : Record {
  Text name = "";
  List<Text> dependencies;
  FIELDS(name, dependencies)
};
RECORDS(SpriteFile, AtlasFile, ArchiveInfo)

constexpr std::string_view infoName = "archive.json";

Ref<Texture> textureOf(const AssetFile& file, const Text& name) {
  auto texture = file.find<Texture>(name);
  if (!texture) throw Error(format("The texture {0} is missing", name));
  return texture;
}

void loadPicture(AssetFile& file) {
  auto texture = Texture::decode(file.content());
  file.add(texture);
  file.add(make<Sprite>(texture));
}

// With a texture, the shape is applied to it directly. Without one, the sprite gets only the names
// of its atlas and shape.
void loadSprite(AssetFile& file) {
  SpriteFile sprite;
  fromJson(textOf(file.content()), sprite);
  file.add(sprite.texture.isEmpty() ? make<Sprite>(sprite.atlas, sprite.shape.name)
                                    : make<Sprite>(textureOf(file, sprite.texture), sprite.shape));
}

void loadAtlas(AssetFile& file) {
  AtlasFile source;
  fromJson(textOf(file.content()), source);
  auto atlas = make<SpriteAtlas>();
  atlas->tag = source.tag;
  atlas->texture = textureOf(file, source.texture);
  atlas->sprites = source.sprites;
  file.add(atlas);
  // An atlas with 3 shapes thus leaves 4 assets in its entry, and sprites() can return all its
  // sprites at once.
  for (auto& shape : source.sprites) file.add(make<Sprite>(atlas->texture, shape));
}

void loadManifest(AssetFile& file) {
  auto manifest = make<Manifest>();
  fromJson(textOf(file.content()), *manifest);
  file.add(manifest);
}

void loadText(AssetFile& file) { file.add(make<TextAsset>(file.content())); }

// Returns the extension with its dot: ".png" for "ui/a.png". The search also stops at a slash, so
// the dot in "v1.2/readme" isn't taken for the start of one.
std::string_view extensionOf(std::string_view name) {
  auto dot = name.find_last_of("./");
  return dot == name.npos || name[dot] == '/' ? "" : name.substr(dot);
}

List<Ref<Archive>>& openArchives() {
  static List<Ref<Archive>> archives = empty;
  return archives;
}

}  // namespace

Text AssetFile::title() const {
  auto name = name_.view();
  name.remove_suffix(extensionOf(name).size());
  // "ui/Sword.png" becomes "Sword". Without a folder, rfind() returns npos, and npos + 1 is 0, so
  // the whole name remains.
  return name.substr(name.rfind('/') + 1);
}

Dict<Text, FileLoader>& fileLoaders() {
  static Dict<Text, FileLoader> loaders = {{".png", loadPicture},   {".jpg", loadPicture}, {".jpeg", loadPicture},
                                           {".sprite", loadSprite}, {".atlas", loadAtlas}, {".manifest", loadManifest}};
  return loaders;
}

// Files of an archive, which can be read on any thread.
class ArchiveFiles : public Object {
 public:
  // A name's position in this list is the number that read() expects, so the order must not change
  // during the object's life.
  virtual List<Text> names() const = 0;
  virtual Bytes read(int file) const = 0;
};

namespace {

struct ZippedFiles : ArchiveFiles {
  explicit ZippedFiles(std::string_view path) : zip(path) {}
  explicit ZippedFiles(Bytes archive) : zip(std::move(archive)) {}
  List<Text> names() const override {
    List<Text> names = empty;
    for (auto& entry : zip.entries()) names.add(entry.name);
    return names;
  }
  Bytes read(int file) const override { return zip.read(file); }
  ZipReader zip;
};

// Lists the folders once, so files added later don't appear. `prefix` is part of the names only;
// read() uses the folder and the name found in it.
struct FolderFiles : ArchiveFiles {
  FolderFiles(const List<Text>& folders, Text p) : prefix(std::move(p)) {
    for (auto& folder : folders)
      for (auto& name : files::list(folder, true)) found.add({folder, name});
  }
  List<Text> names() const override {
    return found.convertAll([&](auto& file) { return prefix + file.name; });
  }
  Bytes read(int file) const override { return files::read(files::inside(found[file].folder, found[file].name)); }
  struct File {
    Text folder, name;
  };
  Text prefix;
  List<File> found = empty;
};

}  // namespace

Archive::Archive(Ref<ArchiveFiles> files) : files_(std::move(files)) {
  auto names = files_->names();
  for (int i = 0; i < names.size(); ++i) {
    Text& name = names[i];
    // Added for folders and archive.json too, so that an entry has the same number as its file in
    // files_.
    entries_.add({name});
    if (name.view().ends_with('/')) continue;
    if (name == infoName) {
      ArchiveInfo info;
      fromJson(textOf(files_->read(i)), info);
      name_ = info.name;
      dependencies_ = info.dependencies;
      continue;
    }
    // "UI/Sword.png" is indexed as "ui/sword.png" and "ui/sword". Files that share a key, such as
    // Sword.png and Sword.sprite, are collected in one list.
    std::string key = lower(name);
    index_.getOrAdd(key).add(i);
    if (auto extension = extensionOf(key); !extension.empty())
      index_.getOrAdd(key.substr(0, key.size() - extension.size())).add(i);
  }
}

Ref<Archive> Archive::open(std::string_view file) { return openArchives().add(make<Archive>(make<ZippedFiles>(file))); }
Ref<Archive> Archive::open(Bytes archive) {
  return openArchives().add(make<Archive>(make<ZippedFiles>(std::move(archive))));
}

// On failure, the error is logged and onDone gets a null archive. The main thread adds the archive
// to the open ones, and `finished` is set before onDone, which thus finds the operation done.
Ref<AsyncOp> Archive::openAsync(std::string_view file, Callback<Ref<Archive>> onDone) {
  struct Opening : AsyncOp {
    bool finished = false;
    bool done() const override { return finished; }
  };
  auto opening = make<Opening>();
  runInBackground([opening, onDone, path = std::string(file)] {
    Ref<Archive> archive;
    try {
      archive = make<Archive>(make<ZippedFiles>(path));
    } catch (...) {
      Logger::exception();
    }
    postToMain([opening, onDone, archive] {
      if (archive) openArchives().add(archive);
      opening->finished = true;
      onDone(archive);
    });
  });
  return opening;
}

// Doesn't add the archive to the open ones, so findReference() won't find it as a dependency, and
// the caller must keep the reference.
Ref<Archive> Archive::ofFolder(std::string_view folder, std::string_view prefix) {
  return make<Archive>(make<FolderFiles>(List<Text>{folder}, prefix));
}

Archive& Archive::builtIn() {
  static auto archive = make<Archive>(make<FolderFiles>(List<Text>{"data", "build/world/builtin"}, "assets/data/"));
  return *archive;
}

const List<Ref<Archive>>& Archive::opened() { return openArchives(); }

List<Text> Archive::names() const {
  List<Text> names = empty;
  for (auto& entry : entries_)
    if (!entry.name.view().ends_with('/') && entry.name != infoName) names.add(entry.name);
  std::sort(names.begin(), names.end());
  return names;
}

List<Text> Archive::scenes() const {
  auto scenes = names();
  scenes.removeIf([](auto& name) { return !equalsIgnoreCase(extensionOf(name), ".scene"); });
  return scenes;
}

void* Archive::find(std::string_view name, Cast cast) {
  auto pick = [&](int entry) -> void* {
    for (auto& asset : entries_[entry].assets)
      if (void* found = cast(*asset)) return found;
    return nullptr;
  };
  for (int entry : matches(name)) {
    // An entry partly emptied by freeUnused() is incomplete but may still hold the asset, which is
    // then returned without reading the file again.
    if (void* found = pick(entry)) return found;
    assetsOf(entry);
    if (void* found = pick(entry)) return found;
  }
  return nullptr;
}

void* Archive::findReference(std::string_view name, Cast cast) {
  if (void* found = find(name, cast)) return found;
  for (auto& other : openArchives())
    if (dependencies_.contains(other->name()))
      if (void* found = other->find(name, cast)) return found;
  return builtIn().find(name, cast);
}

List<Ref<Object>>& Archive::assetsOf(int entry, Bytes content) {
  auto& [name, assets, complete] = entries_[entry];
  if (complete || isDestroyed()) return assets;
  complete = true;  // set first: a circular reference gets the assets added so far
  try {
    if (content.isAbsent()) content = files_->read(entry);
    AssetFile file(*this, name, std::move(content), assets);
    fileLoaders().get(lower(extensionOf(name)), loadText)(file);
  } catch (...) {
    Logger::exception(format("The asset {0} of the archive {1} can't be loaded", name, name_));
    // `complete` stays true, so a broken asset is logged once and not tried again at each request.
    assets.clear();
  }
  return assets;
}

Ref<AssetLoad> Archive::loadAsync(std::string_view name) {
  struct Content {
    int entry;
    bool loaded;
    Bytes bytes;
  };
  List<Content> contents = empty;
  // Entries are looked up before the thread starts, which then works on this copy and on its own
  // reference to the files, so that unload() can't take them away.
  for (int entry : matches(name)) contents.add({entry, entries_[entry].complete});

  auto load = make<AssetLoad>();
  // Reads and unpacks files in the background. Loaders create game objects, so they must run on the main thread.
  runInBackground([load, self = Ref(this), files = files_, contents]() mutable {
    for (auto& [entry, loaded, bytes] : contents) {
      try {
        if (!loaded) bytes = files->read(entry);
      } catch (const Error&) {
        // The main thread tries again and logs the error.
      }
    }
    postToMain([load, self, contents] {
      load->done_ = true;
      if (self->isDestroyed()) return;
      for (auto& [entry, loaded, bytes] : contents) load->assets_.addAll(self->assetsOf(entry, bytes));
    });
  });
  return load;
}

List<Ref<Sprite>> Archive::sprites(std::string_view name) {
  List<Ref<Sprite>> sprites = empty;
  for (int entry : matches(name))
    for (auto& asset : assetsOf(entry))
      if (auto sprite = asset.as<Sprite>()) sprites.add(sprite);
  return sprites;
}

void Archive::unload() {
  // The list of open archives may hold the last reference, so this one keeps the object alive
  // until the end of the method.
  Ref self = this;
  openArchives().remove(self);
  files_ = nullptr;
  entries_ = empty;
  index_ = empty;
}

// A count of 1 means that only the entry holds the asset. If a sprite comes after a texture that
// only it uses, the first round frees the sprite and the second the texture.
bool Archive::freeUnused() {
  bool any = false;
  auto archives = openArchives();
  archives.add(&builtIn());
  // Repeats this, since a freed asset may have held the last references to others.
  for (bool freed = true; freed;) {
    freed = false;
    for (auto& archive : archives) {
      for (auto& entry : archive->entries_) {
        if (!entry.assets.removeIf([](auto& asset) { return asset->refCount() == 1; })) continue;
        // Makes assetsOf() load the file again at the next request.
        entry.complete = false;
        any = freed = true;
      }
    }
  }
  return any;
}

}  // namespace engine
