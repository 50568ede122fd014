/*
 * Builds the IDs of skill runs by shifting an authority bit, a sequence number and the time from
 * month to second into 32 bits.
 */
#include "KelvoBattleLib/battle/skills/SkillRunIdAllocator.h"

namespace KelvoBattleLib {

int SkillRunIdAllocator::Alloc() {
  DateTime now = now_();
  // The appends below shift this bit by 31 in total, which makes it the sign bit.
  uint32_t id = authority_ == Authority::Server;
  // Appends a part as the lowest bits.
  auto append = [&](int bits, int part) { id = id << bits | uint32_t(part); };
  append(5, ++seq_ % seqMax);
  append(4, now.month());
  append(5, now.day());
  append(5, now.hour());
  append(6, now.minute());
  append(6, now.second());
  return int(id);
}

}  // namespace KelvoBattleLib
