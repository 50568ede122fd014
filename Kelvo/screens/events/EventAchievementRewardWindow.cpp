/*
 * Shows the steps of an achievement event as a list, in which each row has a required count, its
 * rewards and a state: not yet reached, ready to take, or taken. The window's refreshRewards gives
 * every row the event's id, a step and a callback; the row keeps these and looks up the event and
 * the player's record again whenever it is redrawn. A click on the reward button travels back
 * through the callback to the window's claim. The plain methods build both layouts in code and
 * fill the fields that the other methods use.
 */
#include "Kelvo/screens/events/EventAchievementRewardWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EventAchievementRewardListItem, EventAchievementRewardWindow)

using SceneHelper::setActive;

// --- plain template

// The required count is on the left, with lines to the steps before and after it.
void EventAchievementRewardListItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float mark = 56, press = 96, thing = 50;
  node.add<FitContent>();
  Rect::of(node).setSize({look.column, plainHeight});
  imgRewardBoardBG = addPlate(node, "board", look.row, look.round);
  // Draws a bar 4 units wide around the middle of the mark. Both anchors lie on the left edge, so
  // the negative right inset places the right side at middle + 2. The values from and to are
  // fractions of the row's height, 0.5 to 1 being the upper half.
  auto addLine = [&](const char* name, float from, float to) {
    float middle = look.gap + mark / 2;
    return Live(stretch(addPlate(node, name, {}), {0, from}, {0, to}, {middle - 2, 0}, {-middle - 2, 0}));
  };
  imgLine_U = addLine("lineUp", 0.5f, 1);
  imgLine_D = addLine("lineDown", 0, 0.5f);
  auto& target = pin(addPicture(node, "target", {}, {mark, 36}, {0.4f, 0.4f, 0.4f, 1}, 18), {0, 0.5f}, {look.gap, 0});
  imgTargetBG = target;
  tmpValTarget = addText(target.node(), "value", {}, {mark, 36}, look.small);

  itemGrid = addPlain<SmartGrid>(node, "things");
  auto& scroll = *itemGrid->scroll;
  scroll.vertical = false;  // leaves vertical scrolling to the whole list
  scroll.node().get<Image>()->bare = {0, 0, 0, 0};
  // Keeps the left side free for the mark and the right side for the button, each with a gap on
  // both sides.
  stretch(scroll.node(), {0, 0}, {1, 1}, {2 * look.gap + mark, 0}, {2 * look.gap + press, 0});
  auto& cells = *itemGrid->node().get<GridLayout>();
  cells.setStretches(false);
  cells.setLines(GridLines::Rows, 1);
  cells.setCell({thing, thing});

  // All three ends share one place at the right, which works because DoInvalidate shows exactly
  // one of them. With acts false, the button is reduced to its caption: it loses its Button and
  // its background, and no longer catches clicks.
  auto addEnd = [&](const char* name, const char* caption, bool acts) {
    auto& button = pin(addTextButton(node, name, {}, {press, look.line}, caption), {1, 0.5f}, {-look.gap, 0}).node();
    if (acts) return Live<Node>(button);
    destroyNow(*button.get<Button>());
    button.get<Image>()->bare = {0, 0, 0, 0};
    button.get<Image>()->hitTarget = false;
    return Live<Node>(button);
  };
  objReward = addEnd("Btn_TakeStep", "Take it", true);
  objEffect = LevelEffects::addPlainGlow(*objReward);
  objRewardNot = addEnd("notYet", "Not yet", false);
  objComplete = addEnd("taken", "Taken", false);
  // The plain row has no parts for these two fields, so tmpTxtlevel stays unset and paint passes
  // over it.
  skipPlainFields(node, {"objWing", "tmpTxtlevel"});
}

