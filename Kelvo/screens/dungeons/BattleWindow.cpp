/*
 * Shared behaviour of the battle lobbies: toggling tabs for rules and rewards, closing in steps,
 * and enter buttons that depend on opening hours and tickets. Tab clicks arrive in onTabChange,
 * which passes them to the virtual onShowRule and onShowRewarInfo. Derived windows call
 * InvalidateContentStatus when they redraw. Once that has found the opening hours of a field,
 * onFrame redraws the window whenever the second of the day changes.
 */
#include "Kelvo/screens/dungeons/BattleWindow.h"

#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(BattleWindow)

void BattleWindow::plain(Node& node) {
  CloseWindowBtn::addPlain(node, "close");
  auto& rules = addPlain<Label>(node, "rules");
  rules.colour = look.faint;
  auto& window = *node.get<BattleWindow>();
  // The label is its own container here, so toggling RuleObj hides and shows the text itself.
  window.tmp_rule = rules;
  window.RuleObj = rules.node();
  skipPlainFields(node, {"hours"});
  auto& values = node.add<OpenInfoBar>();
  values.coin = values.cash = true;
}

void BattleWindow::onWake() {
  for (auto& tab : {Btn_Rule, Btn_RewardInfo})
    if (tab) tab->callback.add(*this, [](BattleWindow& self, TabMenu& pressed) { self.onTabChange(pressed); });
}

// --- rules and rewards

// Clicking an open tab again closes its page, and so does clicking the other tab.
void BattleWindow::onTabChange(Live<TabMenu> tab) {
  // A tab opens only if it was pressed and isn't selected yet. With the rewards open, pressing the
  // rules tab gives showRule true and showRewards false; pressing it again gives false for both. A
  // null `tab` closes both.
  auto toggles = [&](const Live<TabMenu>& one) { return one && tab == one && !one->selected(); };
  bool showRule = toggles(Btn_Rule), showRewards = toggles(Btn_RewardInfo);
  if (Btn_Rule) Btn_Rule->setSelected(showRule);
  if (Btn_RewardInfo) {
    Btn_RewardInfo->setSelected(showRewards);
    onShowRewarInfo(showRewards);
  }
  onShowRule(showRule);
}

// The base class has no reward panel to show, so it only closes the rules to make room.
void BattleWindow::onShowRewarInfo(bool show) {
  if (!show) return;
  SceneHelper::setActive(RuleObj, false);
  if (Btn_Rule) Btn_Rule->setSelected(false);
}

void BattleWindow::onShowRule(bool show) {
  if (show) onShowRewarInfo(false);
  SceneHelper::setActive(RuleObj, show);
}

void BattleWindow::Show(bool show) {
  // Forgetting the request lets requestOnce send again. This happens on showing as well as on
  // hiding.
  openRequest_ = nullptr;
  if (show) {
    onShowRule(false);
    // This reaches onShowRewarInfo only if there is a reward tab; the direct call after it covers
    // windows without one.
    onTabChange(nullptr);
    onShowRewarInfo(false);  // still open if the field ended while they were shown
  }
  WidgetWindow::Show(show);
}

bool BattleWindow::Close() {
  // Open rules use up the first call, then closeCallback may refuse, and only after both does the
  // window close. In the first two cases the caller gets false.
  if (RuleObj && RuleObj->active()) {
    RuleObj->setActive(false);
    if (Btn_Rule) Btn_Rule->setSelected(false);
    return false;
  }
  if (closeCallback && closeCallback()) return false;
  if (Btn_Rule) Btn_Rule->setSelected(false);
  return WidgetWindow::Close();
}

// Closes the window through the main screen, which would otherwise show it again after the next waiting room.
void BattleWindow::OnCloseWindowBtn() {
  if (auto menu = MainUI::mainMenuWindow()) menu->CloseBattleWindow(false);
}

void BattleWindow::SelectField(const Text& fieldId) { SelectField(Data::row<FieldTable>(fieldId)); }

void BattleWindow::setTitle(const Text& dungeonId) {
  if (tmp_title) tmp_title->setText(FieldDescTool::buildFieldName(dungeonId));
}
void BattleWindow::setRule(const Text& dungeonId) {
  if (tmp_rule) tmp_rule->setText(FieldDescTool::buildDungeonDesc(dungeonId));
}

// --- opening hours and tickets

// Updates the buttons when opening hours begin or end.
void BattleWindow::onFrame() {
  if (!needsUpdateRemainSec_) return;
  int second = TimeUtil::getSecsOfDay().first;
  // std::exchange stores the new second and returns the old one, so many frames within a second
  // cause one redraw. The initial -1 makes the first one count as a change.
  if (std::exchange(lastSecsUpdated_, second) != second) DoInvalidate();
}

// Checks the hours first and the tickets second, so if both fail, the reason set last is the one
// about tickets. A check whose table row or team is missing is skipped and blocks nothing.
bool BattleWindow::InvalidateContentStatus(ContentType type, const Text& fieldId, Live<Label> remainTime,
                                           Live<Label> remainTickets, const List<Live<Button>>& btns) {
  bool open = true;
  auto block = [&](const char* toast) {
    for (auto& button : btns) GUIHelper::SetInteractable(button, false, Toast::Key(toast));
    open = false;
  };
  auto [second, day] = TimeUtil::getSecsOfDay();
  if (auto field = Data::row<FieldInfoTable>(fieldId)) {
    auto times = FieldInfoDataExtension::GetRemainSecsToStart(field, second, day);
    SceneHelper::setActive(hours, bool(times));
    if (times)
      UITimeUpdater::SetContentTime(remainTime, times->inPeriod, times->secsToStart, times->secsToEnd);
    else if (remainTime) {
      UITimeUpdater::Stop(remainTime);
      remainTime->setText("-");
    }
    if (!FieldInfoDataExtension::IsAvailableTime2(field, second, day)) block("notavailable_period");
    // Stays set from here on, since the clock can move into or out of the opening hours while the
    // window is open.
    needsUpdateRemainSec_ = true;
  }
  auto team = Session::getTeamInfo();
  if (auto rules = Data::row<ContentsUnlockTable>(type); rules && team) {
    int remaining = team->GetTicketRemain(type, TimeUtil::getGameDay());
    bool byTime = rules->ticketType == TicketType::Time;
    if (remainTickets && rules->defaultTickets > 0 && rules->ticketType != TicketType::None) {
      // If both labels are the same one, the countdown started above must stop, or it would write
      // over the ticket text.
      UITimeUpdater::Stop(remainTickets);
      remainTickets->setText(byTime ? TimeStringUtil::GetTimeString(remaining, TimeStringUtil::fmtStr().plain)
                                    : format("{0}/{1}", remaining, rules->defaultTickets));
    }
    // This also lifts a block set for the hours above: the buttons are enabled again at the end,
    // unless no tickets remain.
    if (type == ContentType::Battle_BossDungeon) open = true;  // open at all hours, as long as the player has tickets
    if (remaining == 0 && rules->ticketType != TicketType::None)
      block(byTime ? "insufficient_ticket_time" : "insufficient_ticket");
  }
  if (open)
    for (auto& button : btns) GUIHelper::SetInteractable(button, true);
  return open;
}

}  // namespace Kelvo
