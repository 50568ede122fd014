/*
 * Shows the player's starter packs as tabs above a grid of days whose rewards can be claimed.
 * Open() gets the overlay and hands over to OnShow(), which selects the first pack; changePanel()
 * then picks the panel that fits the pack's length, and the panel fills its grid with a cell per
 * day. Cells hold no event or record: they ask the window for the selected id and look both up
 * again when drawn. A claim goes from the cell to the server, and the reply updates the record
 * before the window redraws. About once a second the window checks for a new day.
 */
#include "Kelvo/screens/events/StarterPackMainWindow.h"

#include <climits>

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/events/EventClaims.h"
#include "Kelvo/screens/events/EventPanel.h"
#include "Kelvo/screens/events/EventTabs.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(StarterPackListItem, StarterPackPanel, StarterPackMainWindow)

using SceneHelper::setActive;

// Also null while there is no manager, so callers need to check just the result.
static Ref<EventDataInfo> eventOf(uint64_t id) {
  return EventDataManager::Instance ? EventDataManager::Instance->getEventData(id) : nullptr;
}
static Ref<EventDataSchema> recordOf(uint64_t id) {
  return EventDataManager::Instance ? EventDataManager::Instance->getEventDataSchema(id) : nullptr;
}

// --- plain template

void StarterPackListItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float thing = 62, line = 22, press = 36;
  node.add<FitContent>();
  Rect::of(node).setSize({96, plainHeight});
  addPlate(node, "back", look.row, look.round);
  today = addPlate(node, "today", chosen, look.round).node();
  curday = localize(below(addText(node, "day", look.small), 4, line), "starterpack", "day");
  rewardItemWidget = addPlain<ItemIconWidget>(node, "reward");
  Rect::of(rewardItemWidget->node()).setSize({thing, thing});
  // The margin of 4 and the day's line of 22 move the icon down by 26, so that it doesn't cover
  // the text.
  pin(rewardItemWidget->node(), {0.5f, 1}, {0, -4 - line});
  completed = addPlate(node, "taken", {0.02f, 0.03f, 0.05f, 0.55f}, look.round).node();
  auto& taken = addText(*completed, "text", look.small);
  taken.setText("Taken");
  Btn_Reward = addTextButton(node, "Btn_TakeDay", {}, {}, "Take");
  for (auto* part : {&taken.node(), &Btn_Reward->node()}) stretch(*part, {0, 0}, {1, 0}, {4, 4}, {4, -4 - press});
  // This template builds no nodes for these three.
  skipPlainFields(node, {"passed", "effect_purple", "effect_green"});
}

void StarterPackPanel::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();
  addBackground(node, look.field);
  node.add<LayoutSize>().setFlexible({1, 1});
  bgLink = addPlate(node, "picture", {1, 1, 1, 0.3f});
  bgLink->keepsShape = true;
  mainGrid = addPlainGrid(node, "days", {88, StarterPackListItem::plainHeight});
  mainGrid->scroll->node().get<Image>()->bare = {0, 0, 0, 0};
  Rect::of(mainGrid->scroll->node()).fill();
}

void StarterPackMainWindow::plain(Node& node) {
  using namespace PlainParts;
  auto& tabs = create("tabGrid", &node);
  tabs.add<Rect>().setSize({look.column, look.line});
  tabGrid = addPlainStrip<EventDataTab>(tabs, {200, look.line});
  tabs.get<GridLayout>()->setStretches(true);
  refreshMessage = localize(addPlain<Label>(node, "nextDay"), "starterpack", "nextday");
  // One panel per type, hidden at first. changePanel() finds them by curType, so their order in
  // the list doesn't matter.
  for (auto& type : enumNames<PanelType>().entries()) {
    auto& panel = addPlain<StarterPackPanel>(node, std::string(type.name));
    panel.curType = PanelType(type.value);
    panel.node().setActive(false);
    workPanels.add(panel);
  }
  Btn_Close = addPlain<Button>(node, "close");
  localize(addPlain<Label>(node, "title"), "windownames", "StarterPackMainWindow");
}

// --- StarterPackMainWindow

void StarterPackMainWindow::Open(bool showClose) {
  auto events = EventDataManager::Instance;
  // Checked before the window is requested, so that none is created without a pack. OnShow() then
  // uses the manager without a check of its own.
  if (!events || !events->isHasStarterPack()) return;
  auto window = WindowManager::getOverlay<StarterPackMainWindow>(true);
  if (!window) return;
  window->OnShow(showClose);
}

void StarterPackMainWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](StarterPackMainWindow& self) { self.Close(); });
}

