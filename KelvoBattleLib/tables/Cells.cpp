#include "KelvoBattleLib/tables/Cells.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <numeric>

#include "KelvoBattleLib/tables/StrictNames.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/time/TimeZone.h"

namespace KelvoBattleLib {
namespace {

constexpr auto separator = ";";

std::vector<std::string_view> partsOf(std::string_view text) {  // without empty ones
  auto parts = split(text, separator);
  std::erase(parts, "");
  return parts;
}

bool isTrue(std::string_view text) { return equalsIgnoreCase(text, "true"); }

bool parseFlag(std::string_view text) {
  if (isTrue(trim(text))) return true;
  if (equalsIgnoreCase(trim(text), "false")) return false;
  throw FormatError("not TRUE or FALSE");
}

// Returns a text that reads back as exactly the same number.
template <class N>
std::string exactText(N number) {
  return FormatValue(number).text("R");
}

template <class V>
V vectorAt(const Cells& cells, const std::vector<std::string_view>& parts, size_t i) {
  return {cells.parseNumber<float>(parts[i]), cells.parseNumber<float>(parts[i + 1]),
          cells.parseNumber<float>(parts[i + 2])};
}

template <class V>
std::string vectorText(const V& v) {
  return toText(v.x) + ";" + toText(v.y) + ";" + toText(v.z);
}

}  // namespace

Cells& Cells::of(ISynchronizer& s) {
  if (s.lists() != Lists::Columns) throw Error("not reading or writing a table line");
  return static_cast<Cells&>(s);
}

void Cells::throwIfStrict(const char* error) const {
  if (strict_) throw Error(error);
}

void Cells::reset() {
  list_.reset();
  blanks_ = 0;
  lenient = false;
}

std::string_view Cells::read() {
  if (!list_) return take();
  if (std::exchange(list_->used, true)) throw Error("a list cell can't hold elements of several values");
  return list_->parts[list_->at];
}

void Cells::write(std::string_view text) {
  if (blanks_) text = {};
  if (!list_) return put(text);
  if (std::exchange(list_->used, true)) throw Error("a list cell can't hold elements of several values");
  list_->parts.emplace_back(text);
}

void Cells::skip(int count) {
  for (; count > 0; --count) reading() ? void(read()) : write({});
}

template <class N>
N Cells::parseNumber(std::string_view text) const {
  // parse() ignores commas, so it would read 0,5 as 5.
  if (text.find(',') != text.npos) throwIfStrict("a number can't contain a comma; write 0.5 or 1500");
  return parse<N>(text);
}

template <class N>
void Cells::number(N& v) {
  if (!reading()) return write(exactText(v));
  if (auto text = read(); !text.empty()) v = parseNumber<N>(text);
}

template <class N>
void Cells::numbers(List<N>& v) {
  if (!reading()) return write(join(v.convertAll(exactText<N>), ";"));
  auto text = read();
  if (text.empty()) return;
  v = empty;
  for (auto part : partsOf(text)) v.add(parseNumber<N>(part));
}

template <class V>
void Cells::vector(V& v) {
  if (!reading()) return write(vectorText(v));
  auto text = read();
  auto parts = split(text, separator);
  if (parts.size() == 3)
    v = vectorAt<V>(*this, parts, 0);
  else if (!text.empty())
    throwIfStrict("not a vector");
}

template <class V>
void Cells::vectors(List<V>& v) {
  if (!reading()) {
    return write(join(v.convertAll(vectorText<V>), separator));
  }
  auto text = read();
  if (text.empty()) return;
  auto parts = split(text, separator);
  v = empty;
  for (size_t i = 0; i + 3 <= parts.size(); i += 3) v.add(vectorAt<V>(*this, parts, i));
  if ((parts.size() - parts.back().empty()) % 3 != 0) throwIfStrict("not a list of vectors");
}

void Cells::value(bool& v) {
  if (!reading()) return write(v ? "TRUE" : "FALSE");
  auto text = read();
  if (text.empty()) return;
  v = isTrue(text);
  if (!v && !equalsIgnoreCase(text, "false")) throwIfStrict("not TRUE or FALSE");
}

void Cells::value(int8_t& v) {
  int32_t wide = v;
  number(wide);
  v = int8_t(wide);
}

void Cells::value(double& v) {
  if (!reading()) return write(exactText(float(v)));
  if (auto text = read(); !text.empty()) v = parseNumber<float>(text);
}

void Cells::value(Text& v) {
  if (!reading()) return write(v);
  if (auto text = read(); !text.empty()) v = text;
}

void Cells::value(Bytes&) { throw Error("a table line can't hold bytes"); }
void Cells::value(Segment&) { throw Error("a table line can't hold bytes"); }

void Cells::value(DateTime& v) {
  if (!reading()) return write(toText(v));
  auto text = read();
  if (text.empty() || tryParse(text, v)) return;
  v = {};
  throwIfStrict("not a date");
}

void Cells::value(Vector3& v) { vector(v); }
void Cells::value(Vec3& v) { vector(v); }
void Cells::value(List<Vector3>& v) { vectors(v); }
void Cells::value(List<Vec3>& v) { vectors(v); }

void Cells::value(GridPos& v) {
  List<int32_t> numbers;
  if (!reading()) numbers = {v.X, v.Y};
  value(numbers);
  if (!reading() || numbers.isAbsent()) return;
  v = numbers.size() == 2 ? GridPos{numbers[0], numbers[1]} : GridPos();
  if (numbers.size() != 2) throwIfStrict("not two coordinates");
}

void Cells::value(Tuple2& v) {
  if (!reading()) return write(join(std::array{v.x, v.y}, ";"));
  auto text = read();
  if (text.empty()) return;
  auto parts = split(text, separator);
  v.x = parse<int32_t>(parts[0]);
  v.y = parts.size() > 1 ? parse<int32_t>(parts[1]) : v.x;
  if (parts.size() > 2) throwIfStrict("more than two numbers");
}

void Cells::value(List<bool>& v) {
  if (!reading()) return write(join(v, ";"));
  auto text = read();
  if (text.empty()) return;
  v = empty;
  for (auto part : partsOf(text)) v.add(parseFlag(part));
}

void Cells::value(List<Text>& v) {
  if (!reading()) return write(join(v, ";"));
  auto text = read();
  if (text.empty()) return;
  v = empty;
  for (auto part : partsOf(text)) v.add(part);
}

// Returns the number of letters to change, add or remove to turn one name into the other.
static int countTypos(std::string_view a, std::string_view b) {
  std::vector<int> counts(b.size() + 1);  // for the beginnings of b
  std::iota(counts.begin(), counts.end(), 0);
  for (size_t i = 0; i < a.size(); ++i) {
    int before = std::exchange(counts[0], int(i) + 1);
    for (size_t j = 0; j < b.size(); ++j) {
      int changed = before + (a[i] != b[j]);
      before = counts[j + 1];
      counts[j + 1] = std::min({changed, before + 1, counts[j] + 1});
    }
  }
  return counts.back();
}

int32_t parseNameStrictly(const EnumNames& names, std::string_view name) {
  int32_t value = 0, number = 0;
  bool isKnown = names.find(name, true, value);
  if (isKnown && (!tryParse(name, number) || !names.nameOf(number).empty())) return value;
  std::string choice;
  auto typosIn = [&](auto& entry) { return countTypos(lower(name), lower(entry.name)); };
  auto closest = std::ranges::min_element(names.entries(), {}, typosIn);
  if (closest != names.entries().end() && typosIn(*closest) <= std::min(2, int(name.size()) / 3))
    choice = "; did you mean " + closest->name + "?";
  else if (!names.isLarge())
    for (auto& entry : names.entries()) choice += (choice.empty() ? "; choose " : ", ") + entry.name;
  throw Error(format("there is no {0} {1}{2}", names.type(), name, choice));
}

int32_t Cells::parseName(const EnumNames& names, std::string_view name, std::string_view cell) {
  if (strict_) return parseNameStrictly(names, name);
  int32_t value = 0;
  if (lenient) {
    try {
      return parseEnum(names, name, true);
    } catch (...) {
      Logger::error("ParseEnum Exception " + std::string(names.type()) + " " + std::string(cell));
      throw;
    }
  }
  if (!tryParseEnum(names, name, true, value))
    throw Error("ParseEnum failed type:" + std::string(names.type()) + " val:" + std::string(cell));
  return value;
}

void Cells::enumeration(int32_t& v, NamesOf names) {
  if (!reading()) return write(enumText(names(), v));
  if (auto text = read(); !text.empty()) v = parseName(names(), text, text);
}

void Cells::enumerations(List<int32_t>& v, NamesOf names) {
  if (!reading()) return write(join(v.convertAll([&](int32_t item) { return enumText(names(), item); }), ";"));
  auto text = read();
  if (text.empty()) return;
  v = empty;
  for (auto part : partsOf(text)) v.add(parseName(names(), part, text));
}

void Cells::record(RefBase& record, const RecordType& type) {
  if (record && !reading()) return static_cast<Record*>(record.object())->sync(*this);
  auto fresh = type.make();
  if (!fresh) throw Error("can't create a " + std::string(type.name) + ": it has no default constructor");
  if (!reading()) {
    if (blanks_ > 20) throw Error("records nest too deep");  // a record type may contain itself
    ++blanks_;
    fresh->sync(*this);
    --blanks_;
    return;
  }
  bool isPresent = list_ || !nextIsEmpty();
  fresh->sync(*this);
  if (type.isNull ? !type.isNull(*fresh) : isPresent) record.swap(fresh);
}

ISynchronizer::Presence Cells::presence(bool isPresent) {
  if (reading() ? list_ || !nextIsEmpty() : isPresent) return Presence::Present;
  skip(1);
  return Presence::Unchanged;
}

// A cell without three numbers counts as empty.
ISynchronizer::Presence Cells::vectorPresence(bool isPresent) {
  if (!reading() || list_ || strict_) return presence(isPresent);
  if (split(peek<Text>(), separator).size() == 3) return Presence::Present;
  skip(1);
  return Presence::Unchanged;
}

ISynchronizer::Presence Cells::beginCollection(int& count, CollectionKind kind, int fixedCount) {
  if (kind == CollectionKind::Map || kind == CollectionKind::ByteMap) throw Error("a table line can't hold a map");
  if (fixedCount) {
    count = fixedCount;
    return Presence::Present;
  }
  if (!reading()) {
    if (count > 0) return list_.emplace(), Presence::Present;
    write({});
    return Presence::Unchanged;
  }
  auto text = read();
  if (text.empty()) return Presence::Unchanged;
  list_.emplace();
  for (auto part : partsOf(text)) list_->parts.emplace_back(part);
  count = int(list_->parts.size());
  return Presence::Present;
}

void Cells::element(int i) {
  if (!list_) return;
  list_->at = i;
  list_->used = false;
}

void Cells::endCollection() {
  if (!list_) return;  // lists of fixed size use one cell per element
  auto list = std::exchange(list_, std::nullopt);
  if (!reading()) write(join(list->parts, ";"));
}

namespace {

float rateOf(float percent) { return percent * 0.01f; }

// Returns the shortest percentage that reads back as the same rate.
std::string percentText(float rate) {
  char text[32];
  float percent = 0;
  for (int digits = 1; digits <= 9; ++digits) {
    std::snprintf(text, sizeof text, "%.*g", digits, double(rate) / double(0.01f));
    percent = std::strtof(text, nullptr);
    if (rateOf(percent) == rate) break;
  }
  return toText(percent) + "%";
}

}  // namespace

void syncAmount(ISynchronizer& s, bool& isRate, float& value) {
  Text cell;
  if (!s.reading()) cell = isRate ? percentText(value) : toText(value);
  s.sync(cell);
  if (!s.reading() || cell.isAbsent()) return;
  auto number = cell.view();
  isRate = number.ends_with('%');
  if (isRate) number.remove_suffix(1);
  value = Cells::of(s).parseNumber<float>(number);
  if (isRate) value = rateOf(value);
}

void syncGameDay(ISynchronizer& s, int& day) {
  Text cell;
  if (!s.reading()) cell = toText(TimeUtil::convertGameDayToLocalDateTime(day));
  s.sync(cell);
  if (!s.reading() || cell.isAbsent()) return;
  DateTime date;
  if (!tryParse(cell, date)) throw FormatError("not a date");
  day = TimeUtil::getGameDay(toOffset(date));
}

}  // namespace KelvoBattleLib
