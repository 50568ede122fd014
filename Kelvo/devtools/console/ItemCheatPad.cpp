/*
 * Turns the choices on a pad of tabs and sliders into a request for a cheat item. onWake sets up
 * the controls once, Show fits them to one item and remembers it, and OnConfirm reads them back
 * into a CheatItem request. Show has to come before OnConfirm, which uses the remembered item. One
 * table of flags drives all three steps, and the controls themselves hold the choices between
 * items.
 */
#include "Kelvo/devtools/console/ItemCheatPad.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemCheatPad)

struct ItemCheatPad::Flag {
  // A pointer to a member, since the table is static and shared by all pads. Each use resolves it
  // with this->*.
  Live<TabMenu> ItemCheatPad::* tab;
  ItemFlag flag;
  bool isForCostumes = true;
};
const ItemCheatPad::Flag ItemCheatPad::flags[] = {
    {&ItemCheatPad::Damaged, ItemFlag::Damaged, false},
    {&ItemCheatPad::Belong, ItemFlag::Belong},
    {&ItemCheatPad::InitialCostume, ItemFlag::InitialCostume},
    {&ItemCheatPad::NoStorage, ItemFlag::NoStorage},
    {&ItemCheatPad::NoWrapping, ItemFlag::NoWrapping},
    {&ItemCheatPad::NoSell, ItemFlag::NoSell},
    {&ItemCheatPad::NoTrade, ItemFlag::NoTrade},
    {&ItemCheatPad::NoImprint, ItemFlag::NoImprint},
    {&ItemCheatPad::Unidentified, ItemFlag::Unidentified, false},
    {&ItemCheatPad::Gotcha, ItemFlag::Gotcha, false},
};

void ItemCheatPad::onWake() {
  for (auto& flag : flags) {
    auto& tab = *(this->*flag.tab);
    // Toggles the pressed tab and leaves the others alone, so flags can be combined freely.
    tab.callback.add(*this, [](ItemCheatPad&, TabMenu& pressed) { pressed.setSelected(!pressed.selected()); });
    tab.setText(tab.node().name);
    tab.setSelected(false);
  }
  int highestTier = 0;
  for (auto [id, row] : Data::table<ItemTierTable>()->GetAll()) highestTier = std::max(highestTier, row->tier);
  strengthen->setRange(0, ItemStrengthenTable::MaxStrengthen);
  tier->setRange(0, highestTier);
  optionSlotNum->setRange(1, 4);
  count->setRange(1, 100);
  for (auto& slider : {strengthen, tier, optionSlotNum, count}) {
    auto show = [](OptionSlider& changed, int64_t value) {
      if (changed.tmp_label) changed.tmp_label->setText(std::to_string(value));
    };
    slider->onValueChanged.add(*slider, show);
    // The handler runs on changes only, so the starting value is written to the label here.
    show(*slider, slider->value());
  }
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &ItemCheatPad::OnConfirm);
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](ItemCheatPad& self) { self.node().setActive(false); });
}

void ItemCheatPad::Show(const ItemData& item) {
  node().setActive(true);
  bool isGear = item.isEquip() || item.isAccessory();
  // Gear shows all ten tabs, a costume the seven that are marked for costumes, and other items
  // none. Hiding a tab doesn't deselect it.
  for (auto& flag : flags) SceneHelper::setActive(this->*flag.tab, isGear || (flag.isForCostumes && item.isCostume()));
  for (auto& slider : {strengthen, tier, optionSlotNum}) SceneHelper::setActive(slider, isGear);
  // Stackable items keep the count chosen before: 50 stays 50, but for a sword it becomes 1.
  if (!item.isStackable()) count->setValue(1);
  item_ = &item;
  tmp_title->setText(item.strId);
}

// Includes flags whose tabs are hidden for this item.
void ItemCheatPad::OnConfirm() {
  auto request = make<CheatItem>();
  request->type = item_->id;
  request->count = int(count->value());
  request->strengthen = uint8_t(strengthen->value());
  request->tier = uint8_t(tier->value());
  // The slider runs from 1 to 4 and the enum starts one lower, so 4 is sent as the value 3.
  request->optionSlotNum = OptionSlotNum(optionSlotNum->value() - 1);
  for (auto& flag : flags)
    if ((this->*flag.tab)->selected()) request->itemFlag |= int(flag.flag);
  // The pad closes without waiting for the reply. The reward is applied when it arrives, and
  // shortcut slots are refreshed only if their manager exists then.
  NetMsgExtension::Request(request, [](CheatItem::Result& reply) {
    Session::applyReward(reply.reward);
    if (auto shortcuts = ShortcutSlotDataMgr::Instance) shortcuts->refreshSlotUI();
  });
  node().setActive(false);
}

void ItemCheatPad::plain(Node& node) {
  for (auto [slider, name] :
       {std::pair(&strengthen, "strengthen"), {&tier, "tier"}, {&optionSlotNum, "optionSlotNum"}, {&count, "count"}}) {
    *slider = addPlain<OptionSlider>(node, name);
    (*slider)->pointKind = OptionSlider::PointKind::donotupdatelabel;
  }
}

}  // namespace Kelvo
