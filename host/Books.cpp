/*
 * Connects the books in memory with their journal files: load() fills a book when it is opened,
 * save() hands all loaded books to the journal and has it write them.
 */
#include "host/Books.h"

#include "host/Journal.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace host {

static constexpr const char* ending = ".book";

void Books::load(const std::string& file, Record& book) const {
  // Without stored content the book keeps its initial values.
  if (auto* content = journal_.latest(file + ending)) readStored(file + ending, *content, book);
}

bool Books::save() {
  for (auto& [file, book] : books_)
    if (book) journal_.add(file + ending, *book);
  return journal_.write();
}

bool Books::areWritten() const { return !journal_.isFailing(); }

void Books::revert() {
  for (auto& [file, book] : books_) {
    auto* content = journal_.latest(file + ending);
    // Books equal to their stored bytes stay, and with them the references to them. The others
    // become null, so that open() loads them again.
    if (book && (!content || toBytes(*book) != *content)) book = nullptr;
  }
}

}  // namespace host