void EventAchievementRewardWindow::plain(Node& node) {
  using namespace PlainParts;
  // Room for three lines of text, with a gap above them and one below. The third line starts at
  // last, and the list begins under head.
  constexpr float line = 28, head = 3 * line + 2 * look.gap;
  node.add<FitContent>();
  Rect::of(node).fill();
  bgLink = addPlate(node, "picture", {1, 1, 1, 0.3f});
  bgLink->keepsShape = true;
  constexpr Vector2 sides{look.margin, look.margin};
  constexpr float last = look.gap + 2 * line;
  auto& title = below(addText(node, "title", look.normal), look.gap, line, sides);
  title.colour = look.title;
  fmtTitle = localize(title, "eventdata", "");
  auto& body = below(addText(node, "body", look.small), look.gap + line, line, sides);
  for (auto* words : {&title, &body}) shrinkToFit(*words);
  fmtBody = localize(body, "eventdata", "");
  // Progress is aligned right in the left half and the target left in the right half, so the two
  // read as a pair around the middle.
  auto& progress =
      below(addText(node, "progress", look.small, TextSide::Right), last, line, {look.margin, 0}, {0, 0.5f});
  localize(progress, "eventdata", "progress");
  auto& done = below(addText(node, "done", look.small, TextSide::Left), last, line, {look.gap, 0}, {0.5f, 1});
  fmtTarget = localize(done, "eventdata", "");
  listGrid = addPlain<SmartGrid>(node, "steps");
  constexpr float tooWideForTwo = 2 * look.column;
  listGrid->node().get<GridLayout>()->setCell({tooWideForTwo, EventAchievementRewardListItem::plainHeight});
  stretch(listGrid->scroll->node(), {0, 0}, {1, 1}, {}, {0, head});
  auto& nothing = addText(node, "nothing", {}, {look.column, line}, look.normal);
  localize(nothing, "eventdata", "nosteps");
  emptyObj = nothing.node();
}

// --- EventAchievementRewardWindow

void EventAchievementRewardWindow::refreshRewards(const EventDataInfo& event, const EventDataSchema& record) {
  auto& steps = event.getRewardStepKeys();
  if (fmtBody) fmtBody->setString(translated(event.message));
  setActive(emptyObj, steps.isEmpty());
  if (listGrid)
    listGrid->show<EventAchievementRewardListItem>(
        *this, steps, [](EventAchievementRewardWindow& self, int step, auto& row) {
          // The row keeps this callback after the call returns, so whileAlive ties it to the life
          // of the window.
          row.initListItem(self.curEventId_, step, whileAlive(self, &EventAchievementRewardWindow::claim));
        });
  if (!fmtTarget) return;
  // Takes the first step above the last claimed one, which relies on ascending keys: with steps 1,
  // 2, 3 and rewardedDay 1, it is 2. Once all are claimed, there is no next step and the text
  // becomes 0.
  auto* next = steps.find([&](int step) { return step > record.rewardedDay; });
  auto items = next ? event.GetRewardItems(*next) : EventDataInfo::Units(empty);
  fmtTarget->setString(std::to_string(items.isEmpty() ? 0 : record.getProgressByPos(items.first()->pos)));
}

// --- EventAchievementRewardListItem

namespace {

constexpr Colour colour(int r, int g, int b) { return {float(r) / 255, float(g) / 255, float(b) / 255, 1}; }
constexpr Colour cLine_c = colour(255, 204, 51), cLine_n = colour(51, 102, 102);

// Colours of a claimed step, and of all others.
struct StepLook {
  Colour board, value, text, target;
} constexpr taken{colour(204, 255, 255), colour(255, 255, 255), colour(255, 204, 102), colour(229, 179, 64)},
    ahead{colour(255, 255, 255), colour(102, 163, 163), colour(102, 143, 102), colour(11, 163, 163)};

// Does nothing for a part that the layout lacks.
void paint(Live<Graphic> part, const Colour& colour) {
  if (part) part->colour = colour;
}

}  // namespace

void EventAchievementRewardListItem::onWake() {
  // Bound once per row. The handler reads the callback and the step at the time of the click, so a
  // row that is set again needs no new handler.
  GUIHelper::AddButtonHandler(objReward, *this, &EventAchievementRewardListItem::onRewardRequest);
}

