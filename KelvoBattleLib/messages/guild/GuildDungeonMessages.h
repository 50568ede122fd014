/*
 * Defines the messages with which members list, create, enter and leave the two kinds of guild
 * dungeon. Creating one takes a fieldId, as the dungeon has no ID yet; entering and leaving name
 * it by raidId or dungeonId. A reply is nested in its request as Result, while the outcome of a
 * battle comes in a message that stands alone.
 */
#pragma once
#include "KelvoBattleLib/messages/Message.h"

// Raids and experience dungeons that a guild opens for its members.
namespace KelvoBattleLib {

struct GuildExpDungeonBattleParam;
struct GuildExpDungeonSchema;
struct GuildRaidBattleParam;
struct GuildRaidParticipant;
struct GuildRaidSchema;
struct RewardInfo;

// --- raids

struct GetGuildRaidList : Request<199> {
  FIELDS()

  struct Result : GuildResult<1005> {
    List<Ref<GuildRaidSchema>> list;
    List<Ref<GuildRaidParticipant>> myParticipants;  // of the player's own character
    FIELDS(list, myParticipants)
  };
};

struct GetGuildRaidDetail : Request<200> {
  uint64_t raidId = 0;
  FIELDS(raidId)

  struct Result : Reply<1006> {
    List<Ref<GuildRaidParticipant>> participants;
    // The list goes by the name "dmgs" in the message, so the member can be renamed freely but the
    // string must stay.
    FIELDS(named("dmgs", participants))
  };
};

struct CreateGuildRaid : Request<201> {
  Text fieldId;
  FIELDS(fieldId)

  struct Result : GuildResult<1007> {
    Ref<GuildRaidSchema> info;
    FIELDS(info)
  };
};

struct GuildParticipateRaid : Request<189> {
  int raidId = 0;  // 32 bits, unlike all other raid IDs
  FIELDS(raidId)

  struct Result : GuildResult<998> {
    uint64_t memberId = 0;
    FIELDS(memberId)
  };
};

struct EnterGuildRaidBattle : Request<202> {
  uint64_t raidId = 0;
  FIELDS(raidId)

  struct Result : Reply<1008> {
    Ref<GuildRaidBattleParam> battleParam;
    FIELDS(battleParam)
  };
};

struct LeaveGuildRaidBattle : Request<203> {
  uint64_t raidId = 0;
  FIELDS(raidId)

  struct Result : Reply<1009> {
    // The reply has no fields of its own, so a client must remember which raid it asked to leave.
    FIELDS()
  };
};

struct GuildRaidPlayerDied : Push<206> {
  uint64_t monsterUid = 0;  // unit of the player who died
  FIELDS(monsterUid)
};

// Not nested in a request, so raidId is what tells the receiver which raid has ended.
struct GuildRaidBattleResult : GuildResult<207> {
  uint64_t raidId = 0;
  // The default of 0 already means victory, so a defeat must be set explicitly.
  int winTeamFlag = 0;  // 0 if the guild has won
  // A total replaces the receiver's old value: a guild with 900 that gains 50 gets 950 here, not
  // 50.
  int newexp = 0;       // total experience of the guild
  FIELDS(raidId, winTeamFlag, newexp)
};

struct ReceiveGuildRaidReward : Request<205> {
  uint64_t raidId = 0;
  FIELDS(raidId)

  struct Result : Reply<1011> {
    Ref<RewardInfo> reward;
    FIELDS(reward)
  };
};

// --- experience dungeons

struct GetGuildExpDungeonList : Request<1346> {
  FIELDS()

  struct Result : GuildResult<1354> {
    List<Ref<GuildExpDungeonSchema>> list;
    FIELDS(list)
  };
};

struct CreateGuildExpDungeon : Request<1348> {
  Text fieldId;
  FIELDS(fieldId)

  struct Result : GuildResult<1356> {
    Ref<GuildExpDungeonSchema> info;
    FIELDS(info)
  };
};

struct EnterGuildExpDungeonBattle : Request<1349> {
  uint64_t dungeonId = 0;
  FIELDS(dungeonId)

  struct Result : Reply<1357> {
    Ref<GuildExpDungeonBattleParam> battleParam;
    FIELDS(battleParam)
  };
};

struct LeaveGuildExpDungeonBattle : Request<1350> {
  uint64_t dungeonId = 0;
  FIELDS(dungeonId)

  struct Result : Reply<1358> {
    FIELDS()
  };
};

struct GuildExpDungeonResult : GuildResult<1361> {
  uint64_t dungeonId = 0;
  // To be filled with the new total, as in GuildRaidBattleResult, not with the gain.
  int newexp = 0;  // total experience of the guild
  FIELDS(dungeonId, newexp)
};

}  // namespace KelvoBattleLib
