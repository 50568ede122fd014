#pragma once
#include <iosfwd>

#include "Kelvo/Base.h"

// ZIP archives of folders and texts. Functions for files return false on failure.
namespace Kelvo::ZipUtil2 {

// The names in the archive begin with the name of the folder.
bool ZipFiles(const Text& targetFolderPath, const Text& zipFilePath, const Text& password, bool isDeleteFolder);
// Lists the files of a folder before those of its subfolders. An empty folder is listed with a "/" at the end.
List<Text> GenerateFileList(const Text& folder);
// The target folder must end with "/", since the names in the archive are appended to it.
bool UnZipFiles(const Text& zipFilePath, const Text& unZipTargetFolderPath, const Text& password, bool isDeleteZipFile);
bool IsFileReady(const Text& filename);  // whether the file has content, and is no longer open for writing

Bytes ZipString(const Text& text);
Text UnzipString(const Bytes& archive);  // returns the first entry
Text UnzipString(std::istream& archive);

}  // namespace Kelvo::ZipUtil2
