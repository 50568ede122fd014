#pragma once
#include <functional>
#include <initializer_list>
#include <string_view>
#include <vector>

#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/base/Fields.h"
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

// Address of the newest list on the server.
struct BadWordsInfo : Record {
  Text version;
  Text extendurl;
  FIELDS(version, extendurl)
};

// Finds and masks forbidden words. Spaces, digits and most signs between the letters don't hide a word, nor does its
// case. Serves one thread at a time.
class BadWordMain {
 public:
  static constexpr std::string_view BadWordsFileName = "BadWordsExtend.txt";  // keeps the server's list on the device
  static constexpr std::string_view bundlePath = "customassetbundles/etclist";
  static constexpr std::string_view BadWordsBaseFile = "badworddata.txt";
  static constexpr std::string_view WithNamePrefix = "//Name";

  using ReadText = std::function<Text(std::string_view bundle, std::string_view path)>;
  explicit BadWordMain(ReadText readText) : readText_(std::move(readText)) {}

  // The shipped list, and with a version also the server's list as it was stored.
  void loadDataFile(const Text& badWordsVersion = "", const std::function<Text()>& getExtendBody = nullptr);
  // Does nothing for the version at hand. Words are only ever added.
  void updateFromServer(const Text& badWords, const Text& version);
  // A word a line; those behind a line with "//Name" are forbidden in names only.
  void updateBadWords(const Text& badWords);
  bool compareVersion(const Text& version) const { return version.isEmpty() || version == curVersion_; }
  const Text& curVersion() const { return curVersion_; }

  // `filtered` receives the word of the list, or none.
  bool checkBadWordNew(const Text& srcString, Text* filtered = nullptr);
  bool checkBadWordNewWithName(const Text& srcString, Text* filtered = nullptr);
  // The text with its bad words as asterisks.
  Text checkAndConverter(const Text& srcString);

  // The matching of earlier versions, which also finds words with other letters in between.
  bool checkBadWord_DEPRECATED(const Text& srcString, bool withName = false) const;
  Text checkAndConverter_DEPRECATED(const Text& srcString) const;

 private:
  // The words are two trees of letters, whose roots are the first two units.
  enum Root { BadRoot, NameRoot };
  struct BadWordUnit {
    int parent = -1;
    char16_t character = u' ';
    bool checkEnd = false;
  };
  // A word that the text may be spelling.
  struct BadWordUnitIterator {
    int unit;
    int startPosition;
    int endPosition;
    bool missed = false;
  };

  int child(int unit, char16_t character) const;  // -1 for none
  int addChildNode(int parent, char16_t character);
  Text buildBadWord(int unit) const;
  // Tells `reached` of each word that the text completes, until that returns true.
  template <class Reached>
  void follow(Root root, std::u16string_view text, Reached reached);
  bool check(const Text& srcString, std::initializer_list<Root> roots, Text* filtered);
  template <class Reached>
  void follow_DEPRECATED(Root root, std::u16string_view text, bool closing, Reached reached) const;

  ReadText readText_;
  Text curVersion_ = "";
  std::vector<BadWordUnit> units_ = std::vector<BadWordUnit>(2);
  Dict<uint64_t, int> children_;  // by unit and character
  std::vector<BadWordUnitIterator> findCheck_;
};

}  // namespace TovakCoreLib
