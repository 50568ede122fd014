#pragma once
#include <functional>
#include <initializer_list>
#include <string_view>
#include <vector>

#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/base/Fields.h"
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

// The version and address of the newest word list on the server.
struct BadWordsInfo : Record {
  Text version;
  Text extendurl;
  FIELDS(version, extendurl)
};

// Finds and masks forbidden words. Ignores case, as well as spaces, digits and most punctuation between the letters.
// Not thread-safe.
class BadWordMain {
 public:
  // The server's list, as stored on the device.
  static constexpr std::string_view BadWordsFileName = "BadWordsExtend.txt";
  static constexpr std::string_view bundlePath = "customassetbundles/etclist";
  static constexpr std::string_view BadWordsBaseFile = "badworddata.txt";
  static constexpr std::string_view WithNamePrefix = "//Name";

  using ReadText = std::function<Text(std::string_view bundle, std::string_view path)>;
  explicit BadWordMain(ReadText readText) : readText_(std::move(readText)) {}

  // Loads the built-in list and, if there is a version, the stored list of the server.
  void loadDataFile(const Text& badWordsVersion = "", const std::function<Text()>& getExtendBody = nullptr);
  // Does nothing if the version is the current one. Words are only added, never removed.
  void updateFromServer(const Text& badWords, const Text& version);
  // Expects one word per line. Words after a line with "//Name" are only forbidden in names.
  void updateBadWords(const Text& badWords);
  bool compareVersion(const Text& version) const { return version.isEmpty() || version == curVersion_; }
  const Text& curVersion() const { return curVersion_; }

  // Return whether the text contains a forbidden word. `filtered` receives that word, or an absent text.
  bool checkBadWordNew(const Text& srcString, Text* filtered = nullptr);
  bool checkBadWordNewWithName(const Text& srcString, Text* filtered = nullptr);
  // Returns the text with forbidden words replaced by asterisks.
  Text checkAndConverter(const Text& srcString);

  // The matching of earlier versions, which also finds words with other letters between theirs.
  bool checkBadWord_DEPRECATED(const Text& srcString, bool withName = false) const;
  Text checkAndConverter_DEPRECATED(const Text& srcString) const;

 private:
  // The words are stored in two tries, whose roots are the first two units.
  enum Root { BadRoot, NameRoot };
  struct BadWordUnit {
    int parent = -1;
    char16_t character = u' ';
    bool checkEnd = false;
  };
  // A word that matches the text so far.
  struct BadWordUnitIterator {
    int unit;
    int startPosition;
    int endPosition;
    bool missed = false;
  };

  int child(int unit, char16_t character) const;  // -1 if there is none
  int addChildNode(int parent, char16_t character);
  Text buildBadWord(int unit) const;
  // Calls `reached` for each word found in the text, until it returns true.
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
