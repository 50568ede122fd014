/*
 * Adds sales and searches to the shared companion window. Opening a sale or a search closes the
 * other panel and sets the new one as the filter, which then decides which pets are marked in the
 * list. Finds are collected by a server request whose reply ends in onFound(), where the team is
 * updated before the window.
 */
#include "Kelvo/screens/pets/PetWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/pets/PetCombineWidget.h"
#include "Kelvo/screens/pets/PetDescPanel.h"
#include "Kelvo/screens/pets/PetSearchWidget.h"
#include "Kelvo/screens/pets/PetSellWidget.h"
#include "Kelvo/screens/pets/PlainCompanionWindow.h"
#include "Kelvo/screens/pets/SummonWindows.h"
#include "Kelvo/ui/controls/InputBoxWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetWindow)

void PetWindow::plain(Node& node) {
  addPlainCompanionWindow(node, *this);
  GuideInfoBtn::addPlain(node, "info_17");
  desc->nameChangeWidget->node().setIndex(INT_MAX);  // also covers the lock tab
  search = addPlain<PetSearchWidget>(desc->node(), "search");
  PlainParts::stretch(search->node(), {0, 0}, {1, 1});
  search->node().setActive(false);
  searchResult = addPlain<PetSearchResultWidget>(node, "found");
  PlainParts::stretch(searchResult->node(), {0.1f, 0.25f}, {0.9f, 0.75f});
  searchResult->node().setActive(false);
}

void PetWindow::onWake() {
  CompanionWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Search, *this, &PetWindow::OnSearch);
}

void PetWindow::Show(bool show) {
  if (show)
    for (Live<WidgetBase> panel : std::initializer_list<Live<WidgetBase>>{sell, search, searchResult})
      if (panel) panel->Show(false);
  CompanionWindow::Show(show);
  // Without a selected pet no tutorial page is requested.
  if (auto tutorial = TutorialMgr::Instance; tutorial && show && selected())
    for (auto page : {TutorialInfoType::Info_17, TutorialInfoType::Info_18}) tutorial->ShowTutorial(node(), page);
}

bool PetWindow::Close() {
  // The members have different types, so the list names the base type to which each is converted.
  // The order sets which panel closes first: with a search and its result both open, the search
  // goes first, and the window closes only on the third call.
  for (Live<WidgetBase> panel : std::initializer_list<Live<WidgetBase>>{sell, search, searchResult})
    if (panel && panel->isActive()) {
      panel->Close();
      return false;
    }
  return CompanionWindow::Close();
}

void PetWindow::processEndPeriodCheck() {
  if (search) search->Show(false);
  if (searchResult) searchResult->Show(false);
  CompanionWindow::processEndPeriodCheck();
}

// --- the list

// A tap on a pet that is back from a search always collects its finds.
void PetWindow::onClicked(const Owned& pet) {
  pet->isSearchingFinished() ? RecvSearchingResult(pet) : CompanionWindow::onClicked(pet);
}

bool PetWindow::isMarked(const Owned& pet) const {
  // While a panel is the filter, a mark means that the panel has picked the pet.
  auto panel = filter();
  return panel ? panel->IsSelected(pet) : CompanionWindow::isMarked(pet);
}

// --- sales

void PetWindow::OnSell() {
  if (search && search->isActive()) search->Close();
  if (searchResult) searchResult->Show(false);
  if (!sell) return;
  // A second press on the sell button closes the panel again.
  if (sell->isActive()) {
    sell->Close();
    return;
  }
  sell->Show(true);
  setFilter(sell);
  InvalidateNow();
}

void PetWindow::onSoldMany(const List<Owned>&) {
  if (!selected()) return;
  Invalidate();
  // The sold pets must have left the team by now, or selling the last one wouldn't lead to the
  // summon window.
  if (auto team = Session::getTeamInfo(); team && !team->hasPet()) OnSummon();
}

// --- searches

void PetWindow::OnSearch() {
  if (sell && sell->isActive()) sell->Close();
  if (searchResult) searchResult->Show(false);
  if (!search || !selected()) return;  // the player has no pets
  search->Show(true);
  setFilter(search);
  Invalidate();
}

void PetWindow::RecvSearchingResult(const Owned& pet) {
  auto request = make<RecvSearchPet>();
  request->petId = pet->Id;
  // The handler keeps the id and not the pet, which is looked up again because it may have left
  // the team before the reply.
  NetMsgExtension::RequestWithLock(request, *this, [id = pet->Id](PetWindow& self, RecvSearchPet::Result& reply) {
    self.onFound(id, reply.reward);
  });
}

// Team and reward are updated before the isDestroyed() check, since they don't depend on a window
// to show them. A null reward means no finds and gives a toast instead of the result panel.
void PetWindow::onFound(uint64_t petId, const Ref<RewardInfo>& reward) {
  auto team = Session::getTeamInfo();
  auto pet = team ? team->findPet(petId) : nullptr;
  if (pet) pet->stopSearching();
  Session::applyReward(reward);
  if (isDestroyed()) return;
  if (!reward)
    Toast::ShowMsg(Toast::Key("petsearch.noreward"));
  else if (searchResult)
    searchResult->Set(reward, pet);
  Invalidate();
}

}  // namespace Kelvo
