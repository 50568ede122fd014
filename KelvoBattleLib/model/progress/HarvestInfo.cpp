/*
 * Stores for each field the time at which a gathered resource becomes available again. No timer
 * removes entries; queries drop those whose time has come, which is why they aren't const. The
 * static methods work on the list of a single field, and the others find that list in cooltimes
 * first.
 */
#include "KelvoBattleLib/model/progress/HarvestInfo.h"

#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

void HarvestInfo::AddCooltime(Cooltimes& list, uint64_t npcUid, float cooltime) {
  int old = list.indexIf([&](auto& entry) { return entry.npcUid == npcUid; });
  // Keeps one entry per resource. A new cooldown replaces the old one, even a longer one, and
  // moves to the end of the list.
  if (old >= 0) list.removeAt(old);
  list.add({npcUid, TimeUtil::CalcElapsedTimeInSec(TimeUtil::GetCurrentUSec(), cooltime)});
}

bool HarvestInfo::IsInCooltime(Cooltimes& list, uint64_t npcUid) {
  UpdateCooltimeList(list, TimeUtil::GetCurrentUSec());
  return list.any([&](auto& entry) { return entry.npcUid == npcUid; });
}

bool HarvestInfo::UpdateCooltimeList(Cooltimes& list, uint32_t now) {
  // An entry expires at the very moment it ends, not one step later.
  list.removeIf([&](auto& entry) { return entry.until <= now; });
  return list.isEmpty();
}

void HarvestInfo::AddCooltime(const Text& fieldId, uint64_t npcUid, float cooltime) {
  AddCooltime(cooltimes.getOrAdd(fieldId), npcUid, cooltime);
}

bool HarvestInfo::IsInCooltime(const Text& fieldId, uint64_t npcUid) {
  return GetCooltimes(fieldId).any([&](auto& entry) { return entry.npcUid == npcUid; });
}

HarvestInfo::Cooltimes HarvestInfo::GetCooltimes(const Text& fieldId) {
  // Points to the stored list, so the cleanup below changes it in place. A field whose last entry
  // has expired is removed, and a lookup doesn't add unknown fields.
  auto list = cooltimes.find(fieldId);
  if (!list) return nullptr;
  if (!UpdateCooltimeList(*list, TimeUtil::GetCurrentUSec())) return *list;
  cooltimes.remove(fieldId);
  return nullptr;
}

bool HarvestInfo::IsEmpty() {
  bool none = true;
  // &= evaluates the right side for each field, whereas && would stop cleaning up after the first
  // field with an active cooldown.
  for (auto [field, list] : cooltimes) none &= UpdateCooltimeList(list, TimeUtil::GetCurrentUSec());
  if (none) cooltimes.clear();
  return none;
}

}  // namespace KelvoBattleLib
