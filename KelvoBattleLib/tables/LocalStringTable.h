#pragma once
#include <array>

#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"

namespace KelvoBattleLib {

// Supported languages, in the order of their columns.
constexpr std::array SupportedNations = {LanguageType::Korean,     LanguageType::English, LanguageType::Spanish,
                                         LanguageType::Portuguese, LanguageType::Chinese, LanguageType::Thai};

// The text of one key in all languages.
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

  void sync(ISynchronizer& s);  // reads or writes the cells of one line

 private:
  Text filePath_;
  Text key_ = "";
  Dict<LanguageType, Text> texts_ = empty;
};

// A category of texts in the raw file: one line with its name and optionally the first key, and one line for each
// further key.
class LocalStringRawData : public CSVTableDataMultiLine {
 public:
  Text name;
  const Text& GetId() const { return name; }

  void add(const Text& key, StringDataUnit unit);  // ignores a repeated key
  void remove(const Text& key) { units_.remove(key); }
  const Dict<Text, StringDataUnit>& getAll() const { return units_; }

  void sync(ISynchronizer& s) override;

 private:
  Dict<Text, StringDataUnit> units_ = empty;
};

// A category of texts in one language.
class LocalStringCategory : public CSVTableData {
 public:
  Text categoryName;
  const Text& GetId() const { return categoryName; }

  // Returns the text of a key, or an absent text if there is none. Keys are stored in lower case, so pass them like
  // that.
  const Text& GetString(const Text& key) const {
    static const Text none;
    auto* text = values_.find(key);
    return text ? *text : none;
  }
  void Add(std::string_view key, Text val) { values_.set(lower(key), std::move(val)); }
  const Dict<Text, Text>& GetAllStrings() const { return values_; }
  // Finds the first key with this text, or sets "" if there is none.
  bool FindKeyByValue(const Text& value, Text& key) const;

  void sync(ISynchronizer& s) override;

 private:
  Dict<Text, Text> values_ = empty;
};

// A table with texts in one language, taken from raw files with all languages.
struct ILocalTableBase {
  virtual ~ILocalTableBase() = default;
  LanguageType nation{};
  Text hash = "";  // hash of the raw files; empty for stored tables
  virtual void OnStartSetFromRawData(const Text& /*csvPath*/) {}
  virtual void SetFromRawData(const CSVTableData& csvData) = 0;
};

class LocalStringTable : public DataTable<LocalStringCategory>, public ILocalTableBase {
 public:
  Ref<LocalStringCategory> GetCategory(const Text& name, bool create);
  void SetFromRawData(const CSVTableData& csvData) override;
};

}  // namespace KelvoBattleLib