void EventAchievementRewardListItem::onRewardRequest() {
  auto callback = callback_;  // copied, since the callback sets this row again
  if (callback) callback(curStepKey_);
}

void EventAchievementRewardListItem::initListItem(uint64_t eventId, int step, Callback<int> callback) {
  eventId_ = eventId;
  curStepKey_ = step;
  callback_ = std::move(callback);
  // Must come last, since it reads the id and the step stored above.
  DoInvalidate();
}

void EventAchievementRewardListItem::DoInvalidate() {
  auto events = EventDataManager::Instance;
  auto event = events ? events->getEventData(eventId_) : nullptr;
  auto record = events ? events->getEventDataSchema(eventId_) : nullptr;
  // Without data, or without rewards for the step, the row keeps its former look.
  if (!event || !record) return;
  auto items = event->GetRewardItems(curStepKey_);
  if (items.isEmpty()) return;
  // The first reward supplies the condition and the progress position for the whole step.
  auto& first = *items.first();
  // Steps count as claimed in order: a rewardedDay of 3 marks steps 1 to 3 as taken.
  bool isTaken = record->rewardedDay >= curStepKey_;
  bool isReached = record->getProgressByPos(first.pos) >= first.condition;

  if (tmpValTarget) tmpValTarget->setText(std::to_string(first.condition));
  while (items.size() < MaxSlotCount) items.add(nullptr);
  if (itemGrid)
    itemGrid->show<ItemIconWidget>(items, [](auto& item, ItemIconWidget& icon) {
      // Covers the null entries that fill the row up to MaxSlotCount, as well as rewards without
      // an item.
      if (!item || !item->rewardItem) return icon.Clear(ItemIconWidget::State::Empty2);
      icon.Set(*item->rewardItem);
      setActive(icon.empty2, true);
    });

  auto& colours = isTaken ? taken : ahead;
  paint(imgRewardBoardBG, colours.board);
  paint(imgTargetBG, colours.target);
  paint(tmpValTarget, colours.value);
  paint(tmpTxtlevel, colours.text);
  setActive(imgLine_U, true);
  setActive(imgLine_D, curStepKey_ < event->GetMaxRewardNum());
  // The upper line is also lit for the step in progress, but the lower one only when the step is
  // reached. If step 1 of 3 is reached, both of its lines are lit, then the upper line of step 2,
  // and nothing after that.
  paint(imgLine_U, isTaken || isReached || isProcessingStep() ? cLine_c : cLine_n);
  paint(imgLine_D, isTaken || isReached ? cLine_c : cLine_n);
  setActive(objReward, !isTaken && isReached);
  setActive(objRewardNot, !isTaken && !isReached);
  setActive(objComplete, isTaken);
  // Shown exactly when the reward button is hidden.
  setActive(objWing, isTaken || !isReached);
  setActive(objEffect, !isTaken && isReached);
}

// True for the one step that follows the last claimable step or, if nothing can be claimed, the
// last claimed one. With steps 1, 2, 3, step 1 claimed and nothing claimable, last is 1, next is
// index 1, and step 2 is in progress.
bool EventAchievementRewardListItem::isProcessingStep() const {
  auto events = EventDataManager::Instance;
  auto event = events ? events->getEventData(eventId_) : nullptr;
  auto record = events ? events->getEventDataSchema(eventId_) : nullptr;
  if (!event || !record || record->rewardedDay >= curStepKey_) return false;
  int last = events->getAchievementRewardAbleUnit(*record).getRewardAbleLastStep();
  if (last == -1) last = record->rewardedDay;
  auto& steps = event->getRewardStepKeys();
  // A negative last means the first step. If last is not among the keys, next is -1 and no step
  // matches; after the final step, next lies past the end, with the same effect.
  int next = last < 0 ? 0 : steps.contains(last) ? steps.indexOf(last) + 1 : -1;
  return steps.has(next) && steps[next] == curStepKey_;
}

}  // namespace Kelvo
