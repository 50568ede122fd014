#include "TovakCoreLib/util/NameOrder.h"

#include <string_view>

namespace TovakCoreLib {

// The letters U+00C0 to U+017F without their accents.
static constexpr std::string_view plainLetters =
    "aaaaaaaceeeeiiiidnooooo*ouuuuytsaaaaaaaceeeeiiiidnooooo/ouuuuyty"
    "aaaaaaccccccccddddeeeeeeeeeegggggggghhhhiiiiiiiiiiiijjkkkllllllllllnnnnnnnnnoooooooorrrrrrssssssssttttttuuuuuuuuuu"
    "uu"
    "wwyyyzzzzzzs";
static_assert(plainLetters.size() == 0x180 - 0xc0);

static char16_t plain(char16_t letter) {
  if (letter >= 'A' && letter <= 'Z') return char16_t(letter + ('a' - 'A'));
  return letter >= 0xc0 && letter < 0x180 ? char16_t(plainLetters[letter - 0xc0]) : letter;
}

int compareNames(const Text& a, const Text& b) {
  if (a.isAbsent() != b.isAbsent()) return a.isAbsent() ? -1 : 1;
  auto one = a.utf16(), other = b.utf16();
  auto folded = [](std::u16string text) {
    for (auto& letter : text) letter = plain(letter);
    return text;
  };
  int order = folded(one).compare(folded(other));
  return order ? order : one.compare(other);
}

}  // namespace TovakCoreLib
