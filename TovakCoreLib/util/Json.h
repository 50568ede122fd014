#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace TovakCoreLib {

using Json = nlohmann::ordered_json;

// Parses JSON. Errors contain the position, but nothing of the text, which may contain secrets.
Json parseJson(std::string_view text);

// Base of both JSON formats. Passes values of all plain types to Form::member().
template <class Derived>
class JsonValues : public ISynchronizer {
 public:
  JsonValues() : ISynchronizer(true) {}
  Lists lists() const override { return Lists::Members; }

  void value(bool& v) override { plain(v); }
  void value(int8_t& v) override { plain(v); }
  void value(uint8_t& v) override { plain(v); }
  void value(uint16_t& v) override { plain(v); }
  void value(int32_t& v) override { plain(v); }
  void value(uint32_t& v) override { plain(v); }
  void value(int64_t& v) override { plain(v); }
  void value(uint64_t& v) override { plain(v); }
  void value(float& v) override { plain(v); }
  void value(double& v) override { plain(v); }
  void value(Text& v) override { plain(v); }
  void value(Bytes& v) override { plain(static_cast<List<uint8_t>&>(v)); }
  void value(DateTime& v) override { plain(v); }
  void value(Vector3& v) override { plain(v); }
  void value(Vec3& v) override { plain(v); }
  void value(GridPos& v) override { plain(v); }
  void value(Tuple2& v) override { plain(v); }
  void value(List<bool>& v) override { plain(v); }
  void value(List<uint8_t>& v) override { plain(v); }
  void value(List<int32_t>& v) override { plain(v); }
  void value(List<int64_t>& v) override { plain(v); }
  void value(List<uint64_t>& v) override { plain(v); }
  void value(List<float>& v) override { plain(v); }
  void value(List<Text>& v) override { plain(v); }
  void value(List<Vector3>& v) override { plain(v); }
  void value(List<Vec3>& v) override { plain(v); }

 private:
  template <class T>
  void plain(T& v) {
    static_cast<Derived*>(this)->member(v);
  }
};

struct JsonStyle {
  bool beautify = false;       // indents the text
  bool ignoreNull = false;     // omits absent members
  bool ignoreDefault = false;  // omits members that are 0, false or empty
  bool enumNumbers = false;    // writes enumerations as numbers; the reader accepts both
};

// Writes members by name. Secret ones are omitted.
class JsonWriter : public JsonValues<JsonWriter> {
 public:
  JsonWriter(Json& object, JsonStyle style);
  ~JsonWriter() override;

  bool reading() const override { return false; }
  using JsonValues::value;
  void value(Segment& v) override;
  void enumeration(int32_t& v, NamesOf names) override;
  void enumerations(List<int32_t>& v, NamesOf names) override;
  void record(RefBase& record, const RecordType& type) override;
  Presence presence(bool isPresent) override;
  Presence beginCollection(int& count, CollectionKind kind, int fixedCount) override;

 protected:
  // Stores the current member and returns its value, or null if the style omits it.
  Json* put(Json value);

  void beginStruct(std::string_view) override;
  void endStruct() override;
  void endCollection() override;
  void key(int32_t& k) override;
  void key(uint8_t& k) override;
  void key(uint64_t& k) override;
  void key(Text& k) override;
  bool showsSecrets() const override { return false; }

 private:
  friend class JsonValues<JsonWriter>;
  template <class T>
  void member(const T& v);

  struct Level;
  std::vector<Level> levels_;
  JsonStyle style_;
};

// Reads members by name, ignoring case. Skips unknown names. Members that the text doesn't contain keep their value.
class JsonReader : public JsonValues<JsonReader> {
 public:
  explicit JsonReader(const Json& object);
  ~JsonReader() override;

  // Fills the record. Errors contain the member and the kind of failure, but nothing of the text, which may contain
  // secrets.
  void read(Record& record);

  bool reading() const override { return true; }
  using JsonValues::value;
  void value(Segment& v) override;
  void enumeration(int32_t& v, NamesOf names) override;
  void enumerations(List<int32_t>& v, NamesOf names) override;
  void record(RefBase& record, const RecordType& type) override;
  Presence presence(bool) override;
  Presence beginCollection(int& count, CollectionKind kind, int fixedCount) override;

 protected:
  // Returns the value of the current member, or null if the text doesn't contain it.
  const Json* find();
  [[noreturn]] void throwWrongType() const;  // throws, since the value has the wrong type

  void beginStruct(std::string_view) override;
  void endStruct() override;
  void element(int i) override;
  void endCollection() override;
  void key(int32_t& k) override;
  void key(uint8_t& k) override;
  void key(uint64_t& k) override;
  void key(Text& k) override;

 private:
  friend class JsonValues<JsonReader>;
  template <class T>
  void member(T& v);
  template <class K>
  void number(K& k);
  void enter(const Json* value);

  struct Level;
  std::vector<Level> levels_;
  std::string_view lastName_;
};

std::string toJson(const Record& record, JsonStyle style = {});
// Throws if the text can't be read. The record then has the members read so far.
void fromJson(std::string_view text, Record& record);

}  // namespace TovakCoreLib
