#include "TovakCoreLib/base/Enum.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/log/LogLines.h"

namespace TovakCoreLib {
namespace {

ENUM(JobType, None, Mining, Fishing = 2, Herbalism, Minus = -1, Hex = 0x10, Both = Mining | Hex, Shifted = 1 << 3,
     Mixed = Mining | 1 + 1);

struct Outer {
  ENUM(Inner, A, B);
};

ENUM_CATALOGUE(Goods, None, Potion = 9);
ENUM(NeverNamed, A);  // must not cause a warning, although it is unused in an unnamed namespace

TEST(Enum, GetsItsNamesFromTheDeclaration) {
  struct {
    JobType value;
    std::string_view name;
  } cases[] = {{JobType::None, "None"},      {JobType::Herbalism, "Herbalism"}, {JobType::Minus, "Minus"},
               {JobType::Both, "Both"},      {JobType::Shifted, "Shifted"},     {JobType(99), ""},
               {JobType::Fishing, "Fishing"}};
  for (auto& [value, name] : cases) EXPECT_EQ(nameOf(value), name);
  EXPECT_EQ(enumNames<JobType>().entries().back().name, "Minus");  // sorted by unsigned value
  EXPECT_EQ(toText(Outer::Inner::B), "B");
  EXPECT_EQ(typeName<Outer::Inner>(), "Inner");
  EXPECT_EQ(enumNames<Outer::Inner>().outer(), "Outer");
  EXPECT_EQ(enumNames<JobType>().outer(), "");
}

TEST(Enum, SmallOnesAcceptNumbersAndListsAndRejectUnknownNames) {
  EXPECT_EQ(parseEnum<JobType>(" fishing "), JobType::Fishing);
  EXPECT_EQ(parseEnum<JobType>("77"), JobType(77));
  EXPECT_EQ(parseEnum<JobType>("Mixed"), JobType::Mixed);
  EXPECT_EQ(parseEnum<JobType>("Mining, Hex"), JobType::Both);
  EXPECT_THROW(parseEnum<JobType>("fishing", false), Error);
  EXPECT_THROW(parseEnum<JobType>("Cooking"), Error);
  EXPECT_THROW(parseEnum<JobType>(" "), Error);
  EXPECT_THROW(parseEnum<JobType>("Mining, 16"), Error);  // lists can't contain numbers
  JobType job{};
  LogLines lines;
  EXPECT_FALSE(tryParseEnum("Cooking", true, job));
  EXPECT_TRUE(lines.take().empty());
}

TEST(Enum, LargeOnesParseUnknownNamesAsZeroAndCataloguesGrow) {
  LogLines lines;
  enumCatalogue<Goods>().add({{"Sword", 1000}, {"sword", 1001}, {"Potion", 9}});
  EXPECT_EQ(parseEnum<Goods>("SWORD", false), Goods(1000));
  EXPECT_EQ(nameOf(Goods(1001)), "sword");
  enumCatalogue<Goods>().add({{"POTION", 4}});
  EXPECT_EQ(parseEnum<Goods>("potion"), Goods::Potion);  // the name declared in the code keeps its value
  EXPECT_EQ(parseEnum<Goods>("9"), Goods::None);
  EXPECT_EQ(parseEnum<Goods>("Shield"), Goods::None);
  Goods goods{};
  EXPECT_FALSE(tryParseEnum("Shield", true, goods));
  EXPECT_EQ(lines.take(),
            (std::vector<std::string>{"E EnsureStringTbl error sword sword Sword",
                                      "E EnsureStringTbl error potion POTION Potion", "E TryParse failed Shield"}));
}

}  // namespace
}  // namespace TovakCoreLib
