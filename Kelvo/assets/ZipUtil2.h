#pragma once
#include <iosfwd>

#include "Kelvo/Base.h"

// Zip archives of folders and texts. The operations on files answer false where they fail.
namespace Kelvo::ZipUtil2 {

// The names in the archive begin with that of the folder.
bool ZipFiles(const Text& targetFolderPath, const Text& zipFilePath, const Text& password, bool isDeleteFolder);
// Files first, then those of the folders. An empty folder is its path with "/" at the end.
List<Text> GenerateFileList(const Text& folder);
// The target ends with "/": the names in the archive are put right behind it.
bool UnZipFiles(const Text& zipFilePath, const Text& unZipTargetFolderPath, const Text& password, bool isDeleteZipFile);
bool IsFileReady(const Text& filename);  // it has content, and nobody writes it any more

Bytes ZipString(const Text& text);
Text UnzipString(const Bytes& archive);  // its first entry
Text UnzipString(std::istream& archive);

}  // namespace Kelvo::ZipUtil2
