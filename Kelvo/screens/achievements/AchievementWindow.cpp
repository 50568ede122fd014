/*
 * Lists the achievements or daily missions of one category under a row of tabs and lets the player
 * claim rewards singly or all at once. refreshList() groups and sorts the table rows, and
 * DoInvalidate() draws the tabs and the selected group from the result. Sorting happens when the
 * window opens and after a claim; choosing a tab or receiving progress just redraws, so rows keep
 * their places meanwhile. Show() must therefore refresh before the first drawing.
 */
#include "Kelvo/screens/achievements/AchievementWindow.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/achievements/AchievementListItem.h"
#include "Kelvo/screens/achievements/AchievementManager.h"
#include "Kelvo/screens/achievements/AchievementNotifiers.h"
#include "Kelvo/screens/achievements/Goals.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AchievementTab, AchievementWindowBase, AchievementWindow, DailyMissionWindow)

// --- AchievementTab

void AchievementTab::plain(Node& node) {
  node.add<TabMenu>();
  TabMenu::plain(node);
  tmp_text.add(node.getBelow<PlainLabel>(true).front());
  notifier = addPlain<AchievementNotifierWidget>(node, "badge");
}

// Called for each tab at every redraw, so it must replace all that an earlier call has set.
void AchievementTab::Set(AchievementCategory category, bool selected, Callback<AchievementCategory> callback) {
  category_ = category;
  callback_ = std::move(callback);
  for (auto& label : tmp_text)
    if (label) label->setText(LocalStringMgr::getString("achievementcategories", toText(category)));
  if (notifier) {
    notifier->category = category;
    notifier->Invalidate();
  }
  auto menu = node().get<TabMenu>();
  if (!menu) return;
  // Without this, handlers would pile up with each redraw and one tap would select the category
  // several times.
  menu->callback.clear();
  menu->callback.add(*this, [](AchievementTab& self, TabMenu&) { self.OnSelected(); });
  menu->setSelected(selected);
}

void AchievementTab::OnSelected() {
  auto callback = callback_;  // copied, since the callback sets this tab again
  if (callback) callback(category_);
}

// --- AchievementWindowBase

void AchievementWindowBase::plain(Node& node, AchievementType type) {
  auto& window = *node.get<AchievementWindowBase>();
  auto& tabs = create("tabGrid", &node);
  tabs.add<Rect>().setSize({look.column, 3 * look.line});
  window.tabGrid = addPlainStrip<AchievementTab>(tabs, {110, look.line});
  // Set on the cell from which the strip makes its tabs. With empty types the badge would stay
  // hidden, since Check() returns 0.
  window.tabGrid->cell->get<AchievementTab>()->notifier->types = {Goals::kindOf(type).badge};
  tabs.get<GridLayout>()->setStretches(true);
  window.achievementGrid = addPlainGrid(node, "achievementGrid", {400, AchievementListItem::plainHeight});
}

void AchievementWindowBase::onWake() {
  GUIHelper::AddButtonHandler(Btn_ReceiveAll, *this, &AchievementWindowBase::OnReceiveAll, "achieve_reward");
  if (auto manager = AchievementManager::instance) manager->onUpdated.add(*this, &AchievementWindowBase::Invalidate);
}

void AchievementWindowBase::Show(bool show) {
  if (!show) return WidgetWindow::Show(false);
  if (!Session::getTeamInfo()) return;
  // A claimable reward takes precedence over the category that the caller asked for, so the window
  // opens where there is something to take. Without either, it opens at Battle.
  if (auto record = Goals::all(type_).getIf(Goals::canClaim))
    param = Data::row<AchievementTable>(record->achievementId())->category;
  selectedCategory_ = param.has_value() ? getParam<Param>() : AchievementCategory::Battle;
  refreshList();
  WidgetWindow::Show(true);
  showFirst();
}

// Scrolls to the top and removes the notices of this category, which the player now sees.
void AchievementWindowBase::showFirst() {
  if (achievementGrid) achievementGrid->setPos(0);
  if (auto notices = IngamePushManager::Instance)
    notices->RemoveByData(Goals::kindOf(type_).notice, toText(selectedCategory_));
}

