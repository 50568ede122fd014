/*
 * Runs the list, selection and actions that the pet and vehicle windows share, with the traits
 * class T supplying what differs. A tap in the list goes to the open selection panel if there is
 * one, and otherwise through Select to a redraw. DoInvalidate first settles selected_ against the
 * current team, and then updates the list, the lock tab, the details and the model from it. The
 * filtered and sorted list is also handed to the sell panel.
 */
#include "Kelvo/screens/pets/CompanionWindow.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/PeriodItemManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/pets/CompanionNotifier.h"
#include "Kelvo/screens/pets/PetCombineWidget.h"
#include "Kelvo/screens/pets/PetDescPanel.h"
#include "Kelvo/screens/pets/PetSellWidget.h"
#include "Kelvo/screens/pets/SummonWindows.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/game/VehicleBtn.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {

template <class T>
void CompanionWindow<T>::onWake() {
  GUIHelper::AddButtonHandler(Btn_Summon, *this, &CompanionWindow::OnSummon);
  GUIHelper::AddButtonHandler(Btn_Sell, *this, &CompanionWindow::OnSell);
  GUIHelper::AddButtonHandler(Btn_Combine, *this, &CompanionWindow::OnCombine);
  // The handler doesn't flip the tab itself. DoInvalidate sets it from the record's Locked flag,
  // so it changes only once the record has.
  if (Tab_Lock) Tab_Lock->callback.add(*this, [](CompanionWindow& self, TabMenu&) { self.OnLockToggle(); });
  if (Tab_SortDesc)
    Tab_SortDesc->callback.add(*this, [](CompanionWindow& self, TabMenu& tab) {
      // No record stands behind this tab, so it is flipped here, before the sorting reads it.
      tab.setSelected(!tab.selected());
      self.OnSort();
    });
  if (sell)
    sell->onSoldCallback = [self = Live(*this)](const List<Owned>& sold) {
      if (self) self->onSoldMany(sold);
    };
  if (auto periods = PeriodItemManager::Instance)
    T::expiry(*periods).add(*this, [](CompanionWindow& self) {
      if (self.isActive()) self.processEndPeriodCheck();
    });
}

template <class T>
void CompanionWindow<T>::Show(bool show) {
  auto team = Session::getTeamInfo();
  // The combine page covers the whole window, so it is hidden whenever the window opens.
  if (show) SceneHelper::setActive(combineWidget, false);
  if (show && team) {
    // Chosen before the list is built, because the list marks the selected entry.
    selected_ = T::equippedOrFirst(*team);
    InvalidateList();
    if (list) list->setPos(0);
    CompanionNotifier<T>::setSeen(*team);
  } else if (modelViewer) {
    // Also reached when the window opens without a team.
    modelViewer->Cleanup();
  }
  WidgetWindow::Show(show);
}

// The selected one may no longer exist, and a reconnect creates new records.
template <class T>
void CompanionWindow<T>::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  if (selected_) selected_ = T::find(*team, selected_->Id);
  if (!selected_) selected_ = T::equippedOrFirst(*team);
  // isMarked compares with selected_, so the record must be settled before this call.
  InvalidateList();
  SceneHelper::setActive(desc, bool(selected_));
  SceneHelper::setActive(Tab_Lock, bool(selected_));
  if (!selected_) {
    if (modelViewer) modelViewer->Cleanup();
    return;
  }
  if (Tab_Lock) Tab_Lock->setSelected(selected_->GetFlag(PetVehicleFlag::Locked));
  if (desc) desc->Set(selected_);
  if (modelViewer) T::load(*modelViewer, selected_);
}

// --- the list

template <class T>
bool CompanionWindow<T>::comesBefore(const typename T::Schema& a, const typename T::Schema& b, bool lowestFirst) {
  auto gradeOf = [](auto& owned) {
    // Records without a table row are sorted as GradeType::None.
    auto row = owned.data();
    return row ? row->grade : GradeType::None;
  };
  // For grades 2 and 4, (2 < 4) == false puts 4 first, and with lowestFirst 2 comes first. Equal
  // grades must not get here: with lowestFirst off, the comparison would be true both ways round,
  // which breaks the strict order that std::sort requires.
  if (auto one = gradeOf(a), other = gradeOf(b); one != other) return (one < other) == lowestFirst;
  if (a.type != b.type) return (a.type.view() < b.type.view()) == lowestFirst;
  return a.Id < b.Id;
}

