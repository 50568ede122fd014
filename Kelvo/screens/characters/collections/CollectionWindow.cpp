/*
 * Builds the window of collections and connects its parts: a tab selects a type, the list shows
 * the collections of that type, and the detail pane shows the one selected there. Show(true)
 * starts afresh through begin(), which closes leftover layers and fills the tabs, whose callback
 * sets list and detail. Further panes open as layers that Close() removes one at a time.
 * DoInvalidate() refreshes the parts and the counter of completed collections.
 */
#include "Kelvo/screens/characters/collections/CollectionWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/characters/collections/CollectionAutoCompleteWidget.h"
#include "Kelvo/screens/characters/collections/CollectionBuffListWidget.h"
#include "Kelvo/screens/characters/collections/CollectionDescTool.h"
#include "Kelvo/screens/characters/collections/CollectionDetailWidget.h"
#include "Kelvo/screens/characters/collections/CollectionImprintWidget.h"
#include "Kelvo/screens/characters/collections/CollectionListWidget.h"
#include "Kelvo/screens/characters/collections/CollectionNotifier.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CollectionWindow)

// Tabs and list on the left, the selected collection on the right, and next to it the bonuses of all collections.
void CollectionWindow::plain(Node& node) {
  using namespace PlainParts;
  GuideInfoBtn::addPlain(node, "info_20");
  node.add<OpenInfoBar>().coin = true;
  list = addPlain<CollectionListWidget>(node, "list");
  auto& left = list->node();
  tabs = addPlain<TabMenuGroupWidget>(left, "types");
  tabs->node().setIndex(0);
  tabs->node().get<GridLayout>()->setCell({100, look.line});
  auto& tab = *tabs->node().getBelow<TabMenu>(true).front();
  // The old badge goes first, so that the tab holds just the one that initNotifier() can cast and
  // give a type.
  if (tab.notifier) destroyNow(tab.notifier->node());
  tab.notifier = addPlain<CollectionNotifierWidget>(tab.node(), "notifier");
  detail = addPlain<CollectionDetailWidget>(node, "detail");
  buffDetailList = addPlain<CollectionBuffListWidget>(node, "effects");
  buffDetailList->node().setActive(false);
  completedNums = addPlain<Label>(node, "summary");
  completedNums->colour = look.faint;
  localize(*completedNums, "collections", "completed");
  Btn_ShowBuffList = addPlain<Button>(node, "Btn_WhatTheyGive");
  Btn_AutoComplete = addPlain<Button>(node, "Btn_FillAll");
  autoComplete = addPlain<CollectionAutoCompleteWidget>(node, "all");
  auto& all = autoComplete->node();
  stretch(all, {0, 0}, {1, 1}, {}, {0, look.line + look.margin});
  all.setActive(false);
}

// --- tabs

Text CollectionWindow::TabData::getText() const { return CollectionDescTool::BuildTypeName(type); }

void CollectionWindow::TabData::initNotifier(TabMenu&, Live<NotifierWidget> badge) {
  // Badges of another class are left alone, as they have no type to set.
  if (auto* own = dynamic_cast<CollectionNotifierWidget*>(badge.get())) own->Set(type);
}

void CollectionWindow::OnTabChanged(TabData& tab) {
  preSelType_ = tab.type;
  // The list has to switch first, because the detail pane takes its selection from it.
  list->Set(tab.type);
  detail->Set(list->selected());
  // The check for managers comes first, so clicks of other players aren't even counted.
  if (Session::IsManager() && cheatClick_.click())
    CheatToggle(Data::table<CollectionTable>()->get(tab.type).convertAll([](auto& row) { return row->id; }));
  Invalidate();
}

// --- lifecycle

void CollectionWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_ShowBuffList, *this, &CollectionWindow::OnShowBuffList);
  GUIHelper::AddButtonHandler(Btn_AutoComplete, *this, &CollectionWindow::OnAutoComplete);
  if (list) list->onClicked.add(*this, &CollectionWindow::OnListClicked);
}

void CollectionWindow::Show(bool show) {
  // Runs on every Show(true) and before the base class shows the window, so a window that is shown
  // again picks up a new parameter and tabs for collections added since.
  if (show) begin();
  WidgetWindow::Show(show);
}

