/*
 * Does the work of the table loaders that doesn't depend on the table type: logging failures,
 * printing rows, decoding encrypted files and reading JSON strictly. readStrictly() runs
 * MemberCheck first for the syntax, and then again either to locate a value that couldn't be read
 * or to find members that the record doesn't know. MemberCheck walks a parsed JSON value in step
 * with the parser, which gives it the line and column to log.
 */
#include "KelvoBattleLib/tables/TableLoader.h"

#include <nlohmann/json.hpp>

#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/StrictNames.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/JsonError.h"

namespace KelvoBattleLib {

std::vector<std::string> filesOfFolder(std::string_view folder) {
  return FileSystemDataProvider::listFiles(tableBundle, folder);
}

namespace detail {

void logRowFailure(const TableException& failure, bool strict) {
  if (strict) return Logger::error(describe(failure));
  Logger::error(format("{0} {1} {2} errorValue:{3}\n\t{4}", failure.tableName, failure.path, failure.position,
                       failure.value, messageOf(failure.e)));
}

void printRow(const Record& row, const FormatValue& key, std::string_view wanted, std::string& text) {
  auto name = key.text("");
  // An empty `wanted` selects every row. LoaderOf::print() relies on this for a table with a
  // single record, which it passes with an empty key.
  if (!wanted.empty() && !equalsIgnoreCase(name, wanted)) return;
  text += (name.empty() ? "" : name + " ") + toJson(row, {.ignoreDefault = true}) + "\n";
}

void logRepeatedKey(std::string_view table, std::string_view key) {
  Logger::error(format("[{0}] Key is duplicated {1}", table, key));
}

namespace {

// Input iterator that records how far the parser has read.
struct PositionIterator {
  using iterator_category = std::input_iterator_tag;
  using value_type = char;
  using difference_type = std::ptrdiff_t;
  using pointer = const char*;
  using reference = const char&;
  const char* at;
  // Shared by the copies of the iterator that the parser makes, so MemberCheck sees the progress
  // of whichever copy advances.
  const char** reached;
  reference operator*() const { return *at; }
  PositionIterator& operator++() {
    *reached = ++at;
    return *this;
  }
  friend bool operator==(const PositionIterator& a, const PositionIterator& b) { return a.at == b.at; }
};

// Returns what is wrong with a value, and which values are possible.
std::string describe(const JsonError& error) {
  if (error.names && error.value->is_string()) try {
      parseNameStrictly(*error.names, error.value->get_ref<const std::string&>());
    } catch (const Error& unknown) {
      return unknown.message();
    }
  return error.message() + ": " + error.value->dump();
}

// Parses a JSON text and logs syntax errors. If `understood` has the JSON of the record that was read from this text,
// also logs members that are missing there. If it has the JSON of the text itself, logs an error in one of its values.
class MemberCheck : public nlohmann::json_sax<Json> {
 public:
  MemberCheck(std::string_view path, std::string_view text, const Json* understood, const JsonError* error = nullptr)
      : path_(path), text_(text), member_(understood), error_(error), reached_(text.data()), key_(reached_) {}
  bool run() {
    Json::sax_parse(PositionIterator{text_.data(), &reached_}, PositionIterator{text_.data() + text_.size(), &reached_},
                    this);
    return good_;
  }

  bool null() override { return pass(); }
  bool boolean(bool) override { return pass(); }
  bool number_integer(number_integer_t) override { return pass(); }
  bool number_unsigned(number_unsigned_t) override { return pass(); }
  bool number_float(number_float_t, const string_t&) override { return pass(); }
  bool string(string_t&) override { return pass(); }
  bool binary(binary_t&) override { return pass(); }
  bool start_object(size_t) override { return enter(); }
  bool start_array(size_t) override { return enter(); }
  bool end_object() override { return leave(); }
  bool end_array() override { return leave(); }
  bool key(string_t& name) override {
    member_ = nullptr;
    // The parser has just read the closing quote, so the name began its own length and two quotes
    // earlier: 6 characters for "rank". This holds for names without escapes.
    key_ = reached_ - name.size() - 2;
    auto* object = levels_.back().values;
    if (!object || !object->is_object()) return true;
    for (auto& [own, value] : object->items())
      if (equalsIgnoreCase(own, name)) member_ = &value;
    if (!member_) logError(key_, "unknown member '" + name + "'");
    return true;
  }
  bool parse_error(size_t, const std::string&, const Json::exception&) override {
    logError(reached_ - (reached_ > text_.data()), "invalid JSON");
    return false;
  }

