#include "KelvoBattleLib/protocol/JsonSerialize.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {
namespace {

ENUM_CATALOGUE(Goods, None);

struct Ticket : Record {
  int number = 0;
  Text password;
  bool paid = false;
  Goods goods{};
  FIELDS(number, password, paid, goods)
};
RECORDS(Ticket)

struct Lines : Logger::Output {
  std::vector<std::string> lines;
  void printLine(std::string_view line, Logger::Level) override { lines.emplace_back(line); }
};

TEST(JsonSerialize, WhatCantBeReadGivesNoneAndThreeLinesWithoutTheText) {
  auto log = std::make_shared<Lines>();
  Logger::add(log);
  for (auto text : {R"({"number":1,"password":"pass1word" oops)", R"({"number":"pass1word"})", R"(["pass1word"])",
                    "pass1word", R"({"paid":"pass1word"})", R"({"goods":"pass1word"})"}) {
    EXPECT_FALSE(JsonSerialize::deserializeFromJson<Ticket>(text));
    ASSERT_EQ(log->lines.size(), 3u);
    for (auto& line : log->lines) EXPECT_EQ(line.find("pass1word"), line.npos) << line;
    log->lines.clear();
    EXPECT_FALSE(JsonSerialize::deserializeFromJson<Ticket>(text, false));
    EXPECT_TRUE(log->lines.empty());
  }
  auto list = JsonSerialize::deserializeListFromJson<Ticket>("{}");
  EXPECT_TRUE(list.isEmpty() && !list.isNone());
  EXPECT_EQ(log->lines.size(), 3u);
  Logger::remove(log);

  EXPECT_EQ(JsonSerialize::deserializeListFromJson<Ticket>(R"([{"number":1},{"number":2}])")[1]->number, 2);
}

}  // namespace
}  // namespace KelvoBattleLib
