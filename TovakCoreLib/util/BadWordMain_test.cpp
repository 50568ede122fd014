/*
 * Checks matching, masking and list updates of BadWordMain with word lists given as strings
 * instead of files. filterOf builds a filter from one built-in list, and the tests then compare
 * the found word and the masked text. Updates are checked by which words are found afterwards.
 */
#include "TovakCoreLib/util/BadWordMain.h"

#include <gtest/gtest.h>

namespace TovakCoreLib {
namespace {

BadWordMain filterOf(const char* words) {
  // Ignores the bundle and path, so whatever file is requested has these words. As loadDataFile
  // gets no version, no server list is added.
  BadWordMain filter([=](auto, auto) { return words; });
  filter.loadDataFile();
  return filter;
}

TEST(BadWordMain, FindsAndMasksWords) {
  struct Case {
    const char *words, *text, *found, *masked;
  };
  // A % or tab between letters breaks a match, while a space, dot or digit is skipped and masked
  // along with the word. The single "x" is only masked once another word is found.
  const Case cases[] = {
      {"bad", "BaD", "bad", "***"},
      {"b ad\r\n\r\nworse\r\n", "so b.a.d, b1a2d!", "bad", "so *****, *****!"},
      {"bad", "b%ad b\tad ba d", "bad", "b%ad b\tad ****"},
      {"bad", "b%ad b\tad bd", nullptr, "b%ad b\tad bd"},
      {"COÑO\n나쁜말", "¡coño!", "coño", "¡****!"},
      {"COÑO\n나쁜말", "이 나 쁜말은", "나쁜말", "이 ****은"},
      {"ab\nabcd", "abcx", "ab", "abcx"},
      {"ab\nabcd", "abcd", "ab", "****"},
      {"xab\nab", "xab", "xab", "***"},  // if several words end here, finds the one that starts first
      {"x", "x", nullptr, "x"},
      {"x\nab", "x ab", "ab", "* **"},
      {"a1b", "a1b", nullptr, "a1b"},
      {"", "", nullptr, ""},
  };
  for (auto& c : cases) {
    auto filter = filterOf(c.words);
    // A value set beforehand shows that the check also overwrites it when nothing is found.
    Text found = "before";
    EXPECT_EQ(filter.checkBadWordNew(c.text, &found), c.found != nullptr) << c.text;
    EXPECT_EQ(found, c.found) << c.text;
    EXPECT_EQ(filter.checkAndConverter(c.text), c.masked) << c.text;
  }
  EXPECT_THROW(filterOf("bad").checkBadWordNew(nullptr), Error);
}

TEST(BadWordMain, SomeWordsAreForbiddenInNamesOnly) {
  // The marker is recognized after a space and with text behind it.
  auto filter = filterOf("bad\n //Name list\nfoo");
  EXPECT_FALSE(filter.checkBadWordNew("foo"));
  EXPECT_EQ(filter.checkAndConverter("foo"), "foo");
  Text found;
  EXPECT_TRUE(filter.checkBadWordNewWithName("Foo", &found));
  EXPECT_EQ(found, "foo");
  EXPECT_TRUE(filter.checkBadWordNewWithName("foo bad", &found));
  EXPECT_EQ(found, "bad");
}

TEST(BadWordMain, ServerListAddsWords) {
  BadWordMain filter([](std::string_view bundle, std::string_view path) {
    return std::string(bundle) + "/" + std::string(path) == "customassetbundles/etclist/badworddata.txt" ? "one" : "";
  });
  filter.loadDataFile("7", [] { return "two\n//Name\nthree"; });
  // Both calls are ignored: "7" is already the current version, and an empty version never counts
  // as new.
  filter.updateFromServer("four", "7");
  filter.updateFromServer("four", "");
  EXPECT_TRUE(filter.checkBadWordNew("one") && filter.checkBadWordNew("two"));
  EXPECT_FALSE(filter.checkBadWordNew("four"));
  filter.updateFromServer("four", "8");
  // "four" is forbidden everywhere, although the previous list ended in its names section.
  EXPECT_TRUE(filter.checkBadWordNew("one") && filter.checkBadWordNew("four"));
  EXPECT_EQ(filter.curVersion(), "8");
}

TEST(BadWordMain, DeprecatedMatchingFindsWordsWithOtherLettersBetween) {
  auto filter = filterOf("bad\n//Name\nfoo");
  EXPECT_TRUE(filter.checkBadWord_DEPRECATED("bxaxd"));
  EXPECT_FALSE(filter.checkBadWord_DEPRECATED("foo"));
  EXPECT_TRUE(filter.checkBadWord_DEPRECATED("foo", true));
  // Masking gives up a word at the first wrong letter, so "bxad" stays, unlike in the check above.
  EXPECT_EQ(filter.checkAndConverter_DEPRECATED("bad bxad"), "*** bxad");
}

}  // namespace
}  // namespace TovakCoreLib
