/*
 * Reads and writes zip archives with libzip and turns its error codes into exceptions. The reader
 * opens a file, or bytes that it owns, and lists and checks the entries in its constructor, so
 * that read() can later fetch one by its index. The writer gathers entries in a libzip handle
 * whose target is a memory buffer. Little is written until finish() closes that handle and copies
 * the archive out of the buffer, so all calls of add() have to come before it.
 */
#include "engine/assets/Zip.h"

#include <zip.h>

#include <cstring>

#include "engine/platform/Files.h"
#include "TovakCoreLib/base/Format.h"

namespace engine {
namespace {

struct ZipError : zip_error_t {
  ZipError() { zip_error_init(this); }
  ~ZipError() { zip_error_fini(this); }
};

[[noreturn]] void fail(std::string_view what, zip_error_t* error) {
  throw Error(format("{0}: {1}", what, zip_error_strerror(error)));
}

// Hands the source over to the archive on success. On failure the source still belongs to this
// side and is freed here. If the source is null, `error` already holds the reason from its
// creation.
zip* openSource(zip_source* source, int flags, std::string_view name, zip_error_t& error) {
  if (!source) fail(name, &error);
  zip* archive = zip_open_from_source(source, flags, &error);
  if (!archive) {
    zip_source_free(source);
    fail(name, &error);
  }
  return archive;
}

}  // namespace

ZipReader::ZipReader(std::string_view path, const Text& password) : name_(path) {
  ZipError error;
  zip_ = openSource(zip_source_file_create(name_.c_str(), 0, -1, &error), ZIP_RDONLY, name_, error);
  list(files::size(path), password);
}

// libzip reads straight from archive_ without a copy of its own, so these bytes must stay
// unchanged while zip_ exists.
ZipReader::ZipReader(Bytes archive, const Text& password) : name_("Zip archive"), archive_(std::move(archive)) {
  ZipError error;
  zip_ = openSource(zip_source_buffer_create(archive_.data(), archive_.size(), 0, &error), ZIP_RDONLY, name_, error);
  list(archive_.size(), password);
}

ZipReader::~ZipReader() { zip_discard(zip_); }

// Runs inside the constructors. If one of them throws, the destructor isn't called, so the handle
// is discarded here.
void ZipReader::list(int64_t archiveSize, const Text& password) try {
  if (!password.isEmpty()) zip_set_default_password(zip_, password.c_str());
  // Limits the unpacked size. Real archives shrink to a tenth at best, and only small ones with empty tables to less.
  int64_t left = (int64_t(64) << 20) + 100 * archiveSize;
  for (int64_t i = 0, count = zip_get_num_entries(zip_, 0); i < count; ++i) {
    zip_stat_t stat;
    if (zip_stat_index(zip_, i, 0, &stat)) fail(name_, zip_get_error(zip_));
    if (!files::staysInside(stat.name))
      throw Error(format("{0}: the entry \"{1}\" leads out of its folder", name_, stat.name));
    // An archive of 1,000 bytes may unpack to 67,108,864 + 100,000 bytes in total. Since the size
    // is at most `left` after this check, `left` can't drop below zero. The second limit exists
    // because read() passes the size on as an int.
    if (stat.size > uint64_t(left) || stat.size > INT32_MAX)
      throw Error(format("{0} is refused: its unpacked size is suspiciously large", name_));
    left -= int64_t(stat.size);
    // Entries are added in libzip's order, so a position in entries_ is also the index that read()
    // passes to the library.
    entries_.add({stat.name, int64_t(stat.size)});
  }
} catch (...) {
  zip_discard(zip_);
  throw;
}

Bytes ZipReader::read(int entry) const {
  // All reads share one libzip handle, which two threads must not use at once. `file` is declared
  // later and is therefore closed before the lock is released.
  std::lock_guard guard(lock_);
  auto& [name, size] = entries_[entry];
  auto damaged = [&](zip_error_t* why) { fail(format("{0}, entry \"{1}\"", name_, name), why); };

  std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(zip_, entry, 0), zip_fclose);
  if (!file) damaged(zip_get_error(zip_));
  Bytes content = empty;
  content.resize(int(size));
  int64_t filled = 0;
  // A call may return fewer bytes than requested. Zero means that the data ended early, which the
  // size check below reports.
  while (filled < size) {
    int64_t count = zip_fread(file.get(), content.data() + filled, size - filled);
    if (count < 0) damaged(zip_file_get_error(file.get()));
    if (count == 0) break;
    filled += count;
  }
  // The library compares the checksum at the end of the entry, which must be exactly here.
  uint8_t more;
  int64_t rest = zip_fread(file.get(), &more, 1);
  if (rest < 0) damaged(zip_file_get_error(file.get()));
  if (rest > 0 || filled < size) throw Error(format("{0}, entry \"{1}\": the size is wrong", name_, name));
  return content;
}

