/*
 * Implements the relations between characters and the text conditions that select their rows. A
 * friend row is sorted by id, so both characters lead to the same row, and the type is reversed
 * whenever the point of view changes. A family row isn't sorted, because its type describes the
 * role of char_nid. Blocked characters and online contacts are lists in memory, looked up by id;
 * changes to the contacts through onEnter and onLeave also raise an event.
 */
#include "KelvoBattleLib/model/people/SocialRecords.h"

#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(TeamIdName, FriendSchema, FriendInfo, BlockUserSchema, SocialMember, SocialGroupInfo, FamilySchema,
        DatingSchema, WhisperScheme, PhotoSchema, LicenseInfo)

// --- friends

FriendType getReversedType(FriendType type) {
  // Just these two pairs have a direction. The other types, such as Friend, read the same from
  // both sides and return unchanged.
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
  // A selfId that is neither of the two ids is treated as friendId, so pass one of the two.
  bool own = schema.teamId == selfId;
  id = own ? schema.friendId : schema.teamId;
  type = own ? schema.type : getReversedType(schema.type);
}

FriendSchema::FriendSchema(uint64_t id1, uint64_t id2, FriendType seenFrom1) {
  // Has to come before the ids are stored, because getSortedId swaps them in place. For (9, 4,
  // Requesting) the row becomes 4, 9, Requested.
  type = getSortedId(id1, id2) ? getReversedType(seenFrom1) : seenFrom1;
  teamId = id1;
  friendId = id2;
}

bool FriendSchema::getSortedId(uint64_t& id1, uint64_t& id2) {
  // Equal ids count as sorted, so the type isn't reversed for them.
  if (id1 <= id2) return false;
  std::swap(id1, id2);
  return true;
}

std::string FriendSchema::BuildUniqueWhere(uint64_t id1, uint64_t id2) {
  getSortedId(id1, id2);
  return where("teamId", id1) + " AND " + where("friend", id2);
}
// Needs both columns, since the character's id may be the smaller or the larger one of a pair.
std::string FriendSchema::BuildAllWhere(uint64_t id) { return where("teamId", id) + " OR " + where("friend", id); }

// --- blocked characters

std::string BlockUserSchema::BuildWhere(uint64_t self, uint64_t blockId) {
  return where("self", self) + " AND " + where("blockId", blockId);
}
std::string BlockUserSchema::BuildAllWhere(uint64_t self) { return where("self", self); }

BlockUserInfo::BlockUserInfo(const List<Ref<BlockUserSchema>>& blocked) {
  // The last name wins if an id occurs twice, whereas Add keeps the name that is there.
  for (auto& block : blocked) blockList.set(block->blockId, block->blockName);
}

void BlockUserInfo::Add(uint64_t teamId, Text teamName) {
  if (!isBlock(teamId)) blockList.add(teamId, std::move(teamName));
}

