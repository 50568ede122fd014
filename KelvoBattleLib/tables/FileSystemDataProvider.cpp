/*
 * Turns a bundle name and a path into a file on disk and reads it. Loading goes through find,
 * which takes the folder from getFolder, lets relativeTo reject paths that leave it, then tries
 * the override folder and lower-case names; text then passes through decode. listFiles returns
 * full paths that relativeTo accepts again, while loadFile skips these steps. The settings are
 * shared by the whole process, so a change affects later calls for every bundle.
 */
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {
namespace {

using Path = std::filesystem::path;

struct Settings {
  std::string baseDir = "CustomAssetBundles";
  std::string overrideDir;
  Dict<Text, Text> folders;  // by bundle
} settings;

std::string withSlashes(std::string_view path) {
  std::string text(path);
  std::replace(text.begin(), text.end(), '\\', '/');
  return text;
}

// Returns the path relative to the folder, which it may already contain. Throws if it leads out of the folder.
Path relativeTo(const Path& folder, std::string_view path) {
  // Normalizing first resolves inner dots, so ".." can remain only at the start of a relative
  // path. Elements are compared whole and without case: with the folder /r/Table, the path
  // /r/table/Item.csv becomes Item.csv, while /r/Tables/x.csv doesn't match and is rejected below
  // as absolute.
  auto inner = Path(withSlashes(path)).lexically_normal();
  auto [at, end] = std::mismatch(inner.begin(), inner.end(), folder.begin(), folder.end(),
                                 [](const Path& a, const Path& b) { return equalsIgnoreCase(a.native(), b.native()); });
  if (end == folder.end()) {
    Path rest;
    for (; at != inner.end(); ++at) rest /= *at;
    inner = rest;
  }
  if (inner.is_absolute() || (!inner.empty() && *inner.begin() == ".."))
    throw Error("'" + std::string(path) + "' is outside of " + folder.string());
  return inner;
}

Path folderOf(std::string_view bundle) {
  auto folder = Path(FileSystemDataProvider::getFolder(bundle)).lexically_normal();
  // A trailing slash would leave an empty last element, which relativeTo could never match against
  // a file in the folder.
  return folder.has_filename() ? folder : folder.parent_path();  // removes a trailing slash
}

bool isFile(const Path& file) {
  std::error_code failure;
  return std::filesystem::is_regular_file(file, failure);
}

Path inLowerCase(const Path& file) { return file.parent_path() / lower(file.filename().string()); }

// Returns the path of an existing file, or the last path that was tried.
Path find(std::string_view bundle, std::string_view path) {
  auto folder = folderOf(bundle);
  auto inner = relativeTo(folder, path);
  auto file = folder / inner;
  if (!settings.overrideDir.empty()) {
    // With the override "qa", sub/pet.csv gives sub/qa/pet.csv. The check runs again because the
    // override folder has become part of the path.
    auto other = folder / relativeTo(folder, (inner.parent_path() / settings.overrideDir / inner.filename()).string());
    // A lower-case match also selects the override; the return below then picks the spelling that
    // exists.
    if (isFile(other) || isFile(inLowerCase(other))) file = other;
  }
  return isFile(file) ? file : inLowerCase(file);
}

// Decodes UTF-16 or UTF-32 text that begins with a byte order mark.
std::string decodeUnits(const std::vector<uint8_t>& bytes, size_t width, bool bigEndian) {
  std::u16string units;
  // Starts after the mark, which is one unit wide, and ignores an incomplete unit at the end.
  for (size_t at = width; at + width <= bytes.size(); at += width) {
    char32_t c = 0;
    for (size_t i = 0; i < width; ++i) c |= char32_t(bytes[at + i]) << 8 * (bigEndian ? width - 1 - i : i);
    if (c > 0xffff) {
      // Splits the character into two surrogates: 0x1f600 gives 0xd7c0 + 0x7d = 0xd83d, then
      // 0xdc00 | 0x200 = 0xde00. Smaller values, including surrogates already present in UTF-16,
      // are copied as they are.
      units += char16_t(0xd7c0 + (c >> 10));
      c = 0xdc00 | (c & 0x3ff);
    }
    units += char16_t(c);
  }
  return toUtf8(units);
}

std::string decode(const std::vector<uint8_t>& bytes) {
  std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  if (text.starts_with("\xef\xbb\xbf")) return std::string(text.substr(3));
  // Must precede the UTF-16 test, since this mark also begins with ff fe. The explicit length
  // keeps the zero bytes, at which a plain literal would end.
  if (text.starts_with(std::string_view("\xff\xfe\0\0", 4))) return decodeUnits(bytes, 4, false);
  if (text.starts_with(std::string_view("\0\0\xfe\xff", 4))) return decodeUnits(bytes, 4, true);
  if (text.starts_with("\xff\xfe")) return decodeUnits(bytes, 2, false);
  if (text.starts_with("\xfe\xff")) return decodeUnits(bytes, 2, true);
  return std::string(text);
}

}  // namespace

void FileSystemDataProvider::setBaseDir(std::string_view folder) { settings.baseDir = withSlashes(folder); }
void FileSystemDataProvider::setOverrideDir(std::string_view folder) { settings.overrideDir = folder; }
std::string_view FileSystemDataProvider::overrideDir() { return settings.overrideDir; }
void FileSystemDataProvider::addAssetBundleFolder(std::string_view bundle, std::string_view folder) {
  settings.folders.set(bundle, folder);
}

std::string FileSystemDataProvider::getFolder(std::string_view bundle) {
  if (auto* folder = settings.folders.find(bundle); folder && Path(folder->str()).is_absolute()) return folder->str();
  // Keeps only the last part of the bundle name: "customassetbundles/etclist" becomes etclist in
  // the base folder.
  return withSlashes((Path(settings.baseDir) / Path(withSlashes(bundle)).filename()).string());
}

std::string FileSystemDataProvider::loadCSV(std::string_view bundle, std::string_view path) {
  if (!Path(withSlashes(path)).has_extension()) throw Error("ext is null: " + std::string(path));
  auto file = find(bundle, path);
  if (!isFile(file)) throw Error("file is not exist: " + file.string());
  return decode(loadFile(file.string()));
}

std::vector<uint8_t> FileSystemDataProvider::loadBinary(std::string_view bundle, std::string_view path) {
  auto file = find(bundle, path);
  if (isFile(file)) return loadFile(file.string());
  Logger::error("file not found " + file.string());
  return {};
}

std::vector<std::string> FileSystemDataProvider::listFiles(std::string_view bundle, std::string_view subfolder,
                                                           std::string_view extension) {
  auto folder = folderOf(bundle);
  if (!subfolder.empty()) folder /= relativeTo(folder, subfolder);
  std::vector<std::string> files;
  // Doesn't descend into subfolders, and throws if the folder doesn't exist.
  for (auto& entry : std::filesystem::directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    auto its = lower(entry.path().extension().string());
    if (extension.empty() ? its != ".meta" : its == lower(extension)) files.push_back(entry.path().string());
  }
  std::ranges::sort(files);  // sorted, since the first of several rows with the same key is kept
  Logger::log("listFiles " + folder.string() + " " + std::to_string(files.size()));
  return files;
}

std::vector<uint8_t> FileSystemDataProvider::loadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  // The size is asked only for a regular file, since file_size throws its own exception type for a
  // missing one. An empty file gives an empty result and no error.
  std::vector<uint8_t> bytes(isFile(path) ? std::filesystem::file_size(path) : 0);
  if (!isFile(path) || !file.read(reinterpret_cast<char*>(bytes.data()), std::streamsize(bytes.size())))
    throw Error("can't read " + path);
  return bytes;
}

}  // namespace KelvoBattleLib
