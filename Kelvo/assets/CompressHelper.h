#pragma once
#include <functional>

#include "Kelvo/Base.h"
#include "TovakCoreLib/tasks/Routine.h"

namespace engine {
class ZipWriter;
}

// Packs many files into one. A packed folder contains the files directly in that folder:
//   int32 count, for each file: its name, int32 length, its bytes; then the text "__END__"
// in little-endian order. Each text starts with its length in bytes, stored with 7 bits per byte.
namespace Kelvo::CompressHelper {

void CompactFolder(const Text& outPathName, const Text& srcFolder);

// Calls `getDestPath` for the path of each file, and skips files without one. An incomplete file is removed, and
// reported to the error callback instead of the end callback. All callbacks except `getDestPath` are optional.
Routine DecompactFolder(Text srcPathName, std::function<void(int count)> onBeginCallback,
                        std::function<Text(const Text& name)> getDestPath,
                        std::function<void(const Text& name)> onEndCallback,
                        std::function<void(const Text& error)> onErrorCallback, int bufSize);
Routine DecompactFolder(Text srcPathName, Text destFolder, int bufSize);

// ZIP archives, with names relative to the folder.
void CreateZip(const Text& outPathname, const Text& folderName, int zipLevel);
void CompressFolder(const Text& path, ZipWriter& zip, int folderOffset);
Routine ExtractZipFileByFrames(Text zipPath, Text targetDirectory, int bufferSize);

}  // namespace Kelvo::CompressHelper
