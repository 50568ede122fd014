/*
 * Runs cooldowns as entries that hold a character's id, an item type and a fixed end time. Lookups
 * filter by the signed-in character, while onFrame updates and expires the entries of all
 * characters.
 */
#include "Kelvo/core/contents/ItemUsageMgr.h"

#include "Kelvo/core/Session.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

Routine ItemUsageMgr::Init() {
  running_.clear();
  co_return;
}

Ref<ItemUsageMgr::ItemUsageData> ItemUsageMgr::getItemUsageData(ItemType type) const {
  uint64_t team = Session::teamId();
  for (auto& data : running_)
    if (data->teamId == team && data->etype == type) return data;
  return nullptr;
}

bool ItemUsageMgr::insertCoolTime(ItemType type, float cooltime) {
  uint64_t team = Session::teamId();
  if (team == 0 || hasItemUsageData(type)) return false;
  auto data = make<ItemUsageData>();
  data->teamId = team;
  data->etype = type;
  data->remaintime = data->totaltime = cooltime;
  // The fraction is cut off: 1.5 ends one second from now, 0 or less in the current second.
  data->endCoolTime = TimeUtil::GetCurrentUSec() + uint32_t(std::max(cooltime, 0.f));
  running_.add(data);
  return true;
}

void ItemUsageMgr::removeCoolTime(ItemType type) {
  if (auto data = getItemUsageData(type)) running_.remove(data);
}

void ItemUsageMgr::onFrame() {
  uint32_t now = TimeUtil::GetCurrentUSec();
  running_.removeIf([now](auto& data) {
    data->remaintime = data->endCoolTime > now ? float(data->endCoolTime - now) : 0;
    // An entry lasts through its end second: with an end of 100 it goes at 101.
    return now > data->endCoolTime;
  });
}

}  // namespace Kelvo
