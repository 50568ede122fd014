#include "TovakCoreLib/util/Json.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/Number.h"

namespace TovakCoreLib {
namespace {

ENUM(Currency, Exp, Gold, Gem = 5);

struct Price : Record {
  Currency type = Currency::Gold;
  int64_t amount = 0;
  FIELDS(type, amount)
};

struct Buy : Record {
  Text shopId;
  List<Ref<Price>> prices;
  bool asGift = false;
  FIELDS(named("shopID", shopId), prices, asGift)

  struct Result : Record {
    List<Ref<Price>> paid = empty;
    Secret<Text> receipt;
    FIELDS(paid, receipt)
  };
};

struct Size {
  int width = 0;
  bool wide = false;
  FIELDS(width, wide)
};

struct Row : Record {
  int id = 0;
  int flags = 0;
  Size size;
  FIELDS(id, flags, size)
  MEMBERS(id, size)
};
struct LaterRow : Row {
  int more = 0;
  FIELDS(base<Row>(this), more)
};

ENUM_CATALOGUE(Goods, None, Potion = 9);

// A wrapper for fields whose template arguments contain a comma.
template <class, int>
auto& word(auto& member, int) {
  return member;
}

struct Wishes : Record {
  List<Goods> goods = empty;
  List<Text> notes;
  FIELDS(word<int, 2>(goods, 1 << 2), notes)
};

RECORDS(Price, Buy, Buy::Result, Size, Row, LaterRow, Wishes)

TEST(Json, ReadsAndWritesByName) {
  Buy buy;
  buy.asGift = true;
  buy.prices = {make<Price>(), nullptr};
  EXPECT_EQ(toJson(buy), R"({"shopID":null,"prices":[{"type":"Gold","amount":0},null],"asGift":true})");
  EXPECT_EQ(toJson(buy, {.ignoreNull = true, .ignoreDefault = true}),
            R"({"prices":[{"type":"Gold"},null],"asGift":true})");

  Buy read;
  read.prices = {make<Price>(), make<Price>(), make<Price>()};
  fromJson(R"({"SHOPid":"x","other":{"a":[1]},"Prices":[{"amount":"12","type":5},{"type":"exp"}]})", read);
  EXPECT_EQ(read.shopId, "x");
  ASSERT_EQ(read.prices.size(), 2);  // replaced, not extended
  EXPECT_EQ(read.prices[0]->amount, 12);
  EXPECT_EQ(read.prices[0]->type, Currency::Gem);
  EXPECT_EQ(read.prices[1]->type, Currency::Exp);

  Buy::Result result;
  result.receipt = Text("secret");
  EXPECT_EQ(toJson(result), R"({"paid":[]})");
  fromJson(R"({"receipt":"known"})", result);
  EXPECT_EQ(result.receipt.reveal(), "known");
  EXPECT_EQ(result.paid.isAbsent(), false);  // not in the text, so it keeps its initial value
}

TEST(Json, ListsCanContainEnumerationNumbersAndNulls) {
  Wishes wishes;
  fromJson(R"({"goods":[9,"potion",7],"notes":["a",null]})", wishes);
  EXPECT_EQ(toJson(wishes), R"({"goods":["Potion","Potion","7"],"notes":["a",null]})");
  fromJson(R"({"goods":null})", wishes);
  EXPECT_TRUE(wishes.goods.isAbsent());
  Price price;
  price.amount = 3;
  fromJson(R"({"amount":null})", price);
  EXPECT_EQ(price.amount, 3);
}

TEST(Json, RejectsNumbersThatTheMemberCantHold) {
  Row row;
  for (auto json : {R"({"id":2147483648})", R"({"id":-2147483649})", R"({"id":1.5})"})
    EXPECT_THROW(fromJson(json, row), Error) << json;
}

TEST(Json, UsesTheMemberListOfTheRecord) {
  EXPECT_EQ(toJson(Row()), R"({"id":0,"size":{"width":0,"wide":false}})");
  // a derived record doesn't use the member list of its base
  EXPECT_EQ(toJson(LaterRow()), R"({"id":0,"size":{"width":0,"wide":false},"more":0})");
}

struct Login : Record {
  int pin = 0;
  void sync(ISynchronizer& s) override {
    Text pin;
    SYNC(s, pin);
    this->pin = toInt(pin);
  }
};

TEST(Json, ErrorsDontContainTheText) {
  Login login;
  try {
    fromJson(R"({"pin":"12e4"})", login);
    FAIL();
  } catch (const Error& e) {
    EXPECT_EQ(e.message(), "JSON member pin: not a number");
    EXPECT_FALSE(e.cause());
  }
}

TEST(Json, RejectsNestingThatIsTooDeepToBeCopied) {
  Wishes wishes;
  std::string deep(300'000, '['), end(300'000, ']');
  EXPECT_THROW(fromJson(R"({"a": 1, "b": )" + deep + end + R"(, "c": 2})", wishes), Error);
  fromJson(R"({"notes":["\")" + deep + R"("]})", wishes);
  EXPECT_EQ(wishes.notes.size(), 1);
}

}  // namespace
}  // namespace TovakCoreLib
