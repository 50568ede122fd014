/*
 * Builds and fills the panel of worn equipment, and asks the server to put on the best items of
 * the bag. plain creates the slots and the button, onWake connects the button, and Set then gives
 * each slot the character to show. The wedding ring is kept apart from the slots list, because it
 * takes a type of its own and must stay out of automatic equipping.
 */
#include "Kelvo/screens/items/EquipPanelWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/tutorial/TutorialInfoElement.h"
#include "Kelvo/screens/items/WearItems.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EquipPanelWidget)

void EquipPanelWidget::plain(Node& node) {
  using enum ItemSlotType;
  constexpr float cell = 80;
  // Nine equipment slots and the wedding ring make ten cells, which fill two rows of five.
  auto& figure = create("figure", &node).add<GridLayout>();
  figure.setCell(Vector2::one * cell);
  figure.setSpacing(Vector2::one * look.gap);
  figure.setLines(GridLines::Columns, 5);
  figure.setAlign({0.5f, 1});
  auto addSlot = [&](ItemSlotType type) -> ItemSlotWidget& {
    auto& slot = addPlain<ItemSlotWidget>(figure.node(), std::string(toText(type)));
    slot.slotType = type;
    return slot;
  };
  // The order matters: the weapon must stay first, since the tutorial magnet below is attached to
  // slots[0].
  for (auto type :
       {Equip_Weapon, Equip_Shield, Equip_Body, Equip_Arm, Equip_Boots, Acc_Necklace, Acc_Earring, Acc_Ring, Acc_Belt})
    slots.add(addSlot(type));
  TutorialInfoMagnet::add(slots[0]->node(), TutorialInfoType::Info_08_1, 1);
  weddingRing = addSlot(Wedding_Ring);
  autoEquip = addPlain<Button>(node, "Btn_WearTheBest");
}

void EquipPanelWidget::onWake() { GUIHelper::AddButtonHandler(autoEquip, *this, &EquipPanelWidget::OnAutoEquip); }

void EquipPanelWidget::Set(const Ref<MonsterInfo>& who, int weddingRingType, bool allowCheckStat,
                           Callback<ItemSlotWidget&> onClick) {
  for (auto& slot : slots) {
    if (!slot) continue;
    slot->SetMonster(who, 0, allowCheckStat, onClick);
    auto tutorials = TutorialMgr::Instance;
    // The previous page counts too, so the link action can be registered before its own step
    // becomes current. Once that step is passed, nothing is registered.
    bool isTaught = tutorials && !tutorials->judgeTutorialPassed(TutorialInfoType::Info_08_1) &&
                    (tutorials->isCurTutorial(TutorialInfoType::Info_08) ||  // the previous tutorial page
                     tutorials->isCurTutorial(TutorialInfoType::Info_08_1));
    // Only a weapon slot that holds an item gets the action, so SetMonster has to run first.
    if (isTaught && slot->slotType == ItemSlotType::Equip_Weapon && slot->item())
      tutorials->registerLinkAction(TutorialInfoType::Info_08_1, 1, Callback<>([slot] {
                                      if (slot) slot->OnClick();
                                    }));
  }
  if (weddingRing) weddingRing->SetMonster(who, weddingRingType, allowCheckStat, onClick);
  Invalidate();
}

void EquipPanelWidget::DoInvalidate() {
  for (auto& slot : slots)
    if (slot) slot->Invalidate();
  if (weddingRing) weddingRing->Invalidate();
}

void EquipPanelWidget::OnAutoEquip() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // The slot types limit the search to this panel's nine slots, which leaves out the wedding ring.
  auto types = slots.convertAll([](auto& slot) { return slot->slotType; });
  auto request = make<EquipItems>();
  request->ids = Data::table<ItemTable>()->foreachMaxItem(*team->team, *team->inventory, team->inventory->items, types);
  // With nothing to put on, no message is sent.
  if (request->ids.isEmpty()) return;
  // The lambda holds on to the request because the reply handler needs the ids that were sent.
  NetMsgExtension::RequestWithLock(
      request, *this, [request](EquipPanelWidget&, EquipItems::Result&) { WearItems::onEquipped(*request); });
}

}  // namespace Kelvo
