/*
 * Shows one day of a seven-day pass as a list of steps, each with a free and a premium reward. The
 * window works out the current day from the start of the first one and hands it to the body, which
 * lists the steps and covers the premium half while that track has no record. Each row passes day
 * and step on to its two halves, which draw themselves and send the claims. Event and record are
 * not handed down but looked up through trackOf() and recordOf(). One-second timers in window and
 * body pick up a new day and new progress.
 */
#include "Kelvo/screens/events/EventPremiumPassWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/events/EventClaims.h"
#include "Kelvo/screens/events/EventPanel.h"
#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {

RECORDS(EventPremiumPassRewardItemSub, EventPremiumPassRewardItem, EventPremiumPassRewardBody, EventPremiumPassWindow)

using SceneHelper::setActive;

// --- plain template

void EventPremiumPassRewardItemSub::plain(Node& node) {
  using namespace PlainParts;
  // The goal text and the button share the width `press` and the same right margin, so they line
  // up.
  constexpr float thing = 56, press = 104;
  node.add<FitContent>();
  addPlate(node, "back", look.row, look.round);
  rewardIcon = addPlain<ItemIconWidget>(node, "reward");
  Rect::of(rewardIcon->node()).setSize({thing, thing});
  pin(rewardIcon->node(), {0, 0.5f}, {look.gap, 0});
  // The dash has the place and size of the icon. DoInvalidate() shows it when this track has no
  // reward for the step.
  auto& nothing = addText(node, "nothing", {}, {thing, thing}, look.large);
  nothing.setText("–");
  pin(nothing.node(), {0, 0.5f}, {look.gap, 0});
  noreward = nothing.node();
  auto& goal = addText(node, "goal", {}, {press, 22}, look.small);
  addCaption(goal, "captions", "Goal");
  pin(goal.node(), {1, 1}, {-look.gap, -4});
  tmpTxtGoal = goal;
  auto& button = addTextButton(node, "Btn_TakeReward", {}, {press, 40}, "Take").node();
  pin(button, {1, 0}, {-look.gap, look.gap});
  btnReward = button;
  // The covers are children of the button and vanish with it. In this template DoInvalidate() can
  // therefore return early for an empty step without resetting btnDisable.
  auto addCover = [&](const char* name, const char* caption, const Colour& colour) {
    auto& cover = addPlate(button, name, colour, look.round).node();
    addText(cover, "text", look.small).setText(caption);
    return Live<Node>(cover);
  };
  btnDisable = addCover("notYet", "Not yet", look.disabled);
  btnComplete = addCover("taken", "Taken", look.field);
  // This template has no node for markComplete. The "Taken" cover is switched by the same
  // condition and does its job.
  skipPlainFields(node, {"markComplete"});
}

void EventPremiumPassRewardItem::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();
  Rect::of(node).setSize({look.column, plainHeight});
  itemSubNormal = addPlain<EventPremiumPassRewardItemSub>(node, "free");
  itemSubPremium = addPlain<EventPremiumPassRewardItemSub>(node, "premium");
  // Each half gives up 2 units at the middle, which leaves a gap of 4 between the tracks.
  stretch(itemSubNormal->node(), {0, 0}, {0.5f, 1}, {}, {2, 0});
  stretch(itemSubPremium->node(), {0.5f, 0}, {1, 1}, {2, 0}, {});
  // "back" is the name that the half's own plain() gives its plate, so the two must change
  // together.
  itemSubPremium->node().findBelow("back")->get<Image>()->bare = {0.36f, 0.3f, 0.2f, 1};
}

