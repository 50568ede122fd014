/*
 * Checks which texts parseColour() accepts and rejects.
 */
#include "TovakCoreLib/math/Colour.h"

#include <gtest/gtest.h>

namespace TovakCoreLib {
namespace {

TEST(Colour, IsParsedFromTexts) {
  const std::pair<const char*, Colour> good[] = {
      {"#ff0000", {1, 0, 0}}, {"00FF00", {0, 1, 0}}, {"#0000ff00", {0, 0, 1, 0}}, {"Orange", {1, 0.5f, 0}}};
  for (auto& [text, colour] : good) EXPECT_EQ(parseColour(text), colour) << text;
  // "nocolour" has a valid length, but doesn't start with a digit. "##ff0000" loses one #, which
  // leaves 7 characters.
  for (auto* text : {"", "#", "nocolour", "#ff00", "#ff00zz", "-f0000", "##ff0000"})
    EXPECT_FALSE(parseColour(text)) << text;
}

}  // namespace
}  // namespace TovakCoreLib
