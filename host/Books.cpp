#include "host/Books.h"

#include "engine/platform/Files.h"
#include "host/Journal.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace host {

namespace files = engine::files;

static constexpr const char* ending = ".book";

void Books::load(const std::string& file, Record& book, std::vector<uint8_t>& saved) const {
  auto path = folder_ + '/' + file + ending;
  if (!files::exists(path)) return;
  auto bytes = files::read(path);
  SynchronizerMem reader((ByteView(bytes)));
  book.sync(reader);
  if (!reader.atEnd()) throw Error("the book can't be read: " + path);
  saved.assign(bytes.begin(), bytes.end());
}

void Books::save() {
  Journal journal(folder_);
  save(journal);
  journal.write();
}

void Books::save(Journal& journal) {
  for (auto& [file, entry] : books_)
    if (entry.book) journal.add(file + ending, *entry.book, entry.saved);
}

}  // namespace host
