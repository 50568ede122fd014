#include "KelvoBattleLib/model/people/SocialRecords.h"

#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(TeamIdName, FriendSchema, FriendInfo, BlockUserSchema, SocialMember, SocialGroupInfo, FamilySchema,
        DatingSchema, WhisperScheme, PhotoSchema, LicenseInfo)

// --- friends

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

FriendSchema::FriendSchema(uint64_t id1, uint64_t id2, FriendType seenFrom1) {
  type = getSortedId(id1, id2) ? getReversedType(seenFrom1) : seenFrom1;
  teamId = id1;
  friendId = id2;
}

bool FriendSchema::getSortedId(uint64_t& id1, uint64_t& id2) {
  if (id1 <= id2) return false;
  std::swap(id1, id2);
  return true;
}

std::string FriendSchema::BuildUniqueWhere(uint64_t id1, uint64_t id2) {
  getSortedId(id1, id2);
  return where("teamId", id1) + " AND " + where("friend", id2);
}
std::string FriendSchema::BuildAllWhere(uint64_t id) { return where("teamId", id) + " OR " + where("friend", id); }

// --- blocked ones

std::string BlockUserSchema::BuildWhere(uint64_t self, uint64_t blockId) {
  return where("self", self) + " AND " + where("blockId", blockId);
}
std::string BlockUserSchema::BuildAllWhere(uint64_t self) { return where("self", self); }

BlockUserInfo::BlockUserInfo(const List<Ref<BlockUserSchema>>& blocked) {
  for (auto& block : blocked) blockList.set(block->blockId, block->blockName);
}

void BlockUserInfo::Add(uint64_t teamId, Text teamName) {
  if (!isBlock(teamId)) blockList.add(teamId, std::move(teamName));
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

// --- dating

bool DatingSchema::IsInCooltime() const { return TimeUtil::GetCurrentUSec() < expiration; }

LicenseInfo::LicenseInfo(const TeamTable& team)
    : teamId(team.Id),
      license(team.license),
      photoUid(team.photoUid),
      gender(team.gender),
      nation(team.nation),
      age(team.age),
      address(team.address),
      prefs({team.pref0, team.pref1, team.pref2, team.pref3, team.pref4}) {}

int LicenseInfo::getPrefsCount() const {
  int end = prefs.indexOf(0);
  return end < 0 ? prefs.size() : end;
}

}  // namespace KelvoBattleLib
