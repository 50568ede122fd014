/*
 * Packs the files of a folder into one file and unpacks them again, in a simple format of its own
 * or as a ZIP archive. PackedWriter and PackedReader mirror each other, so a change to one needs
 * the same change in the other. Unpacking is a routine that pauses between frames and has to be
 * stepped to its end. Damaged packed input makes the reader return false, which ends in the error
 * callback, while a file that can't be opened or written throws.
 */
#include "Kelvo/assets/CompressHelper.h"

#include <filesystem>
#include <fstream>

#include "engine/assets/Zip.h"
#include "engine/platform/Files.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace Kelvo::CompressHelper {
namespace {

// Only written: the reader relies on the count and doesn't look for the mark.
constexpr std::string_view endMark = "__END__";
constexpr double maxWork = 100;  // milliseconds of work before the next frame

// A failed stream stays failed, so it is enough to check it after opening and after closing.
class PackedWriter {
 public:
  explicit PackedWriter(const Text& path) : path_(path), out_(path.str(), std::ios::binary | std::ios::trunc) {
    check();
  }
  void number(int32_t value) {
    // Shifting instead of copying the memory gives the same byte order on every processor.
    for (int i = 0; i < 4; ++i) out_.put(char(uint32_t(value) >> 8 * i));
  }
  void text(std::string_view text) {
    size_t length = text.size();
    // Sets the high bit on each byte but the last. A length of 200 becomes C8 01: its low 7 bits
    // with the high bit, then 200 >> 7 = 1.
    for (; length >= 0x80; length >>= 7) out_.put(char(length | 0x80));
    out_.put(char(length));
    bytes(bytesOf(text));
  }
  void bytes(ByteView bytes) { out_.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size())); }
  void finish() {
    // Closing writes out what is still buffered, so a full disk may show only now.
    out_.close();
    check();
  }

 private:
  void check() const {
    if (!out_) throw Error(format("Can't write {0}", path_));
  }
  Text path_;
  std::ofstream out_;
};

// Rejects lengths that exceed the rest of the file.
class PackedReader {
 public:
  explicit PackedReader(const Text& path) : in_(path.str(), std::ios::binary), left_(files::size(path)) {
    if (!in_) throw Error(format("Can't open {0}", path));
  }
  bool number(int32_t& value) {
    uint8_t bytes[4];
    if (!read(bytes, 4)) return false;
    value = int32_t(bytes[0] | bytes[1] << 8 | bytes[2] << 16 | uint32_t(bytes[3]) << 24);
    // Negative numbers count as damage, so callers can use the value as a count or length.
    return value >= 0;
  }
  bool text(Text& value) {
    int64_t length = 0;
    uint8_t byte = 0x80;
    for (int shift = 0; byte & 0x80; shift += 7) {
      // Allows five bytes, with shifts from 0 to 28. Their 35 bits need the 64-bit sum.
      if (shift > 28 || !read(&byte, 1)) return false;
      length |= int64_t(byte & 0x7F) << shift;
    }
    // Must come before the allocation, or a damaged length could demand far more memory than the
    // file has bytes.
    if (length > left_) return false;
    std::string text(length, '\0');
    if (!read(text.data(), length)) return false;
    value = std::move(text);
    return true;
  }
  bool read(void* to, int64_t count) {
    left_ -= count;
    return left_ >= 0 && in_.read(static_cast<char*>(to), count);
  }
  bool skip(int64_t count) {
    // Seeking beyond the end of a file isn't an error for the stream, so only this count reveals
    // that skipped content is incomplete.
    left_ -= count;
    return left_ >= 0 && in_.seekg(count, std::ios::cur);
  }

 private:
  std::ifstream in_;
  int64_t left_;
};

std::ofstream createFile(const Text& path) {
  files::makeFolder(std::filesystem::path(path.str()).parent_path().native());
  std::ofstream out(path.str(), std::ios::binary | std::ios::trunc);
  if (!out) throw Error(format("Can't write {0}", path));
  return out;
}

// Returns false if the packed file ends too early, and leaves the partial file for the caller to
// remove. A length of 5 with a buffer of 3 is copied as 3 and 2 bytes.
bool copyFile(PackedReader& packed, int64_t length, const Text& path, Bytes& buffer) {
  auto out = createFile(path);
  while (length > 0) {
    auto count = std::min<int64_t>(length, buffer.size());
    if (!packed.read(buffer.data(), count)) return false;
    out.write(reinterpret_cast<const char*>(buffer.data()), count);
    length -= count;
  }
  out.close();
  if (!out) throw Error(format("Can't write {0}", path));
  return true;
}

}  // namespace

