/*
 * Defines the messages for the friend list, the friend party and the social group. A client loads
 * the social group with SocialMembers, and pushes tell it when a member enters, leaves or changes
 * its battle state. The requests to add and remove a friend have no Result; the pushes for the
 * friend list carry the friend or its id instead.
 */
#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace KelvoBattleLib {

// --- friend list

struct FriendListAddRequest : Request<164> {
  uint64_t friendId = 0;
  FIELDS(friendId)
};

struct FriendListRemoveRequest : Request<165> {
  uint64_t friendId = 0;
  FIELDS(friendId)
};

struct FriendListAddNotify : Push<166> {
  Ref<FriendInfo> friendInfo;
  // The word friend is a C++ keyword and can't name a member, so the name of the field is given
  // separately.
  FIELDS(named("friend", friendInfo))
};

struct FriendListRemoveNotify : Push<167> {
  uint64_t friendId = 0;
  FriendType type{};
  FriendEventType eventType{};
  FIELDS(friendId, type, eventType)
};

struct FriendListChangeType : Request<168> {
  uint64_t friendId = 0;
  FriendType type{};
  FIELDS(friendId, type)

  struct Result : Reply<982> {
    Ref<FriendInfo> friendInfo;
    FIELDS(named("friend", friendInfo))
  };
};

// --- friend party

struct FriendPartyEnterNotify : Push<173> {
  Ref<FriendPartyMember> member;
  FIELDS(member)
};

struct FriendPartyLeaveNotify : Push<174> {
  uint64_t teamId = 0;
  FIELDS(teamId)
};

struct FriendPartyMemberStateNotify : Push<175> {
  uint64_t teamId = 0;
  FriendPartyMemberState state;
  FIELDS(teamId, state)
};

// --- social group

struct SocialMembers : Request<314> {
  FIELDS()

  struct Result : Reply<1095> {
    Ref<SocialGroupInfo> data;
    FIELDS(data)
  };
};

struct SocialMemberEnterNotify : Push<311> {
  Ref<SocialMember> member;
  FIELDS(member)
};

struct SocialMemberLeaveNotify : Push<312> {
  uint64_t teamId = 0;
  FIELDS(teamId)
};

struct SocialMemberBattleStateNotify : Push<313> {
  // Carries the whole member, not just the id as in SocialMemberLeaveNotify.
  Ref<SocialMember> member;
  FIELDS(member)
};

}  // namespace KelvoBattleLib
