#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Cooldowns of items, separate for each character. They aren't stored.
class ItemUsageMgr : public Module<ItemUsageMgr> {
 public:
  struct ItemUsageData : Object {
    uint64_t teamId = 0;
    ItemType etype{};
    uint32_t endCoolTime = 0;  // in Unix seconds
    float remaintime = 0, totaltime = 0;
    float getRate() const { return totaltime > 0 ? remaintime / totaltime : 0; }  // from 1 at the start to 0 at the end
    float getRemainTime() const { return remaintime; }
  };

  // These apply to the signed-in character. Cooldowns of other characters continue in the background.
  bool insertCoolTime(ItemType type, float cooltime);  // returns false if a cooldown is already running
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
