/*
 * Lists the notices or events of the chosen tab and shows the selected one as text or picture. A
 * tab change refills and sorts the list in DoInvalidate, then processSelect takes the first entry.
 * A click on a row leads to processSelect as well, which marks the entry as read, switches the
 * body and redraws the rows for the new highlight. Pictures arrive later through onPicture, and a
 * click on the body can open the store. The data comes from NoticeDataManager, and its absence is
 * treated like an empty list.
 */
#include "Kelvo/screens/notices/NoticeEventWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/store/StoreWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NoticeEventBtn, NoticeEventWindow)

using SceneHelper::setActive;

// --- plain templates

void NoticeEventBtn::plain(Node& node) {
  node.add<TabMenu>();
  TabMenu::plain(node);
  node.get<TabMenu>()->off[0]->get<Image>()->bare = look.row;
  auto& mark = PlainParts::addPicture(node, "new", {}, {14, 14}, look.title, 7);
  PlainParts::pin(mark.node(), {0, 1}, {4, -4});
  node.get<NoticeEventBtn>()->newMark = mark.node();
}

// The selected entry is shown next to the list if there is enough space.
void NoticeEventWindow::plain(Node& node) {
  using namespace PlainParts;
  constexpr float height = 300;
  Tab_Notice = addPlain<TabMenu>(node, "Tab_Announcements");
  Tab_Event = addPlain<TabMenu>(node, "Tab_Events");
  gridBtns = addPlainGrid(node, "list", {300, look.line + look.gap});
  auto& place = create("place", &node);
  place.add<FitContent>();
  auto& size = place.add<LayoutSize>();
  size.setPreferred({look.column, height});
  size.setFlexible({-1, 1});
  auto& body = addPlate(place, "body", look.field).node();
  body.get<Image>()->round = look.round;
  // Lets the body receive the clicks that noticeAction handles.
  body.get<Image>()->hitTarget = true;
  noticeEventBody = body;
  auto addMessage = [&](const char* name) {
    auto& label = addText(body, name, look.normal);
    label.setWraps(true);
    label.rect().fill({look.margin, look.gap});
    return Live<Label>(label);
  };
  noDataMsg = addMessage("nothing");
  noticeMsg = addMessage("message");
  // Long notices read from the top left, unlike the short message for an empty list, which keeps
  // the default alignment.
  noticeMsg->side = TextSide::Left;
  noticeMsg->height = TextHeight::Top;
  noticeImg = addPlain<ScrollView>(body, "picture");
  Rect::of(noticeImg->node()).fill();
  // showPicture and onPicture take the first image below the content, so there must be one.
  noticeImg->content->node().add<Image>().bare = {0, 0, 0, 0};
  auto& loading = addText(body, "loading", {}, {look.column, look.line}, look.large);
  loading.setText("…");
  loadingMark = loading.node();
  closeBtn = addPlain<Button>(node, "closeBtn").node();
  localize(addPlain<Label>(node, "title"), "windownames", "NoticeEventWindow");
}

// --- NoticeEventBtn

void NoticeEventBtn::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](NoticeEventBtn& self) {
    // A refill assigns clickCallBack_ while the old callback is still running; the local copy
    // keeps that one alive. An index of 0 means that the row has not been filled yet.
    auto callback = self.clickCallBack_;  // the callback may refill this row
    if (self.curIndex_ != 0 && callback) callback(self.curIndex_);
  });
}

// A null notice leaves the row as it was, including its old id and callback. The row compares ids
// itself to decide whether it is highlighted, so a new selection becomes visible only when the
// rows are filled again.
void NoticeEventBtn::Set(const Ref<NoticeInfoScheme>& notice, uint64_t currentId, Callback<uint64_t> callback) {
  if (!notice) return;
  curIndex_ = notice->uid;
  clickCallBack_ = std::move(callback);
  if (auto tab = node().get<TabMenu>()) tab->setSelected(notice->uid == currentId);
  for (auto& label : node().getBelow<PlainLabel>(true)) label->setText(translated(notice->title));
  auto notices = NoticeDataManager::Instance;
  setActive(newMark, notices && !notices->isNewNoticeEvent(notice->uid));
}

