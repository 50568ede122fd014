#include "KelvoBattleLib/model/people/SocialRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(TeamIdName, FriendSchema, FriendInfo, SocialMember, SocialGroupInfo, FamilySchema, DatingSchema, LicenseInfo)

FriendType getReversedType(FriendType type) {
  switch (type) {
    case FriendType::Requesting:
      return FriendType::Requested;
    case FriendType::Requested:
      return FriendType::Requesting;
    case FriendType::Parent:
      return FriendType::Child;
    case FriendType::Child:
      return FriendType::Parent;
    default:
      return type;
  }
}

FriendInfo::FriendInfo(const FriendSchema& schema, uint64_t selfId) {
  bool own = schema.teamId == selfId;
  id = own ? schema.friendId : schema.teamId;
  type = own ? schema.type : getReversedType(schema.type);
}

void BlockUserInfo::sync(ISynchronizer& s) {
  int count = blockList.size();
  s("count", count);
  if (s.reading()) {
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
