/*
 * Registers the battle messages and limits the size of an AddEntities message. Add() returns false
 * once a snapshot doesn't fit; the message can then be sent, emptied with Clear() and filled
 * again, starting with the refused snapshot.
 */
#include "KelvoBattleLib/messages/world/BattleMessages.h"

#include "KelvoBattleLib/battle/BattleSnapshot.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

RECORDS(PosRotByTeamId, ProjectileCreateNotify::ProjSyncData)
MESSAGES(battleMessages, EnterBattleState, EnterBattleState::Result, BattleStateNotifyToClient,
         BattleStateNotifyToClient::Result, StartArea, StartArea::Result, EndAreaRequest, EndAreaRequest::Result,
         AreaPreparedNotify, AreaStartedNotify, AreaEndedNotify, AddEntities, RemoveEntities, RefreshInfo,
         MonsterDieNotify, MonsterLevelUpNotify, PeaceRecoverNotify, FatigueNotify, MoveState, MoveState::Result,
         GetMoveState, GetMoveState::Result, MoveAround, StopMove, FollowTarget, MoveToTarget, MoveToTarget::Notify,
         NetMsg_CmdReq, NetMsg_CmdReq::Result, NetMsg_CmdReq::Notify, SelectSkill, SelectSkill::Result,
         SelectSkill::Notify, SkillActivated, SkillDeactivated, SkillOperExecuted, ProjectileCreateNotify,
         ProjectileExecuted, DotDamageNotify, LegacyStateAdded, StateRemoved, SetMainTarget, SetMainTarget::Result,
         SetAutoBattle, SkillAutoUsingUpdate, Revive, Revive::Result, Revive::StartNotify, Revive::EndNotify,
         RewardNotify)

bool AddEntities::Add(const Ref<EntitySnapshot>& snapshot) {
  constexpr int room = 7000;
  int size = snapshot->buf.size();
  // With 6500 bytes in use, a snapshot of 500 still fits and one of 501 is refused. One of more
  // than 7000 bytes is refused even by an empty message, so trying it again after Clear() doesn't
  // help.
  if (size > room - size_) return false;
  monSnapshots.add(snapshot);
  size_ += size;
  return true;
}

void AddEntities::Clear() {
  monSnapshots.clear();
  // Without this the next Add() would still count the removed snapshots. The flag spawned keeps
  // its value.
  size_ = 0;
}

}  // namespace KelvoBattleLib
