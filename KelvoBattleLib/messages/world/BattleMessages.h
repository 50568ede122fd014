/*
 * Declares the messages of a battle, from entering it through areas, entities, movement and skills
 * to revival and rewards. A request holds its Result as a nested type, and some also hold a Notify
 * that reports the same action as a push. A Result based on Reply carries the index of the
 * request, whereas those of StartArea or MoveState are pushes. FIELDS sets what is serialized and
 * in which order, so sender and receiver need the same list.
 */
#pragma once
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

struct Amount;
struct BattleSnapshot;
struct DamageInfo;
struct EntitySnapshot;
struct MonsterShield;
struct MonsterSkillInfo;
struct NavPath;
struct OperationResult;
struct RewardInfo;
struct SkillBuffUnit;

// --- battle states and their areas

struct PosRotByTeamId : Record {
  uint64_t monsterUid = 0;
  PosRot pos;
  FIELDS(monsterUid, pos)
};

struct EnterBattleState : Request<103> {
  FIELDS()

  struct Result : Reply<942> {
    int length = 0;
    Bytes buf;
    Ref<BattleSnapshot> snapshot;
    int channelNumber = -1;
    FIELDS(length, buf, snapshot, channelNumber)

    ByteView param() const { return counted(buf, length); }  // sealed frame with the BattleParam
  };
};

struct BattleStateNotifyToClient : Request<102> {
  FIELDS()

  // Moves the client to another battle state.
  struct Result : Push<941> {
    Text globalServerAddr;
    Text fieldId;
    FIELDS(globalServerAddr, fieldId)
  };
};

// Its Result is a push without fields, so its arrival is all that it tells.
struct StartArea : Request<104> {
  FIELDS()

  struct Result : Push<943> {
    FIELDS()
  };
};

struct EndAreaRequest : Request<105> {
  int area = 0;
  FIELDS(area)

  struct Result : Push<944> {
    FIELDS()
  };
};

struct AreaPreparedNotify : Push<108> {
  int area = 0;
  List<Ref<PosRotByTeamId>> positions;
  bool needPause = false;
  FIELDS(area, positions, needPause)
};

struct AreaStartedNotify : Push<109> {
  int area = 0;
  int64_t startTick = 0;  // game tick
  FIELDS(area, startTick)
};

struct AreaEndedNotify : Push<110> {
  int area = 0;
  int winTeamFlag = 0;
  FIELDS(area, winTeamFlag)
};

// --- entities

struct AddEntities : Push<89> {
  // Has to be filled through Add() for the size limit to work, since size_ doesn't follow direct
  // changes to the list.
  List<Ref<EntitySnapshot>> monSnapshots;
  bool spawned = false;  // true for new entities, false for those that have only come into view
  FIELDS(monSnapshots, spawned)

  // For code that fills the message. Returns false if the snapshot doesn't fit any more.
  bool Add(const Ref<EntitySnapshot>& snapshot);
  void Clear();

 private:
  // Isn't in FIELDS, so it is neither sent nor set by reading; after reading it says nothing about
  // the list.
  int size_ = 0;  // total size of the snapshots in bytes
};

struct RemoveEntities : Push<90> {
  List<uint64_t> uids;
  FIELDS(uids)
};

// Replaces the whole state of one entity.
struct RefreshInfo : Push<211> {
  uint64_t uid = 0;
  Ref<EntitySnapshot> snapshot;
  FIELDS(uid, snapshot)
};

struct MonsterDieNotify : Push<99> {
  uint64_t deadMonsterUid = 0;
  float damage = 0;
  bool blowaway = false;
  bool immediately = false;
  // named() keeps the serialized name "immidiately" apart from the member's name, so the member
  // can be renamed without a change to the protocol.
  FIELDS(deadMonsterUid, damage, blowaway, named("immidiately", immediately))
};

struct MonsterLevelUpNotify : Push<101> {
  uint64_t monsterUid = 0;
  int level = 0;
  FIELDS(monsterUid, level)
};

struct PeaceRecoverNotify : Push<1267> {
  uint64_t monsterUid = 0;
  float hp = 0;
  float mp = 0;
  FIELDS(monsterUid, hp, mp)
};

struct FatigueNotify : Push<1268> {
  float battleFatigue = 0;
  float battleFatigueSpeed = 0;
  float resrcFatigue = 0;
  float resrcFatigueSpeed = 0;
  FIELDS(battleFatigue, battleFatigueSpeed, resrcFatigue, resrcFatigueSpeed)
};

