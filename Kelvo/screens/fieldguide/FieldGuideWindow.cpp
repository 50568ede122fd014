/*
 * Runs the field guide window: tabs for the types, a list, a detail page and the special reward.
 * Choosing a tab fills the list, whose selection then fills the page. Server news, a new week or a
 * new seed first change the shared field guide data and then refill or redraw the window from it.
 * The receiver for counts works independently of an open window, so progress and badges stay
 * current while it is closed. Requests update the team before the redraw that follows them.
 */
#include "Kelvo/screens/fieldguide/FieldGuideWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/fieldguide/FieldGuideDescTool.h"
#include "Kelvo/screens/fieldguide/FieldGuideDetailWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideListWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideNotifiers.h"
#include "Kelvo/screens/items/details/ItemTooltip.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(FieldGuideWindow)

using Badge = NotifierManager::NotifyType;

// Enters the new week if the device's clock was still in the old one when the server announced it. Returns whether the
// entries have changed.
static bool updateWeek() {
  auto team = Session::getTeamInfo();
  // A true result from checkFieldGuideWeeks means that there is nothing to update.
  if (!team || !team->fieldGuideInfo || team->checkFieldGuideWeeks()) return false;
  // A copy, so that the argument below doesn't refer into the object being updated. Its phase is
  // then used to choose the entries again.
  auto season = team->fieldGuideInfo->seasonInfo;
  team->fieldGuideInfo->UpdateSeasonInfo(season);
  FieldGuideInfo::UpdateSeedData(season.phase, team->fieldguideStartLevel());
  return true;
}

// --- GlobalNetReceiver

void FieldGuideWindow::GlobalNetReceiver::init() {
  // Created on the first call and kept until the program ends. Later calls register the same
  // object.
  static const auto receiver = std::make_unique<GlobalNetReceiver>();
  if (auto client = GameClient::Instance()) client->addReceiveFilter(*receiver);
}

void FieldGuideWindow::GlobalNetReceiver::OnMsg(const Ref<NetMsgResult>& message) {
  // Other messages give null here and are ignored.
  auto news = message.as<FieldGuide_UpdateCompletingCount>();
  auto team = news ? Session::getTeamInfo() : nullptr;
  if (!team || !team->fieldGuideInfo) return;
  // Comes before the counts are applied, so that they are added to the new week and not to the one
  // that has ended.
  updateWeek();
  // Writes changed counts back into the guide's data. The same function serves for both callbacks,
  // and the type isn't needed because the id identifies the entry.
  auto store = [&](int id, FieldGuideType, int week, const List<int>& counts) {
    team->fieldGuideInfo->UpdateSchema(id, week, counts);
  };
  // If nothing was applied, neither the window nor the badge needs a redraw.
  if (!team->applyFieldGuideCompletingCount(news->type, news->tid, news->addCount, store, store)) return;
  onCounted.raise();
  NotifierManager::Notify(Badge::Fieldguide);
}

// --- plain template

void FieldGuideWindow::plain(Node& node) {
  tabs = addPlain<TabMenuGroupWidget>(node, "tabs");
  auto tab = tabs->node().getBelow<TabMenu>(true).front();
  tab->notifier = addPlain<FieldguideNotifierWidget>(tab->node(), "badge");
  // The type of entries isn't set here; initNotifier sets it for each tab.
  tab->notifier->types = {Badge::Fieldguide};
  // Takes up the remaining space of the screen, which only lists do.
  auto& entries = addPlainGrid(node, "list", {400, FieldGuideListItem::plainHeight});
  list = entries.scroll->node().add<FieldGuideListWidget>();
  list->grid = entries;
  detail = addPlain<FieldGuideDetailWidget>(node, "page");
  completedDescription = PlainParts::addLocalizedText(node, "fieldguidewindow", "reported");
  btnGetSpecialReward = addPlain<Button>(node, "Btn_SpecialReward");
  btnGetSpecialReward->node().add<LayoutSize>().setMin({260, -1});
  constexpr float side = look.line - 4;
  iconGetSpecialReward = PlainParts::addPicture(btnGetSpecialReward->node(), "special", {}, {side, side}, {0, 0, 0, 0});
  iconGetSpecialReward->hitTarget = true;
  PlainParts::pin(iconGetSpecialReward->node(), {0, 0.5f}, {4, 0});
  // Starts the label to the right of the icon, so they don't overlap.
  if (auto words = btnGetSpecialReward->node().findBelow("Text"))
    PlainParts::stretch(*words, {0, 0}, {1, 1}, {side + look.gap, 0}, {look.gap, 0});
}

