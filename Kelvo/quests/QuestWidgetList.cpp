/*
 * Builds and drives the quest cards beside the battle, the buttons and hint below them, and the
 * button that ends the active quest. A change reported by QuestManager drops the cached list and
 * invalidates the widget; DoInvalidate then sorts the team's quests, refreshes the grid and places
 * the parts underneath. The grid asks shown() for its content and hands each quest to a card
 * through QuestWidget::Set. A tap travels back from the card's callback to OnQuestClicked, which
 * tells QuestManager to start or end the work.
 */
#include "Kelvo/quests/QuestWidgetList.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestRules.h"
#include "Kelvo/quests/QuestWindow.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/motion/PositionTween.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(QuestWidgetTaskType, QuestWidget, QuestWidgetList, QuestAutoUI)

using SceneHelper::setActive;

static Ref<QuestInfo> activeQuest() { return QuestManager::instance ? QuestManager::instance->activeQuest() : nullptr; }
// Compares ids and task index rather than pointers, so another record of the same quest at the
// same task also counts.
static bool isAtWork(const QuestInfo& quest) {
  auto active = activeQuest();
  return active && active->questId == quest.questId && active->taskIdx == quest.taskIdx;
}

// --- plain template

static constexpr Vector2 card{272, 70}, column{272, 176};  // as wide as the tabs above, together with Btn_Hide
// Serves as the grid's spacing and in the height that DoInvalidate calculates, so both stay in
// step. The column of 176 holds two cards with their gaps (2 * 74 = 148) and 28 of a third, which
// hints that the list scrolls.
static constexpr float gapOfCards = 4;

// Pictures for the kinds of tasks. The last one is for all others.
static void addTaskMarks(Node& parent, float size, List<Live<QuestWidgetTaskType>>& marks) {
  auto add = [&](const char* picture, List<QuestTaskType> types) {
    auto& mark = HudLook::addIcon(parent, picture, {}, size).node().add<QuestWidgetTaskType>();
    mark.CurTypes = std::move(types);
    marks.add(mark);
  };
  using enum QuestTaskType;
  add("fight", {HuntMonster, HuntMonsterItem, HuntMonsterParty, HuntMonsterItemParty});
  add("lines", {StartFromNpc, VisitNpc, Dialog});
  add("gather", {Resource, CollectItem});
  add("battles", {GoToDungeon, ClearDungeon, GeneralDungeon, ExpDungeon, InfTowerDungeon, DailyDungeon, DatingDungeon,
                  ChaosDungeon, BossDungeon});
  add("packs", {Reward});
  // Must stay in the list: showMark falls back to the type None when no other symbol fits.
  add("quests", {None});
}

void QuestWidget::plain(Node& node) {
  using namespace PlainParts;
  using namespace HudLook;
  skipPlainFields(node, {"descObj"});
  Rect::of(node).setSize(card);
  node.add<FitContent>();
  addBackground(node, {glass.r, glass.g, glass.b, 0.8f});  // dark enough to hide the names above heads
  activated = addFrame(node, "activated", lit);
  // Created white, as DoInvalidate tints this strip with the colour of the quest's category.
  auto& kind = addPicture(node, "kind", {}, {}, {1, 1, 1, 1}, 2);
  stretch(kind, {0, 0}, {0, 1}, {6, 9}, {-10, 9});
  bg = kind;
  auto addLine = [&](Node& parent, const char* name, float height, const Colour& colour) {
    auto& label = addText(parent, name, {-16, 20}, {208, height}, look.small);
    label.side = TextSide::Left;
    label.colour = colour;
    shrinkToFit(label);
    return Live<Label>(label);
  };
  tmp_title = addLine(node, "title", 22, look.title);
  // The task fills the line if it has no counter.
  constexpr float twoLines = 40;
  auto& line = addPart(node, "line", {4, -12}, {card.x - 3 * look.gap, twoLines});
  line.add<LineLayout>().setAxis(Axis::Horizontal);
  line.get<LineLayout>()->setSpacing(look.gap);
  constexpr float sign = 22;
  auto& signs = addPart(line, "signs", {}, {});
  signs.add<LayoutSize>().setMin({sign, -1});
  addTaskMarks(signs, sign, taskMarks);
  itemObj = addPart(signs, "item", {}, {sign, sign});
  icon = addPicture(*itemObj, "icon", {}, {sign, sign}, {});
  tmp_task = addLine(line, "task", twoLines, look.text);
  tmp_task->setWraps(true);
  auto& rest = tmp_task->node().add<LayoutSize>();
  rest.setMin({0, -1});
  // A preferred width of 0 together with the flexible 1 gives the text the room that icon and
  // counter leave, however long its words are.
  rest.setPreferred({0, -1});
  rest.setFlexible({1, -1});
  tmp_progress = addText(line, "count", {}, {}, look.small);
  Btn_DailyInfo = addTextButton(node, "info", {116, 20}, {28, 24}, "×");
  makeGlass(Btn_DailyInfo->node());
}

