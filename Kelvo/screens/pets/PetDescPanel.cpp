/*
 * Shows the actions for the selected pet or vehicle and sends them to the server as requests. Set
 * stores the selection, and DoInvalidate derives the state of the buttons from it and from the
 * team of the session. The records of the team change in the reply handlers, not when a button is
 * pressed, and a redraw follows. Since replies arrive later, the handlers fetch the team again and
 * find pets and vehicles by id. The template holds what both kinds share; the subclasses add
 * renaming for pets and mounting for vehicles.
 */
#include "Kelvo/screens/pets/PetDescPanel.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/screens/pets/PetDescWidget.h"
#include "Kelvo/screens/pets/PetWindow.h"
#include "Kelvo/screens/pets/VehicleWindow.h"
#include "Kelvo/screens/social/chat/BadWordChecker.h"
#include "Kelvo/screens/store/RebuyWindow.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/controls/InputBoxWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetDescPanel, VehicleDescPanel)

using SceneHelper::setActive;
using Checkers = List<Ref<ButtonHandler::IChecker>>;

template <class T>
void CompanionDescPanel<T>::onWake() {
  GUIHelper::AddButtonHandler(Btn_Equip, *this, &CompanionDescPanel::OnEquip);
  GUIHelper::AddButtonHandler(Btn_Unequip, *this, &CompanionDescPanel::OnUnequip);
  GUIHelper::AddButtonHandler(Btn_Rebuy, *this, &CompanionDescPanel::OnRebuy);
  // This button toggles the panel, while Btn_Close can only hide it.
  GUIHelper::AddButtonHandler(Btn_Detail, *this, [](CompanionDescPanel& self) {
    if (self.detailPanel) self.detailPanel->setActive(!self.detailPanel->active());
  });
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](CompanionDescPanel& self) { setActive(self.detailPanel, false); });
  if (Tab_lock) Tab_lock->callback.add(*this, [](CompanionDescPanel& self, TabMenu&) { self.OnLock(); });
}

template <class T>
void CompanionDescPanel<T>::Set(const Owned& owned) {
  owned_ = owned;
  if (desc) desc->Set(owned);
  // SetRebuyBtn dereferences owned_, so Set needs a pet or vehicle, although DoInvalidate copes
  // with null. It isn't part of DoInvalidate, so the button keeps the state of the last Set until
  // the next one.
  SetRebuyBtn();
  Invalidate();
}

template <class T>
void CompanionDescPanel<T>::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!owned_ || !team) return;
  if (desc) desc->Invalidate();
  bool isEquipped = owned_->Id == T::equippedId(*team);
  setActive(Btn_Equip, !isEquipped);
  setActive(Btn_Unequip, isEquipped);
  // The tab follows the stored flag, which changes when the reply arrives, so a redraw before that
  // shows the old state.
  if (Tab_lock) Tab_lock->setSelected(owned_->GetFlag(PetVehicleFlag::Locked));
}

// --- equipment

template <class T>
void CompanionDescPanel<T>::change(uint64_t id) {
  // An id of 0 means that nothing is to be equipped, which is what OnUnequip passes. T::wantedId
  // is a pointer to a member, so the same line fills the field of either message.
  auto request = make<typename T::Change>();
  (*request).*T::wantedId = id;
  NetMsgExtension::RequestWithLock(request, *this, [](CompanionDescPanel& self, typename T::Change::Result& reply) {
    auto team = Session::getTeamInfo();
    if (!team) return;
    {
      // The block limits the life of the helper: it is created before the id changes and destroyed
      // right after it, before anyone is notified. Moving the assignment out of the block would
      // leave the helper with the same id at both ends.
      BattlePowerUpHelper power(false);
      // Stores the id from the reply rather than the requested one, so the server has the last
      // word.
      T::equippedId(*team) = reply.*T::changedId;
    }
    NotifierManager::Notify(NotifierManager::NotifyType::Collection);
    self.onChanged();
    // onChanged() and the listeners can run other code, which may have destroyed this panel, so
    // self must be tested before it is used again.
    if (self.isDestroyed()) return;
    self.Invalidate();
    if (auto window = self.template getParent<typename T::Window>()) window->Invalidate();
  });
}

