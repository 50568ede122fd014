/*
 * Checks conversion, division and parsing mostly at the limits of the number types, and that
 * parsing reports the right kind of error for each bad text.
 */
#include "TovakCoreLib/base/Number.h"

#include <gtest/gtest.h>

#include <cmath>

#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {
namespace {

TEST(Number, ConversionsSaturateAndTruncate) {
  EXPECT_EQ(toInt(-1.9), -1);
  EXPECT_EQ(toInt(3e9), INT32_MAX);
  EXPECT_EQ(toInt(-3e9), INT32_MIN);
  EXPECT_EQ(toInt(NAN), 0);
  EXPECT_EQ(toUInt(5e9), UINT32_MAX);
  EXPECT_EQ(toUInt(-1.5), UINT32_MAX);  // -1 as an unsigned number
  EXPECT_EQ(toLong(1e19), INT64_MAX);
  EXPECT_EQ(toLong(-9223372036854775808.0), INT64_MIN);
}

TEST(Number, DivisionThrowsWhereTheProcessorWouldTrap) {
  EXPECT_EQ(div(-7, 2), -3);
  EXPECT_THROW(div(1, 0), Error);
  EXPECT_THROW(div(INT32_MIN, -1), Error);
  EXPECT_THROW(mod(1, 0), Error);
  // The quotient 2^31 doesn't fit into int32_t, so div() throws, but the remainder is still 0.
  EXPECT_EQ(mod(INT32_MIN, -1), 0);
}

TEST(Number, Parses) {
  EXPECT_EQ(parse<int>(" -42 "), -42);
  EXPECT_EQ(parse<int64_t>("-9223372036854775808"), INT64_MIN);
  EXPECT_THROW(parse<int>("2147483648"), OverflowError);
  // The text is well-formed, so this is an overflow and not a format error.
  EXPECT_THROW(parse<uint8_t>("-1"), OverflowError);
  for (auto bad : {"", "4.2", "1,000", "0x10", "--1", "+-1", "1 2"}) EXPECT_THROW(parse<int>(bad), FormatError) << bad;
  // The plus and the comma are dropped, which leaves 1234.5e1. The integer overload rejects
  // "1,000" above.
  EXPECT_EQ(parse<float>("+1,234.5e1"), 12345.f);
  EXPECT_EQ(parse<float>("1e-60"), 0.f);
  EXPECT_THROW(parse<float>("1e60"), OverflowError);
  EXPECT_EQ(toInt(Text(" 42 ")), 42);
  EXPECT_EQ(toInt(Text()), 0);
  EXPECT_THROW(toInt(Text("4.2")), FormatError);
  for (auto bad : {"", ".", "inf", "nan", "1.2.3", "0.1,5", "1e", "0x1p3", "+-5"})
    EXPECT_THROW(parse<double>(bad), FormatError) << bad;
}

}  // namespace
}  // namespace TovakCoreLib