void QuestWidgetList::plain(Node& node) {
  using namespace PlainParts;
  using namespace HudLook;
  // 272 + 4 + 36 = 312, the cards with the hide button beside them.
  constexpr float hide = 36, width = card.x + gapOfCards + hide;
  setFixedLayout(node, {width, column.y});
  auto& slide = addPart(node, "column", {}, {width, column.y});
  tweenObj = slide;
  tweenMaximizePos = 0;
  // Further than the column's width of 312, so the cards leave their place completely. Btn_Hide
  // belongs to the column and moves along, while Btn_Show belongs to the outer node and stays
  // where it is.
  tweenMinimizePos = -400;
  grid = addPlain<SmartGrid>(slide, "grid");
  auto& view = Rect::of(grid->scroll->node());
  view.setSize(column);
  pin(view.node(), {0, 1}, {});
  if (auto back = view.node().get<Image>()) back->bare = {0, 0, 0, 0};
  grid->controlScrollSize = true;  // keeps the area below the cards free for touches
  grid->scrollMaxSize = column;
  grid->keepInitialSize = false;
  auto layout = grid->node().get<GridLayout>();
  layout->setCell(card);
  layout->setSpacing({0, gapOfCards});
  layout->setPadding({});
  Btn_Hide = addTextButton(slide, "hide", {}, {hide, 54}, "");
  makeIconButton(Btn_Hide->node(), "hide", 18);
  pin(Btn_Hide->node(), {1, 1}, {});
  Btn_Show = addTextButton(node, "show", {}, {hide, 54}, "");
  makeIconButton(Btn_Show->node(), "show", 18);
  pin(Btn_Show->node(), {0, 1}, {});
  // Matches maximized_, which starts as true.
  Btn_Show->node().setActive(false);
  dailyQuestRemainCount = addTextButton(slide, "daily", {}, {134, 38}, "Daily quests");
  specialQuestBtn = addTextButton(slide, "special", {}, {134, 38}, "Event quests");
  // Only the horizontal place is final here. DoInvalidate sets the height of these buttons and of
  // the hint according to the number of cards.
  for (auto& button : {dailyQuestRemainCount, specialQuestBtn}) pin(button->node(), {0, 1}, {});
  makeLine(dailyQuestRemainCount->node(), "daily");
  makeLine(specialQuestBtn->node(), "special");
  auto& hint = addPicture(slide, "guide", {}, {column.x, 30}, glass);
  hint.round = look.round;
  pin(hint.node(), {0, 1}, {});
  auto& words = addText(hint.node(), "text", {}, {column.x - 2 * look.gap, 24}, look.small);
  words.setText("Tap a quest to set off");
  words.colour = look.title;
  shrinkToFit(words);
  guide = hint.node();
}