// --- NoticeEventWindow

void NoticeEventWindow::onWake() {
  GUIHelper::AddButtonHandler(noticeEventBody, *this, &NoticeEventWindow::noticeAction);
  GUIHelper::AddButtonHandler(closeBtn, *this, [](NoticeEventWindow& self) { self.Close(); });
}

void NoticeEventWindow::Show(bool show) {
  using enum NoticeDataManager::NoticeDataType;
  auto notices = NoticeDataManager::Instance;
  // Runs on the first showing that finds a notice manager. Later showings keep the tab that the
  // player chose.
  if (show && !tabs_ && notices) {
    tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Notice, Tab_Event});
    tabs_->OnTabChanged.add(*this, [](NoticeEventWindow& self, TabMenu&) { self.tabChanged(); });
    // Starts on the events only if there are some and no notices; with both lists empty it stays
    // on the notices.
    bool isEventsOnly =
        notices->getAbleNoticeInfoList(Notice).isEmpty() && !notices->getAbleNoticeInfoList(Event).isEmpty();
    selectTab(isEventsOnly ? Event : Notice);
  }
  // The menu's news tab follows the window, lit while it is shown and unlit when it is hidden.
  auto menu = MainUI::instance ? WindowManager::get<MainMenuWindow>(false) : nullptr;
  if (menu && menu->tabNews) menu->tabNews->setSelected(show);
  WidgetWindow::Show(show);
}

bool NoticeEventWindow::Close() {
  if (auto tutorials = TutorialMgr::Instance) tutorials->QuestAutoStart();
  return WidgetWindow::Close();
}

// Falls back to notices if the event tab is missing, so callers get a valid type in any case.
NoticeEventWindow::NoticeDataType NoticeEventWindow::shownType() const {
  return Tab_Event && Tab_Event->selected() ? NoticeDataType::Event : NoticeDataType::Notice;
}

void NoticeEventWindow::selectTab(NoticeDataType type) {
  if (tabs_) tabs_->setSelected(type == NoticeDataType::Event ? Tab_Event : Tab_Notice);
  tabChanged();
}

// Refills the list before selecting, because the first entry must come from the new tab.
void NoticeEventWindow::tabChanged() {
  DoInvalidate();
  if (!curInfoList_.isEmpty()) processSelect(curInfoList_.first()->uid);
}

// A plain refresh keeps the selected entry and what is shown of it. Only an empty list resets the
// selection, so that the body doesn't go on showing an entry that is gone.
void NoticeEventWindow::DoInvalidate() {
  curInfoList_ = NoticeDataManager::Instance ? NoticeDataManager::Instance->getAbleNoticeInfoList(shownType()) : empty;
  // Entries with a view order come first, the highest on top; those with 0 follow, the earliest
  // end first. Orders 0, 5, 2 become 5, 2, 0. Equal entries keep the manager's order.
  std::ranges::stable_sort(curInfoList_, [](auto& a, auto& b) {
    if (a->viewOrder != 0 || b->viewOrder != 0)
      return b->viewOrder == 0 || (a->viewOrder != 0 && a->viewOrder > b->viewOrder);
    return a->endTime < b->endTime;
  });
  showRows();
  if (curInfoList_.isEmpty()) processSelect(0);
  WidgetWindow::DoInvalidate();
}

void NoticeEventWindow::showRows() {
  if (!gridBtns) return;
  gridBtns->setVisible(!curInfoList_.isEmpty());
  gridBtns->show<NoticeEventBtn>(*this, curInfoList_, [](NoticeEventWindow& self, auto& notice, NoticeEventBtn& row) {
    // Rows hold this callback beyond the call, so it is tied to the window's lifetime.
    row.Set(notice, self.selectedId_, whileAlive(self, &NoticeEventWindow::processSelect));
  });
}