// --- movement

struct MoveState : Request<94> {
  uint64_t monsterUid = 0;
  int8_t dirIdx = 0;
  // Optional, so that a missing position can be told from the position (0, 0, 0).
  std::optional<Vec3> pos;
  bool riding = false;
  FIELDS(monsterUid, dirIdx, pos, riding)

  struct Result : Push<936> {
    uint64_t monsterUid = 0;
    int8_t dirIdx = 0;
    std::optional<Vec3> pos;
    // Takes the place of the flag riding in the request, so the receiver learns which vehicle it
    // is and not just that there is one.
    Text vehicleType;
    FIELDS(monsterUid, dirIdx, pos, vehicleType)
  };
};

struct GetMoveState : Request<117> {
  uint64_t monsterUid = 0;
  FIELDS(monsterUid)

  struct Result : Reply<953> {
    Vector3 pos;
    FIELDS(pos)
  };
};

struct MoveAround : Push<92> {
  uint64_t monsterUid = 0;
  Vector3 pos;
  FIELDS(monsterUid, pos)
};

struct StopMove : Push<93> {
  uint64_t monsterUid = 0;
  std::optional<Vec3> pos;
  FIELDS(monsterUid, pos)
};

struct FollowTarget : Push<91> {
  uint64_t monsterUid = 0;
  uint64_t targetUid = 0;
  float followDist = 0;
  FIELDS(monsterUid, targetUid, followDist)
};

struct MoveToTarget : Request<1158> {
  uint64_t monsterUid = 0;
  Vector3 pos;
  SkillTarget target;
  Ref<NavPath> path;
  float moveToDist = 0;
  // Here target comes before path, in Notify after it. The bytes of one can't be read as the
  // other, so a request is passed on by copying field by field.
  FIELDS(monsterUid, pos, target, path, moveToDist)

  // Has the fields of the request in another order.
  struct Notify : Push<1160> {
    uint64_t monsterUid = 0;
    Vector3 pos;
    Ref<NavPath> path;
    SkillTarget target;
    float moveToDist = 0;
    FIELDS(monsterUid, pos, path, target, moveToDist)
  };
};

// --- commands

struct NetMsg_CmdReq : Request<106> {
  bool preExecute = false;  // the sender has already applied it
  // Says which command buf holds, so it is needed to decode the bytes.
  AsNumber<CmdTypes> type;
  Bytes buf;
  FIELDS(preExecute, type, buf)

  struct Result : Reply<945> {
    FIELDS()
  };

  // Leaves out preExecute, which only says what the sender of the request has already done.
  struct Notify : Push<946> {
    AsNumber<CmdTypes> type;
    Bytes buf;
    FIELDS(type, buf)
  };
};

// --- skills, projectiles and states

struct SelectSkill : Request<98> {
  uint64_t monsterUid = 0;
  int skillType = 0;
  SkillTargetInfo target;
  int skillRunId = 0;  // ID of this use of the skill
  FIELDS(monsterUid, skillType, target, skillRunId)

  struct Result : Reply<940> {
    bool success = false;
    float mp = 0;
    float cooltimeRemain = 0;
    float cooltimeTotal = 0;
    Ref<Amount> reqMana;
    FIELDS(success, mp, cooltimeRemain, cooltimeTotal, reqMana)
  };

  // Repeats the four fields of the request in the same order; success, mp and the cooldown are
  // only in the Result.
  struct Notify : Push<1316> {
    uint64_t monsterUid = 0;
    int skillType = 0;
    SkillTargetInfo target;
    int skillRunId = 0;
    FIELDS(monsterUid, skillType, target, skillRunId)
  };
};

struct SkillActivated : Push<118> {
  uint64_t monsterUid = 0;
  int skillType = 0;
  SkillTarget target;
  // Ties together the messages about one use, from SelectSkill to SkillDeactivated. The monster
  // and the skill type alone can't tell two uses of the same skill apart.
  int skillRunId = 0;
  PosRot pos;
  FIELDS(monsterUid, skillType, target, skillRunId, pos)
};

struct SkillDeactivated : Push<119> {
  uint64_t monsterUid = 0;
  int skillType = 0;
  int skillRunId = 0;
  bool terminated = false;
  FIELDS(monsterUid, skillType, skillRunId, terminated)
};

