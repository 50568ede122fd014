#include "host/Journal.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>
#include <utility>

#include "engine/platform/Files.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Hash.h"

namespace host {

namespace files = engine::files;

struct JournalEntry : Record {
  Text file;
  Bytes content = empty;
  FIELDS(file, content)
};
struct JournalPage : Record {
  List<Ref<JournalEntry>> entries = empty;
  FIELDS(entries)
};
RECORDS(JournalEntry, JournalPage)

void readStored(const std::string& file, ByteView content, Record& record) try {
  SynchronizerMem reader(content);
  record.sync(reader);
  if (!reader.atEnd()) throw Error("there is more data than expected");
} catch (const std::exception& damage) {
  throw Error(format("{0} can't be read: {1}", file, damage.what()));
}

// --- the folder

// The lock belongs to the process, so tests can open a folder twice.
FolderLock::FolderLock(const std::string& folder)
    : file_(open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {
  if (file_ < 0) throw Error(format("Can't write to {0}: {1}", folder, std::strerror(errno)));
  if (lockf(file_, F_TLOCK, 0) == 0) return;
  close(file_);
  throw Error("another server is using " + folder);
}
FolderLock::~FolderLock() { close(file_); }

// Exchanges the folder for the one of this version, which may not exist yet.
static std::string useOwnVersion(std::string folder) {
  auto path = folder + "/version";
  auto aside = [&](int version) { return folder + '.' + std::to_string(version); };
  bool isMissing = !files::isFolder(folder) || std::filesystem::is_empty(folder);
  int stored = files::exists(path) ? parse<int>(files::readText(path)) : 1;  // version 1 didn't write its number
  if (!isMissing && stored != Journal::version) {
    FolderLock unused(folder);
    Logger::warning("The accounts belong to another version. They are kept in " + aside(stored));
    std::filesystem::rename(folder, aside(stored));
    isMissing = true;
  }
  // The folder may also be missing because an earlier start was killed between the two renames.
  if (isMissing && files::isFolder(aside(Journal::version))) std::filesystem::rename(aside(Journal::version), folder);
  // Written at each start, so that the server doesn't start while the disk is full. Players would only lose their
  // connection, because nothing that they do could be saved.
  files::write(path, std::to_string(Journal::version));
  return folder;
}

// Completes the changes of an earlier version of this program that was killed while it wrote them.
static void finishOldJournal(const std::string& folder) {
  auto path = folder + "/changes.journal";
  if (!files::exists(path)) return;
  JournalPage page;
  readStored(path, files::read(path), page);
  for (auto& entry : page.entries) files::write(files::inside(folder, entry->file), entry->content);
  files::remove(path);
}

// --- the log: a list of pages, each with its length and checksum in front

struct PageHead {
  uint32_t length, sum;
};

// Pages begin at multiples of this number of bytes, so that a damaged block of the disk affects no other page.
static constexpr int64_t blockSize = 4096;
static int64_t nextBlock(int64_t offset) { return (offset / blockSize + 1) * blockSize; }

// Returns the content of the page at the beginning of `log`, or nothing if it is damaged.
static ByteView pageAt(ByteView log) {
  PageHead head;
  if (log.size() < sizeof head) return {};
  std::memcpy(&head, log.data(), sizeof head);
  auto rest = log.subspan(sizeof head);
  if (head.length > rest.size() || crc32(rest.first(head.length)) != head.sum) return {};
  return rest.first(head.length);
}

// Skips damaged pages. The last one is incomplete if write() hasn't returned.
void Journal::readLog() {
  auto log = files::read(path_);
  files::writeAt(path_, 0, log);  // after an error of the disk, the last page may only be in the system's memory
  bool isDamaged = false;
  for (int64_t at = 0; at < log.size();) {
    auto content = pageAt(ByteView(log).subspan(size_t(at)));
    if (content.empty()) {
      isDamaged |= at % blockSize == 0;
      at = nextBlock(at);
      continue;
    }
    if (std::exchange(isDamaged, false))
      Logger::error(format("{0} is damaged before byte {1}. Some changes may be lost", path_, at));
    JournalPage page;
    readStored(path_, content, page);
    for (auto& entry : page.entries) logged_[entry->file.str()] = {entry->content.begin(), entry->content.end()};
    at += int64_t(sizeof(PageHead) + content.size());
  }
}

static void moveAll(std::map<std::string, std::vector<uint8_t>>& from,
                    std::map<std::string, std::vector<uint8_t>>& to) {
  for (auto& [file, content] : std::exchange(from, {})) to[file] = std::move(content);
}

void Journal::writePage() {
  JournalPage page;
  for (auto& [file, content] : changes_) {
    auto& entry = *page.entries.add(make<JournalEntry>());
    entry.file = file;
    entry.content = Bytes(content.begin(), content.end());
  }
  auto content = toBytes(page);
  PageHead head{uint32_t(content.size()), crc32(content)};
  std::vector<uint8_t> bytes(sizeof head);
  std::memcpy(bytes.data(), &head, sizeof head);
  bytes.insert(bytes.end(), content.begin(), content.end());
  files::writeAt(path_, size_, bytes);  // replaces what a failed attempt has left
  size_ = nextBlock(size_ + int64_t(bytes.size()) - 1);
  moveAll(changes_, logged_);
}

void Journal::moveToFiles() {
  for (auto& [file, content] : logged_) files::writeUnflushed(files::inside(folder, file), content);
  if (!logged_.empty()) files::flush(folder);
  files::remove(path_);
  size_ = 0;
  moveAll(logged_, files_);
}

// --- journal

Journal::Journal(std::string place)
    : folder(useOwnVersion(std::move(place))), path_(folder + "/changes.log"), lock_(folder) {
  finishOldJournal(folder);
  if (files::exists(path_)) readLog();
  moveToFiles();
}

Journal::~Journal() {
  try {
    if (!changes_.empty()) writePage();
    moveToFiles();
  } catch (...) {
    Logger::exception(changes_.empty() ? "Changes stay in the log until the next start" : "Changes are lost");
  }
}

void Journal::add(const std::string& file, const Record& record) {
  auto content = toBytes(record);
  if (auto* present = latest(file); present && *present == content) return;
  (isHeld_ ? held_ : changes_)[file] = std::move(content);
  ++count_;
}

const std::vector<uint8_t>* Journal::latest(const std::string& file) {
  for (auto* contents : {&held_, &changes_, &logged_, &files_})
    if (auto found = contents->find(file); found != contents->end()) return &found->second;
  auto path = files::inside(folder, file);
  if (!files::exists(path)) return nullptr;
  auto bytes = files::read(path);
  return &(files_[file] = {bytes.begin(), bytes.end()});
}

bool Journal::release() {
  moveAll(held_, changes_);
  return std::exchange(isHeld_, false) && std::exchange(isPending_, false);
}

void Journal::discard() {
  held_.clear();
  isHeld_ = isPending_ = false;
}

void Journal::shorten() try {
  maxSize_ += sizeStep;  // tries again then if this fails
  moveToFiles();
  maxSize_ = sizeStep;
} catch (...) {
  Logger::exception("The log can't be shortened yet");
}

bool Journal::write() try {
  if (isHeld_) return isPending_ = true;
  if (changes_.empty()) return true;
  writePage();
  if (size_ > maxSize_) shorten();
  if (std::exchange(isFailing_, false)) Logger::log("All changes are written again");
  return true;
} catch (...) {
  if (!std::exchange(isFailing_, true)) Logger::exception("Changes can't be written yet");
  return false;
}

}  // namespace host