// --- selected entry

void NoticeEventWindow::processSelect(uint64_t id) {
  selectedId_ = id;
  auto notices = NoticeDataManager::Instance;
  if (notices) notices->setReadNoticeEvent(id);
  auto notice = notices ? notices->getNoticeInfo(id) : nullptr;
  bool isPicture = notice && notice->isWebImage();
  setActive(noDataMsg, !notice);
  setActive(noticeMsg, notice && !isPicture);
  // The picture stays hidden even for a picture entry, so the previous one doesn't show while the
  // new one loads. onPicture swaps it with the loading mark.
  setActive(noticeImg, false);
  setActive(loadingMark, isPicture);
  if (isPicture)
    showPicture(*notice);
  else if (notice && noticeMsg)
    noticeMsg->setText(translated(notice->contents));
  else if (!notice && noDataMsg)
    noDataMsg->setText(LocalStringMgr::getString(
        "noticeevent", shownType() == NoticeDataType::Event ? "notice.noevent" : "notice.nomsg"));
  // Needed for the highlight, as the rows were filled with the previous selection.
  showRows();
}

void NoticeEventWindow::showPicture(const NoticeInfoScheme& notice) {
  auto pictures = TextureUpDownLoader::Instance;
  if (!pictures || !noticeImg) return;
  // The window may be destroyed before the load ends, hence the live handle. The id is copied so
  // that onPicture can compare it with the selection at that time.
  pictures->LoadNoticeData(noticeImg->content->node().getBelow<Image>(true).front(), notice.uid, notice.contents,
                           [self = Live(*this), id = notice.uid](bool success) {
                             if (self) self->onPicture(id, success);
                           });
}

// Ignores the image if another entry has been selected in the meantime, and scales it to the width of the view.
void NoticeEventWindow::onPicture(uint64_t id, bool success) {
  if (id != selectedId_ || !success) return;
  setActive(noticeImg, true);
  setActive(loadingMark, false);
  auto image = noticeImg->content->node().getBelow<Image>(true).front();
  auto shape = image->sprite()->shape();
  // Measures the viewport if there is one, otherwise the whole view. A picture of 640 x 400 in a
  // width of 320 becomes 320 / 640 * 400 = 200 high, and whatever exceeds the view can be
  // scrolled.
  float width = Rect::of(noticeImg->viewport ? noticeImg->viewport->node() : noticeImg->node()).size().x;
  image->rect().setSize({width, width / shape.width * shape.height});
}

// Reacts only to events that have an action, and not while the store is locked. The entry is
// looked up again by its id, since it may have disappeared since it was selected.
void NoticeEventWindow::noticeAction() {
  auto notices = NoticeDataManager::Instance;
  auto notice = notices ? notices->getNoticeInfo(selectedId_) : nullptr;
  if (!notice || !notice->isEventMsg() || notice->eventAction == NoticeEventAction::NoAction) return;
  if (ContentsLockManager::isLocked(ContentLockType::Store)) return;
  using enum NoticeEventAction;
  static const Dict<NoticeEventAction, StoreMenuCategory> menus = {{Store_Costume, StoreMenuCategory::Costume},
                                                                   {Store_Crystal, StoreMenuCategory::Crystal},
                                                                   {Store_Gold, StoreMenuCategory::Gold},
                                                                   {Store_Summon, StoreMenuCategory::Summon},
                                                                   {Store_Consumption, StoreMenuCategory::Consumption},
                                                                   {Store_Arena, StoreMenuCategory::Arena}};
  // Actions without an entry in the table open the store at its packages.
  auto* menu = menus.find(notice->eventAction);
  WindowManager::open<StoreWindow>(true, menu ? *menu : StoreMenuCategory::Package);
}

}  // namespace Kelvo