void CompactFolder(const Text& outPathName, const Text& srcFolder) {
  // Listed before the output is created, so a new output file in the same folder doesn't become
  // part of itself.
  auto names = files::list(srcFolder);
  PackedWriter packed(outPathName);
  packed.number(names.size());
  for (auto& name : names) {
    auto content = files::read(files::inside(srcFolder, name));
    packed.text(name);
    packed.number(content.size());
    packed.bytes(content);
  }
  packed.text(endMark);
  packed.finish();
}

// Parameters are taken by value because the routine still uses them after a pause, when the
// caller's arguments may be gone.
Routine DecompactFolder(Text srcPathName, std::function<void(int)> onBeginCallback,
                        std::function<Text(const Text&)> getDestPath, std::function<void(const Text&)> onEndCallback,
                        std::function<void(const Text&)> onErrorCallback, int bufSize) {
  PackedReader packed(srcPathName);
  Bytes buffer = empty;
  // An empty buffer would keep copyFile() in its loop forever, copying 0 bytes each time.
  buffer.resize(std::max(bufSize, 1));
  Stopwatch watch;

  int32_t count = 0;
  bool whole = packed.number(count);
  if (whole && onBeginCallback) onBeginCallback(count);
  for (int i = 0; i < count && whole; ++i) {
    Text name;
    int32_t length = 0;
    whole = packed.text(name) && packed.number(length);
    if (!whole) break;
    Text path = getDestPath(name);
    if (path.isEmpty()) {
      // The content must be passed over, since the next name starts right after it.
      whole = packed.skip(length);
      continue;
    }
    whole = copyFile(packed, length, path, buffer);
    if (!whole) {
      files::remove(path);
      break;
    }
    if (onEndCallback) onEndCallback(name);
    // Time is checked only after a whole file, so a file is never left half written during a
    // pause.
    if (watch.milliseconds() > maxWork) {
      co_await nextFrame();
      watch.restart();
    }
  }
  if (!whole && onErrorCallback) onErrorCallback("Decompact failed");
}

Routine DecompactFolder(Text srcPathName, Text destFolder, int bufSize) {
  files::makeFolder(destFolder);
  auto place = [destFolder](const Text& name) -> Text {
    if (files::staysInside(name)) return files::inside(destFolder, name);
    Logger::error(format("The name \"{0}\" leads out of its folder", name));
    // An empty path makes the other overload skip this file and go on with the next.
    return nullptr;
  };
  auto report = [srcPathName](const Text& error) { Logger::error(error + " " + srcPathName); };
  co_await DecompactFolder(srcPathName, nullptr, place, nullptr, report, bufSize);
}

void CreateZip(const Text& outPathname, const Text& folderName, int zipLevel) {
  ZipWriter zip(zipLevel);
  // The offset cuts the folder and its slash from each path: "out/bin" has 7 bytes, so 8 are cut
  // from "out/bin/a.txt", which leaves "a.txt".
  CompressFolder(folderName, zip, folderName.byteCount() + (folderName.view().ends_with('/') ? 0 : 1));
  files::write(outPathname, zip.finish());
}

void CompressFolder(const Text& path, ZipWriter& zip, int folderOffset) {
  for (auto& name : files::list(path, true)) {
    std::string file = files::inside(path, name);
    zip.add(file.substr(folderOffset), files::read(file));
  }
}

// Writes one chunk per frame, though each entry is unpacked in memory as a whole. `bufferSize`
// must be positive because it is the step of the loop.
Routine ExtractZipFileByFrames(Text zipPath, Text targetDirectory, int bufferSize) {
  files::makeFolder(targetDirectory);
  ZipReader zip(zipPath);
  for (int i = 0; i < zip.entries().size(); ++i) {
    Text name = zip.entries()[i].name;
    // Folder entries have no content. Folders that contain files are made by createFile().
    if (name.view().ends_with('/')) continue;
    auto content = zip.read(i);
    auto out = createFile(files::inside(targetDirectory, name));
    for (int at = 0; at < content.size(); at += bufferSize) {
      out.write(reinterpret_cast<const char*>(content.data()) + at, std::min(bufferSize, content.size() - at));
      out.flush();
      co_await nextFrame();
    }
    if (!out) throw Error(format("Can't write {0}", name));
    out.close();
    co_await nextFrame();
  }
}

}  // namespace Kelvo::CompressHelper
