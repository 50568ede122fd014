/*
 * Keeps reminders up to date and hands out the visible ones. While a battle stage is active, the
 * list holds the pet reminder, and a loop looks at it every ten seconds. PetSearching remembers
 * the searching pet that ends first and counts those already finished; when the remembered one has
 * finished, the next update shows a toast and looks for its successor.
 */
#include "Kelvo/platform/GameNotificationManager.h"

#include <algorithm>

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// --- pets

using State = IGameNotificationItem::NotificationState;
static constexpr auto finished = "petsearch.finished";

State PetSearching::GetState() const { return searchingPet_ ? State::Show : State::Waiting; }
Text PetSearching::GetTitle() const { return LocalStringMgr::getString("toasts", finished); }
Text PetSearching::GetDesc() const { return format("Finished: {0}", finishedCount_); }
uint32_t PetSearching::GetEndTime() const { return searchingPet_ ? searchingPet_->searchEndTime.value : 0; }

void PetSearching::Update() {
  // Must come before the reset, as the pet of the last update is the one to announce.
  if (searchingPet_ && searchingPet_->isSearchingFinished()) Toast::ShowMsg(Toast::Key(finished));
  searchingPet_ = nullptr;
  finishedCount_ = 0;
  auto team = Session::getTeamInfo();
  if (!team) return;
  for (auto& pet : team->petList) {
    if (!pet->isSearching()) continue;
    if (pet->isSearchingFinished())
      ++finishedCount_;
    else if (!searchingPet_ || pet->searchEndTime.value < searchingPet_->searchEndTime.value)
      searchingPet_ = pet;
  }
}

void PetSearching::OnClick() { WindowManager::open("PetWindow", true); }

// --- all reminders

Routine GameNotificationManager::Init() {
  start(refresh());
  co_return;
}

Routine GameNotificationManager::refresh() {
  while (true) {
    auto now = TimeUtil::GetCurrentUSec();
    items_.removeIf([&](auto& item) {
      // Without a searching pet the end time is 0, so the item is updated in each round and finds
      // a new search by itself.
      if (item->GetEndTime() >= now) return false;
      item->Update();
      return item->GetState() == State::Invalid;
    });
    co_await seconds(10);
  }
}

void GameNotificationManager::FireListUpdated() {
  Items shown = empty;
  for (auto& item : items_)
    if (item->GetState() == State::Show) shown.add(item);
  // Stable, so equal priorities keep the order of items_.
  std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return a->GetPriority() > b->GetPriority(); });
  OnListUpdated.raise(shown);
}

}  // namespace Kelvo
