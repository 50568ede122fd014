#include "host/Books.h"

#include "engine/platform/Files.h"
#include "host/Journal.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace host {

namespace files = engine::files;

static constexpr const char* ending = ".book";

void Books::load(const std::string& file, Record& book, std::vector<uint8_t>& saved) const {
  auto path = journal_.folder + '/' + file + ending;
  bool isStored = files::exists(path);
  if (isStored && saved.empty()) {
    auto bytes = files::read(path);
    saved.assign(bytes.begin(), bytes.end());
  }
  auto& content = journal_.latest(file + ending, saved);
  if (isStored || !content.empty()) readStored(path, content, book);
}

bool Books::save() {
  for (auto& [file, entry] : books_)
    if (entry.book) journal_.add(file + ending, *entry.book, entry.saved);
  return journal_.write();
}

void Books::revert() {
  for (auto& [file, entry] : books_)
    if (entry.book && toBytes(*entry.book) != journal_.latest(file + ending, entry.saved)) entry.book = nullptr;
}

}  // namespace host