// The price covers the premium half.
void EventPremiumPassRewardBody::plain(Node& node) {
  using namespace PlainParts;
  // Grid and lock both leave 36 + 24 = 60 units free at the top, so the lock doesn't cover the
  // title and the track names.
  constexpr float title = 36, names = 24, head = title + names;
  node.add<FitContent>();
  addBackground(node, look.field);
  node.add<LayoutSize>().setFlexible({1, 1});
  bgLink = addPlate(node, "picture", {1, 1, 1, 0.3f});
  bgLink->keepsShape = true;
  auto& goal = below(addText(node, "goal", look.normal), 0, title, Vector2::one * look.margin);
  shrinkToFit(goal);
  fmtTitleGoal = localize(goal, "eventdata", "passgoal");
  float left = 0;
  for (auto* track : {"For everyone", "With the pass"}) {
    auto& name = below(addText(node, track, look.small), title, names, {}, {left, left + 0.5f});
    name.colour = look.faint;
    name.setText(track);
    left += 0.5f;
  }
  itemGrid = addPlain<SmartGrid>(node, "steps");
  // Cells this wide leave no room for a second one beside them, which keeps the steps one to a
  // row.
  constexpr float tooWideForTwo = 2 * look.column;
  itemGrid->node().get<GridLayout>()->setCell({tooWideForTwo, EventPremiumPassRewardItem::plainHeight});
  stretch(itemGrid->scroll->node(), {0, 0}, {1, 1}, {}, {0, head});
  auto& lock = addPlate(node, "lock", {0.02f, 0.03f, 0.05f, 0.6f});
  // The lock lies over the grid and takes the presses there, so they don't reach the steps beneath
  // it.
  lock.hitTarget = true;
  stretch(lock.node(), {0.5f, 0}, {1, 1}, {}, {0, head});
  buyPremium = lock.node();
  auto& button = addTextButton(lock.node(), "Btn_BuyPremium", {}, {150, look.line}, "Buy");
  btnBuyPremium = button.node();
  buyPriceInfo = addPriceTo(button);
}

void EventPremiumPassWindow::plain(Node& node) {
  tmpEndDate = PlainParts::localize(addPlain<Label>(node, "until"), "eventdata", "until");
  auto& over = addPlain<Label>(node, "over");
  PlainParts::localize(over, "eventdata", "passover");
  // Starts hidden, since initPremiumPassWnd() doesn't touch it while the pass has yet to begin.
  over.node().setActive(false);
  objEmpty = over.node();
  rewardBody = addPlain<EventPremiumPassRewardBody>(node, "today");
  auto& points = node.add<OpenInfoBar>();
  points.coin = points.cash = true;
}

// --- EventPremiumPassWindow

static Ref<EventDataInfo> trackOf(PrePassDay day, bool normal) {
  return EventDataManager::Instance ? EventDataManager::Instance->getPremiumPassEventData(day, normal) : nullptr;
}
static Ref<EventDataSchema> recordOf(PrePassDay day, bool normal) {
  return EventDataManager::Instance ? EventDataManager::Instance->getPremiumPassEventDataSchema(day, normal) : nullptr;
}

void EventPremiumPassWindow::Show(bool show) {
  // The day is settled before the base class shows the window, so it opens with its content in
  // place.
  if (show) initPremiumPassWnd();
  WidgetWindow::Show(show);
}

void EventPremiumPassWindow::initPremiumPassWnd() {
  auto first = trackOf(PrePassDay::Day1, true);
  // Without a first day there is no pass. Just this flag is set then, and onFrame() closes the
  // window.
  hasPass_ = bool(first);
  if (!first) return;
  constexpr int days = 7;
  // Counts game days since the start, from 0. If the pass began on game day 100, then game day 106
  // gives 6 and shows day 7, while 107 gives 7, which is over and leads to None.
  int day = TimeUtil::getGameDay() - TimeUtil::getGameDay(USec(first->startTime + 1));
  // Once this moment has passed, onFrame() calls this method again. That moves the window on to
  // the new day, even if another day was selected by hand.
  nextTimeUsec_ = TimeUtil::getNextGameDayUsec();
  bool isOver = day >= days;
  // A negative day means that the pass hasn't started. Both texts keep their state then, and day 1
  // is shown, as max(-2, 0) + 1 is 1.
  if (day >= 0) {
    setActive(objEmpty, isOver);
    setActive(tmpEndDate, !isOver);
  }
  todayPassDay_ = isOver ? PrePassDay::None : PrePassDay(std::max(day, 0) + 1);
  eventEndTime_ = first->endTime;
  // Below zero, the timer lets the next onFrame() write the remaining time at once, not up to a
  // second later.
  checkUpdate_ = -1;
  DoInvalidate();
}

void EventPremiumPassWindow::refreshEndTimeString() {
  // After the last day the label is hidden, so its text is left alone.
  if (todayPassDay_ != PrePassDay::None && tmpEndDate)
    tmpEndDate->setParams(
        {TimeStringUtil::GetRemainTimeString(eventEndTime_, TimeStringUtil::fmtStr().remainToEnd, true)});
}

void EventPremiumPassWindow::onFrame() {
  if (!hasPass_) {  // closes here, since it can't close while it is being opened
    Close();
    return;
  }
  if ((checkUpdate_ -= frameTime.delta) >= 0) return;
  // Set to 1 rather than raised by 1, so a long frame isn't followed by several checks in a row.
  checkUpdate_ = 1;
  refreshEndTimeString();
  auto first = trackOf(PrePassDay::Day1, true);
  // The next pass may be announced only after the end of the last one.
  bool isAnother = first && first->endTime != eventEndTime_;
  // A different end time on the first day reveals another pass, and the day is then worked out
  // from its start without waiting for the next game day.
  if (isAnother || TimeUtil::GetCurrentUSec() > nextTimeUsec_) initPremiumPassWnd();
}

