/*
 * Feeds broken and mismatched JSON to JsonSerialize and inspects the captured log for its size and
 * for leaked text.
 */
#include "KelvoBattleLib/protocol/JsonSerialize.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

ENUM_CATALOGUE(Goods, None);

// Fields of different types let the same secret fail in the number, bool and enum readers.
struct Ticket : Record {
  int number = 0;
  Text password;
  bool paid = false;
  Goods goods{};
  FIELDS(number, password, paid, goods)
};
RECORDS(Ticket)

TEST(JsonSerialize, InvalidTextGivesNullAndIsNeverLogged) {
  LogLines log;
  for (auto text : {R"({"number":1,"password":"pass1word" oops)", R"({"number":"pass1word"})", R"(["pass1word"])",
                    "pass1word", R"({"paid":"pass1word"})", R"({"goods":"pass1word"})"}) {
    EXPECT_FALSE(JsonSerialize::deserializeFromJson<Ticket>(text));
    // Taking the lines also empties the log, so the later check sees only what the silenced call
    // writes.
    auto lines = log.take();
    ASSERT_EQ(lines.size(), 3u);
    for (auto& line : lines) EXPECT_EQ(line.find("pass1word"), line.npos) << line;
    EXPECT_FALSE(JsonSerialize::deserializeFromJson<Ticket>(text, false));
    EXPECT_TRUE(log.take().empty());
  }
  // The first text is no array. In the second, element 1 is valid but element 2 fails, and the
  // whole list is dropped.
  for (auto text : {"{}", R"([{"number":1},{"number":"x"}])"}) {
    auto list = JsonSerialize::deserializeListFromJson<Ticket>(text);
    EXPECT_TRUE(list.isEmpty() && !list.isAbsent()) << text;
    EXPECT_EQ(log.take().size(), 3u);
  }

  EXPECT_EQ(JsonSerialize::deserializeListFromJson<Ticket>(R"([{"number":1},{"number":2}])")[1]->number, 2);
}

}  // namespace
}  // namespace KelvoBattleLib
