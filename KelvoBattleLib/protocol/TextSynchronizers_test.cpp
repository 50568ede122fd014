/*
 * Checks both text formats on a record of plain values and on one with nested records, lists and
 * an absent vector. The dictionary must refuse what has no plain text, while XML leaves it out and
 * goes on. The expected texts follow from the default values of the records below, so a changed
 * default changes them too.
 */
#include "KelvoBattleLib/protocol/TextSynchronizers.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

ENUM(Fruit, Apple, Pear);
struct PlainThing : Record {
  int number = 0;
  Text name = "";
  bool on = true;
  Fruit fruit{};
  OmitIfZero<int> extra;
  FIELDS(number, name, on, fruit, extra)
};
struct BareThing : Record {
  // Same name as in PlainThing but 7 instead of 0, so a nested value that leaks into the output is
  // noticed.
  int number = 7;
  FIELDS(number)
};
struct RichThing : Record {
  BareThing bare;
  std::optional<Vec3> nowhere;
  List<int> numbers = {1, 2, 3};
  Vector3 place{1, 2.5f, 0};
  Ref<PlainThing> inner = make<PlainThing>();
  List<Ref<PlainThing>> things = {make<PlainThing>()};
  List<Fruit> fruits = {Fruit::Pear, Fruit::Apple};
  Text quote = "a \"b\" & c";
  FIELDS(bare, nowhere, numbers, place, inner, things, fruits, quote)
};
RECORDS(PlainThing, BareThing, RichThing)

namespace {

TEST(DictionarySynchronizer, WritesPlainMembersByName) {
  PlainThing thing;
  Dict<Text, Text> all = empty, some = empty;
  DictionarySynchronizer everything(all), changes(some, true);
  thing.sync(everything);
  thing.sync(changes);
  EXPECT_EQ(all, (Dict<Text, Text>{{"number", "0"}, {"name", ""}, {"on", "True"}, {"fruit", "Apple"}, {"extra", "0"}}));
  // The zero numbers and the empty name are dropped. The fruit stays although its value is zero,
  // because enumeration() stores with isDefault false.
  EXPECT_EQ(some, (Dict<Text, Text>{{"on", "True"}, {"fruit", "Apple"}}));
  RichThing rich;
  EXPECT_THROW(rich.sync(everything), Error);
  // The nested record bare comes first and throws in beginStruct(), before its 7 could replace
  // this 0.
  EXPECT_EQ(all.get("number"), "0");
}

TEST(SynchronizerXml, OmitsMembersWithoutATextForm) {
  RichThing rich;
  XmlElement element{"thing"};
  SynchronizerXml xml(element);
  rich.sync(xml);
  EXPECT_EQ(toText(element),
            "<thing nowhere=\"\" numbers=\"1;2;3\" place=\"(1.0, 2.5, 0.0)\" fruits=\"Pear;Apple\" "
            "quote=\"a &quot;b&quot; &amp; c\"/>");
  EXPECT_FALSE(rich.nowhere);
  EXPECT_EQ(rich.things.size(), 1);
}

}  // namespace
}  // namespace KelvoBattleLib
