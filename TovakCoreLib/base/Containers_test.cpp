/*
 * Pins down the edge behaviour of Text, List, Dict and Set that callers depend on. An absent
 * container reads as empty but is not equal to an empty one, and bad indices or keys throw. Other
 * tests fix how ties are resolved, how sums overflow and in which order Dict reuses its slots, so
 * a change of algorithm can fail here even if the results look equivalent.
 */
#include <gtest/gtest.h>

#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/base/Ref.h"

namespace TovakCoreLib {
namespace {

TEST(Text, AbsentReadsAsEmptyButIsNotEqualToIt) {
  Text none, present = empty;
  EXPECT_EQ(std::string_view(none), "");
  EXPECT_FALSE(none == present);
  EXPECT_FALSE(none == "");
  EXPECT_TRUE(present == "");
  EXPECT_TRUE(none == Text(nullptr));
  EXPECT_TRUE((none + "a") == "a");
}

TEST(Text, CountsAndConvertsInUtf16Units) {
  // The characters take 1, 2, 3 and 4 bytes in UTF-8 but 1, 1, 1 and 2 units in UTF-16, so the
  // length is 5 and not 10.
  Text text = "h\u00e9\ud55c\U0001F600";
  EXPECT_EQ(text.length(), 5);
  EXPECT_EQ(text.utf16(), u"h\u00e9\ud55c\U0001F600");
  EXPECT_EQ(Text::fromUtf16(text.utf16()), text);
  // invalid bytes, truncated or overlong sequences and unpaired surrogates are replaced by U+FFFD
  EXPECT_EQ(toUtf16("\xffz"), u"\ufffdz");
  // A truncated sequence gives one replacement for each of its bytes here, not one for the whole
  // sequence.
  EXPECT_EQ(toUtf16("\xe2\x82"), u"\ufffd\ufffd");
  EXPECT_EQ(toUtf16("\xc0\x80"), u"\ufffd\ufffd");
  EXPECT_EQ(toUtf16("\xe0\x80\xaf"), u"\ufffd\ufffd\ufffd");
  EXPECT_EQ(toUtf8(std::u16string(1, char16_t(0xD800))), "\ufffd");
}

TEST(List, AbsentIteratesAsEmptyAndIndicesAreChecked) {
  List<int> list;
  for (int item : list) FAIL() << item;
  EXPECT_TRUE(list.isAbsent());
  EXPECT_FALSE(list == List<int>(empty));
  EXPECT_THROW(list[0], Error);
  EXPECT_THROW(list.last(), Error);
  EXPECT_EQ(list.get(-1, 5), 5);

  // Setting past the end of an absent list makes it present and fills the gap: indices 0 and 1
  // become 0.
  list.set(2, 7);
  EXPECT_EQ(list, (List<int>{0, 0, 7}));
  EXPECT_THROW(list.set(-1, 1), Error);
  EXPECT_THROW(list[3], Error);

  List<Text> twice{"a", "b"};
  // The source is also the target, so addAll must copy just the two original items although the
  // list grows meanwhile.
  twice.addAll(twice);
  EXPECT_EQ(twice, (List<Text>{"a", "b", "a", "b"}));

  List<bool> flags{true, false};
  // This needs a real bool in memory; std::vector<bool> would return a proxy that can't bind to
  // bool&.
  bool& second = flags[1];
  second = true;
  EXPECT_EQ(flags, (List<bool>{true, true}));
}

TEST(List, GrowsShrinksAndStaysSorted) {
  List<int> list{10, 20, 30};
  EXPECT_EQ(list.getClamped(-5), 10);
  EXPECT_EQ(list.getClamped(9), 30);
  EXPECT_EQ(List<int>(empty).getClamped(3), 0);
  EXPECT_EQ(list.tail(2), (List<int>{20, 30}));
  EXPECT_EQ(list.tail(4), list);
  // The argument is the fallback for an empty list, not an index.
  EXPECT_EQ(list.takeLast(-1), 30);
  EXPECT_EQ(List<int>(empty).takeLast(-1), -1);

  list = {0, 1, 0, 2, 0};
  EXPECT_EQ(list.removeAll(0), 3);
  EXPECT_EQ(list, (List<int>{1, 2}));
  auto even = [](int i) { return i % 2 == 0; };
  EXPECT_EQ(list.getIf(even), 2);
  EXPECT_EQ(list.getIf([](int i) { return i > 10; }, -1), -1);
  // The first call finds the even 2 and replaces it with 4. The second finds nothing above 10, so
  // 7 is appended.
  list.replaceOrAdd(4, even);
  list.replaceOrAdd(7, [](int i) { return i > 10; });
  EXPECT_EQ(list, (List<int>{1, 4, 7}));
  EXPECT_EQ(list.convertAll(even), (List<bool>{false, true, false}));
  EXPECT_TRUE(List<int>().convertAll(even).isAbsent());

  using Item = std::pair<int, char>;
  auto byNumber = [](const Item& a, const Item& b) { return a.first < b.first; };
  List<Item> sorted;
  for (auto item : {Item{3, 'a'}, {1, 'b'}, {5, 'c'}, {3, 'd'}, {5, 'e'}, {1, 'f'}, {9, 'g'}})
    sorted.addSorted(item, byNumber);
  // Items with equal numbers have no uniform order: f precedes b and d precedes a, although they
  // were added later, but e follows c. The expected list fixes these exact positions, so another
  // search in addSorted may break it.
  EXPECT_EQ(sorted, (List<Item>{{1, 'f'}, {1, 'b'}, {3, 'd'}, {3, 'a'}, {5, 'c'}, {5, 'e'}, {9, 'g'}}));
}

TEST(List, FindsExtremesByKeyAndSumsUp) {
  List<std::string> names{"ab", "abc", "xyz", "b"};
  auto length = [](const std::string& name) { return name.size(); };
  auto self = [](const std::string& name) { return name; };
  // Both "abc" and "xyz" have length 3; the first one wins. Comparing addresses shows which item
  // was chosen, and that a reference into the list is returned.
  EXPECT_EQ(&names.maxBy(length), &names[1]);
  EXPECT_EQ(&names.minBy(length), &names[3]);
  EXPECT_EQ(names.maxBy(self), "xyz");
  // The reversed comparison turns the maximum into the shortest name.
  EXPECT_EQ(&names.maxBy(length, std::greater<>()), &names[3]);
  EXPECT_THROW(List<std::string>(empty).minBy(self), Error);

  EXPECT_EQ(names.findMax(length), &names[1]);
  EXPECT_EQ(names.findMin(length), &names[3]);
  // Unlike maxBy, findMax gives null when all keys are zero. Likewise findMin finds nothing among
  // NaN keys, since comparisons with NaN are false.
  EXPECT_EQ(names.findMax([](auto&) { return 0u; }), nullptr);
  EXPECT_EQ(names.findMin([](auto&) { return std::numeric_limits<float>::quiet_NaN(); }), nullptr);

  // The sum of int items wraps around, while bytes are added in a wider type: 200 + 100 is 300 and
  // not 44.
  EXPECT_EQ((List<int>{0x7fffffff, 1}).sum(), std::numeric_limits<int>::min());
  EXPECT_EQ((List<uint8_t>{200, 100}).sum(), 300);
  // 2^24 + 1 can't be represented in single precision
  EXPECT_EQ((List<int>{1 << 24, 1, 1}).sum([](int i) { return float(i); }), 16777216.f);
}

// Deriving from Object lets the tests hold Drop through Ref, while the last list below stores it
// by value. Member pointers must work with both.
struct Drop : Object {
  Drop(float weight, bool rare) : weight(weight), rare(rare) {}
  bool isCommon() const { return !rare; }
  float weight;
  bool rare;
};

TEST(List, AcceptsPointersToMembersAsFunctions) {
  List<Ref<Drop>> drops{make<Drop>(1.5f, false), make<Drop>(2.f, true), make<Drop>(4.f, false)};
  EXPECT_EQ(drops.sum(&Drop::weight), 7.5f);
  EXPECT_EQ(drops.maxBy(&Drop::weight), drops[2]);
  EXPECT_EQ(drops.convertAll(&Drop::rare), (List<bool>{false, true, false}));
  EXPECT_EQ(drops.indexIf(&Drop::rare), 1);
  EXPECT_EQ(drops.removeIf(&Drop::isCommon), 2);
  EXPECT_TRUE(drops[0]->rare);
  // A null Ref must raise an Error instead of being dereferenced.
  EXPECT_THROW((List<Ref<Drop>>{nullptr}).sum(&Drop::weight), Error);

  List<Drop> plain{{1.5f, false}, {2.f, true}};
  EXPECT_EQ(plain.count(&Drop::isCommon), 1);
  EXPECT_EQ(plain.find(&Drop::rare), &plain[1]);
}

// Writes the entries as "key=value " in iteration order, so that one string comparison checks both
// content and order.
template <class D>
std::string walk(const D& dict) {
  std::string text;
  for (auto [key, value] : dict) text += std::string(key) + "=" + std::to_string(value) + " ";
  return text;
}

TEST(Dict, IteratesInInsertionOrderAndReusesFreedSlots) {
  Dict<Text, int> dict{{"a", 1}, {"b", 2}, {"c", 3}, {"d", 4}};
  // The keys a to d occupy slots 0 to 3. Removing b and then d frees 1 and 3, so e takes slot 3, f
  // takes slot 1, and g gets the new slot 4. Iteration follows the slots: a, f, c, e, g.
  dict.remove("b");
  dict.remove("d");
  EXPECT_EQ(walk(dict), "a=1 c=3 ");
  dict.add("e", 5);  // reuses the slot that was freed last
  EXPECT_EQ(walk(dict), "a=1 c=3 e=5 ");
  dict.add("f", 6);
  dict.add("g", 7);
  EXPECT_EQ(walk(dict), "a=1 f=6 c=3 e=5 g=7 ");
  dict.set("c", 9);
  EXPECT_EQ(dict["c"], 9);
  EXPECT_THROW(dict.add("c", 1), Error);
  EXPECT_THROW(dict["zz"], Error);
  // An absent Text is refused as a key, but the empty one is ordinary. Looking up an absent Text
  // must not find the entry stored under "".
  EXPECT_THROW(dict.add(nullptr, 1), Error);
  dict.add("", 8);
  EXPECT_EQ(dict.get(""), 8);
  EXPECT_FALSE(dict.has(Text()));
}

TEST(Dict, CreatesValuesOnlyForMissingKeys) {
  Dict<Text, List<int>> dict;
  int made = 0;
  // Counts its calls, to prove that the second getOrAdd("a") finds the existing list instead of
  // building another.
  auto make = [&] { return ++made, List<int>{1}; };
  dict.getOrAdd("a", make).add(2);
  dict.getOrAdd("a", make).add(3);
  EXPECT_EQ(dict["a"], (List<int>{1, 2, 3}));
  EXPECT_EQ(made, 1);
  dict.getOrAdd("b").set(3, 9);
  EXPECT_EQ(dict["b"], (List<int>{0, 0, 0, 9}));
}

TEST(Dict, SurvivesManyChangesAndChangesDuringIteration) {
  Dict<int, int> dict;
  Set<int> set;
  // 7 and 501 share no factor, so the written keys run through all of 0 to 500. Since 501 is
  // divisible by 3, the removed keys are multiples of 3, which are freed and added again
  // repeatedly.
  for (int i = 0; i < 2000; ++i) {
    dict.set(i * 7 % 501, i);
    set.add(i * 7 % 501);
    if (i % 3 == 0) dict.remove(i % 501), set.remove(i % 501);
  }
  EXPECT_EQ(dict.size(), set.size());
  for (int key : set) EXPECT_TRUE(dict.has(key));
  int steps = 0;
  for (auto [key, value] : dict) {
    if (++steps == 1) dict.add(-1, 0);
    // The check for key >= 0 spares the added entry: -1 % 2 is -1, which counts as true.
    if (key >= 0 && key % 2) dict.remove(key);
  }
  EXPECT_TRUE(dict.has(-1));
  for (auto [key, value] : dict) EXPECT_TRUE(key == -1 || key % 2 == 0);
}

}  // namespace
}  // namespace TovakCoreLib