// --- FieldGuideWindow

Text FieldGuideWindow::TabData::getText() const { return FieldGuideDescTool::BuildTypeName(type); }

// Ignores the notifier passed in and searches below the tab instead, because fieldguideType exists
// only in FieldguideNotifierWidget. The badge must be checked again after its type has changed.
void FieldGuideWindow::TabData::initNotifier(TabMenu& tab, Live<NotifierWidget>) {
  for (auto& badge : tab.node().getBelow<FieldguideNotifierWidget>(true)) {
    badge->fieldguideType = type;
    badge->Invalidate();
  }
}

void FieldGuideWindow::onWake() {
  GUIHelper::AddButtonHandler(btnGetSpecialReward, *this, &FieldGuideWindow::OnGetSpecialReward);
  if (iconGetSpecialReward)
    GUIHelper::AddButtonHandler(Live<Node>(iconGetSpecialReward->node()), *this, &FieldGuideWindow::OnTabSpecialReward);
  // Counts can arrive at any time; the receiver stores them first, so this redraw already sees the
  // new values.
  GlobalNetReceiver::onCounted.add(*this, &FieldGuideWindow::Invalidate);
  if (auto store = DataStore::instance) store->FieldguideStateChanged.add(*this, &FieldGuideWindow::OnStateChanged);
}

void FieldGuideWindow::Show(bool show) {
  auto team = Session::getTeamInfo();
  // The offered entries must be up to date before the tabs are set up below, since the list asks
  // for them when a tab is chosen.
  if (show && team && team->fieldGuideInfo)
    FieldGuideInfo::UpdateSeedData(team->fieldGuideInfo->seasonInfo.phase, team->fieldguideStartLevel());
  if (show) {
    SceneHelper::setActive(detail, true);
    static const List<Ref<TabData>> kinds = {make<TabData>(FieldGuideType::Hunt),
                                             make<TabData>(FieldGuideType::Acquisition)};
    // Serves as the index of the first tab to show: 1 for Acquisition, 0 for Hunt or another
    // parameter. It must match the order of kinds.
    bool second = getParam<FieldGuideType>() == FieldGuideType::Acquisition;
    if (tabs) tabs->init<TabData>(whileAlive(*this, &FieldGuideWindow::OnTabChanged), second, kinds);
  }
  WidgetWindow::Show(show);
}

void FieldGuideWindow::onFrame() {
  auto tab = selectedTab();
  // The tab is tested first on purpose: updateWeek reports a change only once, so calling it
  // without a tab would lose the refill.
  if (tab && updateWeek()) OnTabChanged(*tab);
}

// The new seed takes the place of the season's phase in choosing the entries. The list is refilled
// afterwards, as its old entries may no longer be offered.
void FieldGuideWindow::OnStateChanged(int newSeed) {
  auto team = Session::getTeamInfo();
  Logger::log(format("newSeed recieved :{0}", newSeed));
  if (!team) return;
  FieldGuideInfo::UpdateSeedData(newSeed, team->fieldguideStartLevel());
  if (auto tab = selectedTab()) OnTabChanged(*tab);
}

void FieldGuideWindow::OnTabChanged(const TabData& tab) {
  auto team = Session::getTeamInfo();
  if (!team || !list) return;
  // A press on a row changes the page first; the redraw then moves the mark in the list, which has
  // stored the new selection by that time.
  list->Set(tab.type, team->getFieldGuideWeeks(), [self = Live(*this)](const FieldGuideData& entry) {
    if (self->detail) self->detail->Set(&entry, *self);
    self->Invalidate();
  });
  // Has to follow list->Set, which may replace the selection. If there is none, the page keeps its
  // former entry.
  if (detail) detail->Set(list->selected(), *this);
  Invalidate();
}