void BlockUserInfo::sync(ISynchronizer& s) {
  int count = blockList.size();
  // Comes first in both directions, as the reader needs it to know how many pairs follow.
  s("count", count);
  if (s.reading()) {
    // Drops the old entries, so that the result is just what was received.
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

// --- online contacts

void SocialGroupInfo::Add(const AvatarGuildSchema& avatar, Text fieldId, uint64_t battleStateId) {
  auto member = make<SocialMember>();
  member->teamId = avatar.teamId;
  member->teamName = avatar.teamName;
  member->fieldId = std::move(fieldId);
  member->battleStateId = battleStateId;
  // Puts a new object in place of the held one and raises no event, unlike onEnter.
  members.replaceOrAdd(member, [&](auto& held) { return held->teamId == avatar.teamId; });
}

void SocialGroupInfo::onEnter(const Ref<SocialMember>& member) {
  auto held = members.getIf([&](auto& other) { return other->teamId == member->teamId; });
  if (held) {
    // Changes the held object itself, so whoever shares it sees the move. The name isn't updated.
    held->fieldId = member->fieldId;
    held->battleStateId = member->battleStateId;
  } else {
    // Stores the caller's object, not a copy: a later onEnter with the same id changes it.
    held = members.add(member);
  }
  onMemberEvent.raise(held, SocialMemberState::Enter);
}

void SocialGroupInfo::onLeave(uint64_t teamId) {
  int i = members.indexIf([&](auto& member) { return member->teamId == teamId; });
  if (i < 0) return;
  // Listeners get a new member with just the id and name, so its field is empty. The name has to
  // be read before removeAt.
  auto left = make<SocialMember>();
  left->teamId = teamId;
  left->teamName = members[i]->teamName;
  members.removeAt(i);
  onMemberEvent.raise(left, SocialMemberState::Leave);
}

SocialGroupInfo::Members SocialGroupInfo::getSameStateMembers(const Text& fieldId, uint64_t battleStateId) const {
  return membersIn(fieldId, battleStateId, true);
}
SocialGroupInfo::Members SocialGroupInfo::getOtherStateMembers(const Text& fieldId, uint64_t battleStateId) const {
  return membersIn(fieldId, battleStateId, false);
}

// Field and battle both have to match: for ("lake", 5), a contact in "lake" with battle 6 counts
// as being elsewhere.
SocialGroupInfo::Members SocialGroupInfo::membersIn(const Text& fieldId, uint64_t battleStateId,
                                                    bool inSameState) const {
  if (fieldId.isEmpty()) return nullptr;
  // If no contact matches, the list is empty but not absent.
  Members found = empty;
  for (auto& member : members)
    if ((member->fieldId == fieldId && member->battleStateId == battleStateId) == inSameState) found.add(member);
  return found;
}

// --- families

std::string_view GetOppositionRequestType(FamilyMemberType type) {
  return IsParent(type) ? nameOf(GetOppositionSpouseType(type)) : "PARENT";
}

bool FamilySchema::Find(uint64_t key01, uint64_t key02) const {
  // For a row of 5 and 9, Find(5, 5) is false, since 5 matches just one side.
  return (char_nid == key01 || char_nid == key02) && (family_nid == key01 || family_nid == key02);
}

// The check is needed because GetOppositeTeamId returns family_nid for an unknown id.
uint64_t FamilySchema::GetOppositionId(uint64_t id) const { return ContainKey(id) ? GetOppositeTeamId(id) : 0; }

bool FamilySchema::IsAccepted() const {
  using enum FamilyState;
  // DELETE_REQUESTED isn't listed, so a relation in that state doesn't count as accepted, unlike
  // one with a DELETE_CHILD_REQUEST state.
  return state == ACCEPTED || state == DELETE_REFUSED || state == DELETE_CHILD_REQUEST_HEAD ||
         state == DELETE_CHILD_REQUEST_SPOUSE;
}

bool FamilySchema::IsExpiredTime(int days) const {
  // Counts in seconds. A last_update_time ahead of the clock makes the unsigned difference wrap to
  // a huge value, hence the true result.
  return float(TimeUtil::GetCurrentUSec() - last_update_time) / TimeUtil::Const_SecPerDay >= float(days);
}

bool FamilySchema::IsRequestedBy(FamilyState state, bool isHeadOfFamily) {
  using enum FamilyState;
  return isHeadOfFamily ? state == ADOPTREQUEST_HEAD || state == DELETE_CHILD_REQUEST_HEAD
                        : state == ADOPTREQUEST_SPOUSE || state == DELETE_CHILD_REQUEST_SPOUSE;
}

std::string FamilySchema::BuildAllWhere(uint64_t char_nid) {
  // The brackets keep the OR together when BuildMarried appends its AND conditions, which bind
  // more tightly.
  return '(' + where("char_nid", char_nid) + " OR " + where("family_nid", char_nid) + ')';
}
std::string FamilySchema::BuildMarried(uint64_t char_nid) {
  // Selects the same rows as IsMarried(), so it is narrower than IsAccepted().
  return BuildAllWhere(char_nid) + " AND (" + where("memberType", int(FamilyMemberType::FATHER)) + " OR " +
         where("memberType", int(FamilyMemberType::MOTHER)) + ") AND " + where("state", int(FamilyState::ACCEPTED));
}
std::string FamilySchema::BuildAdoptees(uint64_t family_nid) {
  // Looks at family_nid alone, so rows in which this character is the adopted child aren't found.
  return where("family_nid", family_nid) + " AND " + where("memberType", int(FamilyMemberType::CHILD)) + " AND " +
         where("state", int(FamilyState::ACCEPTED));
}
std::string FamilySchema::BuildUniqueWhere(uint64_t id1, uint64_t id2) {
  // The order of the ids matters here: swapped ids select a different row.
  return where("char_nid", id1) + " AND " + where("family_nid", id2);
}

// --- dating

bool DatingSchema::IsInCooltime() const { return TimeUtil::GetCurrentUSec() < expiration; }

// Fills prefs with all five values, including zeros.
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
  // Values after the first 0 don't count: 4, 9, 0, 3, 0 gives 2. Without a 0, the whole list
  // counts.
  int end = prefs.indexOf(0);
  return end < 0 ? prefs.size() : end;
}

}  // namespace KelvoBattleLib
