#pragma once
#include "KelvoBattleLib/model/Schemas.h"
#include "TovakCoreLib/base/Event.h"

namespace KelvoBattleLib {

struct AvatarGuildSchema;
struct TeamTable;

// Tie between two characters, seen from the first.
ENUM(FriendType, None, Requesting, Requested, Friend, Lover, Married, Parent, Child, Guild, Block);
FriendType getReversedType(FriendType type);  // seen from the other one
// Cause of a change in the friend list.
ENUM(FriendEventType, None, Me, Other, Cancel);

// Base of entries in lists of characters.
struct ITeamIdName : Record {
  virtual uint64_t GetId() const = 0;
  virtual Text GetName() const = 0;
  virtual FriendType GetFriendType() const = 0;
};

struct TeamIdName : ITeamIdName {
  uint64_t teamId = 0;
  Text teamName;
  FriendType friendType{};
  FIELDS(teamId, teamName, friendType)

  TeamIdName() = default;
  TeamIdName(uint64_t id, Text name, FriendType type) : teamId(id), teamName(std::move(name)), friendType(type) {}
  uint64_t GetId() const override { return teamId; }
  Text GetName() const override { return teamName; }
  FriendType GetFriendType() const override { return friendType; }
};

struct IDName {
  uint64_t id = 0;
  Text name;
};

// A tie as the server stores it, once for both.
struct FriendSchema : ISchema {
  TYPE_CODE(367)
  uint64_t teamId = 0;  // the smaller id
  uint64_t friendId = 0;
  FriendType type{};  // seen from teamId
  FIELDS(teamId, named("friend", friendId), type)

  FriendSchema() = default;
  FriendSchema(uint64_t id1, uint64_t id2, FriendType seenFrom1);

  static bool getSortedId(uint64_t& id1, uint64_t& id2);  // whether it swapped them
  static std::string BuildUniqueWhere(uint64_t id1, uint64_t id2);
  static std::string BuildAllWhere(uint64_t id);
  std::string QueryWhere() const override { return BuildUniqueWhere(teamId, friendId); }
};

// An entry of the player's friend list.
struct FriendInfo : ITeamIdName {
  uint64_t id = 0;
  FriendType type{};

  FriendInfo() = default;
  FriendInfo(const FriendSchema& schema, uint64_t selfId);
  FIELDS(id, type)

  uint64_t GetId() const override { return id; }
  Text GetName() const override { return nullptr; }  // others know it
  FriendType GetFriendType() const override { return type; }
};

struct BlockUserSchema : ISchema {
  TYPE_CODE(369)
  uint64_t self = 0;
  uint64_t blockId = 0;
  Text blockName;
  FIELDS(self, blockId, blockName)

  static std::string BuildWhere(uint64_t self, uint64_t blockId);
  static std::string BuildAllWhere(uint64_t self);
  std::string QueryWhere() const override { return BuildWhere(self, blockId); }
};

// The characters that the player has blocked, with the names they had then.
struct BlockUserInfo : Record {
  Dict<uint64_t, Text> blockList = empty;
  void sync(ISynchronizer& s) override;

  BlockUserInfo() = default;
  explicit BlockUserInfo(const List<Ref<BlockUserSchema>>& blocked);
  int Count() const { return blockList.size(); }
  bool isBlock(uint64_t teamId) const { return blockList.has(teamId); }
  void Add(uint64_t teamId, Text teamName);  // the first name stays
  bool Remove(uint64_t teamId) { return blockList.remove(teamId); }
};

ENUM(SocialMemberState, None, Enter, Leave, ChangeState);

// A contact who is online, and where.
struct SocialMember : ITeamIdName {
  uint64_t teamId = 0;
  Text teamName;
  Text fieldId;
  uint64_t battleStateId = 0;
  FIELDS(teamId, teamName, fieldId, battleStateId)

  uint64_t GetId() const override { return teamId; }
  Text GetName() const override { return teamName; }
  FriendType GetFriendType() const override { return FriendType::Friend; }
};

// Contacts who are online.
struct SocialGroupInfo : Record {
  using Members = List<Ref<SocialMember>>;

  Members members = empty;
  FIELDS(members)
  Event<const Ref<SocialMember>&, SocialMemberState> onMemberEvent;  // who enters or changes place: Enter

  void Add(const AvatarGuildSchema& avatar, Text fieldId, uint64_t battleStateId);
  void onEnter(const Ref<SocialMember>& member);
  void onStateChange(const Ref<SocialMember>& member) { onEnter(member); }
  void onLeave(uint64_t teamId);

  // Absent without a field.
  Members getSameStateMembers(const Text& fieldId, uint64_t battleStateId) const;
  Members getOtherStateMembers(const Text& fieldId, uint64_t battleStateId) const;

