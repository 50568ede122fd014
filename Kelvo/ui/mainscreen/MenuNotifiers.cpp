/*
 * Computes the numbers for two kinds of badges. MenuNotifierWidget adds up Check() of the badges
 * below childParent, and a loop started by onEnable() invalidates it and them.
 * ContentNotifierWidget gives 0 or 1: a locked feature counts 0, then a ticket type is enough for
 * 1, and only without one does the time of day decide.
 */
#include "Kelvo/ui/mainscreen/MenuNotifiers.h"

#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(MenuNotifierWidget, ContentNotifierWidget)

const std::vector<Live<NotifierWidget>>& MenuNotifierWidget::Childs() {
  if (std::exchange(collected_, true)) return childs_;
  // This badge may be among those found, and counting it would make Check() call itself without
  // end.
  for (auto& badge : (childParent ? *childParent : node()).getBelow<NotifierWidget>(true))
    if (badge.get() != this) childs_.push_back(badge);
  return childs_;
}

int MenuNotifierWidget::Check() {
  int sum = 0;
  for (auto& badge : Childs())
    if (badge) sum += badge->Check();
  return sum;
}

void MenuNotifierWidget::onBegin() {
  if (!childParent) childParent = node();
  NotifierWidget::onBegin();
}

void MenuNotifierWidget::onEnable() { start(refresh()); }

Routine MenuNotifierWidget::refresh() {
  constexpr float period = 60;
  while (true) {
    Invalidate();
    for (auto& badge : Childs())
      if (badge) badge->Invalidate();
    co_await seconds(period);
  }
}

int ContentNotifierWidget::Check() {
  auto store = ContentsUnlockStore::Instance;
  UnlockParamType lockedBy{};
  if (!store || store->getState(contentType, true, lockedBy) == ContentLockState::Lock) return 0;
  auto data = store->getUnlockData(contentType);
  if (data && data->ticketType != TicketType::None) return 1;
  auto [seconds, day] = TimeUtil::getSecsOfDay();
  auto times = Data::table<FieldInfoTable>();
  return times && times->IsAvailableTimeOfTimedContents(contentType, seconds, day) ? 1 : 0;
}

}  // namespace Kelvo
