/*
 * Turns messages about events into log entries. Add looks up the builder for the message's type,
 * stores message, time and builder together, and raises onLogAdded before the builder shows its
 * notice, so listeners already find the entry in the log. BuildString and OnClick use that stored
 * builder without a check, because Add stores no entry without one.
 */
#include "Kelvo/screens/social/chat/SystemMsgStore.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/chat/SystemMsgBuilder.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(LocalEnterBattleStateLog, LocalGetExpLog, LocalGetItemLog, LocalGetMaterialLog, LocalGetPetLog,
        LocalGetVehicleLog, LocalPvpLog)

Text SystemMsgContainer::BuildString() const { return builder->text(*msg); }
void SystemMsgContainer::OnClick() const { builder->onTap(*msg); }

template <class T>
void SystemMsgLog<T>::Add(const Ref<SystemMsgBase>& msg, uint32_t time) {
  auto builder = msg ? SystemMsgBuilder::find(msg->type()) : nullptr;
  if (!builder) return;
  auto entry = make<SystemMsgContainer>();
  entry->msg = msg;
  entry->Time = time ? time : TimeUtil::GetCurrentUSec();
  entry->builder = builder;
  logs_.Add(entry);
  onLogAdded.raise(entry);
  builder->showNotice(*msg);
}
// Add is defined here and not in the header, so the log classes need these instantiations to link.
template class SystemMsgLog<SystemMsgStore>;
template class SystemMsgLog<PvpSystemMsgStore>;

void PvpSystemMsgStore::refresh() {
  // Without this, a second refresh would list the same kills twice.
  OnClear();
  auto team = Session::getTeamInfo();
  for (int i = 0; team && i < team->getPvpInfoCount(); ++i) {
    auto kill = team->getPvpInfo(i);
    auto entry = make<LocalPvpLog>();
    entry->killer = kill->killer;
    entry->victim = kill->victim;
    Add(entry, kill->time);
  }
}

}  // namespace Kelvo
