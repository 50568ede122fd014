/*
 * Applies the commands for units to a world, prints them for logs, and converts them to bytes or
 * synchronizer fields and back. A command names its unit by uid, and those that act look it up
 * when they are applied. Reading happens in two steps: the type number selects the class of an
 * empty command, then its fields are filled in. For the Bytes form the caller has to supply that
 * number, while the synchronizer form stores it in front of the fields.
 */
#include "KelvoBattleLib/battle/Cmd.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/util/FactoryByEnum.h"

namespace KelvoBattleLib {

RECORDS(Cmd, MoveToTargetCmd, UsePotionCmd, ResetPosCmd, OperateCmd, WarpToTargetCmd)

Ref<MoveToTargetCmd> MoveToTargetCmd::create(Monster& unit, const SkillTarget& target, float dist) {
  auto cmd = make<MoveToTargetCmd>();
  cmd->remainTick = 0;
  cmd->monsterUid = unit.getUid();
  cmd->target = target;
  cmd->dist = dist;
  // The path starts where the unit stands now. It isn't built again in apply(), even if the unit
  // or its target has moved by then.
  cmd->path = NavPath::buildPath(unit.world(), unit.getPos(), target.getPos(unit.world()));
  return cmd;
}

// --- applying commands; no-op if the unit has left the world

void MoveToTargetCmd::apply(int64_t, BattleWorld& world) {
  auto* monster = world.findMonster(monsterUid);
  if (!monster) return;
  monster->unselectSkill();
  // The command keeps ownership of the path and passes a plain pointer, which is null if there is
  // no path.
  monster->selectMoveToTarget(target, dist, path.get());
}

// The server applies the effect of the potion.
void UsePotionCmd::apply(int64_t, BattleWorld&) {}

void ResetPosCmd::apply(int64_t, BattleWorld& world) {
  if (auto* monster = world.findMonster(monsterUid)) monster->stopMove(pos);
}

void OperateCmd::apply(int64_t, BattleWorld& world) {
  if (auto* monster = world.findMonster(monsterUid))
    monster->operate(OperateType(operateType), targetId, duration, questId, taskIdx);
}

void WarpToTargetCmd::apply(int64_t, BattleWorld& world) {
  auto* monster = world.findMonster(monsterUid);
  if (!monster) return;
  WarpInfo warp;
  warp.type = MonsterWarpType::Teleport;
  warp.warpPos = target;
  warp.height = target.y;
  warp.duration = 0.1f;
  warp.speed = 1000;
  monster->unselectSkill();
  monster->warpTo(warp);
}

// --- for logs

static std::string toText(const SkillTarget& target) {
  // Prints only the field that identifies this type of target: a uid, an NPC id, or else the
  // position.
  switch (target.type) {
    case SkillTarget::Type::Monster:
      return format("{0} {1}", target.type, target.monsterUid);
    case SkillTarget::Type::Npc:
      return format("{0} {1}", target.type, target.npcId);
    default:
      return format("{0} {1}", target.type, target.pos);
  }
}

std::string MoveToTargetCmd::toText() const {
  // Needs the namespace, because inside the class the name toText finds the member and hides the
  // function above. A missing path is printed as 0 points.
  return format("(at {0}) move {1} {2} {3} {4}", remainTick, monsterUid, KelvoBattleLib::toText(target), dist,
                path ? path->paths.size() : 0);
}
std::string UsePotionCmd::toText() const {
  return format("(at {0}) setauto {1} {2}", remainTick, monsterUid, int(type()));
}
std::string ResetPosCmd::toText() const { return format("(at {0}) ResetPosCmd {1} {2}", remainTick, monsterUid, pos); }
std::string OperateCmd::toText() const { return format("(at {0}) Harvest {1} {2}", remainTick, monsterUid, targetId); }
std::string WarpToTargetCmd::toText() const { return format("(at {0}) move {1} {2}", remainTick, monsterUid, target); }

// --- serialization

static Ref<Cmd> create(int type) {
  // Built once, at the first call. A new class of commands has to be added to this list before it
  // can be read back.
  static const auto cmds =
      FactoryByEnum<CmdTypes, Cmd>::of<MoveToTargetCmd, UsePotionCmd, ResetPosCmd, OperateCmd, WarpToTargetCmd>(
          &Cmd::type);
  return cmds.create(CmdTypes(type));
}

Bytes CmdSerializer::serialize(Cmd& cmd) {
  auto bytes = toBytes(cmd);
  return Bytes(bytes.begin(), bytes.end());
}

Ref<Cmd> CmdSerializer::deserialize(int type, const Bytes& body) {
  auto cmd = create(type);
  // For an unknown type the body isn't read and the result is null, so callers have to check it.
  if (cmd) fromBytes(std::span(body.data(), body.size()), *cmd);
  return cmd;
}

void CmdSerializer::serialize(Cmd& cmd, ISynchronizer& s) {
  auto type = int(cmd.type());
  // Has to come before the fields: the reader can't create the command until it knows the type.
  s("type", type);
  cmd.sync(s);
}

Ref<Cmd> CmdSerializer::deserialize(ISynchronizer& s) {
  int type = 0;
  s("type", type);
  auto cmd = create(type);
  // With an unknown type the fields stay unread in the synchronizer, so whatever follows them
  // can't be read properly either.
  if (cmd) cmd->sync(s);
  return cmd;
}

}  // namespace KelvoBattleLib
