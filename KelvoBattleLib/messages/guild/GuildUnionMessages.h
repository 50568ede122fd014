/*
 * Defines the messages that take a union of two guilds from request to end. A guild requests a
 * union with a target guild, and the request is then completed, cancelled or rejected by its
 * unionUid; a completed union is ended by GuildUnionDestroy. Chat between guilds builds on the
 * chat line of a single guild.
 */
#pragma once
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

// Unions of two guilds. Replies identify unions that have ended by their unionUid.
namespace KelvoBattleLib {

struct GuildUnionList : Request<1456> {
  FIELDS()

  struct Result : Reply<1465> {
    List<Ref<GuildUnionSchema>> unions;
    FIELDS(unions)
  };
};

struct GuildUnionReuqestInfo : Request<1455> {
  List<uint64_t> guildIds;
  FIELDS(guildIds)

  struct Result : GuildResult<1464> {
    List<Ref<GuildSchema>> guilds;  // the requested guilds
    // Nothing but the position links a count to its guild, so both lists need the same order and
    // length.
    List<int> guildsMemberCounts;
    FIELDS(guilds, guildsMemberCounts)
  };
};

struct GuildUnionRequest : Request<1449> {
  uint64_t targetGuildId = 0;
  FIELDS(targetGuildId)

  struct Result : GuildResult<1458> {
    Ref<GuildUnionSchema> guildUnion;  // null if there was an error
    AsNumber<GuildUnionSchema::UnionErrorType> errorCode;
    FIELDS(named("union", guildUnion), errorCode)
  };
};

struct GuildUnionRequestCancel : Request<1451> {
  List<uint64_t> unionUids;
  FIELDS(unionUids)

  struct Result : GuildResult<1460> {
    List<uint64_t> unionUids;
    FIELDS(unionUids)
  };
};

struct GuildUnionRequestReject : Request<1452> {
  List<uint64_t> unionUids;
  FIELDS(unionUids)

  struct Result : GuildResult<1461> {
    List<uint64_t> unionUids;
    FIELDS(unionUids)
  };
};

struct GuildUnionReuqestAutoCancel : Request<1454> {
  // The request names no unions, so the client learns from unionUids in the reply which ones to
  // drop.
  FIELDS()

  struct Result : GuildResult<1463> {
    List<uint64_t> unionUids;
    FIELDS(unionUids)
  };
};

struct GuildUnionComplete : Request<1450> {
  uint64_t unionUid = 0;
  FIELDS(unionUid)

  struct Result : GuildResult<1459> {
    Ref<GuildUnionSchema> guildUnion;
    // If guilds 1 and 2 have each asked the other, there are two requests; completing one ends the
    // other, and the receiver has to remove that one as well.
    Ref<GuildUnionSchema> deleteReversUnion;  // request that the other guild had made as well, now deleted; may be null
    FIELDS(named("union", guildUnion), deleteReversUnion)
  };
};

struct GuildUnionDestroy : Request<1453> {
  uint64_t unionUid = 0;
  FIELDS(unionUid)

  struct Result : GuildResult<1462> {
    uint64_t unionUid = 0;
    FIELDS(unionUid)
  };
};

// --- chat

struct GuildUnionChatItem : GuildChatItem {
  uint64_t senderGuildId = 0;
  // Without the base fields the line would lose its ID, sender and text, on which sendTime() and
  // emotion() depend.
  FIELDS(senderGuildId, base<GuildChatItem>(this))
};

struct GuildUnionChat : Request<1486> {
  // Text and emotion are separate here, while the chat line in the reply has a single msg for
  // both, told apart by the mark that isEmotion() looks for.
  Text msg;
  Text emotion;
  List<uint64_t> guildIds;  // guilds that receive the message
  FIELDS(msg, emotion, guildIds)

  struct Result : GuildResult<1487> {
    Ref<GuildUnionChatItem> chat;
    FIELDS(chat)
  };
};

}  // namespace KelvoBattleLib
