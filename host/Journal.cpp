#include "host/Journal.h"

#include <filesystem>

#include "engine/platform/Files.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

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

// Exchanges the folder for the one of this version, which may not exist yet.
static void useOwnVersion(const std::string& folder) {
  auto path = folder + "/version";
  if (files::isFolder(folder)) {
    int stored = files::exists(path) ? parse<int>(files::readText(path)) : 1;  // version 1 didn't write its number
    if (stored == Journal::version) return;
    auto aside = [&](int version) { return folder + '.' + std::to_string(version); };
    Logger::warning("The accounts belong to another version. They are kept in " + aside(stored));
    std::filesystem::rename(folder, aside(stored));
    if (files::isFolder(aside(Journal::version))) return std::filesystem::rename(aside(Journal::version), folder);
  }
  files::write(path, std::to_string(Journal::version));
}

Journal::Journal(std::string place) : folder(std::move(place)), path_(folder + "/changes.journal") {
  useOwnVersion(folder);
  if (!files::exists(path_)) return;
  JournalPage page;
  fromBytes(files::read(path_), page);
  for (auto& entry : page.entries) files::write(files::inside(folder, entry->file), entry->content);
  files::remove(path_);
}

void Journal::add(const std::string& file, const Record& record, std::vector<uint8_t>& stored) {
  auto content = toBytes(record);
  auto waiting = changes_.find(file);
  if (content == (waiting == changes_.end() ? stored : waiting->second.content)) return;
  changes_[file] = {std::move(content), &stored};
  ++count_;
}

bool Journal::write() try {
  if (isHeld_) return isPending_ = true;
  if (!changes_.empty()) writeAll();
  return true;
} catch (...) {
  Logger::exception("Changes can't be written yet");
  return false;
}

void Journal::writeAll() {
  // Also replaces a page that a failed write has left. The next start would restore its older contents.
  bool isNeeded = changes_.size() > 1 || files::exists(path_);
  if (isNeeded) {
    JournalPage page;
    for (auto& [file, change] : changes_) {
      auto& entry = *page.entries.add(make<JournalEntry>());
      entry.file = file;
      entry.content = Bytes(change.content.begin(), change.content.end());
    }
    files::write(path_, toBytes(page));
  }
  while (!changes_.empty()) {
    auto& [file, change] = *changes_.begin();
    files::write(folder + '/' + file, change.content);
    *change.stored = std::move(change.content);
    changes_.erase(changes_.begin());
  }
  if (isNeeded) files::remove(path_);
}

}  // namespace host
