#pragma once
#include <memory>
#include <span>

#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"
#include "KelvoBattleLib/tables/TableData.h"

namespace Kelvo {

class LocalDataLoader;

// The tables that are written in the player's language.
class LocalData : public Module<LocalData> {
 public:
  static void StaticInit();

  static LanguageType CurNation();
  static void setCurNation(LanguageType nation);      // and keeps it on the device
  static inline Event<LanguageType> onNationChanged;  // after each load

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
  static Ref<ITableBase> loadTable(std::string_view table, LanguageType nation);  // in place of any other
  static Ref<ITableBase> GetTable(std::string_view table);                        // none while it isn't loaded
  static void setTable(std::string_view name, Ref<ITableBase> table);
  static LocalDataLoader* GetLoader(std::string_view table);
  static std::span<const std::unique_ptr<LocalDataLoader>> loaders();
  // Authors see a changed text at once.
  static void UpdateLocalData(std::string_view table, const Text& csvPath, std::string_view csvText);

  Routine Init() override;

 private:
  static inline LanguageType curFlag_{};
  static inline Dict<Text, Ref<ITableBase>> tables_ = empty;
};

}  // namespace Kelvo