// A riding hero changes to the new vehicle at once, or dismounts.
void VehicleDescPanel::onChanged() {
  auto hero = MainUI::hero();
  auto team = Session::getTeamInfo();
  // A hero on foot isn't put on the vehicle. The new id is already stored at this point: after a
  // change from 21 to 22 this passes true, after a change to 0 it passes false. The team needs no
  // test, because change() has just found one.
  if (auto controls = MainUI::heroControlWidget(); controls && hero && hero->isRiding())
    controls->rideVehicle(team->team->selectedVehicleId != 0);
}

// --- exchanging and locking

template <class T>
void CompanionDescPanel<T>::SetRebuyBtn() {
  auto table = Data::table<typename T::Table>();
  // Without the table nothing counts as offered, and the button explains that instead of failing.
  bool isOffered = table && table->IsReboughtable(*owned_);
  // IsRebuyable() decides if the button is visible at all. The checkers decide if it can be used,
  // each pairing a condition that must hold with the text for when it doesn't.
  GUIHelper::SetActiveAndInteractable(
      Btn_Rebuy, owned_->IsRebuyable(),
      Checkers{make<ButtonChecker>(!T::isSearching(*owned_), Toast::Key("equippet.searching")),
               make<ButtonChecker>(isOffered, Toast::Key("rebuy.notreboughtable")),
               make<ButtonChecker>(!owned_->IsRebought(), Toast::Key("rebuy.alreadyrebought"))});
}

template <class T>
void CompanionDescPanel<T>::OnRebuy() {
  RebuyWindow::showResultEff(owned_, nullptr);
}

template <class T>
void CompanionDescPanel<T>::OnLock() {
  // Asks for the opposite of the stored flag, not for the state that the tab happens to show.
  if (owned_) ReqLock(*this, owned_->Id, !owned_->GetFlag(PetVehicleFlag::Locked));
}

template <class T>
void CompanionDescPanel<T>::ReqLock(WidgetBase& asker, uint64_t id, bool isLocked) {
  // Static, and content with any widget as the asker, so lists can lock an entry without having a
  // panel for it.
  auto request = make<typename T::Lock>();
  request->id = id;
  request->islocked = isLocked;
  NetMsgExtension::RequestWithLock(request, asker, [id](WidgetBase& self, typename T::Lock::Result& reply) {
    auto team = Session::getTeamInfo();
    // The pet or vehicle may be gone by now, in which case there is no flag to set, but the asker
    // is still redrawn.
    if (auto owned = team ? T::find(*team, id) : nullptr) T::setLocked(*owned, reply.islocked);
    self.Invalidate();
  });
}

// The template's member functions are defined in this source file, so other sources can link only
// to the versions instantiated here. Another traits class needs its own line.
template class CompanionDescPanel<PetTraits>;
template class CompanionDescPanel<VehicleTraits>;

// --- PetDescPanel

void PetDescPanel::onWake() {
  // Connects the shared buttons. Without this call the override would leave them without handlers.
  CompanionDescPanel::onWake();
  GUIHelper::AddButtonHandler(Btn_rename, *this, &PetDescPanel::OnRename);
}

void PetDescPanel::onDisable() {
  // Closes both overlays, so that they aren't still open when the panel is shown again.
  setActive(nameChangeWidget, false);
  setActive(detailPanel, false);
}

void PetDescPanel::DoInvalidate() {
  // Runs first because it decides whether Btn_Equip is visible; the code below only decides
  // whether it can be used. Its early return doesn't end this method, hence the same test again.
  CompanionDescPanel::DoInvalidate();
  auto team = Session::getTeamInfo();
  if (!owned() || !team) return;
  // isSearching() is also true for a pet that is back, until its finds have been collected.
  GUIHelper::SetInteractable(Btn_Equip,
                             Checkers{make<ButtonChecker>(!owned()->isSearching(), Toast::Key("equippet.searching"))});
  // Each rename costs one of these items, so their number is also the number of renames left.
  GUIHelper::setParamToLocalString(tmp_petrenameCount, {team->inventory->countMaterial(ItemType::Pet_Rename)});
}

