#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/people/CastleRecords.h"

// Guilds bid for the right to attack a castle, and fight for it.
namespace KelvoBattleLib {

struct CastleBattleParam;

// Turns CastleStateNotify on while the screen shows the castles.
struct CastleState_Subscribe : Request<1128> {
  bool subscribe = false;
  FIELDS(subscribe)
};

struct CastleStateNotify : Push<1129> {
  struct Info : Record {
    Text castleId;
    Ref<GuildSimpleInfo> ownerGuild;
    List<Ref<CastleBattleBidDetail>> bidList;  // the owner of the castle comes first, if there is one
    FIELDS(castleId, ownerGuild, bidList)

    int GetMinBidPrice() const;  // lowest bid that still gets a place
  };

  CastleInfo::Phase phase{};
  uint32_t phaseEndSec = 0;  // Unix seconds
  List<Ref<Info>> castles;
  FIELDS(phase, phaseEndSec, castles)
};

struct CastleBattleBid_Request : Request<127> {
  ENUM(ResultCode, Success, AlreadyBidding, LowPreBidPrice, minBidPrice, InvalidCastleId, NotBiddingPeriod,
       OwnerCantBidding);
  Text castleId;
  int bid = 0;
  FIELDS(castleId, bid)

  struct Result : Reply<1130> {
    FIELDS()
  };
};

struct GuildCastleBidFailed : GuildResult<1163> {
  FIELDS()
};

struct CastleBattle_Enter : Request<129> {
  Text castleId;
  FIELDS(castleId)

  struct Result : Reply<957> {
    FIELDS()
  };
};

struct CastleBattle_StateNotify : Push<130> {
  ENUM(EventType, None, BattleCreated, BattleStarted, TowerBuildStarted, TowerBuildFailed, TowerBuildCompleted,
       TowerDestroyed, PlayerDied, BattleEnded);
  EventType evt{};
  uint64_t evtArg = 0;           // uid of the tower's NPC, or the player who killed
  uint64_t evtArg02 = 0;         // the player who was killed
  int teamFlag = 0;              // of the guild that the event is about
  Ref<CastleBattleParam> param;  // current state of the battle, sent with all events
  FIELDS(evt, evtArg, evtArg02, teamFlag, param)
};

struct CastleBattle_Result : Push<131> {
  Text castleId;
  uint64_t winnerGuild = 0;
  uint32_t endTime = 0;
  FIELDS(castleId, winnerGuild, endTime)
};

}  // namespace KelvoBattleLib
