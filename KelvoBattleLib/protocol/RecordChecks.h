/*
 * Test helpers that fill, describe and round-trip records through their sync method. For the round
 * trip, a filler acts as a reader that makes up values, and the filled record is written, read
 * into another record and written again; the two byte strings must match. For the description, a
 * second synchronizer also acts as a reader, but leaves plain members as they are and appends
 * their names and types to a text. Both see the members in the order in which sync visits them.
 */
#pragma once
#include <gtest/gtest.h>

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

// Sets each member to a different value, so that tests notice missing or swapped fields.
class Filler final : public ISynchronizer {
 public:
  bool reading() const override { return true; }
  void value(bool& v) override { v = true; }
  void value(int8_t& v) override { v = int8_t(next()); }
  void value(uint8_t& v) override { v = uint8_t(next()); }
  void value(uint16_t& v) override { v = uint16_t(next()); }
  void value(int32_t& v) override { v = next(); }
  void value(uint32_t& v) override { v = next(); }
  void value(int64_t& v) override { v = next(); }
  void value(uint64_t& v) override { v = next(); }
  void value(float& v) override { v = float(next()); }
  void value(double& v) override { v = next(); }
  void value(Text& v) override { v = "t" + std::to_string(next()); }
  void value(Bytes& v) override { v = {uint8_t(next())}; }
  void value(Segment& v) override { v = Segment::of({1}); }
  // The remainder keeps the year between 2000 and 2099 however far the counter has run: 123 gives
  // 2023.
  void value(DateTime& v) override { v = DateTime(2000 + next() % 100, 1, 1); }
  void value(Vector3& v) override { v = {float(next()), 1, 2}; }
  void value(Vec3& v) override { v = {float(next()), 1, 2}; }
  void value(GridPos& v) override { v = {next(), 1}; }
  void value(Tuple2& v) override { v = {next(), 1}; }
  void value(List<bool>& v) override { v = {true, false}; }
  void value(List<uint8_t>& v) override { v = {uint8_t(next())}; }
  void value(List<int32_t>& v) override { v = {next()}; }
  void value(List<int64_t>& v) override { v = {next()}; }
  void value(List<uint64_t>& v) override { v = {uint64_t(next())}; }
  void value(List<float>& v) override { v = {float(next())}; }
  void value(List<Text>& v) override { v = {Text("t")}; }
  void value(List<Vector3>& v) override { v = {Vector3{float(next()), 0, 0}}; }
  void value(List<Vec3>& v) override { v = {Vec3{float(next()), 0, 0}}; }
  // Takes the last declared value, since a running number might not belong to the enum. The enum
  // needs at least one entry.
  void enumeration(int32_t& v, NamesOf names) override { v = names().entries().back().value; }
  void enumerations(List<int32_t>& v, NamesOf names) override { v = {names().entries().back().value}; }
  void record(RefBase& record, const RecordType& type) override {
    // Ends the recursion for types that contain themselves. Records are created at depths 0 to 4,
    // so five levels below the outermost record; a deeper one stays as it is.
    if (depth_ > 4) return;
    auto fresh = type.make();
    ++depth_;
    fresh->sync(*this);
    --depth_;
    record.set(fresh.get());
  }
  Presence presence(bool) override { return Presence::Present; }
  Presence beginCollection(int& count, CollectionKind, int) override {
    // With two elements, a mistake in moving from one element to the next can show up in the
    // bytes.
    count = 2;
    return Presence::Present;
  }

 private:
  // Counts before returning, so the first number is 1 and not 0. Narrow members keep only the low
  // bits: 257 becomes 1 in a uint8_t.
  int next() { return ++last_; }
  int last_ = 0;
  int depth_ = 0;
};

// Converts the type name "Buy::Result" to "Buy.Result".
inline std::string dotted(std::string_view name) {
  std::string text(name);
  // Searches from the start after each replacement until no "::" is left: "A::B::C" becomes
  // "A.B::C" and then "A.B.C".
  for (size_t at; (at = text.find("::")) != text.npos;) text.replace(at, 2, ".");
  return text;
}

// Lists the members with their types, in stored order: "id:ulong, items:list<ItemSchema>, type:enum RewardType". It
// acts as a reader, so that lists and maps get an element that shows its type.
class Layout final : public ISynchronizer {
 public:
  Layout() : ISynchronizer(true) {}
  // Works on a temporary object, so the collected types are lost. Call "list" on an object of your
  // own to keep them.
  static std::string of(Record& record) { return Layout().list(record); }
  std::string list(Record& record) {
    // Only the text starts anew. The collected records, enums and structs stay, so one object can
    // gather them over several calls.
    text_.clear();
    record.sync(*this);
    return text_;
  }

  // The types of all members listed so far.
  std::vector<const RecordType*> records;
  // Gets one entry for each use, so an enum used by two members is in here twice.
  std::vector<const EnumNames*> enums;
  std::map<std::string, std::string> structs;  // members of the records that are held by value