void QuestAutoUI::plain(Node& node) {
  PlainParts::setFixedLayout(node, {150, 40});
  auto& stop = PlainParts::addTextButton(node, "stop", {}, {150, 40}, "Stop auto-quest");
  HudLook::makeGlass(stop.node());
  node.get<QuestAutoUI>()->Btn_deactivate = stop;
}

// --- card

bool QuestWidgetTaskType::judgeTaskType(QuestTaskType type) {
  node().setActive(CurTypes.contains(type));
  return node().active();
}

void QuestWidget::onWake() {
  // The whole card is a button. Both handlers read questInfo_ at the time of the tap, so
  // registering them once is enough even if Set later gives the card another quest.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &QuestWidget::press);
  GUIHelper::AddButtonHandler(Btn_DailyInfo, *this, [](QuestWidget& self) {
    if (MainUI::instance) MainUI::instance->showQuestPopUp(self.questInfo_, MainUI::QuestPopUpType::DailyQuestDrop);
  });
}

void QuestWidget::press() {
  if (callback) callback(questInfo_);
}

void QuestWidget::Set(Ref<QuestInfo> quest) {
  questInfo_ = std::move(quest);
  // Lets the tutorial start the main quest through the same path as a tap on its card. Each later
  // call with a main quest replaces the link.
  if (auto tutorials = TutorialMgr::Instance; tutorials && questInfo_ && questInfo_->category() == QuestCategory::Main)
    tutorials->linkAction_QuestStart = whileAlive(*this, &QuestWidget::press);
  InvalidateNow();
}

void QuestWidget::DoInvalidate() {
  if (!questInfo_) return;
  auto& quest = *questInfo_;
  setActive(descObj, quest.taskIdx >= 0);
  setActive(Btn_DailyInfo, quest.category() == QuestCategory::Daily);
  // A negative index means there is no current task to describe, so the remaining parts keep their
  // last content.
  if (quest.taskIdx < 0) return;
  auto data = quest.data();
  auto task = quest.task();
  setActive(tmp_progress, task && task->needProgress());
  // The quest's tables may lack this quest or task. The message replaces the title, and everything
  // below can rely on both pointers.
  if (!data || !task) {
    if (tmp_title) tmp_title->setText("invalid quest state");
    return;
  }
  using enum QuestCategory;
  if (bg)
    bg->colour = data->category == Special ? color_special
                 : data->category == Daily ? color_daily
                 : data->category == Main  ? color_main
                                           : color_etc;
  if (contentsBtn) {
    contentsBtn->questCategory = data->category;
    contentsBtn->contentType = ContentTypeUtil::GetContentTypeByQuestChapter(data->chapter);
    contentsBtn->check();
  }
  if (tmp_title)
    tmp_title->setText(LocalStringMgr::getFormat(
        "quests", "title", {QuestDescTool::BuildCategory(data->category), QuestDescTool::BuildTitle(*data)}));
  if (tmp_task) tmp_task->setText(QuestDescTool::BuildTaskTitle(quest));
  GUIHelper::setRate(tmp_progress, int64_t(quest.cur), int64_t(task->reqValue));
  showMark(*task);
  setActive(activated, isAtWork(quest));
}

// Shows the task's own icon, the icon of its resource, or the symbol for its type.
void QuestWidget::showMark(const QuestTask& task) {
  auto resource = Data::row<ResourceTable>(task.resourceId);
  // The task's own icon comes first, then that of its resource. If there is neither, picture
  // refers to the absent task icon, and a symbol is used instead.
  auto& picture = task.icon.isAbsent() && resource ? resource->icon : task.icon;
  setActive(itemObj, !picture.isAbsent());
  if (!picture.isAbsent()) GUIHelper::setSprite(icon, picture);
  taskMarks.removeIf([](auto& mark) { return !mark; });  // not in onWake(), since a card may be drawn before that
  bool isMarked = false;
  for (auto& mark : taskMarks) {
    // judgeTaskType switches the symbol on or off itself, but it is skipped if the task has a
    // picture or a resource; the next line hides the symbol in that case. A HuntMonster task with
    // neither lights "fight" alone.
    bool isIt = picture.isAbsent() && task.resourceId.isEmpty() && mark->judgeTaskType(task.type);
    if (!isIt) mark->node().setActive(false);
    isMarked |= isIt;
  }
  // Reached for types that no symbol lists, and for a resource without an icon. Only symbols that
  // contain None are then shown.
  if (picture.isAbsent() && !isMarked)
    for (auto& mark : taskMarks) mark->judgeTaskType(QuestTaskType::None);
}