void StarterPackMainWindow::OnShow(bool showClose) {
  node().setIndex(INT_MAX);
  showCloseBtn_ = showClose;
  // This window has its own close button. The shared one comes back in Close(), which relies on
  // the flag kept above.
  if (showClose) setActive(CloseBtn::instance(), false);
  tabList_ = EventDataManager::Instance->getAbleStarterPackIds();
  curSelectEventId_ = tabList_.first();
  changePanel();
  Show(true);
}

bool StarterPackMainWindow::Close() {
  // A repeated call must not show the shared button or redraw the menu again.
  if (isDestroyed()) return true;
  if (showCloseBtn_) setActive(CloseBtn::instance(), true);
  if (auto menu = WindowManager::get<MainMenuWindow>(false)) menu->Invalidate();
  Destroy();
  return true;
}

void StarterPackMainWindow::onSelectEvent(uint64_t eventId) {
  curSelectEventId_ = eventId;
  // Zero means that no day is known yet. Without the reset, switching to a pack that is on another
  // day would look like a change of day to refreshTime().
  refreshCheckDay_ = 0;
  changePanel();
  InvalidateNow();
}

void StarterPackMainWindow::changePanel() {
  auto event = eventOf(curSelectEventId_);
  // If the event is gone, the panel shown so far stays.
  if (!event) return;
  int days = event->GetMaxRewardNum();
  // Picks the shortest type that holds all days: 7 days give Type_7, 8 to 14 give Type_14, and 15
  // or more give Type_28.
  auto type = days < 8 ? PanelType::Type_7 : days < 15 ? PanelType::Type_14 : PanelType::Type_28;
  // Doesn't stop at the match, since the panels of other lengths must be hidden too.
  for (auto& panel : workPanels) {
    if (!panel) continue;
    if (panel->curType != type) {
      panel->hidePanel();
      continue;
    }
    curPanel_ = panel;
    panel->showPanel(*this);
  }
}

void StarterPackMainWindow::DoInvalidate() {
  refreshTime();
  if (tabGrid)
    tabGrid->show<EventDataTab>(*this, tabList_, [](StarterPackMainWindow& self, uint64_t id, EventDataTab& tab) {
      // The tab just reports its id. The selection is kept in the window, so a tap redraws all
      // tabs and the mark moves with it.
      tab.Set(id, id == self.curSelectEventId_, whileAlive(self, &StarterPackMainWindow::onSelectEvent));
    });
  if (curPanel_) curPanel_->DoInvalidate();
  WidgetWindow::DoInvalidate();
}

void StarterPackMainWindow::onFrame() {
  if ((refreshChecktime_ -= frameTime.delta) > 0) return;
  // Adding 1 instead of setting it keeps the overshoot: at -0.02 the next wait is 0.98 seconds, so
  // the checks don't drift.
  refreshChecktime_ += 1;
  refreshTime();
}

void StarterPackMainWindow::refreshTime() {
  auto record = recordOf(curSelectEventId_);
  if (!curPanel_ || !record) return;
  // The day can change while the window is open. When it goes from 3 to 4, the panel is redrawn
  // and the cell of day 4 becomes claimable. A stored 0 marks the first look at a pack, which
  // needs no redraw here.
  int before = std::exchange(refreshCheckDay_, record->day);
  if (before != 0 && before != record->day) curPanel_->DoInvalidate();
  if (refreshMessage) refreshMessage->setParams({TimeUtil::GetRemainUSecStringShorten(TimeUtil::getNextGameDayUsec())});
}

// --- StarterPackPanel

void StarterPackPanel::showPanel(StarterPackMainWindow& parentWnd) {
  node().setIndex(INT_MAX);
  Show(true);
  auto event = eventOf(parentWnd.getCurSelectEventId());
  // A missing event gives 0 days, and so a grid without cells.
  int days = event ? event->GetMaxRewardNum() : 0;
  if (event) EventPanel::showPicture(bgLink, *event);
  if (!mainGrid) return;
  mainGrid->show<StarterPackListItem>(
      parentWnd, days,
      [](StarterPackMainWindow& parent, int pos, StarterPackListItem& cell) { cell.Set(pos, parent); });
}

void StarterPackPanel::DoInvalidate() {
  // Until showPanel() has filled the grid there is nothing to redraw.
  if (mainGrid && mainGrid->HasData()) mainGrid->Refresh(true);
}

// --- StarterPackListItem

