#include "Kelvo/screens/items/ItemTabNotifierWidget.h"

#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemTabNotifierWidget)

// Looks only at costumes in the bag, since the saved ids may belong to costumes that have been sold.
int ItemTabNotifierWidget::Check() {
  auto team = Session::getTeamInfo();
  if (!team) return 0;
  auto isNew = [this](const Ref<ItemSchema>& costume) {
    auto row = costume->data();
    return (slotType == ItemSlotType::None || (row && row->slot == slotType)) &&
           LocalSavedNotifier::of<ItemSchema>().Check(std::to_string(costume->Id));
  };
  auto& costumes = team->inventory->costumes;
  return slotType == ItemSlotType::None ? costumes.count(isNew) : costumes.any(isNew);
}

}  // namespace Kelvo
