#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Cooldowns of items for each character. Nothing of it is stored.
class ItemUsageMgr : public Module<ItemUsageMgr> {
 public:
  struct ItemUsageData : Object {
    uint64_t teamId = 0;
    ItemType etype{};
    uint32_t endCoolTime = 0;  // Unix seconds
    float remaintime = 0, totaltime = 0;
    float getRate() const { return totaltime > 0 ? remaintime / totaltime : 0; }  // 1 at the start, 0 at the end
    float getRemainTime() const { return remaintime; }
  };

  // All of the character that plays now; the others' go on meanwhile.
  bool insertCoolTime(ItemType type, float cooltime);  // false when it is running already
  void removeCoolTime(ItemType type);
  Ref<ItemUsageData> getItemUsageData(ItemType type) const;
  bool hasItemUsageData(ItemType type) const { return bool(getItemUsageData(type)); }

  Routine Init() override;
  void Release() override { running_.clear(); }
  void onFrame() override;

 private:
  List<Ref<ItemUsageData>> running_ = empty;
};

}  // namespace Kelvo