void EventPremiumPassWindow::selectPassDay(PrePassDay day) {
  // The choice lasts until initPremiumPassWnd() runs again. None hides the body.
  todayPassDay_ = day;
  DoInvalidate();
}

void EventPremiumPassWindow::DoInvalidate() {
  NotifierManager::Notify(NotifierManager::NotifyType::EventPremiumPass);
  setActive(rewardBody, todayPassDay_ != PrePassDay::None);
  if (rewardBody) rewardBody->refreshRewardBoby(todayPassDay_, *this);
  WidgetWindow::DoInvalidate();
}

// --- EventPremiumPassRewardBody

void EventPremiumPassRewardBody::onWake() {
  GUIHelper::AddButtonHandler(btnBuyPremium, *this, &EventPremiumPassRewardBody::processBuyPremiumPass);
}

static Ptr<const StoreData> entryOf(PrePassDay day) {
  return EventDataManager::Instance ? Data::row<StoreTable>(EventDataManager::Instance->getPremiumPassStoreId(day))
                                    : nullptr;
}

void EventPremiumPassRewardBody::processBuyPremiumPass() {
  // The entry is looked up again at the press, for the day shown at that time. Without one no
  // window opens.
  if (auto entry = entryOf(curPassDay_)) StoreConfirmWindow::Show(entry, parentWindow_);
}

void EventPremiumPassRewardBody::refreshRewardBoby(PrePassDay day, EventPremiumPassWindow& parent) {
  // Parent and day are stored before anything is drawn, because showSteps(), refreshTargetString()
  // and the buy button read them.
  parentWindow_ = parent;
  curPassDay_ = day;
  auto premium = trackOf(day, false);
  if (!premium) return;
  curTargetTask_ = premium->getFirstAchievementTaskType();
  showSteps();
  EventPanel::showPicture(bgLink, *premium);
  // A missing record of the premium track is taken as "not bought". The price is filled in for
  // that case alone.
  bool isLocked = !recordOf(day, false);
  setActive(buyPremium, isLocked);
  if (auto entry = isLocked ? entryOf(day) : nullptr; entry && buyPriceInfo) buyPriceInfo->SetStorePrice(*entry, 0, 1);
  // Below zero, the timer lets refreshTargetString() do its work in this very call. The previous
  // count restarts at 0, so a day with a progress of 5 lists its steps once more there, and a day
  // with 0 doesn't.
  refreshCheckTime_ = -1;
  prevTargetCount_ = 0;
  refreshTargetString();
}

void EventPremiumPassRewardBody::showSteps() {
  auto premium = trackOf(curPassDay_, false);
  if (!premium || !itemGrid) return;
  // The premium track's step keys decide which rows there are. Each row then looks up the rewards
  // of both tracks under its key.
  itemGrid->show<EventPremiumPassRewardItem>(
      *this, premium->getRewardStepKeys(),
      [](EventPremiumPassRewardBody& self, int step, auto& line) { line.initListItem(self.curPassDay_, step); });
}

void EventPremiumPassRewardBody::onFrame() {
  if (Session::getTeamInfo()) refreshTargetString();
}

void EventPremiumPassRewardBody::refreshTargetString() {
  if ((refreshCheckTime_ -= frameTime.delta) >= 0) return;
  refreshCheckTime_ = 1;
  // Progress is read from the free track's record, so it can be shown while the premium track is
  // still locked. No record counts as 0.
  auto record = recordOf(curPassDay_, true);
  int count = record ? record->getProgressByPos(0) : 0;
  if (fmtTitleGoal) fmtTitleGoal->setParams({int(curPassDay_), getTargetString(curTargetTask_), count});
  // The rows are drawn again when the count has moved: from 3 to 5 they are, from 5 to 5 a second
  // later they aren't. This is how a step becomes claimable while the window is open.
  if (std::exchange(prevTargetCount_, count) != count) showSteps();
}

