#pragma once
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {

struct AvatarGuildSchema;

// --- chat

ENUM(ChatLinkType, Normal, Guild, Party);  // what a line in the world chat invites players to

struct ChatPublic : Request<134> {
  Text msg;
  Text emotion;
  FIELDS(msg, emotion)

  // Chat line as sent to all players, including the sender.
  struct Result : Reply<960> {
    uint64_t senderId = 0;
    Text senderName;
    ChaoticDefinition::ChaoGrade chaoGrade{};
    Text msg;
    Text emotion;
    FIELDS(senderId, senderName, chaoGrade, msg, emotion)
  };
};

struct ChatWorld : Request<1338> {
  bool globalChat = false;  // to all worlds
  Text msg;
  Text emotion;
  FIELDS(globalChat, msg, emotion)

  struct Result : Reply<1340> {
    bool globalChat = false;
    Ref<AvatarGuildSchema> avt;
    Text msg;
    Text emotion;
    int worldIdx = 0;  // of the sender's game server
    FIELDS(globalChat, avt, msg, emotion, worldIdx)
  };
};

struct ChatWhisper : Request<135> {
  uint64_t receiver = 0;
  Text msg;
  Text emotion;
  FIELDS(receiver, msg, emotion)

  struct Result : Reply<961> {
    uint64_t senderId = 0;
    Text senderName;
    ChaoticDefinition::ChaoGrade chaoGrade{};
    uint64_t receiver = 0;
    Text msg;
    Text emotion;
    uint32_t sendTime = 0;  // Unix seconds
    bool isSystemMsg = false;
    FIELDS(senderId, senderName, chaoGrade, receiver, msg, emotion, sendTime, isSystemMsg)
  };
};

struct PartyChat : Request<1262> {
  Text msg;
  Text emotion;
  FIELDS(msg, emotion)

  struct Result : Reply<1263> {
    uint64_t senderId = 0;
    Text senderName;
    Text msg;
    Text emotion;
    FIELDS(senderId, senderName, msg, emotion)
  };
};

// The chat channel that the player is in now.
struct ChatChannelNotify : Push<1249> {
  uint64_t battleStateId = 0;
  Text fieldId;
  FIELDS(battleStateId, fieldId)
};

// --- blocking and reporting

struct BlockUserAdd : Request<169> {
  uint64_t teamId = 0;
  Text teamName;
  FIELDS(teamId, teamName)

  struct Result : Reply<983> {
    uint64_t teamId = 0;
    FIELDS(teamId)
  };
};

struct BlockUserRemove : Request<170> {
  uint64_t teamId = 0;
  FIELDS(teamId)

  struct Result : Reply<984> {
    uint64_t teamId = 0;
    FIELDS(teamId)
  };
};

struct BadUserReport : Request<1394> {
  uint64_t reporterId = 0;
  uint64_t badUserId = 0;
  FIELDS(reporterId, badUserId)
};

}  // namespace KelvoBattleLib
