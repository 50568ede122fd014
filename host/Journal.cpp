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
  if (files::isFolder(folder)) {
    int stored = files::exists(path) ? parse<int>(files::readText(path)) : 1;  // version 1 didn't write its number
    if (stored == Journal::version) return folder;
    FolderLock unused(folder);
    Logger::warning("The accounts belong to another version. They are kept in " + aside(stored));
    std::filesystem::rename(folder, aside(stored));
  }
  // The folder may also be missing because an earlier start was killed between the two renames.
  if (files::isFolder(aside(Journal::version)))
    std::filesystem::rename(aside(Journal::version), folder);
  else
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

// Returns the latest content of each file. An incomplete page at the end is ignored, since write() hasn't returned
// then. After a loss of power, the log may also end in zeros.
static std::map<std::string, Bytes> readLog(const std::string& path) {
  std::map<std::string, Bytes> latest;
  auto log = files::read(path);
  ByteView rest = log;
  for (PageHead head; rest.size() >= sizeof head;) {
    std::memcpy(&head, rest.data(), sizeof head);
    if (head.length == 0 || head.length > rest.size() - sizeof head) break;
    auto content = rest.subspan(sizeof head, head.length);
    if (crc32(content) != head.sum) break;
    JournalPage page;
    readStored(path, content, page);
    for (auto& entry : page.entries) latest[entry->file.str()] = std::move(entry->content);
    rest = rest.subspan(sizeof head + head.length);
  }
  if (!rest.empty()) Logger::warning(format("Ignored an incomplete change at the end of {0}", path));
  return latest;
}

void Journal::writePage() {
  JournalPage page;
  for (auto& [file, change] : changes_) {
    auto& entry = *page.entries.add(make<JournalEntry>());
    entry.file = file;
    entry.content = Bytes(change.content.begin(), change.content.end());
  }
  auto content = toBytes(page);
  PageHead head{uint32_t(content.size()), crc32(content)};
  std::vector<uint8_t> bytes(sizeof head);
  std::memcpy(bytes.data(), &head, sizeof head);
  bytes.insert(bytes.end(), content.begin(), content.end());
  files::writeAt(path_, size_, bytes);  // replaces what a failed attempt has left
  size_ += int64_t(bytes.size());
}

void Journal::moveToFiles() {
  if (!files::exists(path_)) return;
  for (auto& [file, content] : readLog(path_)) files::writeUnflushed(files::inside(folder, file), content);
  files::flush(folder);
  files::remove(path_);
  size_ = 0;
}

// --- journal

Journal::Journal(std::string place)
    : folder(useOwnVersion(std::move(place))), path_(folder + "/changes.log"), lock_(folder) {
  finishOldJournal(folder);
  moveToFiles();
}

Journal::~Journal() {
  try {
    if (!changes_.empty()) writePage();
    changes_.clear();
    moveToFiles();
  } catch (...) {
    Logger::exception(changes_.empty() ? "Changes stay in the log until the next start" : "Changes are lost");
  }
}

void Journal::add(const std::string& file, const Record& record, std::vector<uint8_t>& stored) {
  auto content = toBytes(record);
  if (content == latest(file, stored)) return;
  (isHeld_ ? held_ : changes_)[file] = {std::move(content), &stored};
  ++count_;
}

const std::vector<uint8_t>& Journal::latest(const std::string& file, const std::vector<uint8_t>& stored) const {
  for (auto* changes : {&held_, &changes_})
    if (auto found = changes->find(file); found != changes->end()) return found->second.content;
  return stored;
}

bool Journal::release() {
  for (auto& [file, change] : std::exchange(held_, {})) changes_[file] = std::move(change);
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
  for (auto& [file, change] : changes_) *change.stored = std::move(change.content);
  changes_.clear();
  if (size_ > maxSize_) shorten();
  if (std::exchange(isFailing_, false)) Logger::log("All changes are written again");
  return true;
} catch (...) {
  if (!std::exchange(isFailing_, true)) Logger::exception("Changes can't be written yet");
  return false;
}

}  // namespace host
