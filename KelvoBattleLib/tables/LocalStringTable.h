#pragma once
#include <array>

#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"

namespace KelvoBattleLib {

// The languages that texts are written in, in the order of their columns.
constexpr std::array SupportedNations = {LanguageType::Korean,     LanguageType::English, LanguageType::Spanish,
                                         LanguageType::Portuguese, LanguageType::Chinese, LanguageType::Thai};

// Text of one key in all languages.
class StringDataUnit {
 public:
  StringDataUnit() = default;
  StringDataUnit(Text key, Text korean);

  const Text& getKey() const { return key_; }
  void setKey(Text key) { key_ = std::move(key); }
  const Text& getFilePath() const { return filePath_; }
  void setFile(Text path) { filePath_ = std::move(path); }
  void setString(LanguageType lang, Text value) { texts_.set(lang, std::move(value)); }
  Text getString(LanguageType lang) const { return texts_.get(lang, ""); }

  void sync(ISynchronizer& s);  // the cells of a line

 private:
  Text filePath_;
  Text key_ = "";
  Dict<LanguageType, Text> texts_ = empty;
};

// A category as its authors write it: a line with the name, perhaps with the first key, and a line for each other key.
class LocalStringRawData : public CSVTableDataMultiLine {
 public:
  Text name;
  const Text& GetId() const { return name; }

  void add(const Text& key, StringDataUnit unit);  // the first unit of a key stays
  void remove(const Text& key) { units_.remove(key); }
  const Dict<Text, StringDataUnit>& getAll() const { return units_; }

  void sync(ISynchronizer& s) override;

 private:
  Dict<Text, StringDataUnit> units_ = empty;
};

// A category in one language.
class LocalStringCategory : public CSVTableData {
 public:
  Text categoryName;
  const Text& GetId() const { return categoryName; }

  // Keys are kept in lower case, and looked up as they are given. An absent text for a missing one.
  const Text& GetString(const Text& key) const {
    static const Text none;
    auto* text = values_.find(key);
    return text ? *text : none;
  }
  void Add(std::string_view key, Text val) { values_.set(lower(key), std::move(val)); }
  const Dict<Text, Text>& GetAllStrings() const { return values_; }
  bool FindKeyByValue(const Text& value, Text& key) const;  // the first one; "" when there is none

  void sync(ISynchronizer& s) override;

 private:
  Dict<Text, Text> values_ = empty;
};

// A table that holds what raw files say in one language.
struct ILocalTableBase {
  virtual ~ILocalTableBase() = default;
  LanguageType nation{};
  Text hash = "";  // of the raw files; stored tables have none
  virtual void OnStartSetFromRawData(const Text& /*csvPath*/) {}
  virtual void SetFromRawData(const CSVTableData& csvData) = 0;
};

class LocalStringTable : public DataTable<LocalStringCategory>, public ILocalTableBase {
 public:
  Ref<LocalStringCategory> GetCategory(const Text& name, bool create);
  void SetFromRawData(const CSVTableData& csvData) override;
};

}  // namespace KelvoBattleLib
