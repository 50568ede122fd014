/*
 * Pins down the bytes of the format and the behavior on truncated, malformed or oversized data.
 * written() writes its arguments like the members of one record, readBack() reads one value and
 * expects that no bytes are left over, and expectForm() does both and compares the bytes with
 * hexadecimal text. The records at the top combine what affects the layout: nesting, value records
 * with and without a presence bit, omitted zeros and repeated team IDs. If an expected string has
 * to change, data written earlier no longer matches the format.
 */
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

#include <gtest/gtest.h>

#include <cmath>

#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {
namespace {

// --- test records

ENUM(Currency, Exp, Gold, Gem = 5);

struct Price : Record {
  Currency type = Currency::Gold;
  int64_t amount = 0;
  FIELDS(type, amount)
};

struct Size {  // value record, written without a presence bit
  int width = 0;
  bool wide = false;
  FIELDS(width, wide)
};

struct Buy : Record {
  Text shopId;
  List<Ref<Price>> prices;
  bool asGift = false;
  FIELDS(named("shopID", shopId), prices, asGift)

  struct Result : Record {
    // Starts present but empty, unlike the prices of Buy, which start absent.
    List<Ref<Price>> paid = empty;
    Secret<Text> receipt;
    FIELDS(paid, receipt)
  };
};

struct BuyAtEvent : Buy {
  Text event;
  // The order here is the order in the stream, so the event comes before the members of the base.
  FIELDS(event, base<Buy>(this))
};

// Nests through references, so each level passes through record() and costs a single bit.
struct Tree : Record {
  Ref<Tree> child;
  FIELDS(child)
};

// Nests by value in lists, so each level costs a bit and a 4-byte count.
struct Branch {
  List<Branch> branches;
  FIELDS(branches)
};

struct Target {  // value record with a presence bit
  static constexpr bool markedPresent = true;
  int s = 0;  // the shortest possible name
  FIELDS(s)
};

// Mixes bits with numbers of different widths, some of which can be omitted. With the defaults,
// price is left out because it is zero, and seller because it repeats the owner's 7; buyer differs
// and is written.
struct Stack {
  OmitIfZero<uint8_t> tier = 3;
  int count = -5;
  OmitIfZero<int64_t> price;
  TeamId owner = 7;
  bool fixed = true;
  OmitIfZero<float> weight = 1.5f;
  OmitIfZero<Currency> currency = Currency::Gem;
  TeamId seller = 7, buyer = 9;
  double share = 0.25;
  FIELDS(tier, count, price, owner, fixed, weight, currency, seller, buyer, share)
};

struct Leaver : Record {
  bool left = true;
  bool isDestroyed() const override { return left; }
  FIELDS(left)
};

RECORDS(Price, Size, Buy, Buy::Result, BuyAtEvent, Tree, Branch, Target, Stack, Leaver)

// --- helpers

std::string hex(const std::vector<uint8_t>& bytes) {
  std::string text;
  char digits[4];
  for (auto byte : bytes) snprintf(digits, sizeof digits, "%02x", byte), text += digits;
  return text;
}

// Takes copies, since the synchronizer needs variables that it can refer to.
template <class... M>
std::vector<uint8_t> written(M... members) {
  std::vector<uint8_t> bytes;
  SynchronizerMem s(&bytes);
  s.all("", members...);
  s.finish();
  return bytes;
}

// "into" is the value before reading, for tests of what absent data leaves unchanged.
template <class T>
T readBack(const std::vector<uint8_t>& bytes, T into = {}) {
  SynchronizerMem s(bytes);
  s.sync(into);
  EXPECT_TRUE(s.atEnd());
  return into;
}

// Writes the value, checks its bytes and reads it back.
template <class T>
void expectForm(const T& value, std::string_view bytes) {
  auto got = written(value);
  EXPECT_EQ(hex(got), bytes);
  EXPECT_TRUE(readBack<T>(got) == value) << bytes;
}

TEST(SynchronizerMem, WritesEachTypeInItsFormat) {
  expectForm(int8_t(-2), "fe");
  expectForm(uint16_t(0x1234), "3412");
  expectForm(int32_t(-1), "ffffffff");
  expectForm(int64_t(1) << 40, "0000000000010000");
  expectForm(1.5f, "0000c03f");
  expectForm(1.5, "000000000000f83f");
  expectForm(Currency::Gem, "05000000");
  // Absent is a zero bit alone; an empty text has its bit set and a length of 0.
  expectForm(Text(), "00");
  expectForm(Text(empty), "0100");
  expectForm(Text("ab"), "01026162");
  // 200 needs two length bytes: its lower 7 bits with the high bit set give c8, and 200 >> 7 gives
  // 01.
  expectForm(
      Text(std::string(200, 'x')), "01c801" + [] {
        std::string t;
        for (int i = 0; i < 200; ++i) t += "78";
        return t;
      }());
  expectForm(GridPos{1, -1}, "01000000ffffffff");
  expectForm(Tuple2{1, 2}, "0100000002000000");
  // The set bit replaces the three numbers of a zero vector. Any other vector has a zero bit and
  // 12 bytes.
  expectForm(Vector3(), "01");
  expectForm(Vector3{0, 1, 0}, "00000000000000803f00000000");
  expectForm(std::optional<Vec3>(), "00");
  expectForm(std::optional<Vec3>({0, 0, 1}), "0100000000000000000000803f");
  expectForm(List<int>(), "00");
  expectForm(List<int>(empty), "0100000000");
  expectForm(List<int>{7}, "010100000007000000");
  expectForm(List<uint64_t>{7}, "01010000000700000000000000");
  expectForm(List<Currency>{Currency::Gem}, "010100000005000000");
  expectForm(List<Text>{"a", ""}, "0102000000016100");
  // With one bit per vector, which is set if the vector is zero.
  expectForm(List<Vector3>{{}, {0, 1, 0}, {}}, "0b03000000000000000000803f00000000");
  expectForm(List<Vec3>{{}}, "0101000000000000000000000000000000");
  // Count 3 in 16 bits, then the flags as bits 1 + 4 = 05.
  expectForm(List<bool>{true, false, true}, "030005");
  // The items keep the order in which they were added.
  expectForm(Set<int>{3, 1}, "01020000000300000001000000");
  // Maps from byte to byte have a count of one byte; the other maps below have four.
  expectForm(Dict<uint8_t, uint8_t>{{1, 2}, {3, 4}, {5, 6}}, "0103010203040506");
  expectForm(Dict<int, int>{{1, 2}}, "01010000000100000002000000");
  expectForm(Dict<uint64_t, int>{{1, 2}}, "0101000000010000000000000002000000");
  // One day after the start of the calendar is 864,000,000,000 ticks, or c92a69c000 in
  // hexadecimal.
  expectForm(DateTime(1, 1, 2), "00c0692ac9000000");
  // The kind isn't part of the format, so a local time comes back as UTC.
  EXPECT_EQ(readBack<DateTime>(written(DateTime(2020, 1, 1, 0, 0, 0, DateKind::Local))).kind(), DateKind::Utc);
}

TEST(SynchronizerMem, OmitsZeroNumbersAndRepeatedTeamIds) {
  // The first bit is 0 for the omitted zero, the second is 1 for -1, which makes 02.
  EXPECT_EQ(hex(written(OmitIfZero<int>(0), OmitIfZero<int>(-1))), "02ffffffff");
  // Negative zero equals zero and is omitted as well, whereas NaN equals nothing and has to be
  // written.
  EXPECT_EQ(hex(written(OmitIfZero<float>(-0.f))), "00");
  EXPECT_TRUE(std::isnan(readBack<OmitIfZero<float>>(written(OmitIfZero<float>(NAN))).value));
  // An omitted number is read as zero and doesn't keep the old 5.
  EXPECT_EQ(readBack<OmitIfZero<int>>({0}, 5).value, 0);

  auto bytes = written(TeamId(7), TeamId(7), TeamId(9), TeamId(9));
  // The bits are 1, 0, 1, 0, which makes 05; only the first 7 and the first 9 are followed by
  // their numbers.
  EXPECT_EQ(hex(bytes), "0507000000000000000900000000000000");
  TeamId a, b, c, d;
  SynchronizerMem s(bytes);
  s.all("", a, b, c, d);
  EXPECT_EQ((std::vector<uint64_t>{a, b, c, d}), (std::vector<uint64_t>{7, 7, 9, 9}));
  // The last team ID starts at zero, so a leading zero needs no number.
  EXPECT_EQ(hex(written(TeamId(0))), "00");
}

TEST(SynchronizerMem, EightBitsShareOneByte) {
  // The second boolean goes into the byte in front of the number, though it comes after it.
  EXPECT_EQ(hex(written(true, 1, true)), "0301000000");
  EXPECT_EQ(hex(written(true, true, true, true, true, true, true, true, true)), "ff01");
  // The bits of nested records share the byte: the list, two prices, one of them null, the flag, and the text behind
  // it.
  auto gold = make<Price>();
  gold->amount = 3;
  // Bits 1, 1, 0, 1, 1 from the lowest up are 1 + 2 + 8 + 16 = 1b.
  EXPECT_EQ(hex(written(List<Ref<Price>>{gold, nullptr}, Size{2, true}, Text("a"))),
            "1b"
            "02000000"
            "01000000"
            "0300000000000000"
            "02000000"
            "0161");

  // Value records that are marked so follow a bit, and so does each value in a map.
  EXPECT_EQ(hex(written(Target{1}, List<Target>{{2}}, Size{3, true})), "0f01000000010000000200000003000000");
  // Five set bits make 1f: the first map, its value, the flag in Size, the second map and its
  // value.
  EXPECT_EQ(hex(written(Dict<int, Size>{{1, {2, true}}}, Dict<int, Target>{{1, {3}}})),
            "1f010000000100000002000000010000000100000003000000");

  std::vector<uint8_t> bytes;
  SynchronizerMem s(&bytes);
  bool yes = true;
  s("a", yes);
  s.finish();
  EXPECT_EQ(hex(bytes), "01");
  // The byte had unused bits when the writing ended, but a late boolean must not get into it.
  EXPECT_THROW(s("late", yes), Error);
  EXPECT_EQ(hex(bytes), "01");
}

// Numbers are copied in one block if the buffer has room for all of them, otherwise one by one.
TEST(SynchronizerMem, FormatIsTheSameAtTheEndOfTheBuffer) {
  const List<Stack> stacks{{}, {.tier = 0, .price = 1, .owner = 9, .weight = 0}, {}};
  auto bytes = written(stacks);
  // The segment puts a 4-byte count before the filler. The stacks thus start at 304 and still fit,
  // and at the last step they start at 523, so the end of the first buffer passes through their
  // numbers.
  for (int before = 300; before < 520; ++before) {  // the first buffer has 512 bytes
    List<uint8_t> filler = List<uint8_t>::filled(before, 0);
    Segment segment = Segment::of({filler.begin(), filler.end()});
    auto moved = written(segment, stacks);
    ASSERT_EQ(hex({moved.begin() + before + 4, moved.end()}), hex(bytes)) << before;
  }
  // The distance to the end decides how numbers are read, so it varies from 0 to 49 bytes. The
  // position shows that none of the bytes behind were consumed.
  for (size_t behind = 0; behind < 50; ++behind) {
    auto longer = bytes;
    longer.resize(bytes.size() + behind, 0xFF);
    SynchronizerMem s(longer);
    List<Stack> read;
    s.sync(read);
    EXPECT_EQ(s.position(), int(bytes.size()));
    ASSERT_EQ(hex(written(read)), hex(bytes)) << behind;
  }
}

TEST(SynchronizerMem, ErrorNamesTheMemberWhereTheDataEnds) {
  auto bytes = written(Stack());
  // Three bytes hold the shared bits, the tier and one byte of the count, which needs four.
  for (auto [size, member] : {std::pair(bytes.size() - 1, "share"), std::pair(size_t(3), "count")}) {
    try {
      readBack<Stack>({bytes.begin(), bytes.begin() + size});
      ADD_FAILURE() << member;
    } catch (const EndOfDataError& error) {
      EXPECT_EQ(error.message(), std::string("unexpected end of data at ") + member);
    }
  }
}

TEST(SynchronizerMem, AbsentValuesKeepRecordsButClearLists) {
  auto price = make<Price>();
  EXPECT_EQ(readBack<Ref<Price>>({0}, price), price);  // records and byte arrays stay unchanged
  EXPECT_EQ(readBack<Bytes>({0}, {1}).size(), 1);
  auto row = make<Buffer>(std::vector<uint8_t>{1});
  EXPECT_TRUE(readBack<std::optional<Segment>>({0}, Segment{row, 0, 1}));
  EXPECT_TRUE(readBack<Text>({0}, "a").isAbsent());  // texts, lists and maps become absent
  EXPECT_TRUE(readBack<List<int>>({0}, {1}).isAbsent());
  EXPECT_TRUE(readBack<List<Ref<Price>>>({0}, empty).isAbsent());
  // These two bytes are the 16-bit count, not presence bits.
  EXPECT_TRUE(readBack<List<bool>>({0, 0}, {true}).isAbsent());
  auto fresh = readBack<Ref<Price>>(written(price), price);
  EXPECT_FALSE(fresh == price);  // a record that is present replaces the old one
}

TEST(SynchronizerMem, MessagesAndCopiesKeepTheirFields) {
  BuyAtEvent buy;
  buy.event = "e";
  buy.shopId = "s";
  buy.prices = {make<Price>()};
  auto bytes = toBytes(buy);
  // Four bits are set, for the event, the shop, the list and its price; the fifth, asGift, is
  // zero.
  EXPECT_EQ(hex(bytes),
            "0f"
            "0165"
            "0173"
            "01000000"
            "01000000"
            "0000000000000000");
  BuyAtEvent read;
  fromBytes(bytes, read);
  EXPECT_EQ(read.shopId, "s");
  EXPECT_EQ(read.prices[0]->type, Currency::Gold);

  auto original = make<Buy::Result>();
  // Secret members are part of the format, so a copy has them too.
  original->receipt = Text("r");
  auto copy = clone(original);
  EXPECT_EQ(copy->receipt.reveal(), "r");
  EXPECT_FALSE(clone(Ref<Buy>()));
  auto copies = clone(List<Ref<Buy::Result>>{original, nullptr});
  EXPECT_TRUE(copies[0] && copies[0] != original && !copies[1]);
  Dict<int, Ref<Buy::Result>> byId{{7, original}};
  auto copied = clone(byId);
  // References are compared by identity, so the content is checked through the bytes below.
  EXPECT_FALSE(copied[7] == original);
  EXPECT_EQ(toBytes(*copied[7]), toBytes(*original));
  EXPECT_EQ(cloneAs<BuyAtEvent>(make<BuyAtEvent>())->prices.isAbsent(), true);
}

TEST(SynchronizerMem, SegmentsAreViewsThatKeepTheirBuffer) {
  auto rows = make<Buffer>(std::vector<uint8_t>{9, 9, 2, 0, 0, 0, 7, 8});
  Segment outer{rows, 2, 6}, inner;
  SynchronizerMem s(outer);
  s.sync(inner);
  // The outer segment starts at 2 and the count takes 4 bytes, so the content is at 6 in the whole
  // buffer.
  EXPECT_EQ(inner.offset, 6);
  // From here on, only the inner segment holds the buffer.
  rows = nullptr;
  outer = {};
  EXPECT_EQ(inner.data()[1], 8);

  std::vector<uint8_t> plain{1, 0, 0, 0, 5};
  // Plain bytes have no buffer to share, so the segment has a copy that outlives them.
  inner = readBack<Segment>(plain);
  plain.clear();
  EXPECT_EQ(inner.data()[0], 5);
}

TEST(SynchronizerMem, InvalidInputThrowsBeforeAllocatingMemory) {
  // A presence bit and a count of 2147483647. Even at one bit per element, that would need 268 MB
  // of data.
  std::vector<uint8_t> huge{1, 0xff, 0xff, 0xff, 0x7f};
  EXPECT_THROW(readBack<List<int64_t>>(huge), EndOfDataError);
  EXPECT_THROW(readBack<List<Text>>(huge), EndOfDataError);
  EXPECT_THROW(readBack<List<Ref<Price>>>(huge), EndOfDataError);
  EXPECT_THROW((readBack<Dict<int, int>>(huge)), EndOfDataError);
  std::vector<uint8_t> negative{1, 0xff, 0xff, 0xff, 0xff};
  EXPECT_THROW(readBack<List<int>>(negative), Error);
  EXPECT_THROW(readBack<List<Ref<Price>>>(negative), Error);
  // A set doesn't reject the count of -1; its loop just doesn't run.
  EXPECT_TRUE(readBack<Set<int>>(negative).isEmpty());
  // The fifth length byte still announces another one.
  EXPECT_THROW(readBack<Text>({1, 0x80, 0x80, 0x80, 0x80, 0x80, 1}), Error);
  EXPECT_THROW((readBack<Dict<int, int>>(written(true, 2, 1, 1, 1, 1))), Error);  // a repeated key
  EXPECT_EQ(readBack<Bytes>({1, 9, 0, 0, 0, 5, 6}).size(), 2);  // truncated, so only two bytes are left

  // Null elements take one bit each, so the rest of the current byte counts as well.
  auto nulls = written(List<Ref<Price>>{nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr});
  // The bit of the list and seven null bits fill one byte, followed by the count. After the count
  // no whole bytes are left, only those 7 bits.
  EXPECT_EQ(nulls.size(), 5u);
  EXPECT_EQ(readBack<List<Ref<Price>>>(nulls).size(), 7);

  // Each byte would open eight levels, 480,000 in total, but record() stops at the 101st.
  EXPECT_THROW(readBack<Ref<Tree>>(std::vector<uint8_t>(60000, 0xff)), Error);  // nested too deeply for any stack
  // Each level is a set bit and a count of 1. A new byte of bits is due at every eighth level,
  // hence the ff.
  std::vector<uint8_t> deep;
  for (int i = 0; i < 1000000; ++i)
    deep.insert(deep.end(),
                i % 8 ? std::initializer_list<uint8_t>{1, 0, 0, 0} : std::initializer_list<uint8_t>{0xff, 1, 0, 0, 0});
  EXPECT_THROW(readBack<Branch>(deep), Error);

  auto bytes = written(1);
  SynchronizerMem s(bytes);
  EXPECT_THROW(s.checkVersion(2), CheckVersionErrorException);
}

TEST(SynchronizerMem, ListsThatExceedTheirCounterArentWritten) {
  EXPECT_EQ(readBack<List<bool>>(written(List<bool>::filled(32767, true))).size(), 32767);
  EXPECT_THROW(written(List<bool>::filled(32768, true)), Error);
  Dict<uint8_t, uint8_t> levels = empty;
  // The counter is an int because a uint8_t would wrap to 0 after 255 and the loop wouldn't end.
  // The 256 entries are one more than the count byte can hold.
  for (int i = 0; i < 256; ++i) levels.add(uint8_t(i), 1);
  EXPECT_THROW(written(levels), Error);
}

}  // namespace
}  // namespace KelvoBattleLib