 private:
  struct Level {
    const Json* values;  // null inside an unknown member
    size_t next = 0;     // next element of an array
  };
  const Json* take() {
    auto* value = next();
    // Compares addresses, so `understood` must be the object that error_->value points into, not a
    // copy. An element of an array is reported at the last member name before it.
    if (error_ && value == error_->value) logError(key_, describe(*error_));
    return value;
  }
  const Json* next() {
    if (levels_.empty() || !levels_.back().values || !levels_.back().values->is_array()) return member_;
    auto& [values, next] = levels_.back();
    return next < values->size() ? &(*values)[next++] : nullptr;
  }
  // Even a plain value must be taken, to count it: in [1, {"a": 2}] the number moves `next` to 1,
  // so that the object is compared with the second element.
  bool pass() { return take(), true; }
  // take() must run before the new level is pushed, as it looks in the outer one. Clearing member_
  // keeps the elements of an array from being matched with their container's counterpart if that
  // isn't an array.
  bool enter() { return levels_.push_back({take()}), member_ = nullptr, true; }
  bool leave() { return levels_.pop_back(), true; }
  void logError(const char* place, std::string_view error) {
    std::string_view before(text_.data(), place - text_.data());
    auto line = std::ranges::count(before, '\n') + 1;
    auto column = before.size() - (before.rfind('\n') + 1) + 1;
    Logger::error(format("{0}:{1}:{2}: {3}", path_, line, column, error));
    good_ = false;
  }

  std::string_view path_, text_;
  const Json* member_;  // counterpart of the next value in `understood`; null if there is none
  const JsonError* error_;
  const char* reached_;
  const char* key_;  // the last name of a member
  std::vector<Level> levels_;
  bool good_ = true;
};

// Writes all members, even secret ones.
struct CompleteWriter : JsonWriter {
  using JsonWriter::JsonWriter;
  // Otherwise readStrictly() would report a secret member of the text as unknown, because it would
  // be absent from `understood`.
  bool showsSecrets() const override { return true; }
};

}  // namespace

bool readStrictly(std::string_view path, std::string_view json, Record& record) {
  if (!MemberCheck(path, json, nullptr).run()) return false;
  try {
    auto values = parseJson(json);
    if (!values.is_object()) throw Error("the top level of the JSON isn't an object");
    try {
      JsonReader(values).read(record);
    } catch (const JsonError& error) {
      // A result of false means that the check found the value and logged it with its place. In
      // the other cases the error goes on to the outer handler, which logs it with the path alone.
      if (!error.value || MemberCheck(path, json, &values, &error).run()) throw;
      return false;
    }
  } catch (...) {
    Logger::error(format("{0}: {1}", path, messageOf(std::current_exception())));
    return false;
  }
  // The record is written back to learn which names it knows, so its sync() must write each member
  // that it reads.
  Json understood;
  CompleteWriter writer(understood, {});
  record.sync(writer);
  return MemberCheck(path, json, &understood).run();
}

Ref<Record> readEncrypted(std::string_view path, const std::vector<uint8_t>& bytes, const FileShield& shield) {
  ByteView rest = bytes;
  auto record = SerializerHelper::decodeData(path, TypeSet::FieldData, rest, shield);
  if (!record) throw Error("DECODE ERROR! - HACKING!");
  return record;
}

// Call it only inside a catch block, since it takes the current exception from there.
void logLoadFailure(std::string_view path) {
  auto failure = std::current_exception();
  Logger::error("## Error on loading fieldtable : " + std::string(path));
  Logger::error(messageOf(failure));
  Logger::error(stackOf(failure));
}

}  // namespace detail
}  // namespace KelvoBattleLib
