/*
 * Packs folders and texts into ZIP archives and unpacks them. ZipFiles gets its paths from
 * GenerateFileList and cuts off the part before the folder's name; UnZipFiles appends the names of
 * the entries to the target folder. Both run their work in succeeds, which logs an exception and
 * turns it into false. The functions for texts let exceptions pass to the caller, and read the
 * first entry whatever its name is.
 */
#include "Kelvo/assets/ZipUtil2.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <istream>
#include <iterator>

#include "engine/assets/Zip.h"
#include "engine/platform/Files.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo::ZipUtil2 {
namespace fs = std::filesystem;
namespace {

template <class Work>
bool succeeds(Work work) {
  try {
    work();
    return true;
  } catch (const std::exception&) {
    Logger::exception();
    return false;
  }
}

// Detects the encoding by the byte order mark.
Text decode(std::string_view text) {
  // Text without a mark is taken as it is, like UTF-8 after its mark of three bytes.
  if (text.starts_with("\xEF\xBB\xBF")) return text.substr(3);
  bool little = text.starts_with("\xFF\xFE");
  if (!little && !text.starts_with("\xFE\xFF")) return text;
  std::u16string units;
  // Starts behind the mark and ignores an odd last byte. FF FE 41 00 and FE FF 00 41 both give the
  // unit 0x0041, "A".
  for (size_t i = 2; i + 1 < text.size(); i += 2) {
    // Where char is signed, bytes from 0x80 would be negative without the casts and spoil the
    // other half of the unit.
    auto first = uint8_t(text[i]), second = uint8_t(text[i + 1]);
    units += char16_t(little ? second << 8 | first : first << 8 | second);
  }
  return Text::fromUtf16(units);
}

}  // namespace

bool ZipFiles(const Text& targetFolderPath, const Text& zipFilePath, const Text& password, bool isDeleteFolder) {
  if (!files::isFolder(targetFolderPath)) return false;
  return succeeds([&] {
    auto folder = fs::path(targetFolderPath.str());
    if (!folder.has_filename()) folder = folder.parent_path();  // the path ended with "/"
    auto parent = folder.parent_path().native();
    // For "/data/ui" the parent is "/data", so 6 characters are cut and "/data/ui/a.txt" becomes
    // "ui/a.txt". The parent "/" already ends with its slash, and a bare "ui" has no parent to
    // cut.
    size_t offset = parent.empty() ? 0 : parent.size() + (parent.ends_with('/') ? 0 : 1);

    ZipWriter zip(7, password);
    for (auto& path : GenerateFileList(folder.native()))
      zip.add(path.view().substr(offset), path.view().ends_with('/') ? Bytes(empty) : files::read(path));
    files::write(zipFilePath, zip.finish());
    // Comes last, so an exception while packing or writing leaves the folder in place.
    if (isDeleteFolder) files::remove(targetFolderPath);
  });
}

List<Text> GenerateFileList(const Text& folder) {
  List<Text> paths = empty, folders = empty;
  for (auto& entry : fs::directory_iterator(folder.str()))
    (entry.is_directory() ? folders : paths).add(entry.path().native());
  // Only a folder without files and subfolders needs an entry of its own; others show in the paths
  // of their contents.
  if (paths.isEmpty() && folders.isEmpty()) return {folder + "/"};
  // The order of directory_iterator is unspecified; sorting gives the same list for the same
  // folder.
  std::sort(paths.begin(), paths.end());
  std::sort(folders.begin(), folders.end());
  for (auto& inner : folders) paths.addAll(GenerateFileList(inner));
  return paths;
}

bool UnZipFiles(const Text& zipFilePath, const Text& unZipTargetFolderPath, const Text& password,
                bool isDeleteZipFile) {
  if (!files::exists(zipFilePath)) return false;
  return succeeds([&] {
    {
      // The inner block ends the reader's life before the archive is deleted.
      ZipReader zip(zipFilePath, password);
      for (int i = 0; i < zip.entries().size(); ++i) {
        std::string name = zip.entries()[i].name.str();
        // Done before the check for a final "/", so that "a\" counts as a folder too.
        std::replace(name.begin(), name.end(), '\\', '/');
        auto path = unZipTargetFolderPath + name;
        if (name.ends_with('/'))
          files::makeFolder(path);
        else
          files::write(path, zip.read(i));
      }
    }
    if (isDeleteZipFile) files::remove(zipFilePath);
  });
}

bool IsFileReady(const Text& filename) {
  if (files::size(filename) <= 0) return false;
  // A read lease requires a descriptor opened only for reading. A refusal other than EAGAIN, as
  // from a file system without leases, counts as ready.
  int file = open(filename.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return false;
  // The lease is refused while the file is open for writing.
  bool ready = fcntl(file, F_SETLEASE, F_RDLCK) == 0 || errno != EAGAIN;
  close(file);
  return ready;
}

Bytes ZipString(const Text& text) {
  ZipWriter zip;
  zip.add("json", bytesOf(text));
  return zip.finish();
}

Text UnzipString(const Bytes& archive) { return decode(textOf(ZipReader(archive).read(0))); }

Text UnzipString(std::istream& archive) {
  std::string content(std::istreambuf_iterator<char>(archive), {});
  return UnzipString(Bytes(content.begin(), content.end()));
}

}  // namespace Kelvo::ZipUtil2
