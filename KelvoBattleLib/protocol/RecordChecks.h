#pragma once
#include <string>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

// What tests of records share.
namespace KelvoBattleLib {

// Gives every member a value of its own, so that a forgotten or swapped field shows.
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
  void value(Segment& v) override { v = {make<Buffer>(std::vector<uint8_t>{1}), 0, 1}; }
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
  void enumeration(int32_t& v, NamesOf names) override { v = names().entries().back().value; }
  void enumerations(List<int32_t>& v, NamesOf names) override { v = {names().entries().back().value}; }
  void record(RefBase& record, const RecordType& type) override {
    if (depth_ > 4) return;
    auto fresh = type.make();
    ++depth_;
    fresh->sync(*this);
    --depth_;
    record.set(fresh.get());
  }
  Held presence(bool) override { return Held::Here; }
  Held beginMany(int& count, Many, int) override {
    count = 2;
    return Held::Here;
  }

 private:
  int next() { return ++last_; }
  int last_ = 0;
  int depth_ = 0;
};

// The members with their kinds, in stored order: "id:ulong, items:list<ItemSchema>, type:enum RewardType".
class Layout final : public ISynchronizer {
 public:
  Layout() : ISynchronizer(true) {}
  static std::string of(Record& record) {
    Layout layout;
    record.sync(layout);
    return layout.text_;
  }

  bool reading() const override { return false; }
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
  void value(Segment&) override { add("segment"); }
  void value(DateTime&) override { add("DateTime"); }
  void value(Vector3&) override { add("Vector3"); }
  void value(Vec3&) override { add("Vec3"); }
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
  void enumeration(int32_t&, NamesOf names) override { add("enum " + std::string(names().type())); }
  void enumerations(List<int32_t>&, NamesOf names) override { add("list<enum " + std::string(names().type()) + ">"); }
  void teamId(uint64_t&) override { add("teamid"); }
  bool ifSet(bool) override {
    optional_ = true;
    return true;
  }
  void record(RefBase&, const RecordType& type) override { add(type.name); }
  Held presence(bool) override {
    marked_ = true;
    return Held::Here;
  }
  Held beginMany(int& count, Many kind, int) override {
    bool map = kind == Many::Map || kind == Many::ByteMap;
    count = map ? 0 : 1;  // one element tells the kind of all
    if (map) add("dict");
    isMany_ = true;
    return Held::Here;
  }

 protected:
  void beginStruct(std::string_view type) override {
    add((marked_ ? "" : "struct ") + std::string(type));
    ++depth_;
  }
  void endStruct() override { --depth_; }
  void endMany() override { isMany_ = false; }

 private:
  void add(std::string_view kind) {
    if (depth_ > 0) return;
    if (!text_.empty()) text_ += ", ";
    text_ += name();
    text_ += isMany_ ? ":list<" : optional_ ? ":?" : ":";
    text_ += kind;
    if (isMany_) text_ += '>';
    optional_ = marked_ = false;
  }
  std::string text_;
  int depth_ = 0;
  bool optional_ = false;
  bool marked_ = false;
  bool isMany_ = false;
};

// Empty when a new record and a filled one both come back from the wire as they went out.
template <class T>
std::string wireFault() {
  std::string name(typeName<T>());
  auto filled = make<T>();
  Filler filler;
  filled->sync(filler);
  for (auto& record : {make<T>(), filled}) {
    auto bytes = toBytes(*record);
    auto back = make<T>();
    fromBytes(bytes, *back);
    if (toBytes(*back) != bytes) return name + (record == filled ? ", filled" : ", new");
  }
  return "";
}

}  // namespace KelvoBattleLib
