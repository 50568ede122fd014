#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Rooms in which groups gather for a dungeon, the queue that finds a room, and the tickets for dungeons.
namespace KelvoBattleLib {

struct AvatarGuildSchema;
struct TicketSchema;

struct DungeonRoomInfo : Record {
  Text dungeonId;
  int difficulty = 0;
  uint64_t roomId = 0;
  uint64_t masterId = 0;  // character that leads the room
  int memberCount = 0;
  FIELDS(dungeonId, difficulty, roomId, masterId, memberCount)
};

struct DungeonRoomGetList : Request<1390> {
  Text dungeonId;
  int difficulty = 0;
  FIELDS(dungeonId, difficulty)

  struct Result : Reply<1391> {
    List<Ref<DungeonRoomInfo>> rooms;
    FIELDS(rooms)
  };
};

struct DungeonQueue_Enqueue : Request<158> {
  ENUM(ResultCode, Success, RoomIsFull, RoomIsNotExists, DungeonDisabled);
  Text dungeonId;
  uint64_t roomId = 0;  // 0 for any room
  bool createIfNotExist = false;
  int difficulty = 0;
  FIELDS(dungeonId, roomId, createIfNotExist, difficulty)

  static std::string makeQueueId(std::string_view fieldId);

  // Also the reply to DungeonRoomCreate and CreateTicketDungeon.
  struct Result : Reply<977> {
    ResultCode result{};
    uint64_t roomId = 0;
    Text dungeonId;
    int difficulty = 0;
    bool isPublic = false;
    bool isAutoStart = false;
    FIELDS(result, roomId, dungeonId, difficulty, isPublic, isAutoStart)
  };
};

struct DungeonQueue_Dequeue : Request<159> {
  FIELDS()

  struct Result : Reply<978> {
    FIELDS()
  };
};

struct DungeonRoomCreate : Request<149> {
  using Result = DungeonQueue_Enqueue::Result;
  Text dungeonId;
  int difficulty = 0;
  FIELDS(dungeonId, difficulty)
};

struct DungeonRoomEnterNotify : Push<151> {
  uint64_t roomId = 0;
  uint64_t masterId = 0;
  List<Ref<AvatarGuildSchema>> enteringTeams = empty;
  FIELDS(roomId, masterId, enteringTeams)

  void addEnteringTeam(const Ref<AvatarGuildSchema>& team) { enteringTeams.add(team); }
};

struct DungeonRoomLeaveNotify : Push<152> {
  uint64_t roomId = 0;
  uint64_t masterId = 0;
  uint64_t leavingTeam = 0;
  FIELDS(roomId, masterId, leavingTeam)
};

struct DungeonRoomChangeOption : Request<150> {
  bool isPublic = false;
  bool isAutoStart = false;
  FIELDS(isPublic, isAutoStart)

  struct Notify : Push<970> {
    bool isPublic = false;
    bool isAutoStart = false;
    FIELDS(isPublic, isAutoStart)
  };
};

struct DungeonRoomChat : Request<153> {
  uint64_t roomId = 0;
  Text msg;
  Text emotion;
  FIELDS(roomId, msg, emotion)

  // Chat line as sent to all players in the room. For the sender it is the reply.
  struct Notify : Reply<971> {
    uint64_t roomId = 0;
    uint64_t senderId = 0;
    Text senderName;
    Text msg;
    Text emotion;
    FIELDS(roomId, senderId, senderName, msg, emotion)
  };
  using Result = Notify;
};

struct DungeonRoomInvite : Request<157> {
  ENUM(ResultCode, Success, NotConnected, Busy, ContentLocked, NoTicket);
  uint64_t roomId = 0;
  uint64_t invitee = 0;
  FIELDS(roomId, invitee)

  struct Result : Reply<975> {
    ResultCode result{};
    FIELDS(result)
  };

  // A player who accepts enters the queue with this room.
  struct Notify : Push<976> {
    Text dungeonId;
    int difficulty = 0;
    uint64_t roomId = 0;
    Ref<AvatarGuildSchema> invitor;
    FIELDS(dungeonId, difficulty, roomId, invitor)
  };
};

struct DungeonRoomBan : Request<156> {
  uint64_t teamId = 0;
  FIELDS(teamId)

  // Sent to the player who has to leave.
  struct Notify : Push<974> {
    FIELDS()
  };
};

// Reply to a WillBeStartedNotify with a battle ID.
struct DungeonRoomReady : Request<155> {
  FIELDS()
};

struct DungeonRoomStart : Request<154> {
  FIELDS()

  struct FindingMatchNotify : Push<1138> {
    FIELDS()
  };

  struct WillBeStartedNotify : Push<972> {
    uint64_t battleId = 0;
    int64_t startingTick = 0;
    FIELDS(battleId, startingTick)
  };

  struct CanceledNotify : Push<973> {
    FIELDS()
  };
};

// --- tickets

struct AddPaidTickets : Request<1258> {
  ContentType contentType{};
  FIELDS(contentType)

  struct Result : Reply<1261> {
    Ref<TicketSchema> ticket;
    FIELDS(ticket)
  };
};

struct TicketUsedNotify : Push<1259> {
  Ref<TicketSchema> ticket;  // with the number that is left
  FIELDS(ticket)
};

// Enters the dungeon that an item opens.
struct CreateTicketDungeon : Request<1181> {
  using Result = DungeonQueue_Enqueue::Result;
  ItemType itemType{};
  FIELDS(itemType)
};

// Type of the ticket that was used.
struct DungeonTicketUsedNotify : Push<1304> {
  ItemType itemType{};
  FIELDS(itemType)
};

}  // namespace KelvoBattleLib
