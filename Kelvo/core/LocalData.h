#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"
#include "KelvoBattleLib/tables/TableData.h"

namespace Kelvo {

// The tables that are written in the player's language.
class LocalData : public Module<LocalData> {
 public:
  static LanguageType CurNation();
  static void setCurNation(LanguageType nation);
  static inline Event<LanguageType> onNationChanged;  // after each load

  void changeNationFlag(LanguageType nation);
  void loadAll();
  template <class T>
  static Ref<T> GetTable() {
    return GetTable(typeName<T>()).template as<T>();
  }
  static Ref<ITableBase> GetTable(std::string_view table);

  Routine Init() override;
};

}  // namespace Kelvo
