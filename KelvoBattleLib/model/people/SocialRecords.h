#pragma once
#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

struct AvatarGuildSchema;
struct TeamTable;

// How one character is tied to another, seen from the first.
ENUM(FriendType, None, Requesting, Requested, Friend, Lover, Married, Parent, Child, Guild, Block);
FriendType getReversedType(FriendType type);  // seen from the other one
// Whose doing a change in the friend list was.
ENUM(FriendEventType, None, Me, Other, Cancel);

// Whoever stands in a list of characters.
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

// A contact who is online, and where.
struct SocialMember : Record {
  uint64_t teamId = 0;
  Text teamName;
  Text fieldId;
  uint64_t battleStateId = 0;
  FIELDS(teamId, teamName, fieldId, battleStateId)
};

struct SocialGroupInfo : Record {
  List<Ref<SocialMember>> members = empty;
  FIELDS(members)
};

ENUM(FamilyMemberType, NONE, FATHER, MOTHER, CHILD);
constexpr bool IsParent(FamilyMemberType type) {
  return type == FamilyMemberType::FATHER || type == FamilyMemberType::MOTHER;
}
constexpr FamilyMemberType GetOppositionSpouseType(FamilyMemberType type) {
  return type == FamilyMemberType::MOTHER ? FamilyMemberType::FATHER : FamilyMemberType::MOTHER;
}
ENUM(FamilyState, REQUESTED, REFUSED, ACCEPTED = 3, DELETE_REQUESTED, DELETE_REFUSED, ADOPTREQUEST_HEAD = 10,
     ADOPTREQUEST_SPOUSE, DELETE_CHILD_REQUEST_HEAD, DELETE_CHILD_REQUEST_SPOUSE);

// A marriage or an adoption, or the request to begin or end one.
struct FamilySchema : Record {
  TYPE_CODE(1443)
  uint64_t char_nid = 0;
  uint64_t family_nid = 0;
  uint32_t last_update_time = 0;
  int wedding_ring_item_type = 0;
  FamilyMemberType memberType{};  // the side that char_nid plays
  FamilyState state{};
  uint64_t spouseId = 0;
  FIELDS(char_nid, family_nid, last_update_time, wedding_ring_item_type, memberType, state, spouseId)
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
