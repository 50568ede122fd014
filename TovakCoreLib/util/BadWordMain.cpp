/*
 * Finds listed words in a text by following tries of lower-case UTF-16 characters. Loading and
 * updating pass through updateBadWords, which adds each line to the trie for all texts or to the
 * one for names. The checks walk the text with follow, which leaves its candidates in findCheck_,
 * where checkAndConverter reads the ranges to mask. The deprecated methods use the same tries but
 * keep their cursors in a local vector.
 */
#include "TovakCoreLib/util/BadWordMain.h"

#include <clocale>
#include <cwctype>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace TovakCoreLib {

RECORDS(BadWordsInfo)

namespace {

// follow skips these in the text, but updateBadWords keeps them in words. A listed "a1b" therefore
// never matches there, since the 1 of the text is not looked up. Tabs and % are not included and
// break a match.
bool isPassable(char16_t c) {
  constexpr std::u16string_view passAbleWord = u" !\"#$&'()*+,-./0123456789:;<=>@\\^_~";
  return passAbleWord.find(c) != passAbleWord.npos;
}

// Applied to the word list only. It also removes the \r of lines that end in \r\n.
bool isSpace(char16_t c) {
  constexpr std::u16string_view others = u" \u0085\u00A0\u1680\u2028\u2029\u202F\u205F\u3000";
  return (c >= u'\t' && c <= u'\r') || (c >= u'\u2000' && c <= u'\u200A') || others.find(c) != others.npos;
}

// Supports Unicode, since the words are in all languages of the game.
char16_t lowerCase(char16_t c) {
  // Created once and kept for the whole run. If the locale is unavailable, only A to Z are
  // converted. One character always gives one character, so positions in the text stay valid.
  static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return unicode ? char16_t(towlower_l(c, unicode)) : c >= u'A' && c <= u'Z' ? char16_t(c + 32) : c;
}

std::u16string readable(const Text& srcString) {
  if (srcString.isAbsent()) throwNull("srcString");
  return srcString.utf16();
}

}  // namespace

// With a version, getExtendBody must be set, as calling an empty std::function throws.
void BadWordMain::loadDataFile(const Text& badWordsVersion, const std::function<Text()>& getExtendBody) {
  updateBadWords(readText_(bundlePath, BadWordsBaseFile));
  curVersion_ = badWordsVersion;
  if (!badWordsVersion.isEmpty()) updateBadWords(getExtendBody());
}

void BadWordMain::updateFromServer(const Text& badWords, const Text& version) {
  if (compareVersion(version)) return;
  curVersion_ = version;
  updateBadWords(badWords);
}

void BadWordMain::updateBadWords(const Text& badWords) {
  // Each call starts with the general list again, so a "//Name" line has no effect on later
  // updates.
  Root root = BadRoot;
  std::string_view rest = badWords;
  while (!rest.empty()) {
    auto line = rest.substr(0, rest.find('\n'));
    // The last line may lack a newline; the minimum keeps the removal within the text.
    rest.remove_prefix(std::min(line.size() + 1, rest.size()));
    if (line.find(WithNamePrefix) != line.npos) {
      root = NameRoot;
      continue;
    }
    int unit = root;
    for (char16_t c : toUtf16(line))
      if (!isSpace(c)) unit = addChildNode(unit, lowerCase(c));
    // A blank line marks the root itself. That is harmless to matching, because follow starts at a
    // child of the root and follow_DEPRECATED requires a matched letter.
    units_[unit].checkEnd = true;
  }
}

int BadWordMain::child(int unit, char16_t character) const {
  // The character fills the low 16 bits and the unit the bits above, so no two pairs share a key.
  // Unit 3 with 'b' (98) gives 3 * 65536 + 98 = 196706.
  return children_.get(uint64_t(unit) << 16 | character, -1);
}

int BadWordMain::addChildNode(int parent, char16_t character) {
  return children_.getOrAdd(uint64_t(parent) << 16 | character, [&] {
    units_.push_back({parent, character});
    return int(units_.size()) - 1;
  });
}

// Climbs from the last letter to the root, whose parent is -1. The result is the stored form, in
// lower case and without spaces.
Text BadWordMain::buildBadWord(int unit) const {
  std::u16string word;
  for (; units_[unit].parent >= 0; unit = units_[unit].parent) word.insert(word.begin(), units_[unit].character);
  return Text::fromUtf16(word);
}

