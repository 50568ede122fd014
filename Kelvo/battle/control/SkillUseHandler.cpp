/*
 * Carries the player's commands to the simulation and to the server. Moving, stopping and
 * operating build a command for use(), which sends it and, with preExecute, also applies it at
 * once. Such commands wait in unconfirmed_, where isEcho() finds them when the server returns
 * them, so that they needn't be applied twice. Skills and the main target have requests of their
 * own and don't pass through use().
 */
#include "Kelvo/battle/control/SkillUseHandler.h"

#include <algorithm>

#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

SkillUseHandler::SkillUseHandler(Ref<BattleSimulation> simulation) : simulation_(std::move(simulation)) {}
SkillUseHandler::~SkillUseHandler() = default;

void SkillUseHandler::send(const Ref<NetMsgBase>& request) { NetMsgExtension::Request(request); }

void SkillUseHandler::send(const Ref<SelectSkill>& request, Callback<SelectSkill::Result&> reply) {
  constexpr int timeoutMs = 2000;
  NetMsgExtension::Request(request, std::move(reply), nullptr, timeoutMs);
}

// --- commands

// Returns the command without its time and path. The server sends back its own, since its hero is at a slightly
// different position.
static Bytes withoutServerFields(Cmd& cmd) {
  // Works on a copy, since the caller still needs the time and path of its command.
  auto copy = CmdSerializer::deserialize(int(cmd.type()), CmdSerializer::serialize(cmd));
  copy->remainTick = -1;
  if (auto move = copy.as<MoveToTargetCmd>()) move->path = nullptr;
  return CmdSerializer::serialize(*copy);
}

void SkillUseHandler::use(Ref<Cmd> cmd, bool preExecute) {
  if (simulation_->getBattleType() == BattleType::Test) {
    constexpr float serverTime = 0.1f;  // simulates the delay of a server
    // A negative remainTick means that no time is set yet; a given time is kept.
    if (cmd->remainTick < 0) cmd->remainTick = GameTime::secToTicks(preExecute ? 0 : serverTime);
    return simulation_->addCmd(std::move(cmd));
  }
  auto request = make<NetMsg_CmdReq>();
  request->preExecute = preExecute;
  request->type = cmd->type();
  // Serialized before remainTick is set to 0 below, so the server gets the command as the caller
  // made it.
  request->buf = CmdSerializer::serialize(*cmd);
  send(request);
  if (!preExecute) return;
  constexpr size_t maxUnconfirmed = 32;  // limits the list, since refused commands are never sent back
  // The oldest command is dropped. If the server still returns it, isEcho() no longer recognizes
  // it.
  if (unconfirmed_.size() == maxUnconfirmed) unconfirmed_.pop_front();
  unconfirmed_.push_back(withoutServerFields(*cmd));
  cmd->remainTick = 0;
  simulation_->addCmd(std::move(cmd));
}

bool SkillUseHandler::isEcho(Cmd& received) {
  auto sent = std::ranges::find(unconfirmed_, withoutServerFields(received));
  if (sent == unconfirmed_.end()) return false;
  // Also drops the older ones: if A, B and C are waiting and B arrives, only C remains, as A won't
  // come any more. Of two equal commands, the first is matched first.
  unconfirmed_.erase(unconfirmed_.begin(), sent + 1);  // the server sends them back in order
  return true;
}

void SkillUseHandler::moveTo(Monster& hero, const Vector3& pos, float dist, bool autoBattle) {
  // Called even if there turns out to be no path. moveToTarget() alone doesn't call it.
  if (onMoveTo) onMoveTo(autoBattle);
  moveToTarget(hero, SkillTarget(pos), dist);
}

bool SkillUseHandler::moveToTarget(Monster& monster, const SkillTarget& target, float dist) {
  auto path = buildPath(monster.world(), monster.getPos(), target);
  if (!path) return false;
  auto cmd = make<MoveToTargetCmd>();
  cmd->monsterUid = monster.Id();
  cmd->target = target;
  cmd->dist = dist;
  cmd->path = path;
  use(cmd, true);
  return true;
}

Ref<NavPath> SkillUseHandler::buildPath(const BattleWorld& world, const Vector3& startPos, const SkillTarget& target) {
  auto goal = target.getPos(world);
  // A blocked goal is replaced by a movable position near it, chosen with regard to the start.
  if (!world.isMovable(goal)) goal = world.getNearestMovablePosFromImmovable(goal, startPos);
  auto path = NavPath::buildPath(world, startPos, goal);
  // Callers only have to test the pointer, not isNull() as well.
  return path->isNull() ? nullptr : path;
}

void SkillUseHandler::stopMove(Monster& monster) {
  auto cmd = make<ResetPosCmd>();
  cmd->monsterUid = monster.Id();
  cmd->pos = monster.getPos();
  use(cmd, true);
}

void SkillUseHandler::operate(OperateType operateType, Monster& monster, uint64_t npcUid, int questId, int taskIdx) {
  auto cmd = make<OperateCmd>();
  cmd->monsterUid = monster.Id();
  cmd->operateType = int(operateType);
  cmd->targetId = npcUid;
  cmd->questId = questId;
  cmd->taskIdx = taskIdx;
  // Not applied here: the operation starts when the server returns the command or, in a test
  // battle, after the simulated delay.
  use(cmd, false);
}

// --- skills and targets

// Each reply corrects the mana, and a refusal also cancels the skill. Without a reply, the skill continues.
static void onSelected(Monster& unit, int skillType, int skillRunId, const SelectSkill::Result& reply) {
  if (!reply.success) {
    unit.skillMgr.Stop(skillType, skillRunId);
    unit.setCooltime(skillType, reply.cooltimeRemain, reply.cooltimeTotal);
    unit.setReqMana(skillType, reply.reqMana);
  }
  unit.setCurMp(reply.mp);
}

bool SkillUseHandler::useSkill(Monster& monster, int skillRunId, int skillType, const SkillTarget& target) {
  // The skill starts here without waiting for the server. If the unit can't use it, nothing is
  // sent.
  if (!monster.selectSkill(skillType, target, skillRunId, {})) return false;
  auto request = make<SelectSkill>();
  request->monsterUid = monster.Id();
  request->skillType = skillType;
  request->target = target;
  request->skillRunId = skillRunId;
  // The unit may be gone when the reply arrives, so the callback holds a link and checks it, not a
  // reference.
  send(request, [unit = monster.getLink(), skillType, skillRunId](SelectSkill::Result& reply) {
    if (unit->get()) onSelected(*unit->get(), skillType, skillRunId, reply);
  });
  return true;
}

void SkillUseHandler::SetMainTarget(Monster& hero, Monster* target) {
  // Needs the namespace, because inside this class the plain name means the method.
  auto request = make<KelvoBattleLib::SetMainTarget>();
  request->monsterUid = hero.Id();
  // The uid 0 tells the server that there is no target.
  request->targetUid = target ? target->getUid() : 0;
  send(request);
  hero.SetMainTarget(target);
}

}  // namespace Kelvo