struct SkillOperExecuted : Push<120> {
  uint64_t monsterUid = 0;
  int skillType = 0;
  // A single unsigned byte, so 255 is the highest number; 256 would wrap around to 0.
  uint8_t operNum = 0;
  int timingIdx = 0;
  int skillRunId = 0;
  uint64_t target = 0;
  Ref<OperationResult> result;
  FIELDS(monsterUid, skillType, operNum, timingIdx, skillRunId, target, result)
};

struct ProjectileCreateNotify : Push<1303> {
  struct ProjSyncData : Record {
    Bytes buf;  // serialized projectile
    FIELDS(buf)
  };

  uint64_t monsterUid = 0;
  int timingNum = 0;
  int skillType = 0;
  // One message can carry several projectiles, which share the monster, timing and skill given
  // above.
  List<Ref<ProjSyncData>> projSyncDatas;
  FIELDS(monsterUid, timingNum, skillType, projSyncDatas)
};

struct ProjectileExecuted : Push<1335> {
  uint64_t monsterUid = 0;
  int skillType = 0;
  int skillRunId = 0;
  int timingNum = 0;
  // Here timingNum is last, but in ProjectileCreateNotify it comes before skillType. Both are int,
  // so the compiler doesn't notice if they are swapped.
  FIELDS(monsterUid, skillType, skillRunId, timingNum)
};

struct DotDamageNotify : Push<1400> {
  uint64_t monsterUid = 0;
  uint64_t attackerUid = 0;
  int attackerLevel = 0;
  Ref<DamageInfo> dmgInfo;
  FIELDS(monsterUid, attackerUid, attackerLevel, dmgInfo)
};

struct LegacyStateAdded : Push<1144> {
  uint64_t monsterUid = 0;
  uint64_t stateUid = 0;
  MonsterStateType type{};
  bool isGood = false;
  // The units are const, so a receiver can read them through this list but not change them.
  List<Ref<const SkillBuffUnit>> units;
  float keepTime = 0;
  Ref<MonsterShield> shield;
  FIELDS(monsterUid, stateUid, type, isGood, units, named("keepTicks", keepTime), shield)
};

struct StateRemoved : Push<1223> {
  uint64_t monsterUid = 0;
  // A list, so that one message can remove several states of the same monster.
  List<uint64_t> stateIds;
  FIELDS(monsterUid, stateIds)
};

struct SetMainTarget : Request<97> {
  uint64_t monsterUid = 0;
  uint64_t targetUid = 0;
  FIELDS(monsterUid, targetUid)

  // Also sent without a request.
  struct Result : Reply<939> {
    // Both IDs are repeated here because there may be no request from which the receiver could
    // take them.
    uint64_t monsterUid = 0;
    uint64_t targetUid = 0;
    FIELDS(monsterUid, targetUid)
  };
};

// Declares no Result, like SkillAutoUsingUpdate, so there is no reply type of its own to wait for.
struct SetAutoBattle : Request<96> {
  uint64_t monsterUid = 0;
  bool autoBattle = false;
  FIELDS(monsterUid, autoBattle)
};

struct SkillAutoUsingUpdate : Request<121> {
  List<Ref<MonsterSkillInfo>> skills;
  FIELDS(skills)
};

// --- revival and rewards

struct Revive : Request<116> {
  bool crystalRevive = false;  // paid with crystals
  FIELDS(crystalRevive)

  struct Result : Reply<1315> {
    // Says nothing about the revival itself; the position, angle and rates come with StartNotify.
    FIELDS()
  };

  // Sent without a request, like EndNotify, although both have the head of a reply.
  struct StartNotify : Reply<1255> {
    uint64_t monsterUid = 0;
    Vector3 revivePos;
    float angle = 0;
    float hpRate = 0;
    float mpRate = 0;
    FIELDS(monsterUid, revivePos, angle, hpRate, mpRate)
  };

  struct EndNotify : Reply<1256> {
    uint64_t monsterUid = 0;
    Bytes buf;  // serialized entity
    FIELDS(monsterUid, buf)
  };
};

struct RewardNotify : Push<100> {
  OmitIfZero<uint64_t> deadMonsterUid;
  OmitIfZero<uint64_t> partyMemberUid;  // the party member who has earned the reward
  Ref<RewardInfo> reward;
  bool inventoryFull = false;
  FIELDS(deadMonsterUid, partyMemberUid, reward, inventoryFull)
};

}  // namespace KelvoBattleLib
