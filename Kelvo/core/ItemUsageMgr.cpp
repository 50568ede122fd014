/*
 * Answers queries with zero, false or null and stores nothing, so hasItemUsageData() is false for
 * each type.
 */
#include "Kelvo/core/ItemUsageMgr.h"

namespace Kelvo {

float ItemUsageMgr::ItemUsageData::getRate() const { return {}; }
bool ItemUsageMgr::insertCoolTime(ItemType, float) { return {}; }
void ItemUsageMgr::removeCoolTime(ItemType) {}
Ref<ItemUsageMgr::ItemUsageData> ItemUsageMgr::getItemUsageData(ItemType) const { return {}; }
Routine ItemUsageMgr::Init() { co_return; }

}  // namespace Kelvo