// Keeps one candidate per possible start, in order of position, so the earliest start is reported
// first when several words end together. `reached` is not called for a first letter, so a
// one-letter word alone is not reported.
template <class Reached>
void BadWordMain::follow(Root root, std::u16string_view text, Reached reached) {
  findCheck_.clear();
  for (int i = 0; i < int(text.size()); ++i) {
    if (isPassable(text[i])) continue;
    char16_t c = lowerCase(text[i]);
    for (auto& word : findCheck_) {
      int next = word.missed ? -1 : child(word.unit, c);
      // A missed candidate stays in the list with its last unit and position, since
      // checkAndConverter still needs them. It can't resume later.
      word.missed = next < 0;
      if (word.missed) continue;
      word.unit = next;
      word.endPosition = i;
      if (units_[next].checkEnd && reached(next)) return;
    }
    if (int first = child(root, c); first >= 0) findCheck_.push_back({first, i, i});
  }
}

bool BadWordMain::check(const Text& srcString, std::initializer_list<Root> roots, Text* filtered) {
  auto text = readable(srcString);
  int found = -1;
  // The whole text is checked against one list before the next, so "foo bad" reports "bad" even if
  // "foo" is a forbidden name.
  for (Root root : roots) {
    if (found >= 0) break;
    follow(root, text, [&](int unit) {
      found = unit;
      return true;
    });
  }
  if (filtered) *filtered = found < 0 ? Text() : buildBadWord(found);
  return found >= 0;
}

bool BadWordMain::checkBadWordNew(const Text& srcString, Text* filtered) {
  return check(srcString, {BadRoot}, filtered);
}
bool BadWordMain::checkBadWordNewWithName(const Text& srcString, Text* filtered) {
  return check(srcString, {BadRoot, NameRoot}, filtered);
}

Text BadWordMain::checkAndConverter(const Text& srcString) {
  auto text = readable(srcString);
  bool found = false;
  // Returning false lets the walk reach the end, so that findCheck_ covers the whole text.
  follow(BadRoot, text, [&](int) {
    found = true;
    return false;
  });
  if (!found) return srcString;
  for (auto& word : findCheck_) {
    // Only the furthest unit counts: with "ab" and "abcd" listed, "abcx" stops at "abc" and is not
    // masked.
    if (!units_[word.unit].checkEnd) continue;
    // The range includes skipped characters, so "b.a.d" becomes five asterisks.
    std::fill(text.begin() + word.startPosition, text.begin() + word.endPosition + 1, u'*');
  }
  return Text::fromUtf16(text);
}

// Tries to match a word at each position. With `closing`, a match ends at the first letter that doesn't continue it.
template <class Reached>
void BadWordMain::follow_DEPRECATED(Root root, std::u16string_view text, bool closing, Reached reached) const {
  struct Cursor {
    int unit;
    int count = 0;
    bool closed = false;
  };
  std::vector<Cursor> cursors;
  auto end = [&](size_t start) {
    // The count excludes the root, which a blank line in the list may have marked.
    if (units_[cursors[start].unit].checkEnd && cursors[start].count > 0) reached(start, cursors[start].count);
  };
  for (char16_t c : text) {
    cursors.push_back({root});
    for (size_t start = 0; start < cursors.size(); ++start) {
      auto& cursor = cursors[start];
      bool started = cursor.count > 0;
      if (cursor.closed || (!started && isPassable(c))) continue;
      // The lookup comes before the test for passable characters, so unlike in follow, a digit in
      // a listed word can match.
      if (int next = child(cursor.unit, lowerCase(c)); next >= 0) {
        cursor.unit = next;
        ++cursor.count;
      } else if (started && !isPassable(c)) {
        end(start);
        cursor.closed = closing;
      }
    }
  }
  // Words that reach the end of the text have no further letter to report them.
  for (size_t start = 0; start < cursors.size(); ++start)
    if (!cursors[start].closed) end(start);
}

bool BadWordMain::checkBadWord_DEPRECATED(const Text& srcString, bool withName) const {
  auto text = readable(srcString);
  bool found = false;
  auto reached = [&](size_t, int) { found = true; };
  follow_DEPRECATED(BadRoot, text, false, reached);
  if (!found && withName) follow_DEPRECATED(NameRoot, text, false, reached);
  return found;
}

Text BadWordMain::checkAndConverter_DEPRECATED(const Text& srcString) const {
  auto text = readable(srcString);
  // The mask is written to a copy because the walk is still reading the text.
  auto masked = text;
  follow_DEPRECATED(BadRoot, text, true,
                    [&](size_t start, int count) { std::fill_n(masked.begin() + start, count, u'*'); });
  return Text::fromUtf16(masked);
}

}  // namespace TovakCoreLib
