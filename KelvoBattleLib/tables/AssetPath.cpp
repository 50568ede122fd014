/*
 * Splits asset paths into archive, name and hash, compares them, and reads or writes them in three
 * forms. In table columns, a path is a cell whose extension may be missing and whose asset can be
 * checked. Elsewhere it is usually the plain text, from which the other parts are derived again on
 * reading. Sounds, materials and wrapped lists in stored data carry all four parts instead. The
 * synchronizer's lists() and the asset type decide which form applies.
 */
#include "KelvoBattleLib/tables/AssetPath.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/PathList.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {
namespace {

// Only the text before the first zero character counts, so "abc\0d" has the hash of "abc".
int32_t hashOf(std::string_view text) { return Uid::getDeterministicHashCode(text.substr(0, text.find('\0')), 5381); }

// Returns whether a bundle is split into one archive per folder.
bool isSplit(std::string_view bundle) {
  // In lower case, since bundleOf() lowers the folder before it asks.
  for (std::string_view name : {"icon", "voice", "characters", "costumeset", "accessory", "monster", "monster_north",
                                "npc", "npc_north", "npc_south", "pet", "vehicle", "weapon"})
    if (bundle == name) return true;
  return false;
}

std::string bundleOf(std::string_view path) {
  auto slash = path.find('/');
  if (slash == path.npos) return {};
  auto bundle = lower(path.substr(0, slash));
  if (!isSplit(bundle)) return bundle;
  // In "icon/item/" the slashes are at 4 and 9, so the second folder has 9 - 4 - 1 = 4 characters
  // and the bundle is "icon/icon_item".
  auto second = path.find('/', slash + 1);
  if (second == path.npos) throw Error("'" + std::string(path) + "' lacks its second folder");
  return bundle + '/' + bundle + '_' + lower(path.substr(slash + 1, second - slash - 1));
}

// Keeps the last slash. Without any slash, npos + 1 wraps to 0 and the result is empty.
std::string_view folders(std::string_view path) { return path.substr(0, path.rfind('/') + 1); }

std::string withExtension(std::string_view path, std::string_view extension) {
  // Only the last part of the path is searched, so the dot in "ui/big.icons/a" doesn't count as an
  // extension. A final dot doesn't either: the resource "x." becomes "x..template".
  auto name = path.substr(path.rfind('/') + 1);
  auto dot = name.find('.');
  bool has = dot != name.npos && dot + 1 < name.size();
  return std::string(path) + std::string(has ? "" : extension);
}

// Names of an asset type, and the extension that a cell may omit.
struct Kind {
  std::string_view name, extension, check;
};
constexpr Kind texture{"TexturePath", ".png", "checkTexture"};
constexpr Kind resource{"ResourcePath", ".template", "checkResource"};
constexpr Kind sound{"SoundPath", ".wav", "checkAudio"};
constexpr Kind material{"MaterialPath", "", "checkMaterial"};

std::string text(const Kind& kind, const AssetPath& path) {
  return '[' + std::string(kind.name) + ']' + path.bundle().str() + '.' + path.path().str();
}

template <class P>
P parse(const Kind& kind, std::string_view text, std::string_view position) {
  if (text.empty()) return P();
  P path(withExtension(text, kind.extension));
  // A missing asset is only logged; the path is returned all the same.
  if (resourceChecker && !resourceChecker(path))
    Logger::error(std::string(kind.check) + " [" + std::string(position) + "] " + path.path().str());
  return path;
}

template <class P>
void syncPath(ISynchronizer& s, P& path, const Kind& kind) {
  Text text = path.path();
  if (s.lists() != ISynchronizer::Lists::Columns) {
    s.path(text);
    if (s.reading()) path = P(text);
    return;
  }
  // Start with an absent text: if it is still absent after the sync, no value was read and the
  // path keeps its old one.
  if (s.reading()) text = nullptr;
  s.sync(text);
  if (s.reading() && !text.isAbsent()) path = parse<P>(kind, text, Cells::of(s).position());
}

// Gives list elements of any asset type the form with four parts, by making the protected
// syncParts() their member sync.
struct StoredPath : AssetPath {
  friend void syncMember(ISynchronizer& s, StoredPath& path) { path.syncParts(s); }
};

template <class P>
void syncList(ISynchronizer& s, List<P>& paths) {
  if (s.lists() != ISynchronizer::Lists::Stored) return s.sync(paths);
  auto stored = paths.convertAll([](const P& path) { return StoredPath{path}; });
  s.sync(stored);
  if (!s.reading()) return;
  // Only the base part is assigned, so a cache of a loaded object starts empty in the new
  // elements.
  paths = stored.convertAll([](const StoredPath& path) {
    P made;
    static_cast<AssetPath&>(made) = path;
    return made;
  });
}

}  // namespace

AssetPath::AssetPath(std::string_view path) {
  if (path.empty()) return;
  bundle_ = bundleOf(path);
  assetname_ = path.substr(path.rfind('/') + 1);
  path_ = path;
  // The hash joins bundle and name without a separator and ignores the folders between. operator==
  // compares both exactly, so equal paths built here have equal hashes, as hashed keys need.
  hashcode_ = hashOf(bundle_ + assetname_);
}

AssetPath AssetPath::ofFullpath(std::string_view bundle, std::string_view fullpath) {
  AssetPath path;
  path.bundle_ = bundle;
  path.path_ = path.assetname_ = fullpath;
  // Unlike in the constructor, the bundle is kept as given and isn't part of the hash.
  path.hashcode_ = hashOf(fullpath);
  return path;
}

bool operator==(const AssetPath& a, const AssetPath& b) {
  // "ui/a/x.png" and "ui/b/x.png" share bundle, name and hash; only the folders tell them apart.
  return a.bundle_.view() == b.bundle_.view() && a.assetname_.view() == b.assetname_.view() &&
         equalsIgnoreCase(folders(a.path_), folders(b.path_));
}

void AssetPath::syncParts(ISynchronizer& s) {
  switch (s.presence(!isAbsent())) {
    case ISynchronizer::Presence::Absent:
      *this = {};
      break;
    case ISynchronizer::Presence::Unchanged:
      break;
    case ISynchronizer::Presence::Present:
      // When reading, the hash is taken as stored and not computed again.
      s.all("bundle, assetname, path, hashcode", bundle_, assetname_, path_, hashcode_);
  }
}

std::string toText(const TexturePath& path) { return text(texture, path); }
std::string toText(const ResourcePath& path) { return text(resource, path); }
std::string toText(const SoundPath& path) { return text(sound, path); }
std::string toText(const MaterialPath& path) { return text(material, path); }

void syncMember(ISynchronizer& s, TexturePath& path) { syncPath(s, path, texture); }
void syncMember(ISynchronizer& s, ResourcePath& path) { syncPath(s, path, resource); }
void syncMember(ISynchronizer& s, SoundPath& path) {
  s.lists() == ISynchronizer::Lists::Stored ? path.syncParts(s) : syncPath(s, path, sound);
}
void syncMember(ISynchronizer& s, MaterialPath& path) {
  s.lists() == ISynchronizer::Lists::Stored ? path.syncParts(s) : syncPath(s, path, material);
}

// In a plain list, stored textures and resources would be text only. The wrapper gives them the
// four parts that sounds and materials have anyway.
void syncMember(ISynchronizer& s, PathList<TexturePath>& word) { syncList(s, word.paths); }
void syncMember(ISynchronizer& s, PathList<ResourcePath>& word) { syncList(s, word.paths); }

ResourcePath parseResource(std::string_view text) { return parse<ResourcePath>(resource, text, {}); }

}  // namespace KelvoBattleLib
