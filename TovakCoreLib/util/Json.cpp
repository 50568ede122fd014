/*
 * Converts records to JSON and back. A record's sync() reports its members to a JsonWriter or
 * JsonReader, and both keep a stack of levels, one for each open object, array or map. The top
 * level decides where the next value is stored or looked up, so each begin call that opens a level
 * needs its matching end call. Plain values pass through jsonOf() and readJson(), which have to
 * agree on the form of each type. The reader reports failures by member name without quoting the
 * text.
 */
#include "TovakCoreLib/util/Json.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"
#include "TovakCoreLib/util/JsonError.h"

namespace TovakCoreLib {

namespace {

template <class T>
constexpr bool isList = false;
template <class T>
constexpr bool isList<List<T>> = true;

// Chooses the JSON form by type at compile time. A type without a branch of its own must be a
// list, or the build stops.
template <class T>
Json jsonOf(const T& v) {
  if constexpr (std::is_same_v<T, float>) {
    // 0.1f is written as 0.1, not as 0.10000000149011612
    return std::isfinite(v) ? Json(parse<double>(toText(v))) : Json();
  } else if constexpr (std::is_arithmetic_v<T>) {
    return v;
  } else if constexpr (std::is_same_v<T, Text>) {
    return v.isAbsent() ? Json() : Json(v.str());
  } else if constexpr (std::is_same_v<T, DateTime>) {
    return toText(v);
  } else if constexpr (std::is_same_v<T, Vector3> || std::is_same_v<T, Vec3>) {
    return Json{{"x", jsonOf(v.x)}, {"y", jsonOf(v.y)}, {"z", jsonOf(v.z)}};
  } else if constexpr (std::is_same_v<T, GridPos>) {
    return Json{{"X", v.X}, {"Y", v.Y}};
  } else if constexpr (std::is_same_v<T, Tuple2>) {
    return Json{{"x", v.x}, {"y", v.y}};
  } else {
    static_assert(isList<T>);
    // An absent list becomes null, while an empty one becomes [].
    if (v.isAbsent()) return {};
    auto items = Json::array();
    for (auto& item : v) items.push_back(jsonOf(item));
    return items;
  }
}

using Members = std::vector<std::pair<const std::string, Json>>;
// An ordered_json object stores its members in a vector, so they can be reached by position as
// well as by name.
const Members& membersOf(const Json& object) { return object.get_ref<const Json::object_t&>(); }

// Returns null if there is no such member. The hint is moved behind a match and stays as it was
// otherwise.
const Json* findMember(const Json& object, std::string_view name, int& hint) {
  if (!object.is_object()) return nullptr;
  // Members usually have the same order as the fields, so the search starts after the last one found.
  auto& members = membersOf(object);
  int count = int(members.size());
  for (int i = 0; i < count; ++i) {
    // Wraps around, so that all members are tried once: with 3 members and hint 2, the order is 2,
    // 0, 1. A hint equal to the count restarts at 0.
    int at = (hint + i) % count;
    if (!equalsIgnoreCase(members[at].first, name)) continue;
    hint = at + 1;
    return &members[at].second;
  }
  return nullptr;
}

// Returns false if the value has the wrong type.
template <class T>
bool readJson(const Json& json, T& v) {
  if constexpr (std::is_same_v<T, bool>) {
    if (json.is_string()) {
      auto& text = json.get_ref<const std::string&>();
      v = equalsIgnoreCase(text, "true");
      // For "false", v is already false and the text counts as valid. Other text is reported as a
      // wrong type.
      return v || equalsIgnoreCase(text, "false");
    }
    if (json.is_boolean())
      v = json.get<bool>();
    else if (json.is_number())
      v = json.get<double>() != 0;
    else
      return false;
    return true;
  } else if constexpr (std::is_arithmetic_v<T>) {
    // Numbers in quotes are accepted, too.
    if (json.is_string()) return tryParse(json.get_ref<const std::string&>(), v);
    if (!json.is_number()) return false;
    if constexpr (std::is_floating_point_v<T>) {
      v = json.get<T>();
      return true;
    } else if (json.is_number_float()) {
      auto real = json.get<double>();
      v = saturate<T>(real);
      // Whole numbers written with a fraction pass, such as 2.0 for 2. With 2.5, the converted
      // value differs from the original, so it is refused.
      return double(v) == real;
    } else if (json.is_number_unsigned()) {
      auto size = json.get<uint64_t>();
      v = T(size);
      // The test uses the original number, since the cast may have cut it: 300 becomes 44 in a
      // uint8_t. The caller must not use v after false.
      return std::in_range<T>(size);
    } else {
      auto size = json.get<int64_t>();
      v = T(size);
      return std::in_range<T>(size);
    }
  } else if constexpr (std::is_same_v<T, Text>) {
    // Numbers and booleans are taken over in their JSON spelling, so 12 becomes "12". Arrays and
    // objects are refused.
    if (json.is_string())
      v = json.get_ref<const std::string&>();
    else if (json.is_null())
      v = nullptr;
    else if (json.is_structured())
      return false;
    else
      v = json.dump();
    return true;
  } else if constexpr (std::is_same_v<T, DateTime>) {
    return json.is_string() && tryParse(json.get_ref<const std::string&>(), v);
  } else if constexpr (isList<T>) {
    if (!json.is_array()) return false;
    // Filled separately, so that an invalid item leaves the old list untouched.
    T fresh = empty;
    for (auto& item : json)
      if (!readJson(item, fresh.add({}))) return false;
    v = std::move(fresh);
    return true;
  } else {
    if (!json.is_object()) return false;
    int hint = 0;
    // A missing part keeps its value and isn't an error. Reading stops at the first part of the
    // wrong type, when earlier parts may already have changed.
    auto part = [&](std::string_view name, auto& value) {
      auto* found = findMember(json, name, hint);
      return !found || readJson(*found, value);
    };
    if constexpr (std::is_same_v<T, GridPos>)
      return part("X", v.X) && part("Y", v.Y);
    else if constexpr (std::is_same_v<T, Tuple2>)
      return part("x", v.x) && part("y", v.y);
    else
      return part("x", v.x) && part("y", v.y) && part("z", v.z);
  }
}

// Copying and printing JSON is recursive, so deep nesting could overflow the stack. The parser copies, too.
bool nestsTooDeep(std::string_view text) {
  constexpr int deepest = 1000;
  int depth = 0;
  bool quoted = false;
  // Stops as soon as the limit is passed, so 1000 open brackets are accepted and the next one is
  // not.
  for (size_t i = 0; i < text.size() && depth <= deepest; ++i) {
    char c = text[i];
    // Brackets within strings don't count. After a backslash, the next character is skipped, so
    // that \" doesn't end the string.
    if (c == '"')
      quoted = !quoted;
    else if (quoted)
      i += c == '\\';
    else if (c == '[' || c == '{')
      ++depth;
    else if (c == ']' || c == '}')
      --depth;
  }
  return depth > deepest;
}

}  // namespace

Json parseJson(std::string_view text) {
  if (nestsTooDeep(text)) throw Error("JSON nests too deep");
  std::string message;
  try {
    return Json::parse(text);
  } catch (const nlohmann::detail::parse_error& e) {
    auto before = text.substr(0, std::min(std::max<size_t>(e.byte, 1) - 1, text.size()));
    message = "JSON can't be read in line " + std::to_string(std::ranges::count(before, '\n') + 1) + ", column " +
              std::to_string(before.size() - (before.rfind('\n') + 1) + 1);
  } catch (const nlohmann::detail::exception& e) {
    message = "JSON can't be read, failure " + std::to_string(e.id);
  }
  throw Error(message);  // thrown outside of the handlers, since a stored cause would quote the text
}

// --- writing

struct JsonWriter::Level {
  // Points into the tree being built. The container around it must not grow while this level is
  // open, since that could move its members in memory.
  Json* json;
  // Entries of a map are named by the last key() call, other members by name().
  bool isMap = false;
  std::string key = {};
};

// Discards what the object held before. It must outlive the writer, which keeps a pointer to it.
JsonWriter::JsonWriter(Json& object, JsonStyle style) : style_(style) {
  object = Json::object();
  levels_.push_back({&object});
}
JsonWriter::~JsonWriter() = default;

Json* JsonWriter::put(Json value) {
  auto& level = levels_.back();
  // Array elements are stored whatever the style says, since omitting one would shift those after
  // it.
  if (level.json->is_array()) {
    level.json->push_back(std::move(value));
    return &level.json->back();
  }
  // Map entries are kept as well, since their keys carry information even if the value is 0 or
  // null.
  if (!level.isMap) {
    bool isNull = value.is_null();
    bool isDefault = isNull || (value.is_number() && value == 0) || value == Json(false);
    if ((style_.ignoreNull && isNull) || (style_.ignoreDefault && isDefault)) return nullptr;
  }
  auto& place = (*level.json)[level.isMap ? level.key : std::string(name())];
  place = std::move(value);
  return &place;
}

template <class T>
void JsonWriter::member(const T& v) {
  put(jsonOf(v));
}

// Stores just the count. The reader ignores this member.
void JsonWriter::value(Segment& v) { put(v.count); }

void JsonWriter::enumeration(int32_t& v, NamesOf names) {
  // Has to be tested before the conversion: put() would see the name of the value 0 as text and
  // keep it. Map entries and array elements stay, as in put().
  if (v == 0 && style_.ignoreDefault && !levels_.back().isMap && !levels_.back().json->is_array()) return;
  auto name = names().nameOf(v);
  // A value without a name is written as a number, so it isn't lost.
  put(style_.enumNumbers || name.empty() ? Json(v) : Json(name));
}

void JsonWriter::enumerations(List<int32_t>& v, NamesOf names) {
  // Becomes null, which put() drops if the style omits nulls.
  if (v.isAbsent()) {
    put({});
    return;
  }
  auto items = Json::array();
  for (int32_t item : v) items.push_back(style_.enumNumbers ? Json(item) : Json(enumText(names(), item)));
  put(std::move(items));
}

void JsonWriter::record(RefBase& record, const RecordType&) {
  if (!record) {
    put({});
    return;
  }
  beginStruct({});
  static_cast<Record*>(record.object())->sync(*this);
  endStruct();
}

ISynchronizer::Presence JsonWriter::presence(bool isPresent) {
  // Nothing else is written for an absent value, so null is stored here.
  if (!isPresent) put({});
  return isPresent ? Presence::Present : Presence::Absent;
}

ISynchronizer::Presence JsonWriter::beginCollection(int& count, CollectionKind kind, int) {
  // A negative count stands for an absent collection, while 0 gives an empty array or object.
  if (count < 0) {
    put({});
    return Presence::Absent;
  }
  bool isMap = kind == CollectionKind::Map || kind == CollectionKind::ByteMap;
  // put() omits nothing but null, 0 and false, so the new level gets a valid pointer even if the
  // collection stays empty.
  levels_.push_back({put(isMap ? Json::object() : Json::array()), isMap});
  return Presence::Present;
}

void JsonWriter::beginStruct(std::string_view) { levels_.push_back({put(Json::object())}); }
void JsonWriter::endStruct() { levels_.pop_back(); }
void JsonWriter::endCollection() { levels_.pop_back(); }
// JSON names are text, so numeric keys are written in decimal. The key has to be set before its
// value, because put() reads it when it stores the entry.
void JsonWriter::key(int32_t& k) { levels_.back().key = std::to_string(k); }
void JsonWriter::key(uint8_t& k) { levels_.back().key = std::to_string(k); }
void JsonWriter::key(uint64_t& k) { levels_.back().key = std::to_string(k); }
void JsonWriter::key(Text& k) { levels_.back().key = k.str(); }

// --- reading

struct JsonReader::Level {
  // Points into the parsed document, which must outlive the reader.
  const Json* json;
  bool isCollection = false;  // a list or map, which is read element by element
  int at = 0;                 // the current element, or where to start looking for the next member
};

JsonReader::JsonReader(const Json& object) { enter(&object); }
JsonReader::~JsonReader() = default;

void JsonReader::enter(const Json* value) {
  // Records can contain records, and each level adds nested calls of sync(). The limit ends this
  // before the stack overflows.
  if (levels_.size() > 100) throw JsonError("JSON nests too deep");
  levels_.push_back({value});
}

void JsonReader::read(Record& record) {
  // Takes fixed descriptions, so that nothing of the text gets into the message.
  const char* problem = nullptr;
  try {
    return record.sync(*this);
  } catch (const JsonError&) {
    // Already has a message without the text, so it passes unchanged.
    throw;
  } catch (const FormatError&) {
    problem = "not a number";
  } catch (const OverflowError&) {
    problem = "number out of range";
  } catch (...) {
    problem = "invalid value";
  }
  // thrown outside of the handlers, since a stored cause might quote the text
  throw JsonError("JSON member " + std::string(lastName_) + ": " + problem);
}

const Json* JsonReader::find() {
  auto& level = levels_.back();
  if (!level.isCollection) {
    // Not updated for elements of a collection, so an invalid list item is reported under the name
    // of the last member looked up.
    lastName_ = name();
    return findMember(*level.json, lastName_, level.at);
  }
  // Here the position comes from element(), which must have been called with an index below the
  // count from beginCollection(). Map entries are reached by position, too.
  return level.json->is_array() ? &(*level.json)[level.at] : &membersOf(*level.json)[level.at].second;
}

void JsonReader::throwWrongType() const {
  // Looks the value up again to pass it to the error. The hint already points behind it, so the
  // search wraps around to it.
  throw JsonError("JSON member " + std::string(name()) + " has the wrong type", const_cast<JsonReader*>(this)->find());
}

template <class T>
void JsonReader::member(T& v) {
  auto* json = find();
  // Without a member in the text, the field keeps its value.
  if (!json) return;
  if (!json->is_null()) {
    if (!readJson(*json, v)) throwWrongType();
  } else if constexpr (!std::is_arithmetic_v<T>) {
    v = T();  // after null, a number keeps its value
  }
}

void JsonReader::value(Segment&) {}

// Unlike tryParseEnum(), this doesn't log the text, which may contain secrets.
static void readEnum(const Json& json, const EnumNames& names, std::string_view member, int32_t& v) {
  // Text must be one of the names. Anything else is read as a number, whatever style the JSON was
  // written in.
  if (json.is_string() ? !names.find(json.get_ref<const std::string&>(), true, v) : !readJson(json, v))
    throw JsonError("JSON member " + std::string(member) + " has the wrong type", &json, &names);
}

void JsonReader::enumeration(int32_t& v, NamesOf names) {
  auto* json = find();
  // Both a missing member and null leave the value unchanged.
  if (json && !json->is_null()) readEnum(*json, names(), name(), v);
}

void JsonReader::enumerations(List<int32_t>& v, NamesOf names) {
  auto* json = find();
  if (!json) return;
  // From here on the old items are gone: null leaves the list absent, and an invalid item leaves
  // those read before it.
  v = nullptr;
  if (json->is_null()) return;
  if (!json->is_array()) throwWrongType();
  v = empty;
  for (auto& item : *json) readEnum(item, names(), name(), v.add(0));
}

void JsonReader::record(RefBase& record, const RecordType& type) {
  auto* json = find();
  if (!json) return;
  if (json->is_null()) return record.reset();
  if (!json->is_object()) throwWrongType();
  // Filled apart from the old record and swapped in at the end, so a failure leaves the old one in
  // place. Members missing from the text get the values of a new object, not those of the old
  // record.
  auto fresh = type.make();
  if (!fresh) throw JsonError("can't create a " + std::string(type.name) + ": it has no default constructor");
  enter(json);
  fresh->sync(*this);
  endStruct();
  record.swap(fresh);
}

ISynchronizer::Presence JsonReader::presence(bool) {
  auto* json = find();
  // Tells a missing member, which changes nothing, from null, which clears the value.
  return !json ? Presence::Unchanged : json->is_null() ? Presence::Absent : Presence::Present;
}

ISynchronizer::Presence JsonReader::beginCollection(int& count, CollectionKind kind, int) {
  auto* json = find();
  if (!json) return Presence::Unchanged;
  if (json->is_null()) return Presence::Absent;
  bool isMap = kind == CollectionKind::Map || kind == CollectionKind::ByteMap;
  if (isMap ? !json->is_object() : !json->is_array()) throwWrongType();
  // The caller learns the number of elements here, then selects each one by element() before
  // reading it.
  count = int(json->size());
  enter(json);
  // Makes find() go by position instead of by name.
  levels_.back().isCollection = true;
  return Presence::Present;
}

void JsonReader::beginStruct(std::string_view) {
  // Stands in for a missing or null struct. No member is found in it, so all fields keep their
  // values, and endStruct() still has a level to remove. It is static because the level keeps a
  // pointer to it.
  static const Json nothing = Json::object();
  auto* json = find();
  if (json && !json->is_object() && !json->is_null()) throwWrongType();
  enter(json && json->is_object() ? json : &nothing);
}
void JsonReader::endStruct() { levels_.pop_back(); }
void JsonReader::element(int i) { levels_.back().at = i; }
void JsonReader::endCollection() { levels_.pop_back(); }

template <class K>
void JsonReader::number(K& k) {
  // Fetches the key as text first, since JSON has no numeric keys, then converts it.
  Text text;
  key(text);
  if (!tryParse(text, k)) throw JsonError("JSON key isn't a number");
}
void JsonReader::key(int32_t& k) { number(k); }
void JsonReader::key(uint8_t& k) { number(k); }
void JsonReader::key(uint64_t& k) { number(k); }
// Takes the key at the position set by element(), so it belongs to the value that find() returns
// next.
void JsonReader::key(Text& k) { k = membersOf(*levels_.back().json)[levels_.back().at].first; }

// For derived formats in higher layers.
#define JSON_KIND(T)                                \
  template void JsonWriter::member(const T&);       \
  template void JsonReader::member(T&);             \
  template void JsonWriter::member(const List<T>&); \
  template void JsonReader::member(List<T>&);
// The header only declares member(), so each type passed to it needs its code generated here. A
// new type also needs a branch in jsonOf() and readJson(). Bytes have no line, since they are
// passed on as a list of uint8_t.
JSON_KIND(bool)
JSON_KIND(int8_t)
JSON_KIND(uint8_t)
JSON_KIND(uint16_t)
JSON_KIND(int32_t)
JSON_KIND(uint32_t)
JSON_KIND(int64_t)
JSON_KIND(uint64_t)
JSON_KIND(float)
JSON_KIND(double)
JSON_KIND(Text)
JSON_KIND(DateTime)
JSON_KIND(Vector3)
JSON_KIND(Vec3)
JSON_KIND(GridPos)
JSON_KIND(Tuple2)
#undef JSON_KIND

std::string toJson(const Record& record, JsonStyle style) {
  Json json;
  JsonWriter writer(json, style);
  const_cast<Record&>(record).sync(writer);  // writing doesn't change the record
  // An indent of -1 puts everything on one line. Invalid UTF-8 is replaced by U+FFFD, where the
  // default setting would throw.
  return json.dump(style.beautify ? 2 : -1, ' ', false, Json::error_handler_t::replace);
}

void fromJson(std::string_view text, Record& record) {
  auto json = parseJson(text);
  // Without this test, text such as [1] would seem to succeed and change nothing, since
  // findMember() finds no members outside of objects.
  if (!json.is_object()) throw Error("the top level of the JSON isn't an object");
  JsonReader(json).read(record);
}

}  // namespace TovakCoreLib