// --- list

void QuestWidgetList::onWake() {
  // The category travels as the window's parameter, and QuestWindow::Show opens the tab for it.
  auto openJournal = [](Live<Button> button, QuestCategory category, QuestWidgetList& self) {
    GUIHelper::AddButtonHandler(button, self,
                                [category](QuestWidgetList&) { WindowManager::open<QuestWindow>(true, category); });
  };
  openJournal(dailyQuestRemainCount, QuestCategory::Daily, *this);
  openJournal(specialQuestBtn, QuestCategory::Special, *this);
  GUIHelper::AddButtonHandler(Btn_Hide, *this, [](QuestWidgetList& self) { self.AnimateSlide(false); });
  GUIHelper::AddButtonHandler(Btn_Show, *this, [](QuestWidgetList& self) { self.AnimateSlide(true); });
  setActive(guide, false);
  if (!grid) return;
  // Both functions ask shown() each time they are called, so the grid needs no new list after a
  // change, just the Refresh in DoInvalidate.
  grid->show<QuestWidget>(
      *this, [](QuestWidgetList& self) { return self.shown().size(); },
      [](QuestWidgetList& self, int idx, QuestWidget& widget) {
        widget.callback = whileAlive(self, &QuestWidgetList::OnQuestClicked);
        widget.Set(self.shown().get(idx));
      });
}

void QuestWidgetList::onEnable() {
  if (QuestManager::instance) QuestManager::instance->OnQuestChanged.add(*this, &QuestWidgetList::OnQuestChanged);
  // Changes were not reported while the list was disabled, so the cache may be outdated.
  quests_ = nullptr;
  Invalidate();
}
void QuestWidgetList::onDisable() {
  if (QuestManager::instance) QuestManager::instance->OnQuestChanged.remove(*this, &QuestWidgetList::OnQuestChanged);
}

void QuestWidgetList::OnQuestChanged(const Ref<QuestInfo>&, const Ref<QuestTotalInfo>&) {
  quests_ = nullptr;
  Invalidate();
}

void QuestWidgetList::OnQuestClicked(const Ref<QuestInfo>& quest) {
  // While the list is slid out, a tap on a card only brings it back and does not touch the active
  // quest.
  if (!maximized_) return AnimateSlide(true);
  auto manager = QuestManager::instance;
  if (!manager) return;
  // Tapping the quest that is being worked on passes null, which ends the work instead of starting
  // it again.
  manager->activateQuest(quest && isAtWork(*quest) ? nullptr : quest, false);
  Invalidate();
}

void QuestWidgetList::AnimateSlide(bool maximize) {
  maximized_ = maximize;
  // An empty list has nothing to hide, so the button stays away then.
  setActive(Btn_Hide, maximize && !shown().isEmpty());
  setActive(Btn_Show, !maximize);
  if (!tweenObj) return;
  // Starts from the current position, so reversing a slide halfway does not make the column jump.
  auto from = Vector3(Rect::of(*tweenObj).anchoredPos()), to = from;
  to.x = maximize ? tweenMaximizePos : tweenMinimizePos;
  PositionTween::Play(*tweenObj, from, to, tweenDuration, false, EaseValue::Method::EaseOut, EaseValue::Style::Once);
}