  bool reading() const override { return true; }
  void value(bool&) override { add("bool"); }
  void value(int8_t&) override { add("sbyte"); }
  void value(uint8_t&) override { add("byte"); }
  void value(uint16_t&) override { add("ushort"); }
  void value(int32_t&) override { add("int"); }
  void value(uint32_t&) override { add("uint"); }
  void value(int64_t&) override { add("long"); }
  void value(uint64_t&) override { add("ulong"); }
  void value(float&) override { add("float"); }
  void value(double&) override { add("double"); }
  void value(Text&) override { add(marked_ ? "RaceType" : "string"); }
  void value(Bytes&) override { add("byte[]"); }
  void value(Segment&) override { add(marked_ ? "?segment" : "segment"); }
  void value(DateTime&) override { add("DateTime"); }
  void value(Vector3&) override { add("Vector3"); }
  void value(Vec3&) override { add(marked_ ? "Vec3" : "struct Vec3"); }
  void value(GridPos&) override { add("GridPos"); }
  void value(Tuple2&) override { add("Tuple2"); }
  void value(List<bool>&) override { add("bool[]"); }
  void value(List<uint8_t>&) override { add("list<byte>"); }
  void value(List<int32_t>&) override { add("list<int>"); }
  void value(List<int64_t>&) override { add("list<long>"); }
  void value(List<uint64_t>&) override { add("list<ulong>"); }
  void value(List<float>&) override { add("list<float>"); }
  void value(List<Text>&) override { add("list<string>"); }
  void value(List<Vector3>&) override { add("list<Vector3>"); }
  void value(List<Vec3>&) override { add("list<Vec3>"); }
  void value(Set<int32_t>&) override { add("set<int>"); }
  void enumeration(int32_t&, NamesOf names) override { add("enum " + nameOf(names())); }
  void enumerations(List<int32_t>&, NamesOf names) override { add("list<enum " + nameOf(names()) + ">"); }
  void teamId(uint64_t&) override { add("teamid"); }
  bool numberFollows(bool) override {
    // The next "add" puts a question mark before the type, as in "count:?int".
    optional_ = true;
    return true;
  }
  void record(RefBase&, const RecordType& type) override {
    // Names the record without visiting its members, so a type that contains itself can't cause
    // endless recursion. Callers can follow the collected types instead.
    add(dotted(type.name));
    records.push_back(&type);
  }
  Presence presence(bool) override {
    // Holds for the next type only: the methods choose their wording by it, then "add" clears it.
    marked_ = true;
    return Presence::Present;
  }
  Presence beginCollection(int& count, CollectionKind kind, int) override {
    // Must come before the depth is raised, since "add" writes the member's name only at depth 0.
    // A map from int to long named "m" becomes "m:dict<", then "int,", "long" and ">".
    add(kind == CollectionKind::Map || kind == CollectionKind::ByteMap ? "dict<" : "list<");
    ++many_;
    count = 1;
    return Presence::Present;
  }

 protected:
  void beginStruct(std::string_view type) override {
    add((marked_ ? "" : "struct ") + dotted(type));
    // Saves the text and the nesting depth after the type name has been added, so that the members
    // go into an empty text and get names again. For a list "a" of P, "a:list<struct P" is put
    // aside while "x:int, y:int" is collected; "endStruct" stores the latter under "P" and goes on
    // with the former.
    outer_.push_back({dotted(type), std::exchange(text_, {}), std::exchange(many_, 0)});
  }
  void endStruct() override {
    auto outer = std::move(outer_.back());
    outer_.pop_back();
    structs[outer.member] = std::exchange(text_, outer.text);
    // The depth has to return with the text, or the closing '>' of a surrounding list would be
    // counted wrongly.
    many_ = outer.many;
  }
  void endCollection() override {
    --many_;
    text_ += '>';
  }
  void key(int32_t&) override { addKey("int,"); }
  void key(uint8_t&) override { addKey("byte,"); }
  void key(uint64_t&) override { addKey("ulong,"); }
  void key(Text&) override { addKey("string,"); }

 private:
  std::string nameOf(const EnumNames& names) {
    enums.push_back(&names);
    return (names.outer().empty() ? "" : dotted(names.outer()) + ".") + std::string(names.type());
  }
  void add(std::string_view kind) {
    // The comma separates members, so it is left out before the first one. List and map elements
    // get neither comma nor name.
    if (many_ == 0) text_ += (text_.empty() ? "" : ", ") + std::string(name()) + ":";
    if (optional_) text_ += '?';
    text_ += kind;
    optional_ = marked_ = false;
  }
  void addKey(std::string_view kind) { text_ += kind; }

  struct Outer {
    // "member" holds the dotted type name, which is the key in "structs".
    std::string member, text;
    int many;
  };
  std::vector<Outer> outer_;  // where lists go on after a record held by value
  std::string text_;
  int many_ = 0;  // nesting depth in lists and maps, whose elements have no name
  bool optional_ = false;
  bool marked_ = false;
};

// Returns an empty string if a new record and a filled one are both unchanged after writing and reading, otherwise the
// type that fails.
inline std::string wireError(const RecordType& type) {
  auto filled = type.make();
  // A new filler for each type, so its values don't depend on which types were checked before.
  Filler filler;
  filled->sync(filler);
  // The new record goes first, so a type that fails both ways is reported as "new".
  for (auto& record : {type.make(), filled}) {
    auto bytes = toBytes(*record);
    auto back = type.make();
    fromBytes(bytes, *back);
    // Compares bytes instead of members, so the record types need no comparison of their own.
    if (toBytes(*back) != bytes) return std::string(type.name) + (record == filled ? ", filled" : ", new");
  }
  return "";
}
template <class... T>
void expectOnWire() {
  // The braces call "wireError" for each type in order before the loop starts, so one failure
  // doesn't hide the others. At least one type is needed.
  for (auto& error : {wireError(recordType<T>())...}) EXPECT_EQ(error, "");
}

}  // namespace KelvoBattleLib
