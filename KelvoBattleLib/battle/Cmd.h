#pragma once
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace KelvoBattleLib {

class Monster;
struct NavPath;

// Clients receive only the commands that have a class below, and only the results of the others.
ENUM(CmdTypes, UseSkill, MoveToTarget, AddTeam, RemoveMonster, Targeting, SetAuto, UsePotion, RefreshInfo, ResetPos,
     Revive, MoveState, Operate, BuildTower, OnMonsterAllDead, WarpToTarget);

// Command of a player, applied when remainTick has run down. Queued in its unit, or in the simulation if it has none.
struct Cmd : Record {
  int64_t remainTick = -1;
  uint64_t monsterUid = 0;
  FIELDS(named("tick", remainTick), monsterUid)

  virtual CmdTypes type() const = 0;
  virtual void apply(int64_t now, BattleWorld& world) = 0;
  virtual std::string toText() const = 0;  // for logs
};

struct MoveToTargetCmd final : Cmd {
  SkillTarget target;
  float dist = 0;  // distance from the target at which the move ends
  Ref<NavPath> path;
  FIELDS(base<Cmd>(this), target, dist, path)

  // For units that the server controls: finds the way, and applies as soon as it is queued.
  static Ref<MoveToTargetCmd> create(Monster& unit, const SkillTarget& target, float dist = 0);
  CmdTypes type() const override { return CmdTypes::MoveToTarget; }
  void apply(int64_t now, BattleWorld& world) override;
  std::string toText() const override;
};

struct UsePotionCmd final : Cmd {
  int potionType = 0;  // an ItemType value
  FIELDS(base<Cmd>(this), potionType)
  CmdTypes type() const override { return CmdTypes::UsePotion; }
  void apply(int64_t now, BattleWorld& world) override;
  std::string toText() const override;
};

struct ResetPosCmd final : Cmd {
  Vector3 pos;
  FIELDS(base<Cmd>(this), pos)
  CmdTypes type() const override { return CmdTypes::ResetPos; }
  void apply(int64_t now, BattleWorld& world) override;
  std::string toText() const override;
};

struct OperateCmd final : Cmd {
  int operateType = 0;  // an OperateType value
  uint64_t targetId = 0;
  float duration = 0;
  int questId = 0;
  int taskIdx = 0;
  FIELDS(base<Cmd>(this), operateType, targetId, duration, questId, taskIdx)
  CmdTypes type() const override { return CmdTypes::Operate; }
  void apply(int64_t now, BattleWorld& world) override;
  std::string toText() const override;
};

struct WarpToTargetCmd final : Cmd {
  Vector3 target;
  FIELDS(base<Cmd>(this), target)
  CmdTypes type() const override { return CmdTypes::WarpToTarget; }
  void apply(int64_t now, BattleWorld& world) override;
  std::string toText() const override;
};

// Converts commands to bytes, which are stored next to the type. deserialize() returns null for a type without a class.
struct CmdSerializer {
  static Bytes serialize(Cmd& cmd);
  static Ref<Cmd> deserialize(int type, const Bytes& body);
  // These two write and read the type first, then the command.
  static void serialize(Cmd& cmd, ISynchronizer& s);
  static Ref<Cmd> deserialize(ISynchronizer& s);
};

}  // namespace KelvoBattleLib