void QuestWidgetList::OnDailyQuestEmpty() {
  // The price list has one entry for each reset, so its length is the limit shown: three prices
  // mean three resets.
  int resets = Data::table<GameParameters>()->dailyQuestResetPrices.size();
  Toast::ShowMsg(Toast::KeyWithParam("daily.maxresetcount", {resets}));
}

// Returns the cached list and rebuilds it if it is absent or if field or level have changed. The
// reference points to the cache itself, so its content can be replaced by a later call; don't keep
// it.
const List<Ref<QuestInfo>>& QuestWidgetList::shown() {
  auto team = Session::getTeamInfo();
  auto field = WorldProxy::getFieldData();
  int level = team ? team->level() : 0;
  if (!quests_.isAbsent() && field == field_ && level == level_) return quests_;
  field_ = field;
  level_ = level;
  // An empty list is a finished result, unlike an absent one. Otherwise onFrame would rebuild it
  // each time while there is no team.
  if (!team || !team->quest)
    quests_ = empty;
  else
    quests_ = field ? QuestRules::questsForField(*field, team->quest->quests, activeQuest(), listedLast_)
                    : team->quest->quests;
  return quests_;
}

void QuestWidgetList::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team || !team->quest || !grid) return;
  team->quest->setQuestList(std::move(team->quest->quests));  // sorts the quests
  // Must follow the sorting, so that shown() takes over the new order.
  quests_ = nullptr;
  int count = shown().size();
  grid->setVisible(count > 0);
  setActive(Btn_Hide, count > 0 && maximized_);
  grid->Refresh(true);

  bool isInField = WorldProxy::isInField();
  auto special = SpecialInfoManager::Instance;
  // The lower end of the visible cards, read after Refresh because the grid controls the size of
  // its scroll area. One card needs 74; three would need 222, but in a view 176 high they end at
  // 176.
  float below = std::min(float(count) * (card.y + gapOfCards), Rect::of(grid->scroll->node()).size().y);
  // Stacks parts downwards, which is negative in y, and keeps their x. After cards that end at
  // 176, a button of height 38 goes to -176 and the next part to -218. Hidden buttons are not
  // passed in and leave no gap.
  auto putBelow = [&](Node& part) {
    auto& rect = Rect::of(part);
    rect.setAnchoredPos({rect.anchoredPos().x, -below});
    below += rect.size().y + gapOfCards;
  };
  auto showBelow = [&](const Live<Button>& button, bool shown) {
    setActive(button, shown);
    if (button && shown) putBelow(button->node());
  };
  showBelow(dailyQuestRemainCount, isInField && !team->quest->HasDailyQuest());
  showBelow(specialQuestBtn, isInField && special && special->isAbleSpecialQuest() && !team->quest->HasSpecialQuest());
  // Placed even while hidden, because onFrame switches the hint on without a new layout.
  if (guide) putBelow(*guide);
}

void QuestWidgetList::onFrame() {
  auto team = Session::getTeamInfo();
  if (!team || !MainUI::heroController()) return;
  bool isBusy =
      shown().isEmpty() || activeQuest() || team->level() > guideShowLevelMax || HeroController::getBehaviour();
  // Counts only uninterrupted idle time: an active quest, an empty list, a level above the limit
  // or any behaviour of the hero starts it again from 0.
  questNotActivatedTime_ = isBusy ? 0 : questNotActivatedTime_ + frameTime.delta;
  setActive(guide, maximized_ && questNotActivatedTime_ > guideShowTime);
}

// --- QuestAutoUI

void QuestAutoUI::onWake() {
  GUIHelper::AddButtonHandler(Btn_deactivate, *this, [](QuestAutoUI&) {
    if (QuestManager::instance) QuestManager::instance->releaseQuest();
  });
}
// Checked in every frame, so the button needs no subscription to quest changes.
void QuestAutoUI::onFrame() { setActive(Btn_deactivate, bool(activeQuest())); }

}  // namespace Kelvo
