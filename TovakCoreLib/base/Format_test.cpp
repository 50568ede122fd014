#include "TovakCoreLib/base/Format.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Fields.h"
#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/base/Split.h"

namespace TovakCoreLib {
namespace {

ENUM(Colour, Red, Green = 5);

TEST(Format, FillsPatternsFromTextTables) {
  struct {
    std::string expected, got;
  } cases[] = {
      {"a 5 b", format("a {0} b", 5)},
      {"{1} {x} {0", format("{1} {x} {0", 5)},
      {"{0} }", format("{{0}} }", 5)},
      {"07:05", format("{0:00}:{1:00}", 7, 5)},
      {"2.5|2.4|0.3", format("{0:F1}|{1:0.0}|{2:F1}", 2.45, 2.44, 0.25f)},
      {"00FF|ff|FFFFFFFF", format("{0:X4}|{0:x}|{1:X}", 255, -1)},
      {"1,234,567|-1,234.50|12 %", format("{0:#,##0}|{1:N2}|{2:P0}", 1234567, -1234.5, 0.12)},
      {"3d|s", format("{0:#'d'}|{1:#'s'}", 3, 0)},
      {"-0.5|0.05|12.3", format("{0:0.##}|{1:0.00}|{2:#.#}", -0.5, 0.05, 12.34)},
      {"0.1 1E+20 -3 True", format("{0} {1} {2} {3}", 0.1f, 1e20, int8_t(-3), true)},
      {"Green 7 text", format("{0} {1} {2}", Colour::Green, Colour(7), Text("text"))},
      {"005 7", format("{0:000} {1}", OmitIfZero<int>(5), TeamId(7))},
      {"2017-01-04 00:00:00", format("{0}", DateTime(2017, 1, 4))},
      {"10.0", format("{0:F1}", 9.96)},
      {"0|0.0|0|0%", format("{0}|{0:F1}|{0:0}|{0:0%}", -0.0f)},
      {"0.0|0|-0.1", format("{0:F1}|{0:0}|{1:F1}", -0.04f, -0.05f)},
      {"0% 0 %", format("{0:0%} {0:P0}", 0)},
      {"15 15.000001 0.3 0.30000000000000004", format("{0} {0:R} {1} {1:R}", 0.15f * 100, 0.1 + 0.2)},
      {"1E-06 1.5E-06 0.00001 1234567 1.234568E+07 0",
       format("{0} {1} {2} {3} {4} {5}", 1e-6f, 1.5e-6, 1e-5f, 1234567.f, 12345678.f, 0.f)},
  };
  for (auto& [expected, got] : cases) EXPECT_EQ(got, expected);
}

TEST(Format, JoinsAndGroups) {
  EXPECT_EQ(join(List<Text>{"a", nullptr, "c"}, ";"), "a;;c");
  EXPECT_EQ(join(List<Text>{"", ""}, ",", "none"), ",");
  EXPECT_EQ(join(List<Text>(), ",", "none"), "none");
  EXPECT_EQ(join(List<Colour>{Colour::Red, Colour::Green}, " | "), "Red | Green");
  EXPECT_EQ(join(List<float>{0.5f, 2}, ", "), "0.5, 2");

  std::string listed;
  appendList(listed, List<Text>{"a", "b", "c"}, 2);
  EXPECT_EQ(listed, "a, b, \nc, ");

  struct {
    int64_t number;
    std::string_view text;
  } cases[] = {{0, ""}, {999, "999"}, {1000, "1,000"}, {-5, "-5"}, {INT64_MIN, "-9,223,372,036,854,775,808"}};
  for (auto [number, text] : cases) EXPECT_EQ(grouped(number), text);
}

TEST(Split, KeepsEmptyParts) {
  using Parts = std::vector<std::string_view>;
  EXPECT_EQ(split("a;b,,c;", ";,"), (Parts{"a", "b", "", "c", ""}));
  EXPECT_EQ(split("", ";"), Parts{""});
}

}  // namespace
}  // namespace TovakCoreLib
