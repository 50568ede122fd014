/*
 * Shows the pet and the vehicle of one auto-feed setting and turns taps into changes of that
 * setting. A tap on a tab or an icon ends in OnClicked, which either clears the setting or opens
 * the picker, and the picker reports back through OnApply. Both ways lead through Set, which
 * stores the setting and redraws at once. The redraw decides which tabs are selected, and that in
 * turn decides what the next tap does.
 */
#include "Kelvo/screens/pets/AutoFeedingWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/pets/AutoFeedingOptionWidget.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/game/VehicleBtn.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/Modal.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AutoFeedingWidget)

void AutoFeedingWidget::onWake() {
  // The buttons keep these callbacks, so they hold a Live handle and test it instead of relying on
  // a bare this.
  auto press = [self = Live(*this)](bool isPet) {
    if (self) self->OnClicked(isPet);
  };
  if (tab_pet) tab_pet->callback.add(*this, [press](AutoFeedingWidget&, TabMenu&) { press(true); });
  if (tab_vehicle) tab_vehicle->callback.add(*this, [press](AutoFeedingWidget&, TabMenu&) { press(false); });
  if (pet) pet->callback = [press](const Ref<PetSchema>&) { press(true); };
  if (vehicle) vehicle->callback = [press](const Ref<VehicleSchema>&) { press(false); };
}

void AutoFeedingWidget::Set(const Ref<AutoFeedSetting>& setting) {
  setting_ = setting;
  InvalidateNow();
}

void AutoFeedingWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  // The setting holds only ids, so the records are looked up again on each redraw. Without a team
  // or a setting both stay null and both tabs become unselected.
  auto chosenPet = team && setting_ ? team->findPet(setting_->petId) : nullptr;
  auto chosenVehicle = team && setting_ ? team->findVehicle(setting_->vehicleId) : nullptr;
  if (tab_pet) tab_pet->setSelected(bool(chosenPet));
  if (tab_vehicle) tab_vehicle->setSelected(bool(chosenVehicle));
  // An icon keeps its last record when nothing is found; only the state of its tab changes then.
  if (pet && chosenPet) pet->Set(chosenPet);
  if (vehicle && chosenVehicle) vehicle->Set(chosenVehicle);
}

// --- selection

void AutoFeedingWidget::OnClicked(bool isPet) {
  if (!controlable) return;
  auto tab = isPet ? tab_pet : tab_vehicle;
  // A missing tab counts as unselected and leads to the picker. Clearing drops the whole setting,
  // so both tabs lose their selection whichever one was tapped.
  tab && tab->selected() ? ClearSelected() : ShowSelectWindow(isPet);
}

void AutoFeedingWidget::ClearSelected() { Set(nullptr); }

void AutoFeedingWidget::ShowSelectWindow(bool isPet) {
  auto modal = MainUI::instance ? MainUI::instance->modal : nullptr;
  auto picker = modal ? optionWidget_.Get() : nullptr;
  if (!picker) return;
  // The picker starts from the setting stored on the device, not from setting_, so after a clear
  // it still offers the last applied choice.
  picker->Init(isPet, *ClientSaveData::AutoFeed(), [self = Live(*this)](const Ref<AutoFeedSetting>& setting) {
    if (self) self->OnApply(setting);
  });
  modal->Show(picker->node(), node(), {}, true);
}

void AutoFeedingWidget::OnApply(const Ref<AutoFeedSetting>& setting) {
  Set(setting);
  ClientSaveData::setAutoFeed(*setting);
}

// --- plain template

// Adds two tabs, one for a pet and one for a vehicle.
void AutoFeedingWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = 84;
  setFixedLayout(node, {2 * side + look.gap, side});
  // Builds one tab with its icon. x is -1 or 1 and places the tab on either side of the middle:
  // with a gap of 10 the offsets are -47 and 47, which leaves 10 between two tabs of 84.
  auto add = [&](const char* name, float x, auto& button) -> Live<TabMenu> {
    auto& tab = addPlain<TabMenu>(node, name);
    Rect::of(tab.node()).setSize({side, side});
    Rect::of(tab.node()).setAnchoredPos({x * (side + look.gap) / 2, 0});
    // The type to create is taken from the field that is passed in, so one lambda builds both
    // kinds of button.
    button = addPlain<std::remove_reference_t<decltype(*button)>>(tab.node(), "chosen");
    Rect::of(button->node()).fill();
    button->node().setActive(false);
    // As one of the tab's "on" parts, the icon follows the selected state that DoInvalidate sets.
    tab.on.add(button->node());
    return tab;
  };
  tab_pet = add("Tab_FeedPet", -1, pet);
  tab_vehicle = add("Tab_FeedMount", 1, vehicle);
  skipPlainFields(node, {"autoFeedOptionPivot"});
}

// Needs a widget whose tabs already exist, as they are used without a check. Both tabs move to the
// same place, so the badge takes the room of one.
void AutoFeedingWidget::plainBadge(AutoFeedingWidget& widget, float side) {
  widget.controlable = false;
  widget.node().add<CanvasGroup>().input = false;
  for (auto& tab : {widget.tab_pet, widget.tab_vehicle}) {
    Rect::of(tab->node()).setSize({side, side});
    Rect::of(tab->node()).setAnchoredPos({});
    // The list is emptied before its nodes are destroyed, so the tab keeps no handles to them.
    for (auto& part : std::exchange(tab->off, List<Live<Node>>(empty))) destroyNow(*part);
    if (auto text = tab->node().findBelow("Text")) destroyNow(*text);
  }
}

}  // namespace Kelvo
