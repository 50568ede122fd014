/*
 * Shows the remaining play time of a content and offers to buy more. Init chooses the content and
 * hides the widget unless its tickets are counted as time; UpdateElapsedSec then subtracts the
 * time since entry from what the team has left today. Init must come first, because contentType_
 * decides whose time is read and sold.
 */
#include "Kelvo/screens/rooms/DungeonTicketTimerWidget.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/dungeons/BuyTickets.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(DungeonTicketTimerWidget)

void DungeonTicketTimerWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{250, 36};
  setFixedLayout(node, size);
  addPlate(node, "back", look.panel).round = look.round;
  tmp_labelTimer = addText(node, "time", {}, {90, size.y}, look.normal);
  pin(tmp_labelTimer->node(), {0, 0.5f}, {});
  // Of the 250 units the time takes 90; the other 160 hold the button with 90 and the count with
  // 66.
  auto& more = addPart(node, "objMoreTime", {}, {size.x - 90, size.y});
  pin(more, {1, 0.5f}, {});
  objMoreTime = more;
  Btn_BuyTicket = addTextButton(more, "Btn_BuyTicket", {}, {90, size.y - 6}, "More");
  pin(Btn_BuyTicket->node(), {0, 0.5f}, {});
  tmp_remain_moreTimeItem = addText(more, "left", {}, {66, size.y}, look.small);
  pin(tmp_remain_moreTimeItem->node(), {1, 0.5f}, {});
}

void DungeonTicketTimerWidget::onWake() {
  SceneHelper::setActive(objMoreTime, true);
  GUIHelper::AddButtonHandler(Btn_BuyTicket, *this, &DungeonTicketTimerWidget::OnBuy);
}

void DungeonTicketTimerWidget::Init(ContentType contentType) {
  contentType_ = contentType;
  // Must be reset for a new stay, or UpdateElapsedSec would ignore its calls.
  isExiting = false;
  auto rules = Data::row<ContentsUnlockTable>(contentType);
  node().setActive(rules && rules->ticketType == TicketType::Time);
  UpdateMoreTimeItemCount();
}

// Time that was played before the current game day isn't counted.
void DungeonTicketTimerWidget::UpdateElapsedSec(uint32_t startUsec, uint32_t endUsec) {
  auto team = Session::getTeamInfo();
  if (!team || isExiting) return;
  int today = TimeUtil::getGameDay();
  // The end of yesterday is the start of today. A player who entered 600 s before it and is now
  // 300 s past it has used 300 s, so 3600 s become 3300 s.
  auto since = std::max<uint32_t>(startUsec, TimeUtil::CalcEndOfDayInUSec(today - 1));
  // The values are unsigned: without the comparison, an end before the start would wrap to a huge
  // number.
  int64_t used = endUsec > since ? endUsec - since : 0;
  int64_t left = team->GetTicketRemain(contentType_, today) - used;
  DoSetRemainSec(double(left), left < 60 && !secOnly ? "{1:00}" : Text());
  GUIHelper::SetInteractable(Btn_BuyTicket, true);
  UpdateMoreTimeItemCount();
}

void DungeonTicketTimerWidget::UpdateMoreTimeItemCount() {
  BuyTickets::ShowRemaining(tmp_remain_moreTimeItem, contentType_);
}

void DungeonTicketTimerWidget::OnBuy() {
  // The widget may be gone when this runs, hence the test of self; the character window is
  // refreshed in either case.
  BuyTickets::confirmAndBuy(contentType_, [self = Live(*this)] {
    if (self) self->UpdateMoreTimeItemCount();
    DungeonStages::refreshCharacterWindow();
  });
}

}  // namespace Kelvo