// Draws at once instead of waiting for a later update, so that the list is already the new one
// when it scrolls to the top.
void AchievementWindowBase::selectCategory(AchievementCategory category) {
  selectedCategory_ = category;
  DoInvalidate();
  showFirst();
}

const AchievementWindowBase::Rows& AchievementWindowBase::getAllList() const {
  auto table = Data::table<AchievementTable>();
  return type_ == AchievementType::DailyMission ? table->getDailyMission() : table->getAchievementList();
}

// A category without goals gives an empty list. Looking it up with find() avoids adding an entry,
// which would appear as an empty tab.
AchievementWindowBase::Rows AchievementWindowBase::getList(AchievementCategory category) const {
  auto found = tables_.find(category);
  return found == tables_.end() ? Rows(empty) : found->second;
}

void AchievementWindowBase::refreshList() {
  tables_.clear();
  // try_emplace makes a list for the first goal of a category and returns the existing one for the
  // others. Goals of category None appear nowhere.
  for (auto& goal : getAllList())
    if (goal->category != AchievementCategory::None) tables_.try_emplace(goal->category, empty).first->second.add(goal);
  // The order of these values is the order in the list. A completed, a begun, an unbegun and a
  // claimable goal are shown as claimable, begun, unbegun, completed; the stable sort keeps the
  // table's order within each group.
  enum Place { Claimable, Begun, Ahead, Over };
  auto placeOf = [](auto& goal) {
    auto record = Goals::find(*goal);
    return !record ? Ahead : record->isCompletable() ? Claimable : record->isCompleted() ? Over : Begun;
  };
  for (auto& [category, goals] : tables_) std::ranges::stable_sort(goals, {}, placeOf);
}

bool AchievementWindowBase::checkRewardAble() const { return Goals::all(type_).any(Goals::canClaim); }

void AchievementWindowBase::DoInvalidate() {
  if (tabGrid) {
    List<AchievementCategory> categories = empty;
    for (auto& [category, goals] : tables_) categories.add(category);
    tabGrid->show<AchievementTab>(*this, categories, [](AchievementWindowBase& self, auto category, auto& tab) {
      tab.Set(category, category == self.selectedCategory_, whileAlive(self, &AchievementWindowBase::selectCategory));
    });
  }
  if (achievementGrid) achievementGrid->show<AchievementListItem>(getList(selectedCategory_));
  // Looks at all categories, not just the visible one, as the request of OnReceiveAll() names the
  // type alone.
  SceneHelper::setActive(Btn_ReceiveAll, checkRewardAble());
  WidgetWindow::DoInvalidate();
}

// --- rewards

void AchievementWindowBase::onReceiveReward() {
  // The claim has changed the state of a goal, so the groups must be sorted again before they are
  // drawn.
  refreshList();
  DoInvalidate();
}

// Asks for all rewards of this type; the records change when the reply arrives.
void AchievementWindowBase::OnReceiveAll() {
  auto onReply = [](AchievementWindowBase& self, ReceiveAchievementRewardAll::Result& reply) {
    if (reply.newsteps.isEmpty() && reply.rewards.isEmpty()) return;
    auto& kind = Goals::kindOf(self.type_);
    // The new steps must be stored before the badge is checked, or it would still find the claimed
    // rewards.
    for (auto& goal : reply.newsteps) Goals::setStep(self.type_, goal->achievementId(), goal->step);
    NotifierManager::Notify(kind.badge);
    for (auto& reward : reply.rewards) Session::applyReward(reward);
    Toast::ShowMsg(Toast::KeyWithParam(kind.allClaimedToast, {reply.rewards.size()}));
    // The reply may come after the window is gone. Steps and rewards are applied even then, and
    // just the redraw is left out.
    if (!self.isDestroyed()) self.onReceiveReward();
  };
  auto request = make<ReceiveAchievementRewardAll>();
  request->achievementType = type_;
  NetMsgExtension::RequestWithLock(request, *this, onReply);
}

}  // namespace Kelvo