void PetDescPanel::OnRename() {
  auto team = Session::getTeamInfo();
  if (!team || !owned()) return;
  if (team->inventory->countMaterial(ItemType::Pet_Rename) < 1) {
    // Without the item the player is offered the shop, but only if some category of it sells the
    // item; otherwise the press has no effect.
    auto menu = GoToShop::FindMenuCategory(ItemType::Pet_Rename, StoreMenuCategory::None);
    if (menu != StoreMenuCategory::None) GoToShop::Offer("pet.notenoughrename", menu);
  } else if (nameChangeWidget) {
    // The box can stay open while the panel is destroyed or another pet is selected. So the
    // callback tests the panel and keeps the id of the pet for which the box was opened.
    auto confirmed = [self = Live(*this), id = owned()->Id](const Text& name) {
      if (self) self->rename(id, name);
    };
    nameChangeWidget->Show(owned(), confirmed, {});
  }
}

void PetDescPanel::rename(uint64_t petId, const Text& name) {
  auto team = Session::getTeamInfo();
  auto pet = team ? team->findPet(petId) : nullptr;
  if (!pet) return;
  // Compares with the custom name, not with the default name on screen. An empty input for a pet
  // without a custom name therefore ends here too.
  if (name == pet->customName) return Toast::ShowMsg(Toast::Key("name.equals"));
  auto words = BadWordChecker::Instance;
  if (auto bad = words ? words->checkBadWordName(name) : Text(); !bad.isEmpty())
    return Toast::ShowMsg(Toast::KeyWithParam("badwordname.checked", {bad}));
  // Drops a second confirmation while the previous request is open, so one rename isn't paid for
  // twice. No handler here resets openRequest_.
  if (openRequest_) return;
  auto request = make<ChangePetName>();
  request->petId = petId;
  request->nameToChange = name;
  openRequest_ = request;
  // Keeps the request, because the id and the name are taken from it and not from the reply. The
  // selected pet may be another one by then.
  auto onRenamed = [request](PetDescPanel& self, ChangePetName::Result&) {
    auto team = Session::getTeamInfo();
    if (!team) return;
    if (auto pet = team->findPet(request->petId)) pet->customName = request->nameToChange;
    team->inventory->payMaterial(ItemType::Pet_Rename, 1);
    auto world = MainUI::worldProxy();
    // Only the pet that accompanies the hero has a body in the world whose name must change as
    // well.
    auto body = world && request->petId == team->team->selectedPetId ? world->heroPet() : nullptr;
    if (body) body->onNameChanged(request->nameToChange);
    self.Invalidate();
  };
  NetMsgExtension::RequestWithLock(request, *this, onRenamed);
}

// --- plain template

template <class Panel>
static void addParts(Node& node, Panel& panel) {
  // The type is deduced from the member, so the same function adds a PetDescWidget to one panel
  // and a VehicleDescWidget to the other.
  panel.desc = addPlain<std::remove_reference_t<decltype(*panel.desc)>>(node, "desc");
  // The details are just the history line of the description, so desc has to be built before this
  // line can refer to it.
  panel.detailPanel = panel.desc->tmp_history->node();
  panel.Btn_Equip = addPlain<Button>(node, "Btn_TakeAlong");
  panel.Btn_Unequip = addPlain<Button>(node, "Btn_LeaveHere");
  panel.Btn_Detail = addPlain<Button>(node, "Btn_Story");
  panel.Btn_Rebuy = addPlain<Button>(node, "Btn_Swap");
  skipPlainFields(node, {"Tab_lock", "Btn_close", "Btn_Close"});  // the window has its own lock tab
}

void PetDescPanel::plain(Node& node) {
  addParts(node, *this);
  Btn_rename = addPlain<Button>(node, "Btn_NewName");
  auto& button = Btn_rename->node();
  // The caption of the button makes way for a text that includes the number of renames left.
  destroyNow(*button.findBelow("Text"));
  tmp_petrenameCount = PlainParts::addText(button, "count", look.normal);
  PlainParts::localize(*tmp_petrenameCount, "petstatus", "renames");
  nameChangeWidget = addPlain<InputBoxWidget>(node, "newName");
  nameChangeWidget->input->hint->get<PlainLabel>()->setText("New name");
  auto& box = nameChangeWidget->node();
  // Covers the whole panel, so it has to stay hidden until OnRename shows it.
  PlainParts::stretch(box, {0, 0}, {1, 1});
  box.setActive(false);
}

void VehicleDescPanel::plain(Node& node) { addParts(node, *node.get<VehicleDescPanel>()); }

}  // namespace Kelvo
