#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Which items each character has to wait for.
class ItemUsageMgr : public Module<ItemUsageMgr> {
 public:
  struct ItemUsageData : Object {
    uint64_t teamId = 0;
    ItemType etype{};
    uint32_t endCoolTime = 0;  // Unix seconds
    float remaintime = 0, totaltime = 0;
    float getRate() const;  // 1 at the start, 0 at the end
  };

  bool insertCoolTime(ItemType type, float cooltime);  // false when it is running already
  void removeCoolTime(ItemType type);
  Ref<ItemUsageData> getItemUsageData(ItemType type) const;
  bool hasItemUsageData(ItemType type) const { return bool(getItemUsageData(type)); }

  Routine Init() override;
};

}  // namespace Kelvo
