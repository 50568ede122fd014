#include "host/Journal.h"

#include "engine/platform/Files.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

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

static std::string pageIn(const std::string& folder) { return folder + "/changes.journal"; }

void Journal::finish(const std::string& folder) {
  if (!files::exists(pageIn(folder))) return;
  JournalPage page;
  fromBytes(files::read(pageIn(folder)), page);
  for (auto& entry : page.entries) files::write(files::inside(folder, entry->file), entry->content);
  files::remove(pageIn(folder));
}

void Journal::add(std::string file, const Record& record, std::vector<uint8_t>& stored) {
  auto content = toBytes(record);
  if (content != stored) changes_.push_back({std::move(file), std::move(content), stored});
}

void Journal::write() {
  if (changes_.empty()) return;
  bool isLeft = files::exists(pageIn(folder_));  // by one that failed, which must not bring back what is older
  bool isNeeded = changes_.size() > 1 || isLeft;
  if (isNeeded) {
    JournalPage page;
    for (auto& change : changes_) {
      auto& entry = *page.entries.add(make<JournalEntry>());
      entry.file = change.file;
      entry.content = Bytes(change.content.begin(), change.content.end());
    }
    files::write(pageIn(folder_), toBytes(page));
  }
  for (auto& change : changes_) {
    files::write(folder_ + '/' + change.file, change.content);
    change.stored = std::move(change.content);
  }
  changes_.clear();
  if (isNeeded) files::remove(pageIn(folder_));
}

}  // namespace host
