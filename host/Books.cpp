#include "host/Books.h"

#include "engine/platform/Files.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace host {

namespace files = engine::files;

void Books::load(const std::string& file, Record& book, std::vector<uint8_t>& saved) const {
  if (!files::exists(pathOf(file))) return;
  auto bytes = files::read(pathOf(file));
  SynchronizerMem reader((ByteView(bytes)));
  book.sync(reader);
  if (!reader.atEnd()) throw Error("the book can't be read: " + pathOf(file));
  saved.assign(bytes.begin(), bytes.end());
}

void Books::save() {
  for (auto& [file, entry] : books_) {
    if (!entry.book) continue;
    auto bytes = toBytes(*entry.book);
    if (bytes == entry.saved) continue;
    files::write(pathOf(file), bytes);
    entry.saved = std::move(bytes);
  }
}

}  // namespace host
