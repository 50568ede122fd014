/*
 * Reads or writes the battle data of a unit through one function, so that both directions share
 * the same order of fields. Reading rebuilds the abilities from the info at the start. Values that
 * depend on the loaded states, vehicle and skills are recalculated at the end, before HP and MP
 * are put back.
 */
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(Cooltime)

// A number that takes only one bit while it is 0.
template <class T>
static void syncIf(ISynchronizer& s, const char* name, T& number) {
  OmitIfZero<T> member = number;
  s(name, member);
  number = member.value;
}

// Appends the commands that it reads to the queue.
static void syncCmds(ISynchronizer& s, List<Ref<Cmd>>& cmds) {
  int count = cmds.size();
  s("cmdcnt", count);
  if (!s.reading()) return cmds.forEach([&](const Ref<Cmd>& cmd) { CmdSerializer::serialize(*cmd, s); });
  for (; count > 0; --count) {
    auto cmd = CmdSerializer::deserialize(s);
    if (!cmd) throw Error("unknown command type");  // its length is unknown, so the rest can't be read either
    cmds.add(cmd);
  }
}

void Monster::sync(ISynchronizer& s) {
  Entity::sync(s);
  s("_info", info_);
  // The abilities are made from the info, so a new info needs new ones.
  if (s.reading()) abilities_ = std::make_unique<MonsterAbilityContext>(info_);
  s("teamFlag", teamFlag);
  syncIf(s, "_actionDelay", actionDelay_);
  syncIf(s, "_moveDelay", moveDelay_);
  syncIf(s, "_mainTarget", mainTarget_);
  // The link may still lead to the former target, not to the one just read.
  if (s.reading()) mainTargetLink_ = nullptr;
  s.all("_curHp, _curMp, _owner", curHp_, curMp_, owner_);
  const float hp = curHp_, mp = curMp_;

  reviveAction_.sync(s);
  warpAction_.sync(s);
  skillAction_.sync(s);
  operateAction_.sync(s);
  retreatAction_.sync(s);
  moveByPadAction_.sync(s);
  moveToTargetAction_.sync(s);

  // Only the id of the vehicle is sent, empty if there is none. The reader mounts it through
  // rideOn() once the states are loaded.
  auto vehicleId = vehicle_ ? vehicle_->id : Text();
  s("vehicleId", vehicleId);
  syncIf(s, "comboNum", comboNum_);
  syncIf(s, "comboRemainTicks", comboRemainTicks_);
  syncIf(s, "_spawnKeepDuration", spawnKeepDuration_);
  s.all("stopAttack, stopSkill", stopAttack_, stopSkill_);
  syncIf(s, "dirIdxDesired", dirIdxDesired_);
  s.all("cooltimes, dots, _collision, _summonSkillId", cooltimes_, dots_, collision_, summonSkillId_);
  syncCmds(s, cmds_);

  if (s.reading()) skillMgr.resetInfo(info_->skillInfos);  // their state is read below
  states.sync(s);
  skillMgr.sync(s);
  // Writing ends here, since the rest would change the unit.
  if (!s.reading()) return;

  updateTimeScale();
  rideOn(vehicleId);
  refreshParameter();
  skillMgr.executeStaticPassiveSkill();
  setCurHp(hp);  // states and passive skills may have changed them
  setCurMp(mp);
}

void Monster::onRestore() {
  cmds_ = nullptr;
  collision_ = nullptr;
}

}  // namespace KelvoBattleLib
