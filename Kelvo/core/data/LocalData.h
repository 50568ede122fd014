#pragma once
#include <memory>
#include <span>

#include "engine/ResetAtStart.h"
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"
#include "KelvoBattleLib/tables/TableData.h"

namespace Kelvo {

class LocalDataLoader;

// Loads the localized tables, and stores the player's language.
class LocalData : public Module<LocalData> {
 public:
  static LanguageType CurNation();
  static void setCurNation(LanguageType nation);      // also stores the language on the device
  static inline Event<LanguageType> onNationChanged;  // raised after each load, and after a change of the language

  void changeNationFlag(LanguageType nation);
  void loadAll();
  template <class T>
  static Ref<T> loadTable(LanguageType nation) {
    return loadTable(typeName<T>(), nation).template as<T>();
  }
  template <class T>
  static Ref<T> GetTable() {
    return GetTable(typeName<T>()).template as<T>();
  }
  static Ref<ITableBase> loadTable(std::string_view table, LanguageType nation);  // replaces the table that is in use
  static Ref<ITableBase> GetTable(std::string_view table);                        // null if it isn't loaded
  static void setTable(std::string_view name, Ref<ITableBase> table);
  static LocalDataLoader* GetLoader(std::string_view table);
  static std::span<const std::unique_ptr<LocalDataLoader>> loaders();
  // Updates a table from changed raw text, so that authors see the result at once.
  static void UpdateLocalData(std::string_view table, const Text& csvPath, std::string_view csvText);

  Routine Init() override;

 private:
  static inline LanguageType& curFlag_ = resetAtStart();
  static inline Dict<Text, Ref<ITableBase>>& tables_ = resetAtStart(empty);
};

}  // namespace Kelvo
