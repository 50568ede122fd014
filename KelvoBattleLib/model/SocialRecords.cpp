/*
 * Lists social record types for RECORDS and syncs the block list by hand, as a count followed by
 * pairs of id and name.
 */
#include "KelvoBattleLib/model/SocialRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(SocialMember, SocialGroupInfo, FamilySchema, DatingSchema, LicenseInfo)

void BlockUserInfo::sync(ISynchronizer& s) {
  int count = blockList.size();
  s("count", count);
  if (s.reading()) {
    // Reading replaces the old entries instead of merging with them.
    blockList = empty;
    for (int i = 0; i < count; ++i) {
      uint64_t id = 0;
      Text name;
      s.all("id, name", id, name);
      blockList.set(id, name);
    }
  } else {
    for (auto [blocked, name] : blockList) {
      uint64_t id = blocked;
      s.all("id, name", id, name);
    }
  }
}

}  // namespace KelvoBattleLib