ZipWriter::ZipWriter(int level, Text password) : level_(level), password_(std::move(password)) {
  ZipError error;
  target_ = zip_source_buffer_create(nullptr, 0, 0, &error);
  zip_ = openSource(target_, ZIP_TRUNCATE, "New zip archive", error);
  // The archive owns its source and releases it when it is closed. This additional reference keeps
  // the buffer alive for finish().
  zip_source_keep(target_);
}

ZipWriter::~ZipWriter() {
  if (zip_) zip_discard(zip_);
  zip_source_free(target_);
}

void ZipWriter::add(const Text& name, ByteView content) {
  auto check = [&](bool good) {
    if (!good) fail(name, zip_get_error(zip_));
  };
  int64_t index;
  if (name.view().ends_with('/')) {
    index = zip_dir_add(zip_, name.c_str(), ZIP_FL_ENC_UTF_8);
    check(index >= 0);
  } else {
    // The library reads this copy when the archive is finished, and then frees it.
    void* copy = content.empty() ? nullptr : memcpy(malloc(content.size()), content.data(), content.size());
    zip_source* source = zip_source_buffer(zip_, copy, content.size(), 1);
    index = zip_file_add(zip_, name.c_str(), source, ZIP_FL_ENC_UTF_8);
    // libzip takes over the source only if the entry was added. Freeing the source frees the copy
    // as well.
    if (index < 0) zip_source_free(source);
    check(index >= 0);
    check(!zip_set_file_compression(zip_, index, level_ ? ZIP_CM_DEFLATE : ZIP_CM_STORE, level_));
    if (!password_.isEmpty()) check(!zip_file_set_encryption(zip_, index, ZIP_EM_TRAD_PKWARE, password_.c_str()));
  }
  // A fixed time makes the result reproducible. Entries with a password must keep the time that the library has set,
  // since it is part of their header.
  constexpr uint16_t midnight = 0, firstOf1980 = 0x21;
  // A DOS date has the day in its lowest five bits, then the month, then the years since 1980: 1 +
  // (1 << 5) = 0x21.
  if (password_.isEmpty()) check(!zip_file_set_dostime(zip_, index, midnight, firstOf1980, 0));
}

Bytes ZipWriter::finish() {
  // The library writes nothing for an archive without entries.
  if (!zip_get_num_entries(zip_, 0)) return Bytes{'P', 'K', 5, 6, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0};
  // Closing compresses the entries and writes them to target_. Success also frees the handle, so
  // zip_ is cleared to keep the destructor from discarding it again. After a failure the handle
  // still exists and is left to the destructor.
  if (zip_close(zip_)) fail("New zip archive", zip_get_error(zip_));
  zip_ = nullptr;
  zip_stat_t stat;
  Bytes archive = empty;
  if (zip_source_stat(target_, &stat) || zip_source_open(target_)) fail("New zip archive", zip_source_error(target_));
  archive.resize(int(stat.size));
  int64_t count = zip_source_read(target_, archive.data(), stat.size);
  zip_source_close(target_);
  if (count != int64_t(stat.size)) fail("New zip archive", zip_source_error(target_));
  return archive;
}

}  // namespace engine
