/*
 * Checks that a text cut after any number of letters looks like the beginning of the whole text,
 * and that badly nested tags give a defined result. Looks are compared through seen(), which reads
 * the tags as the label's text code does and lists the visible letters with their style. Exact
 * strings are compared only where the placement of the tags matters.
 */
#include "Kelvo/ui/text/TextScroller.h"

#include <gtest/gtest.h>

#include "engine/ui/StyledText.h"

namespace Kelvo {
namespace {

// Returns what a player sees of a text: its letters, each with its colour and line.
std::string seen(const Text& text) {
  auto styled = readTags(text, 20, nullptr);
  std::string story;
  int start = 0;
  for (auto& run : styled.runs) {
    // Each letter ends with one space, so counting spaces counts letters. A plain A becomes "65 ".
    for (auto letter : toUtf16(styled.text.substr(start, run.end - start)))
      story += std::to_string(letter) + (run.style.colour ? "c" + std::to_string(run.style.colour->r) : "") +
               (run.style.underlined ? "u " : " ");
    start = run.end;
  }
  return story;
}

TEST(TextScroller, CutsAfterAnyLetterWithValidTags) {
  const Text text = "A<color=red>b<u>한<color=#00ff00>d</color>é</u></color><sprite=1>f";
  TextScroller scroller(text);
  // Six characters and the sprite make 7 letters, plus 1.
  EXPECT_EQ(scroller.totalLength(), 8);
  EXPECT_EQ(scroller.build(1), "A");
  // The second and third letters belong to different pieces, so the colour is closed and opened
  // again between them.
  EXPECT_EQ(scroller.build(3), "A<color=red>b</color><color=red><u>한</u></color>");
  // The sixth letter is the sprite, which stands outside all tags.
  EXPECT_EQ(scroller.build(6).str(), scroller.build(5).str() + "<sprite=1>");
  auto whole = seen(text);
  size_t before = 0;
  for (int length = 1; length < scroller.totalLength(); ++length) {
    auto part = seen(scroller.build(length));
    EXPECT_TRUE(whole.starts_with(part)) << length << ": " << part << " of " << whole;
    EXPECT_EQ(std::ranges::count(part, ' '), length);
    EXPECT_GT(part.size(), before);
    before = part.size();
  }
  EXPECT_EQ(seen(scroller.build(99)), whole);
  EXPECT_EQ(seen(scroller.build(0)), "");
}

TEST(TextScroller, AcceptsUnbalancedTags) {
  struct Case {
    const char *text, *two, *all;
  };
  // `two` is the text cut after two letters, `all` the result of a length beyond the end. Lone
  // brackets count as letters, a closing tag ignores case, and one without an opening tag
  // vanishes. The emoji is one letter in spite of its four bytes.
  const Case cases[] = {
      {"", "", ""},
      {"a < b", "a ", "a < b"},
      {"a > b < c <u>d</u>", "a ", "a > b < c <u>d</u>"},
      {"<U>ab</u>c", "<U>ab</U>", "<U>ab</U>c"},
      {"<", "<", "<"},
      {"<u>ab</u>c<", "<u>ab</u>", "<u>ab</u>c<"},
      {"a</u>bc", "ab", "abc"},
      {"<u>a<i>b</u>c", "<u>a</u><u><i>b</i></u>", "<u>a</u><u><i>b</i></u><i>c</i>"},
      {"<u><u>a</u>bc", "<u><u>a</u></u><u>b</u>", "<u><u>a</u></u><u>bc</u>"},
      {"a\U0001F600b", "a\U0001F600", "a\U0001F600b"},
  };
  for (auto& [text, two, all] : cases) {
    EXPECT_EQ(TextScroller(text).build(2).str(), two);
    EXPECT_EQ(TextScroller(text).build(99).str(), all);
  }
}

}  // namespace
}  // namespace Kelvo
