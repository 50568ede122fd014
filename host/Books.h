#pragma once
#include <map>
#include <string>

#include "host/Base.h"

namespace host {

class Journal;

// Storage of what belongs to no single account: guilds, mails, what is for sale. Each topic keeps a book of its own,
// declared beside its handlers:
//
//   struct GuildBook : Record {
//     static constexpr const char* file = "guilds";
//     List<Ref<GuildSchema>> guilds = empty;
//     FIELDS(guilds)
//   };
//   RECORDS(GuildBook)  // in the .cpp file
//   auto& guilds = visitor.host.books.open<GuildBook>().guilds;
//
// What a handler writes into it is stored before its reply leaves.
class Books {
 public:
  explicit Books(Journal& journal) : journal_(journal) {}

  template <class Book>
  Book& open() {
    auto& entry = books_[Book::file];
    if (!entry.book) {
      auto book = make<Book>();
      load(Book::file, *book, entry.saved);
      entry.book = book;
    }
    return static_cast<Book&>(*entry.book);
  }
  bool save();  // those that have changed, with all that the journal has; false when something has to wait

 private:
  void load(const std::string& file, Record& book, std::vector<uint8_t>& saved) const;  // throws, and loses nothing

  struct Entry {
    Ref<Record> book;
    std::vector<uint8_t> saved;
  };
  Journal& journal_;
  std::map<std::string, Entry> books_;
};

}  // namespace host
