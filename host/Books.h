#pragma once
#include <map>
#include <string>

#include "host/Base.h"

namespace host {

class Journal;

// Storage for data that belongs to no single account, such as guilds, mails and goods for sale. Each topic has its own
// book, declared next to its handlers:
//
//   struct GuildBook : Record {
//     static constexpr const char* file = "guilds";
//     List<Ref<GuildSchema>> guilds = empty;
//     FIELDS(guilds)
//   };
//   RECORDS(GuildBook)  // in the .cpp file
//   auto& guilds = session.host.books.open<GuildBook>().guilds;
//
// Changes that a handler makes to a book are saved before its reply is sent.
class Books {
 public:
  explicit Books(Journal& journal) : journal_(journal) {}

  template <class Book>
  Book& open() {
    auto& book = books_[Book::file];
    if (!book) {
      auto loaded = make<Book>();
      load(Book::file, *loaded);
      book = loaded;
    }
    return static_cast<Book&>(*book);
  }
  // Writes all changed books, and the other changes in the journal. Returns false if some couldn't be written yet.
  bool save();
  bool areWritten() const;  // false while the disk refuses changes
  void revert();            // drops unsaved changes; references to the changed books become invalid

 private:
  // Throws if the file can't be read, and leaves it unchanged.
  void load(const std::string& file, Record& book) const;

  Journal& journal_;
  std::map<std::string, Ref<Record>> books_;
};

}  // namespace host