Text EventPremiumPassRewardBody::getTargetString(AchievementTaskType taskType) {
  using enum AchievementTaskType;
  static const Dict<AchievementTaskType, Text> keys = {{UseGold, "usegold"},
                                                       {UseCrystal, "usecrystal"},
                                                       {UseTopaz, "usetopaz"},
                                                       {UseArenaPoint, "usearenapoint"},
                                                       {KillMonsterAny, "killmonsterany"},
                                                       {ItemStrengthenTry, "itemstrengthentry"},
                                                       {HarvestResourceAny, "harvestresourceany"},
                                                       {CraftAny, "craftany"},
                                                       {ItemIdentifyCount, "itemidentifycount"},
                                                       {ArenaCount, "arenacount"},
                                                       {PetLevelUpFeed, "petlevelupfeed"},
                                                       {ItemAddOption, "itemaddoption"},
                                                       {CollectionCostumeObtain, "collectioncostume"},
                                                       {CollectionPetObtain, "collectionpet"},
                                                       {CollectionVehicleObtain, "collectionvehicle"},
                                                       {CollectionAnyObtain, "collectionany"}};
  // A task that isn't in the table gives an empty key, and the string lookup is skipped.
  auto key = keys.get(taskType);
  return key.isEmpty() ? Text("") : LocalStringMgr::getString("achievementtargetname", key);
}

// --- EventPremiumPassRewardItem

void EventPremiumPassRewardItem::initListItem(PrePassDay day, int checkKey) {
  if (itemSubNormal) itemSubNormal->initListItem(day, checkKey, true);
  if (itemSubPremium) itemSubPremium->initListItem(day, checkKey, false);
}

void EventPremiumPassRewardItemSub::onWake() {
  GUIHelper::AddButtonHandler(btnReward, *this, &EventPremiumPassRewardItemSub::requestEventDataReward);
}

void EventPremiumPassRewardItemSub::initListItem(PrePassDay day, int checkKey, bool normal) {
  // These three values are enough to find event and record again, so DoInvalidate() can run later
  // without its caller.
  curPassDay_ = day;
  checkKey_ = checkKey;
  normalMode_ = normal;
  DoInvalidate();
}

void EventPremiumPassRewardItemSub::DoInvalidate() {
  // Cleared first, so that the early return for an empty step leaves no claim open.
  rewardAble_ = false;
  auto event = trackOf(curPassDay_, normalMode_);
  auto record = recordOf(curPassDay_, normalMode_);
  auto items = event ? event->GetRewardItems(checkKey_) : EventDataInfo::Units(empty);
  // A single number marks how far the claims have come: with rewardedDay at 3, step 3 is taken and
  // step 4 isn't.
  bool hasReward = !items.isEmpty(), isTaken = record && record->rewardedDay >= checkKey_;
  setActive(noreward, !hasReward);
  setActive(tmpTxtGoal, hasReward);
  setActive(btnReward, hasReward && record);
  setActive(btnComplete, hasReward && isTaken);
  setActive(markComplete, hasReward && isTaken);
  if (!hasReward) {
    if (rewardIcon) rewardIcon->Clear(ItemIconWidget::State::Empty2);
    return;
  }
  // Just the first reward of the step is drawn, and its condition alone decides on the claim.
  auto& first = *items.first();
  if (rewardIcon && first.rewardItem) rewardIcon->Set(*first.rewardItem);
  if (tmpTxtGoal) tmpTxtGoal->setText(format("{0}", first.condition));
  // With a condition of 30, a progress of 25 brings up the "Not yet" cover, and 30 opens the
  // claim. A taken step is neither claimable nor "Not yet".
  rewardAble_ = record && !isTaken && record->getProgressByPos(first.pos) >= first.condition;
  setActive(btnDisable, record && !isTaken && !rewardAble_);
}

void EventPremiumPassRewardItemSub::requestEventDataReward() {
  auto event = trackOf(curPassDay_, normalMode_);
  // Relies on the state from the last DoInvalidate(), so a press on a step that is taken or not
  // yet reached ends here.
  if (!rewardAble_ || checkKey_ < 0 || !event) return;
  auto request = EventClaims::createRequest(event->eventId, checkKey_);
  if (!request) return;
  NetMsgExtension::Request(request, *this,
                           [](EventPremiumPassRewardItemSub& self, EventDataRewardRequest::Result& reply) {
                             // If the reply can't be applied, there is no success message and
                             // nothing is redrawn.
                             if (!EventClaims::apply(reply)) return;
                             WindowManager::Invalidate();
                             Toast::ShowMsg(Toast::Key("eventdata", "rewardsuccess"));
                             // The widget may be gone by the time of the reply, so this is checked
                             // before it is drawn again.
                             if (!self.isDestroyed()) self.DoInvalidate();
                           });
}

}  // namespace Kelvo