void CollectionWindow::begin() {
  autoComplete->Close();
  detail->imprintWidget->Close();
  buffDetailList->Show(false);
  detail->Show(true);

  using enum CollectionType;
  // A parameter wins; without one the window returns to the type used last.
  auto type = param.has_value() ? getParam<Param>() : preSelType_;
  auto table = Data::table<CollectionTable>();
  List<Ref<TabData>> datas = empty;
  // Costume, Pet and Vehicle have a tab even when they have no collections. Item and Monster get
  // one only if the table has some.
  for (auto each : {Costume, Pet, Vehicle, Item, Monster})
    if ((each != Item && each != Monster) || !table->get(each).isEmpty()) datas.add(make<TabData>(each));
  // A type without a tab falls back to index 0: asking for Monster when there are no such
  // collections selects Costume.
  int selected = std::max(0, datas.indexIf([=](auto& data) { return data->type == type; }));
  tabs->init<TabData>([self = Live(*this)](TabData& tab) { self->OnTabChanged(tab); }, selected, datas);
  cheatClick_.reset();  // the tab was selected by init(), not by the player
  preSelType_ = type;

  using enum IngamePushManager::PushType;
  if (auto notices = IngamePushManager::Instance) notices->RemoveByData(Collection_FullImprintable, toText(type));
  if (auto tutorial = TutorialMgr::Instance) tutorial->ShowTutorial(node(), TutorialInfoType::Info_20);
}

bool CollectionWindow::Close() {
  // Listed from top to bottom, and a call stops at the first open layer. With all three open,
  // three calls return false and only the fourth reaches the window itself.
  for (Live<WidgetBase> layer :
       std::initializer_list<Live<WidgetBase>>{autoComplete, detail->imprintWidget, buffDetailList})
    if (layer && layer->isActive()) {
      layer->Close();
      return false;
    }
  return WidgetWindow::Close();
}

void CollectionWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  auto team = Session::getTeamInfo();
  // Without a character there is no progress to show, and the lines below read it.
  if (!team) return;
  // Refreshed at once rather than later, so the parts, the counter and the badges notified below
  // all follow from the same state.
  for (Live<WidgetBase> part : std::initializer_list<Live<WidgetBase>>{list, detail, buffDetailList})
    part->InvalidateNow();
  GUIHelper::setParamToLocalString(completedNums,
                                   {team->collection->collected.size(), Data::table<CollectionTable>()->Count()});
  NotifierManager::Notify(NotifierManager::NotifyType::Collection);
}

void CollectionWindow::OnListClicked() {
  detail->Set(list->selected());
  buffDetailList->Close();
  if (auto tutorial = TutorialMgr::Instance) tutorial->ShowTutorial(node(), TutorialInfoType::Info_20_1);
  Invalidate();
}

// The same button opens and closes the bonuses, depending on whether they are shown.
void CollectionWindow::OnShowBuffList() { buffDetailList->Show(!buffDetailList->isActive()); }

void CollectionWindow::OnAutoComplete() {
  // Set() comes before Show(), so the pane is prepared for the current state each time it opens.
  autoComplete->Set();
  autoComplete->Show(true);
}

// --- cheats

void CollectionWindow::CheatToggle(const List<int>& ids) {
  auto team = Session::getTeamInfo();
  if (!team || ids.isEmpty()) return;
  auto request = make<CheatCollection>();
  // One direction holds for the whole list. If 1 is completed and 2 isn't, both are sent to be
  // added; only when all are completed are they removed.
  request->add = ids.any([&](int id) { return !team->isCollectionCompleted(id); });
  request->collections = ids;
  // The reply arrives after this method has returned, so the direction and the ids are captured by
  // value; the caller may have passed a temporary list. The character is fetched again, because
  // the session may have none by then.
  auto onReply = [add = request->add, ids](Session&, CheatCollection::Result&) {
    auto team = Session::getTeamInfo();
    if (!team) return;
    for (int id : ids) add ? team->collection->AddCollected(id) : team->collection->RemoveCollected(id);
    WindowManager::Invalidate();
  };
  NetMsgExtension::Request(request, *Session::instance, onReply);
}

}  // namespace Kelvo
