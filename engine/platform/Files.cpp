/*
 * Reads, replaces, lists and removes files through POSIX calls and std::filesystem, and turns
 * failures into exceptions that name the path. Whole-file writes go to a side file that is then
 * renamed over the target, while writeAt() changes the target in place. Names from outside are
 * checked as plain text, without looking at the disk. The only state kept between calls is the
 * chosen data folder.
 */
#include "engine/platform/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>

#include "engine/platform/Device.h"
#include "TovakCoreLib/base/Format.h"

namespace engine::files {
namespace fs = std::filesystem;

namespace {

// The default argument reads errno at the call, before formatting the message can change it.
// Callers that have a std::error_code pass its value instead.
[[noreturn]] void fail(std::string_view what, std::string_view path, int error = errno) {
  auto message = format("{0} {1}: {2}", what, path, std::strerror(error));
  if (error == ENOSPC || error == EDQUOT) throw DiskFullError(message);
  throw Error(message);
}

// Owns the descriptor for its scope. If opening fails, the constructor throws and the destructor
// doesn't run, so no invalid handle is closed.
struct File {
  File(std::string_view path, int how, std::string_view what)
      : handle(open(std::string(path).c_str(), how | O_CLOEXEC, 0644)) {
    if (handle < 0) fail(what, path);
  }
  ~File() { close(handle); }
  int handle;
};

template <class Content>
Content readAll(std::string_view path) {
  File file(path, O_RDONLY, "Can't open");
  Content content;
  auto resize = [&](int64_t size) {
    if (size > INT32_MAX) throw Error(format("{0} is too large to be read at once", path));
    content.resize(int(size));
  };
  // Reads until there is no more data, since some files don't report their size.
  int64_t filled = 0;
  // The spare byte lets the end be found without growing: a file of 5000 bytes gets a buffer of
  // 5001, and the second read returns 0. A missing size (-1) gives 4096 bytes. The buffer must
  // never be full before a read, since a read of 0 bytes would look like the end.
  resize(std::max<int64_t>(size(path), 4095) + 1);
  while (auto count = ::read(file.handle, content.data() + filled, content.size() - filled)) {
    if (count < 0) fail("Can't read", path);
    filled += count;
    if (filled == int64_t(content.size())) resize(2 * filled);
  }
  resize(filled);
  return content;
}

}  // namespace

bool exists(std::string_view path) {
  std::error_code ignored;
  return fs::is_regular_file(path, ignored);
}
bool isFolder(std::string_view path) {
  std::error_code ignored;
  return fs::is_directory(path, ignored);
}
int64_t size(std::string_view path) {
  std::error_code missing;
  auto bytes = fs::file_size(path, missing);
  return missing ? -1 : int64_t(bytes);
}

Bytes read(std::string_view path) { return readAll<Bytes>(path); }
std::string readText(std::string_view path) { return readAll<std::string>(path); }

// pwrite() may store less than requested, so this continues after the bytes already written. Empty
// content writes nothing.
static void writeAll(const File& file, int64_t offset, ByteView content, std::string_view path) {
  for (size_t done = 0; done < content.size();) {
    auto count = pwrite(file.handle, content.data() + done, content.size() - done, offset + int64_t(done));
    if (count < 0) fail("Can't write", path);
    done += count;
  }
}

// The side file is in the target's folder, because rename() can't move a file to another file
// system. It is opened before the `try`, so if that fails, whatever already has its name is left
// alone. A leftover side file is truncated by the next write.
static void replace(std::string_view path, ByteView content, bool flushes) {
  makeFolder(fs::path(path).parent_path().native());
  std::string side = std::string(path) + ".part";
  File file(side, O_WRONLY | O_CREAT | O_TRUNC, "Can't write");
  try {
    writeAll(file, 0, content, side);
    // Without this, the new name could reach the disk before the content.
    if (flushes && fsync(file.handle)) fail("Can't write", side);
    if (rename(side.c_str(), std::string(path).c_str())) fail("Can't replace", path);
  } catch (...) {
    unlink(side.c_str());
    throw;
  }
}
void write(std::string_view path, ByteView content) { replace(path, content, true); }
void write(std::string_view path, std::string_view text) { write(path, bytesOf(text)); }
void writeUnflushed(std::string_view path, ByteView content) { replace(path, content, false); }
void writeAt(std::string_view path, int64_t offset, ByteView content) {
  File file(path, O_WRONLY | O_CREAT, "Can't write");
  writeAll(file, offset, content, path);
  if (fdatasync(file.handle)) fail("Can't write", path);
  // Only a write at offset 0 also flushes the folder's entry for the file, so a new file should be
  // started there.
  if (offset > 0) return;
  File folder(fs::path(path).parent_path().native(), O_RDONLY, "Can't open");
  if (fsync(folder.handle)) fail("Can't write", path);  // otherwise a loss of power could remove the new file
}
void flush(std::string_view folder) {
  File opened(folder, O_RDONLY, "Can't open");
  if (syncfs(opened.handle)) fail("Can't write", folder);
}

List<Text> list(std::string_view folder, bool deep) {
  List<Text> names = empty;
  if (!isFolder(folder)) return names;
  try {
    for (fs::recursive_directory_iterator at(folder), end; at != end; ++at) {
      // Must come before the increment, which would otherwise enter the subfolder.
      if (!deep) at.disable_recursion_pending();
      if (exists(at->path().native())) names.add(at->path().lexically_relative(folder).native());
    }
  } catch (const fs::filesystem_error& failure) {
    throw Error(format("Can't list {0}: {1}", folder, failure.code().message()));
  }
  // Folders are iterated in no particular order. PicturePicker relies on the sorting when it takes
  // the first picture.
  std::sort(names.begin(), names.end());
  return names;
}

void makeFolder(std::string_view path) {
  std::error_code failure;
  // A path without a folder part arrives here empty and needs no folder.
  if (!path.empty()) fs::create_directories(path, failure);
  if (failure) fail("Can't create the folder", path, failure.value());
}

void remove(std::string_view path) {
  std::error_code failure;
  // A missing path counts as removed, not as a failure.
  fs::remove_all(path, failure);
  if (failure) throw Error(format("Can't remove {0}: {1}", path, failure.message()));
}

bool staysInside(std::string_view name) {
  // Names from other systems may have "\" as a separator, or begin with a drive letter.
  if (name.empty() || name.find('\0') != name.npos || name.find(':') == 1) return false;
  if (name[0] == '/' || name[0] == '\\') return false;
  // Compares whole parts: "a/../b" yields "a", then ".." from 2 to 4, and is rejected, while "..b"
  // passes. `<=` also covers an empty part after a final separator.
  for (size_t at = 0; at <= name.size();) {
    size_t end = std::min(name.find_first_of("/\\", at), name.size());
    if (name.substr(at, end - at) == "..") return false;
    at = end + 1;
  }
  return true;
}

std::string inside(std::string_view folder, std::string_view name) {
  if (!staysInside(name)) throw Error(format("The name \"{0}\" leads out of its folder", name));
  return (fs::path(folder) / name).native();
}

static std::string& chosenFolder() {
  static std::string folder;
  return folder;
}

// Worked out on each call, so it follows changes of application().id. With the id "game" and only
// HOME set to "/home/me", it returns "/home/me/.local/share/game/files".
std::string dataFolder() {
  if (!chosenFolder().empty()) return chosenFolder();
  const char* data = getenv("XDG_DATA_HOME");
  const char* home = getenv("HOME");
  if (auto* user = home ? nullptr : getpwuid(getuid())) home = user->pw_dir;
  fs::path base = data && *data ? fs::path(data) : fs::path(home ? home : ".") / ".local/share";
  // Adds a subfolder, since the game also stores files next to its data folder.
  return (base / application().id.view() / "files").native();
}
// An empty path returns to the folder derived from the environment.
void setDataFolder(std::string path) { chosenFolder() = std::move(path); }

}  // namespace engine::files
