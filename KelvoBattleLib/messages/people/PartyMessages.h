#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"

namespace KelvoBattleLib {

struct PartyCreate : Request<1238> {
  FIELDS()
};

struct PartyInvite : Request<1233> {
  uint64_t targetId = 0;
  FIELDS(targetId)

  struct Notify : Push<1241> {
    uint64_t partyId = 0;
    uint64_t invitor = 0;
    Text invitorName;
    int invitationChannelNumber = -1;
    FIELDS(partyId, invitor, invitorName, invitationChannelNumber)
  };
};

struct PartyInviteCancel : Request<1342> {
  uint64_t targetId = 0;
  FIELDS(targetId)

  struct Notify : Push<1343> {
    uint64_t partyId = 0;
    FIELDS(partyId)
  };
};

struct PartyInviteRejectUser : Request<1326> {
  uint64_t partyId = 0;
  FIELDS(partyId)

  struct Notify : Push<1325> {
    bool byOption = false;  // declined by a setting, not by the player
    Text targetName;
    FIELDS(byOption, targetName)
  };
};

struct PartyJoin : Request<1239> {
  uint64_t partyId = 0;
  FIELDS(partyId)

  struct Result : Reply<1257> {
    bool expired = false;  // the invitation had expired
    FIELDS(expired)
  };
};

struct PartyLeave : Request<1234> {
  uint64_t partyId = 0;
  FIELDS(partyId)
};

struct PartyBan : Request<1235> {
  uint64_t teamId = 0;
  FIELDS(teamId)
};

struct PartySetMaster : Request<1339> {
  uint64_t teamId = 0;
  FIELDS(teamId)
};

struct PartyFollow : Request<273> {
  uint64_t teamId = 0;
  FIELDS(teamId)

  // A push despite its name, like the results of other requests without a reply.
  struct Result : Push<1062> {
    uint64_t teamId = 0;
    FIELDS(teamId)
  };
};

struct PartyStateNotify : Push<270> {
  PartyType partyType{};
  List<Ref<PartyMember>> members;  // all members; the first one leads a field party
  FIELDS(partyType, members)
};

struct PartyMemberStateNotify : Push<271> {
  PartyType partyType{};
  uint64_t teamId = 0;
  Ref<PartyMemberState> state;
  FIELDS(partyType, teamId, state)
};

struct PartyMemberLeaveNotify : Push<272> {
  PartyType partyType{};
  uint64_t teamId = 0;
  FIELDS(partyType, teamId)
};

}  // namespace KelvoBattleLib