template <class T>
void CompanionWindow<T>::InvalidateList() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  auto shown = T::ownedBy(*team);
  bool isSelling = sell && sell->isActive();
  auto panel = filter();
  shown.removeIf([&](auto& owned) {
    // Locked ones are left out only while the sell panel is open; the second condition leaves the
    // choice to the panel itself.
    return (isSelling && owned->GetFlag(PetVehicleFlag::Locked)) ||
           (panel && panel->RemoveIfSelected() && panel->IsSelected(owned));
  });
  bool lowestFirst = Tab_SortDesc && Tab_SortDesc->selected();
  std::sort(shown.begin(), shown.end(), [=](auto& a, auto& b) { return comesBefore(*a, *b, lowestFirst); });
  // Set before the return below, so the sell panel gets its entries even without a list.
  if (sell) sell->sortedList = shown;
  if (!list) return;
  bool hasAny = !T::ownedBy(*team).isEmpty();  // all of them may be locked or selected for sale
  list->setEmptyText("etcmsg", hasAny ? "nothinghere" : T::noneKey);
  list->show<typename T::Button>(*this, shown, [](CompanionWindow& self, const Owned& owned, auto& button) {
    button.Set(owned);
    button.SetSelected(self.isMarked(owned));
    button.callback = whileAlive(self, &CompanionWindow::onClicked);
  });
}

template <class T>
void CompanionWindow<T>::onClicked(const Owned& owned) {
  // The panel takes the tap completely, and the selection of the window stays as it is.
  if (auto panel = filter()) return panel->AddSelected(owned);
  Select(owned);
}

template <class T>
void CompanionWindow<T>::Select(const Owned& owned) {
  auto team = Session::getTeamInfo();
  // Tapping the selected one again does nothing, which avoids loading its model anew. Null passes
  // this check and picks a default below.
  if (!team || (owned && selected_ && owned->Id == selected_->Id)) return;
  selected_ = owned ? owned : T::equippedOrFirst(*team);
  Invalidate();
}

// --- actions

template <class T>
void CompanionWindow<T>::OnLockToggle() {
  if (!selected_) return;
  // Only the id is kept for the confirmation, since the record may have been replaced by the time
  // the player answers.
  uint64_t id = selected_->Id;
  if (!Tab_Lock->selected()) return T::DescPanel::ReqLock(*this, id, true);
  MessageWindow::ask("unlockconfirm", *this, [id](CompanionWindow& self) { T::DescPanel::ReqLock(self, id, false); });
}

template <class T>
void CompanionWindow<T>::OnCombine() {
  if (!combineWidget || ContentsLockManager::isLocked(T::combineLock)) return;
  combineWidget->Set([self = Live(*this)] {
    if (self) self->onCombined();
  });
}

template <class T>
void CompanionWindow<T>::onCombined() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // The selected one may have been used up as material. The first in the team's own order replaces
  // it here, not the equipped one.
  if (selected_ && !T::find(*team, selected_->Id)) selected_ = T::ownedBy(*team).get(0);
  Invalidate();
}

template <class T>
void CompanionWindow<T>::OnSummon() {
  WindowManager::open<typename T::SummonWindow>();
}

template <class T>
void CompanionWindow<T>::processEndPeriodCheck() {
  SceneHelper::setActive(desc, false);
  if (sell) sell->Show(false);
  // With nothing selected, DoInvalidate falls back to the equipped one or the first. The sell
  // panel is closed before that, so the list is rebuilt for normal browsing.
  selected_ = nullptr;
  Invalidate();
}

// The member bodies are in this source file, so a further traits class needs its own line here.
template class CompanionWindow<PetTraits>;
template class CompanionWindow<VehicleTraits>;

}  // namespace Kelvo
