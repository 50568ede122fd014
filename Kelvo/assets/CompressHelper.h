#pragma once
#include <functional>

#include "Kelvo/Base.h"
#include "TovakCoreLib/tasks/Routine.h"

namespace engine {
class ZipWriter;
}

// Many files as one. A packed folder holds the files that lie directly in it:
//   int32 count, for each file: its name, int32 length, its bytes; then the text "__END__"
// in little-endian order; texts have their length in bytes in front, 7 bits in each byte.
namespace Kelvo::CompressHelper {

void CompactFolder(const Text& outPathName, const Text& srcFolder);

// Asks for the place of each file, and passes over those that get none. A file that is cut off is removed, and the
// error callback hears of it in place of the end callback. All but `getDestPath` may be none.
Routine DecompactFolder(Text srcPathName, std::function<void(int count)> onBeginCallback,
                        std::function<Text(const Text& name)> getDestPath,
                        std::function<void(const Text& name)> onEndCallback,
                        std::function<void(const Text& error)> onErrorCallback, int bufSize);
Routine DecompactFolder(Text srcPathName, Text destFolder, int bufSize);

// Zip archives with names relative to the folder.
void CreateZip(const Text& outPathname, const Text& folderName, int zipLevel);
void CompressFolder(const Text& path, ZipWriter& zip, int folderOffset);
Routine ExtractZipFileByFrames(Text zipPath, Text targetDirectory, int bufferSize);

}  // namespace Kelvo::CompressHelper