 private:
  Members membersIn(const Text& fieldId, uint64_t battleStateId, bool there) const;
};

ENUM(FamilyMemberType, NONE, FATHER, MOTHER, CHILD);
constexpr bool IsParent(FamilyMemberType type) {
  return type == FamilyMemberType::FATHER || type == FamilyMemberType::MOTHER;
}
constexpr FamilyMemberType GetOppositionSpouseType(FamilyMemberType type) {
  return type == FamilyMemberType::MOTHER ? FamilyMemberType::FATHER : FamilyMemberType::MOTHER;
}
// Whom a request goes to: the other spouse, or a child's PARENT.
std::string_view GetOppositionRequestType(FamilyMemberType type);

ENUM(FamilyState, REQUESTED, REFUSED, ACCEPTED = 3, DELETE_REQUESTED, DELETE_REFUSED, ADOPTREQUEST_HEAD = 10,
     ADOPTREQUEST_SPOUSE, DELETE_CHILD_REQUEST_HEAD, DELETE_CHILD_REQUEST_SPOUSE);

struct FamilyStaticValue {
  static constexpr int ProposeRequestLimitCount = 10;
  static constexpr int AdoptRequestLimitCount = 10;
  static constexpr int ChildLimitCount = 3;
};

// A marriage or an adoption, or the request to begin or end one.
struct FamilySchema : ISchema {
  TYPE_CODE(1443)
  uint64_t char_nid = 0;
  uint64_t family_nid = 0;
  uint32_t last_update_time = 0;
  int wedding_ring_item_type = 0;
  FamilyMemberType memberType{};  // the side that char_nid plays
  FamilyState state{};
  uint64_t spouseId = 0;  // of char_nid; an adoption names both parents so
  FIELDS(char_nid, family_nid, last_update_time, wedding_ring_item_type, memberType, state, spouseId)

  FamilySchema() = default;
  FamilySchema(uint64_t id1, uint64_t id2, FamilyState state, FamilyMemberType type, int ringId, uint32_t periodEndTime)
      : char_nid(id1),
        family_nid(id2),
        last_update_time(periodEndTime),
        wedding_ring_item_type(ringId),
        memberType(type),
        state(state) {}
  void CopyFrom(const FamilySchema& request) { *this = request; }

  FamilyMemberType GetRelationType() const { return memberType; }
  bool ContainKey(uint64_t id) const { return id == char_nid || id == family_nid; }
  bool Find(uint64_t key01, uint64_t key02) const;  // between these two, in any order
  uint64_t GetOppositionId(uint64_t id) const;      // 0 for somebody else
  uint64_t GetOppositeTeamId(uint64_t teamId) const { return teamId == family_nid ? char_nid : family_nid; }

  bool IsCouple() const { return IsParent(memberType); }
  bool IsPropose() const { return IsCouple() && state == FamilyState::REQUESTED; }
  bool IsMarried() const { return IsCouple() && state == FamilyState::ACCEPTED; }
  bool IsChild() const { return memberType == FamilyMemberType::CHILD && state == FamilyState::ACCEPTED; }
  bool IsAccepted() const;             // the tie holds, whatever was asked since
  bool IsExpiredTime(int days) const;  // also for a time to come
  static bool IsRequestedBy(FamilyState state, bool isHeadOfFamily);

  static std::string BuildAllWhere(uint64_t char_nid);
  static std::string BuildMarried(uint64_t char_nid);
  static std::string BuildAdoptees(uint64_t family_nid);
  static std::string BuildUniqueWhere(uint64_t id1, uint64_t id2);
  std::string QueryWhere() const override { return BuildUniqueWhere(char_nid, family_nid); }
};

struct DatingSchema : TeamComponentSchemaBase {
  TYPE_CODE(1433)
  using TeamComponentSchemaBase::TeamComponentSchemaBase;

  uint64_t target = 0;
  uint32_t expiration = 0;
  List<int> cleareds;  // dating dungeons
  FIELDS(base<TeamComponentSchemaBase>(this), target, expiration, cleareds)

  bool IsInCooltime() const;
};

// A private message.
struct WhisperScheme : SchemaBase {
  TYPE_CODE(376)
  Text sender;
  Text senderPhoto;
  Text receiver;
  Text msg;
  FIELDS(base<SchemaBase>(this), sender, senderPhoto, receiver, msg)
};

// A picture that a player has uploaded, as a file.
struct PhotoSchema : SchemaBase {
  TYPE_CODE(368)
  Bytes photo;
  FIELDS(base<SchemaBase>(this), photo)
};

// A character's dating profile.
struct LicenseInfo : Record {
  uint64_t teamId = 0;
  Text license;
  uint64_t photoUid = 0;
  int8_t gender = 0;
  int8_t nation = 0;
  uint8_t age = 0;
  Text address;
  Bytes prefs;  // 0 ends them
  FIELDS(teamId, license, photoUid, gender, nation, age, address, prefs)

  LicenseInfo() = default;
  explicit LicenseInfo(const TeamTable& team);
  int getPrefsCount() const;
};

}  // namespace KelvoBattleLib