// Calls DoInvalidate of the list and page directly. The page asks for a window redraw only after a
// reply, not while drawing, so the two don't trigger each other endlessly.
void FieldGuideWindow::DoInvalidate() {
  if (list) list->DoInvalidate();
  if (detail) detail->DoInvalidate();
  showSpecialReward();
  NotifierManager::Notify(Badge::Fieldguide);
  WidgetWindow::DoInvalidate();
}

// --- the special reward

Ref<FieldGuideWindow::TabData> FieldGuideWindow::selectedTab() const {
  return tabs ? tabs->GetSelected().as<TabData>() : nullptr;
}

// Null without a team or a selected tab, so callers have to check the result.
Ptr<const FieldGuideData> FieldGuideWindow::specialReward() const {
  auto team = Session::getTeamInfo();
  auto tab = selectedTab();
  if (!team || !tab) return nullptr;
  return Data::table<FieldGuideTable>()->getSpecialReward(tab->type, team->getFieldGuideWeeks());
}

void FieldGuideWindow::showSpecialReward() {
  auto team = Session::getTeamInfo();
  auto tab = selectedTab();
  if (!team || !tab) return;
  auto special = specialReward();
  int needed = special ? special->specialrewardcollectcutline : 0;
  int reported = team->getFieldGuideElementRewardedCount(tab->type);
  GUIHelper::setFormat(completedDescription, {tab->getText(), reported, needed});
  // Disabled in advance, because the function ends below if no number of entries is required.
  GUIHelper::SetInteractable(btnGetSpecialReward, false);
  // Also covers a missing special reward, for which needed is 0. From here on special can be used
  // without a check.
  if (needed == 0) return Logger::error("specialrewardcutline is 0");

  bool isTaken = team->isFieldGuideSpecialRewarded(special->id);
  // Two conditions apply: the week's entries of this type are completed, and enough of them have
  // been handed in. If 10 are needed, 9 leave the button disabled even when all are completed.
  bool isReached = team->isFieldGuideCompleted(team->getFieldGuideWeeks(), tab->type) && reported >= needed;
  GUIHelper::SetInteractable(
      btnGetSpecialReward, isReached && !isTaken,
      Toast::Key(isTaken ? "fieldguide.already_specialrewarded" : "fieldguide.notreport_specialrewarded"));
  if (!special->rewards.isEmpty()) FieldGuideDescTool::applyRewardInfo(iconGetSpecialReward, *special->rewards[0]);
}

// The icon shows only the first reward, so the tooltip describes that one too.
void FieldGuideWindow::OnTabSpecialReward() {
  auto special = specialReward();
  if (!special) return;
  if (special->rewards.isEmpty()) return Logger::error("rewards count is 0");
  auto& first = *special->rewards[0];
  if (!first.isPointType) ItemTooltip::Show(first.GetItemType(), node());
}

void FieldGuideWindow::OnGetSpecialReward() {
  if (ContentsLockManager::isLocked(ContentLockType::FieldGuide)) return;
  auto team = Session::getTeamInfo();
  auto special = specialReward();
  // The team needs no check of its own: without one, specialReward has already returned null.
  if (!special || !team->isFieldGuideCompleted(special->week, special->type) ||
      team->isFieldGuideSpecialRewarded(special->id))
    return;
  auto request = make<FieldGuide_GetSpecialReward>();
  request->type = special->type;
  request->id = special->id;
  // The id is captured by value, since another tab or week may be current when the reply arrives
  // and specialReward would then return a different entry.
  NetMsgExtension::RequestWithLock(
      request, *this, [id = special->id](FieldGuideWindow& self, FieldGuide_GetSpecialReward::Result& reply) {
        // Marked before Invalidate, so that the redraw disables the button and chooses the message
        // for a reward already taken.
        if (auto team = Session::getTeamInfo()) team->applyFieldGuideSpecialRewarded(id);
        FieldGuideDescTool::receive(reply.reward, reply.rewardMailSent);
        Toast::ShowMsg(Toast::Key("fieldguide.specialrewarded"));
        self.Invalidate();
      });
}

}  // namespace Kelvo