void StarterPackListItem::onWake() {
  GUIHelper::AddButtonHandler(Btn_Reward, *this, &StarterPackListItem::onRewardRequest);
  // A tap on the cell itself explains why a day can't be claimed. On a claimable day it does
  // nothing, which leaves the claim to the button.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](StarterPackListItem& self) {
    if (self.eState_ != StarterPackState::RewardAble) self.onRewardRequest();  // shows the reason
  });
}

void StarterPackListItem::Set(int pos, StarterPackMainWindow& parent) {
  // Kept for onRewardRequest(), which asks the window for the selected pack at the time of the
  // press.
  parentWnd_ = parent;
  auto event = eventOf(parent.getCurSelectEventId());
  auto record = recordOf(parent.getCurSelectEventId());
  if (!event || !record) return;
  // Grid positions start at 0, days at 1.
  curDayNumber_ = pos + 1;
  if (curday) curday->setParams({curDayNumber_});
  refreshEventUI(*event, *record);
}

void StarterPackListItem::refreshEventUI(const EventDataInfo& event, const EventDataSchema& record) {
  int day = curDayNumber_;
  bool isTaken = record.checkRewardInfoBit(day), isToday = day == record.day;
  setActive(completed, isTaken);
  setActive(today, isToday);
  setActive(effect_green, isToday);
  setActive(effect_purple, false);
  // Includes the current day, whereas `today` marks that day alone.
  setActive(passed, day <= record.day);
  using enum StarterPackState;
  // Being taken comes first, whatever the day. With record.day at 3, untaken days 2 and 3 are both
  // RewardAble, and day 4 is AheadReward. A missed day is therefore not given PassedReward.
  eState_ = isTaken ? AlreadyReward : day <= record.day ? RewardAble : AheadReward;
  setActive(Btn_Reward, eState_ == RewardAble);
  auto items = event.GetRewardItems(day);
  // The cell has room for one reward, so it shows the first of the day.
  if (!rewardItemWidget || items.isEmpty() || !items.first()->rewardItem) return;
  auto& reward = *items.first()->rewardItem;
  rewardItemWidget->Set(reward);
  // Points are left as Set() has drawn them; other rewards get their name as well.
  if (!rewardItemWidget->tmp_name || reward.isPoint()) return;
  setActive(rewardItemWidget->tmp_name, true);
  rewardItemWidget->tmp_name->setText(ItemDescTool::BuildName(reward.getItemType(), true, false));
}

void StarterPackListItem::onRewardRequest() {
  auto record = parentWnd_ ? recordOf(parentWnd_->getCurSelectEventId()) : nullptr;
  if (!record) return;
  using enum StarterPackState;
  static const Dict<StarterPackState, Text> refusals = {
      {AlreadyReward, "alreadyreward"}, {AheadReward, "aheadreward"}, {PassedReward, "passedreward"}};
  // Taken and future days end here with a message. None isn't in the table, and gets no request
  // below either.
  if (auto why = refusals.get(eState_); !why.isEmpty()) return Toast::ShowMsg(Toast::Key("starterpack", why));
  auto request = eState_ == RewardAble ? EventClaims::createRequest(record->eventId, curDayNumber_) : nullptr;
  if (!request) return;
  // Captures nothing, because the cell and the window may be gone when the reply arrives. What it
  // needs is looked up again.
  auto onReply = [](EventDataRewardRequest::Result& reply) {
    EventClaims::applyRewards(reply.rewards);
    // May have been opened again in the meantime.
    auto window = WindowManager::getOverlay<StarterPackMainWindow>(false);
    // An overlay that exists but is hidden counts as closed.
    if (window && !window->isActive()) window = nullptr;
    // A nonzero id names a pack that is to be removed. The message needs the event's title, so the
    // event is looked up before its schema is deleted. The window then closes instead of
    // redrawing.
    if (reply.deleteEventId != 0) {
      auto events = EventDataManager::Instance;
      if (auto event = eventOf(reply.deleteEventId))
        MessageWindow::ShowOk("messagewindow", "eventdatadelete", {}, {translated(event->title)});
      if (events) events->deleteEventDataSchema(reply.deleteEventId);
      if (window) window->Close();
    } else if (auto user = Session::eventUserInfo(); user && reply.eventDataSchema) {
      // Stored before the redraw, in which the cells look up their record again.
      user->updateEventDataSchema(reply.eventDataSchema);
      if (window) window->DoInvalidate();
    }
    Toast::ShowMsg(Toast::Key("starterpack", "successreward"));
  };
  NetMsgExtension::Request(request, Callback<EventDataRewardRequest::Result&>(onReply));
}

}  // namespace Kelvo
