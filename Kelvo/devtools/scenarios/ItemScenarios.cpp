/*
 * Obtains gear and potions through cheat requests, has the hero wear the gear, and sells what is
 * no better than the worn items. Both scenarios dress the hero before they call SellWorse(), so
 * that the bag is compared with the new gear. GetGear() collects the ids of the received items and
 * Wear() sends them in one request, so the order of the two matters. The caller of SellWorse() has
 * to open the character window, which is closed at the end.
 */
#include "Kelvo/devtools/scenarios/ItemScenarios.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/items/EquipPanelWidget.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/screens/items/WearItems.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {

// --- selling

static bool isWorse(const TeamInfo& team, const ItemSchema& item) {
  // Items without a row, and those that are neither gear nor costumes, are kept.
  auto row = item.data();
  if (!row || !(row->isEquip() || row->isCostume())) return false;
  if (row->isCostume() || row->canApplyByRace(team.raceType) != ApplyResult::Success) return true;
  auto worn = team.inventory->getEquipItem(row->slot);
  auto wornRow = worn ? worn->data() : nullptr;
  // Both values must be no higher than those of the worn item, so an equal item is sold as well.
  // Against a worn item of level 40 with strengthen 5, an item of 30 with 3 is sold, while 30 with
  // 7 and 50 with 0 are kept. An empty slot counts as 0 and 0.
  return row->reqLvMin <= (wornRow ? wornRow->reqLvMin : 0) && item.strengthen <= (worn ? int(worn->strengthen) : 0);
}

Routine DressingScenario::SellWorse() {
  auto window = CharacterWindow::instance();
  auto bag = window ? window->inventory : nullptr;
  if (!bag) {
    fail("there is no bag");
    co_return;
  }
  co_await Click(bag->Btn_Sell, 1);
  auto cells = bag->grid->Objs();
  // Goes from the last cell to the first. The test comes before the decrement, so the unsigned
  // index reaches 0 and doesn't wrap around. Cells without an icon or item are passed over.
  for (auto i = cells.size(); i-- > 0;) {
    auto icon = cells[i] ? cells[i]->get<ItemIconWidget>() : nullptr;
    auto item = icon ? icon->item() : nullptr;
    if (item && isWorse(*teamInfo(), *item)) co_await Click(icon->node().get<Button>(), 1);
  }
  co_await Click(bag->sellWidget ? bag->sellWidget->Btn_Sell : nullptr, 1);
  co_await ClickYes();  // valuable items need a confirmation
  co_await CloseWindow(window, 10);
}

// --- TestScenario_AutoEquip

Routine TestScenario_AutoEquip::DoTest(Ref<Context>, Ref<Config>) {
  // The window stays open for SellWorse(), which takes the bag from it.
  auto window = WindowManager::open<CharacterWindow>();
  co_await Click(window && window->equip ? window->equip->autoEquip : nullptr, 1);
  co_await SellWorse();
}

// --- TestScenario_CheatEquips

Routine TestScenario_CheatEquips::DoTest(Ref<Context> context, Ref<Config>) {
  // The position in the list decides the quick slot: the first item goes to QuickSlotStartIdx, the
  // third to two slots after it.
  for (int i = 0; i < context->autoUseItems.size(); ++i)
    co_await GetPotionAndSet(context->autoUseItems[i], 100, int(ShortcutSlotIdx::QuickSlotStartIdx) + i, true);
  co_await GetGear(context);
  if (!received_.isEmpty()) co_await Wear();
  WindowManager::open<CharacterWindow>();
  co_await SellWorse();
}

Routine TestScenario_CheatEquips::GetPotionAndSet(ItemType itemType, int count, int slotIdx, bool autoUse) {
  // The potions come first, then the slot that refers to them, then its auto use, with a pause for
  // each change of the slot.
  co_await CheatItem(itemType, count);
  auto slots = ShortcutSlotDataMgr::Instance;
  slots->setSlot(ShortcutSlotIdx(slotIdx), int(itemType));
  co_await seconds(1);
  slots->setSlotAutoUse(ShortcutSlotIdx(slotIdx), autoUse);
  co_await seconds(1);
}

Routine TestScenario_CheatEquips::GetGear(Ref<Context> context) {
  auto team = teamInfo();
  auto slots = enumNames<ItemSlotType>().entries();
  // Sorting by value gives a fixed order of requests, whatever order the names are listed in.
  std::ranges::sort(slots, {}, [](auto& slot) { return slot.value; });
  for (size_t i = 0; i < slots.size(); ++i) {
    // Depends on the level at this moment, so a cheat that changes the level has to be finished
    // before.
    auto best =
        Data::table<ItemTable>()->GetBestItemForLevel(ItemSlotType(slots[i].value), team->raceType, team->level());
    if (!best || !(best->isEquip() || best->isAccessory())) continue;
    auto request = make<KelvoBattleLib::CheatItem>();
    request->type = best->id;
    request->count = 1;
    request->strengthen = context->testCheatItemStrenthen;
    request->tier = context->testCheatItemTier;
    // The scenario may be gone when the reply arrives, so it is held as Live and tested. The
    // reward is applied in either case. An item with Id 0 isn't collected for Wear().
    co_await Ask(request, [self = Live(*this)](KelvoBattleLib::CheatItem::Result& reply) {
      Session::applyReward(reply.reward, {.showGetItem = false});
      auto item = reply.reward->items.get(0, nullptr);
      if (self && item && item->Id != 0) self->received_.add(item->Id);
    });
  }
}

Routine TestScenario_CheatEquips::Wear() {
  auto request = make<EquipItems>();
  request->ids = received_;
  // The lambda holds the request, so its ids are still there when the reply comes. The change is
  // shown after the server has answered, not before.
  co_await Ask(request, [request](EquipItems::Result&) { WearItems::onEquipped(*request); });
}

}  // namespace Kelvo
