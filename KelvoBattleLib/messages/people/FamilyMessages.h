#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace KelvoBattleLib {

struct Family;
struct FamilyMemberInfo;

// --- requests

// Reply to a proposal, to its answer and to the request for an adoption.
struct FamilyRequestResult : Reply<1502> {
  FamilyState familyState{};
  bool isApproved = false;
  FIELDS(familyState, isApproved)
};

struct FamilyProposeRequest : Request<1495> {
  using Result = FamilyRequestResult;
  uint64_t targetId = 0;
  int ringType = 0;               // sub ID of the ring that the proposal uses up
  FamilyMemberType memberType{};  // role of the proposer: FATHER or MOTHER
  FIELDS(targetId, ringType, memberType)
};

struct FamilyProposeAnswer : Request<1496> {
  using Result = FamilyRequestResult;
  uint64_t proposerId = 0;
  bool accepted = false;
  FIELDS(proposerId, accepted)
};

// Adoption: one parent asks, then the spouse answers, then the child.
struct FamilyAdoptRequestToSpouse : Request<1497> {
  using Result = FamilyRequestResult;
  uint64_t targetId = 0;
  FIELDS(targetId)
};

struct FamilyAdoptAnswerToSpouse : Request<1498> {
  uint64_t targetId = 0;
  bool accepted = false;
  FIELDS(targetId, accepted)
};

struct FamilyAdoptAnswerToParent : Request<1499> {
  uint64_t familyId = 0;
  bool accepted = false;
  FIELDS(familyId, accepted)
};

// One parent asks to remove a child from the family, and the spouse answers.
struct FamilyDeleteChildRequestToSpouse : Request<1500> {
  uint64_t targetId = 0;
  FIELDS(targetId)
};

struct FamilyDeleteChildAnswerToSpouse : Request<1501> {
  uint64_t targetId = 0;
  bool accepted = false;
  FIELDS(targetId, accepted)
};

struct FamilyLeaveRequest : Request<1445> {
  uint64_t familyId = 0;
  bool isDivorce = false;  // true if a spouse leaves, false if a child does
  FIELDS(familyId, isDivorce)

  struct Result : Reply<1446> {
    FIELDS()
  };
};

struct FamilyChat : Request<1473> {
  uint64_t receiver = 0;
  Text msg;
  Text emotion;
  FIELDS(receiver, msg, emotion)

  // Also sent to the receiver.
  struct Result : Reply<1474> {
    uint64_t senderId = 0;
    Text senderName;
    uint64_t receiver = 0;
    Text msg;
    Text emotion;
    uint32_t sendTime = 0;  // Unix seconds
    bool isSystemMsg = false;
    FIELDS(senderId, senderName, receiver, msg, emotion, sendTime, isSystemMsg)
  };
};

// --- notifications from the server

struct FamilyInfoLoadNotify : Push<1470> {
  Ref<Family> myMarriageFamily;  // family in which the player is a spouse
  Ref<Family> parentFamily;      // family in which the player is a child
  List<Ref<FamilySchema>> requests;
  FIELDS(myMarriageFamily, parentFamily, requests)
};

struct FamilyProposeNotify : Push<1476> {
  ENUM(MessageType, Unknown, Accept, Refuse, Timeout);
  MessageType messageType{};
  Text name;  // of the other player
  FIELDS(messageType, name)
};

struct FamilyMemberUpdateNotify : Push<1489> {
  uint64_t familyId = 0;
  Ref<FamilyMemberInfo> memberInfo;
  FIELDS(familyId, memberInfo)
};

struct FamilyAddRequestNotify : Push<1490> {
  Ref<FamilySchema> request;
  FIELDS(request)
};

struct FamilyDeleteRequestNotify : Push<1491> {
  Ref<FamilySchema> family;
  bool isChild = false;
  FIELDS(family, named("is_child", isChild))
};

struct FamilyCreatedNotify : Push<1492> {
  Ref<Family> family;
  FIELDS(family)
};

struct FamilyDestroyedNotify : Push<1493> {
  uint64_t familyId = 0;
  bool isDivorce = false;
  uint64_t requestorId = 0;  // the player who ended it
  FIELDS(familyId, isDivorce, requestorId)
};

struct FamilyInfoNotify : Push<1494> {
  Ref<FamilySchema> family;
  FIELDS(family)
};

struct FamilyListAddNotify : Push<1440> {
  uint64_t familyId = 0;
  Ref<FamilyMemberInfo> member;
  FIELDS(familyId, member)
};

struct FamilyListRemoveNotify : Push<1441> {
  uint64_t familyId = 0;
  uint64_t memberId = 0;
  FIELDS(familyId, memberId)
};

}  // namespace KelvoBattleLib
