/*
 * Takes an expired vehicle, pet or item from the signed-in character when the server reports it.
 * Each removal comes before its event, so listeners already see the shorter list.
 */
#include "Kelvo/core/contents/PeriodItemManager.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"

namespace Kelvo {

void PeriodItemManager::OnMsg(const Ref<NetMsgResult>& message) {
  auto expired = message.as<PeriodExpireInfoNotify>();
  auto team = Session::getTeamInfo();
  if (!expired || !team) return;
  switch (EndPeriodCheckType(expired->expireType)) {
    case EndPeriodCheckType::Vehicle:
      team->removeVehicle(expired->expiredId);
      processEndPeriod_Vehicle.raise();
      break;
    case EndPeriodCheckType::Pet:
      team->removePet(expired->expiredId);
      processEndPeriod_Pet.raise();
      break;
    case EndPeriodCheckType::Inventory:
      // If the bag didn't hold the id, nothing has changed and neither listeners nor windows are
      // told.
      if (!team->inventory->removeItem(expired->expiredId)) break;
      Session::instance->fireInventoryModified();
      WindowManager::Invalidate();
      break;
    default:
      break;
  }
}

}  // namespace Kelvo
