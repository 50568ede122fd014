#include "host/Books.h"

#include "engine/platform/Files.h"
#include "host/Journal.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace host {

namespace files = engine::files;

static constexpr const char* ending = ".book";

void Books::load(const std::string& file, Record& book, std::vector<uint8_t>& saved) const {
  auto path = journal_.folder + '/' + file + ending;
  if (!files::exists(path)) return;
  auto bytes = files::read(path);
  SynchronizerMem reader((ByteView(bytes)));
  book.sync(reader);
  if (!reader.atEnd()) throw Error("the book can't be read: " + path);
  saved.assign(bytes.begin(), bytes.end());
}

bool Books::save() {
  for (auto& [file, entry] : books_)
    if (entry.book) journal_.add(file + ending, *entry.book, entry.saved);
  return journal_.write();
}

}  // namespace host
