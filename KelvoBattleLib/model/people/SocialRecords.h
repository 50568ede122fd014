#pragma once
#include "KelvoBattleLib/model/Schemas.h"
#include "TovakCoreLib/base/Event.h"

namespace KelvoBattleLib {

struct AvatarGuildSchema;
struct TeamTable;

// Relation between two characters, as seen by the first one.
ENUM(FriendType, None, Requesting, Requested, Friend, Lover, Married, Parent, Child, Guild, Block);
FriendType getReversedType(FriendType type);  // the same relation, as seen by the other character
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

// A relation as the server stores it, with one row for both characters.
struct FriendSchema : ISchema {
  TYPE_CODE(367)
  uint64_t teamId = 0;  // the smaller one of the two ids
  uint64_t friendId = 0;
  FriendType type{};  // as seen by teamId
  FIELDS(teamId, named("friend", friendId), type)

  FriendSchema() = default;
  FriendSchema(uint64_t id1, uint64_t id2, FriendType seenFrom1);

  static bool getSortedId(uint64_t& id1, uint64_t& id2);  // returns whether it swapped them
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
  Text GetName() const override { return nullptr; }  // not part of this record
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

// The characters that the player has blocked, with their names at that time.
struct BlockUserInfo : Record {
  Dict<uint64_t, Text> blockList = empty;
  void sync(ISynchronizer& s) override;

  BlockUserInfo() = default;
  explicit BlockUserInfo(const List<Ref<BlockUserSchema>>& blocked);
  int Count() const { return blockList.size(); }
  bool isBlock(uint64_t teamId) const { return blockList.has(teamId); }
  void Add(uint64_t teamId, Text teamName);  // no effect if already blocked
  bool Remove(uint64_t teamId) { return blockList.remove(teamId); }
};

ENUM(SocialMemberState, None, Enter, Leave, ChangeState);

// An online contact, with its current field and battle.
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

// The player's online contacts.
struct SocialGroupInfo : Record {
  using Members = List<Ref<SocialMember>>;

  Members members = empty;
  FIELDS(members)
  Event<const Ref<SocialMember>&, SocialMemberState> onMemberEvent;  // a change of place also raises Enter

  void Add(const AvatarGuildSchema& avatar, Text fieldId, uint64_t battleStateId);
  void onEnter(const Ref<SocialMember>& member);
  void onStateChange(const Ref<SocialMember>& member) { onEnter(member); }
  void onLeave(uint64_t teamId);

  // These return an absent list if fieldId is empty.
  Members getSameStateMembers(const Text& fieldId, uint64_t battleStateId) const;
  Members getOtherStateMembers(const Text& fieldId, uint64_t battleStateId) const;

 private:
  Members membersIn(const Text& fieldId, uint64_t battleStateId, bool inSameState) const;
};

ENUM(FamilyMemberType, NONE, FATHER, MOTHER, CHILD);
constexpr bool IsParent(FamilyMemberType type) {
  return type == FamilyMemberType::FATHER || type == FamilyMemberType::MOTHER;
}
constexpr FamilyMemberType GetOppositionSpouseType(FamilyMemberType type) {
  return type == FamilyMemberType::MOTHER ? FamilyMemberType::FATHER : FamilyMemberType::MOTHER;
}
// Returns who receives a request: the type of the other spouse, or "PARENT" for a child.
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
  FamilyMemberType memberType{};  // role of char_nid in a marriage; CHILD for an adoption
  FamilyState state{};
  uint64_t spouseId = 0;  // spouse of char_nid, so that an adoption names both parents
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
  bool Find(uint64_t key01, uint64_t key02) const;  // whether it is between these two, in any order
  uint64_t GetOppositionId(uint64_t id) const;      // 0 if id isn't one of the two
  uint64_t GetOppositeTeamId(uint64_t teamId) const { return teamId == family_nid ? char_nid : family_nid; }

  bool IsCouple() const { return IsParent(memberType); }
  bool IsPropose() const { return IsCouple() && state == FamilyState::REQUESTED; }
  bool IsMarried() const { return IsCouple() && state == FamilyState::ACCEPTED; }
  bool IsChild() const { return memberType == FamilyMemberType::CHILD && state == FamilyState::ACCEPTED; }
  bool IsAccepted() const;             // also while the end of an adoption is only requested, or was refused
  bool IsExpiredTime(int days) const;  // also true if last_update_time is in the future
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
  List<int> cleareds;  // cleared dating dungeons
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

// A photo that a player has uploaded, as the bytes of an image file.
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
  Bytes prefs;  // preferences; the first 0 ends the list
  FIELDS(teamId, license, photoUid, gender, nation, age, address, prefs)

  LicenseInfo() = default;
  explicit LicenseInfo(const TeamTable& team);
  int getPrefsCount() const;
};

}  // namespace KelvoBattleLib
