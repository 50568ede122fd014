/*
 * Returns default values from its look-ups and ignores what is set, so GetTable() yields null.
 */
#include "Kelvo/core/LocalData.h"

namespace Kelvo {

LanguageType LocalData::CurNation() { return {}; }
void LocalData::setCurNation(LanguageType) {}
void LocalData::changeNationFlag(LanguageType) {}
void LocalData::loadAll() {}
Ref<ITableBase> LocalData::GetTable(std::string_view) { return {}; }
Routine LocalData::Init() { co_return; }

}  // namespace Kelvo
