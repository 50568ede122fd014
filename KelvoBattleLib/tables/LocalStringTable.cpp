#include "KelvoBattleLib/tables/LocalStringTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

namespace {

std::string replaced(std::string_view text, std::string_view from, std::string_view to) {
  std::string result;
  for (size_t at = 0;;) {
    auto next = text.find(from, at);
    result += text.substr(at, next - at);
    if (next == text.npos) return result;
    result += to;
    at = next + from.size();
  }
}

}  // namespace

StringDataUnit::StringDataUnit(Text key, Text korean) : key_(std::move(key)) {
  for (auto lang : SupportedNations) setString(lang, "");
  setString(LanguageType::Korean, std::move(korean));
}

void StringDataUnit::sync(ISynchronizer& s) {
  s("key", key_);
  key_ = lower(key_);
  for (auto lang : SupportedNations) {
    Text cell = replaced(getString(lang), "\n", "\\n");
    s("text", cell);
    if (s.reading()) setString(lang, replaced(cell, "\\n", "\n"));
  }
}

void LocalStringRawData::add(const Text& key, StringDataUnit unit) {
  if (units_.has(key))
    Logger::warning(format("[{0}] {1}  key duplicated", name, key));
  else
    units_.add(key, std::move(unit));
}

void LocalStringRawData::sync(ISynchronizer& s) {
  auto& cells = Cells::of(s);
  if (!s.reading() && name.isEmpty()) return;  // its lines would be read as part of the category above
  s("name", name);
  if (!s.reading()) {
    cells.skip(4);
    for (auto [key, unit] : units_) {
      cells.nextLine();
      unit.sync(s);
    }
    return;
  }
  do {
    StringDataUnit unit;
    unit.sync(s);
    if (!unit.getKey().isEmpty()) add(unit.getKey(), unit);
  } while (cells.nextLine());
}

bool LocalStringCategory::FindKeyByValue(const Text& value, Text& key) const {
  for (auto [own, text] : values_) {
    if (!(text == value)) continue;
    key = own;
    return true;
  }
  key = "";
  return false;
}

void LocalStringCategory::sync(ISynchronizer& s) {
  if (s.lists() == ISynchronizer::Lists::Columns) throw Error("LocalStringCategory can't be read from a table line");
  int count = values_.size();
  s.all("name, count", categoryName, count);
  if (s.reading()) {
    values_ = empty;
    for (int i = 0; i < count; ++i) {
      Text key, val;
      s.all("key, val", key, val);
      values_.add(std::move(key), std::move(val));
    }
  } else {
    for (auto [name, text] : values_) {
      Text key = name;
      s.all("key, val", key, text);
    }
  }
}

Ref<LocalStringCategory> LocalStringTable::GetCategory(const Text& name, bool create) {
  if (auto category = mutableRow(name)) return category;
  if (!create) return nullptr;
  auto category = make<LocalStringCategory>();
  category->categoryName = name;
  Add(category);
  return category;
}

void LocalStringTable::SetFromRawData(const CSVTableData& csvData) {
  auto& raw = dynamic_cast<const LocalStringRawData&>(csvData);
  auto category = GetCategory(raw.name, true);
  for (auto [key, unit] : raw.getAll()) category->Add(key, unit.getString(nation));
}

}  // namespace KelvoBattleLib
