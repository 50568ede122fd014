/*
 * Shows the player's allies and the open union requests as pages of one window. A change in
 * DataStore invalidates the window; DoInvalidate then names the tabs, asks for missing guilds and
 * lets showTab fill the selected page again. An ally's page needs the guild from DataStore, and
 * the request page needs the guilds behind a list of union ids; both remember their open request,
 * so that redraws don't repeat it and late replies can be told apart. The buttons of a request row
 * send the answer, and the window changes when DataStore reports the result.
 */
#include "Kelvo/screens/guild/unions/GuildUnionWindow.h"

#include <algorithm>

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/guild/unions/GuildUnionRequests.h"
#include "Kelvo/ui/controls/EnumDropdown.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildUnionItemWidget, GuildUnionWidget, GuildUnionWindow)

using SceneHelper::setActive;
using Action = DataStore::UnionAction;
using UnionType = GuildUnionSchema::UnionType;

// --- GuildUnionItemWidget

// Heights of the guild's info and of the buttons below it.
static constexpr float face = GuildListItemWidget::plainHeight, line = 36;

void GuildUnionItemWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float press = 90;
  GuildListItemWidget::plain(node);
  Rect::of(node).setSize({look.column, face + line});
  // Taken before "guild" is added, so that the loop below doesn't try to make that node its own
  // parent.
  auto parts = node.children();
  auto& above = addPart(node, "guild", {}, {});
  below(above, 0, face);
  for (auto* part : parts) part->setParent(&above, false);
  auto addGroup = [&](const char* name) -> Node& {
    auto& group = addPart(node, name, {}, {2 * press + look.gap, line - 4});
    pin(group, {1, 0}, {-look.gap / 2, 4});
    return group;
  };
  // `left` is an offset from the group's right edge: Accept sits at 0, and Refuse one button width
  // and a gap further left.
  auto add = [&](Node& group, const char* name, const char* caption, float left) -> Live<Button> {
    return pin(addTextButton(group, name, {}, {press, line - 4}, caption), {1, 0.5f}, {left, 0});
  };
  auto& answer = addGroup("answer");
  btnComplete = add(answer, "Btn_Accept", "Accept", 0);
  btnReject = add(answer, "Btn_Refuse", "Refuse", -press - look.gap);
  btnCancel = add(addGroup("own"), "Btn_TakeBack", "Take back", 0);
  btnDestroy = add(addGroup("ally"), "Btn_End", "End", 0);
}

void GuildUnionItemWidget::onWake() {
  GuildListItemWidget::onWake();
  GUIHelper::AddButtonHandler(btnDestroy, *this, [](GuildUnionItemWidget& self) {
    auto request = make<GuildUnionDestroy>();
    request->unionUid = self.guildUnion_->unionUid;
    self.order(request, Action::Destroy, GuildNewsType::Union_Destroy);
  });
  GUIHelper::AddButtonHandler(btnComplete, *this, [](GuildUnionItemWidget& self) {
    auto request = make<GuildUnionComplete>();
    request->unionUid = self.guildUnion_->unionUid;
    self.order(request, Action::Complete, GuildNewsType::Union_Complete);
  });
  GUIHelper::AddButtonHandler(btnReject, *this, [](GuildUnionItemWidget& self) {
    auto request = make<GuildUnionRequestReject>();
    request->unionUids = {self.guildUnion_->unionUid};
    self.order(request, Action::Reject, GuildNewsType::Union_Request_Reject);
  });
  GUIHelper::AddButtonHandler(btnCancel, *this, [](GuildUnionItemWidget& self) {
    auto request = make<GuildUnionRequestCancel>();
    request->unionUids = {self.guildUnion_->unionUid};
    self.order(request, Action::Cancel, GuildNewsType::Union_Request_Cancel);
  });
}

template <class M>
void GuildUnionItemWidget::order(const Ref<M>& request, Action action, GuildNewsType answer) {
  // Remembers the union before sending, so a second press on any of the four buttons does nothing
  // for the same union, even if it is another button. After success the id stays, since the union
  // has been dealt with; an error resets it to 0, so that the player can try again.
  if (std::exchange(orderedUid_, guildUnion_->unionUid) == guildUnion_->unionUid) return;
  sendUnionRequest(request, action, answer, info->guildName, {}, [self = Live(*this)] {
    if (self) self->orderedUid_ = 0;
  });
}

void GuildUnionItemWidget::Set(const Ref<GuildSchema>& guild, int memberCount, const Ref<GuildUnionSchema>& one) {
  GuildListItemWidget::Set(guild, memberCount, false);
  guildUnion_ = one;
  bool isAsked = one->unionType == UnionType::Request;
  // Switches the button's parent group. Accept and Refuse share a group, so btnReject needs no
  // call of its own.
  auto show = [](Live<Button> button, bool on) {
    if (button) setActive(Live<Node>(button->node().parent()), on);
  };
  // At most one group is visible. For own guild 7, a request from 7 to 9 shows Take back, one from
  // 9 to 7 shows Accept and Refuse, and a completed union shows End.
  show(btnDestroy, one->unionType == UnionType::Complete);
  show(btnComplete, isAsked && one->toGuildId == DataStore::myGuildId());
  show(btnCancel, isAsked && one->fromGuildId == DataStore::myGuildId());
}

// --- GuildUnionWidget

void GuildUnionWidget::plain(Node& node) {
  using namespace PlainParts;
  node.name = "requests";
  sortMethod = addPlain<Dropdown>(node, "Show");
  grid = addPlainGrid(node, "offers", {400, face + line});
  grid->setEmptyText("GuildWindow", "nooffers");
  skipPlainFields(node, {"emptyIcon"});  // the grid shows its own text when it is empty
}

void GuildUnionWidget::onWake() {
  if (sortMethod) sortMethod->onChanged.add(*this, [](GuildUnionWidget& self, int) { self.Invalidate(); });
}

List<GuildUnionWidget::Entry> GuildUnionWidget::sorted(List<Entry> entries, SortType type, uint64_t ownGuildId) {
  if (type == SortType::All) return entries;
  entries.removeIf([&](auto& entry) {
    auto& one = *entry.guildUnion;
    return (type == SortType::Send ? one.fromGuildId : one.toGuildId) != ownGuildId;
  });
  // Change times 30, 10, 20 become 10, 20, 30. Entries with equal times keep their given order, so
  // they don't swap places between redraws.
  std::ranges::stable_sort(entries, {}, [](auto& entry) { return entry.guildUnion->changeTime; });
  return entries;
}

// True if the entries can be shown without a request: as many as the ids, with the same unions and
// unchanged types. A request that became a completed union therefore counts as unknown, and so
// does one that DataStore no longer has.
bool GuildUnionWidget::isKnown(const List<uint64_t>& unionIds) const {
  return unionIds.size() == entries_.size() && !unionIds.any([this](uint64_t uid) {
    auto now = DataStore::instance->GetUnion(uid);
    return !now || !entries_.any([&](auto& entry) {
      return entry.guildUnion->unionUid == uid && entry.guildUnion->unionType == now->unionType;
    });
  });
}

void GuildUnionWidget::Set(const List<uint64_t>& unionIds) {
  if (unionIds.isAbsent()) return;
  // With no entries left, an empty list counts as known below, so it is drawn without asking the
  // server.
  if (unionIds.isEmpty()) entries_.clear();
  if (isKnown(unionIds)) {
    requestedIds_ = nullptr;
    return Invalidate();
  }
  // Redraws of the window call this again while the reply is under way.
  if (requestedIds_ == unionIds) return;
  requestedIds_ = unionIds;
  auto request = make<GuildUnionReuqestInfo>();
  // The guild ids keep the order of the union ids, which lets take() match the reply by position.
  request->guildIds = unionIds.convertAll([](uint64_t uid) { return DataStore::instance->GetUnionTargetGuildId(uid); });
  NetMsgExtension::RequestWithLock(
      request, *this,
      [unionIds](GuildUnionWidget& self, GuildUnionReuqestInfo::Result& reply) { self.take(unionIds, reply); },
      [unionIds](GuildUnionWidget& self, const ReqError&) {
        // Lets the next call ask again, unless a request for another list has replaced this one.
        if (self.requestedIds_ == unionIds) self.requestedIds_ = nullptr;
      });
}

void GuildUnionWidget::take(const List<uint64_t>& unionIds, const GuildUnionReuqestInfo::Result& reply) {
  // Drops a reply that a newer list has overtaken, or that arrives after UnionDataClear.
  if (requestedIds_ != unionIds || !DataStore::instance) return;
  requestedIds_ = nullptr;
  // The lists are read with one index, so a reply of another length can't be matched to the
  // unions.
  if (reply.guilds.size() != unionIds.size() || reply.guildsMemberCounts.size() != unionIds.size()) return;
  entries_.clear();
  for (int i = 0; i < unionIds.size(); ++i)
    if (auto one = DataStore::instance->GetUnion(unionIds[i]))
      entries_.add({one, reply.guilds[i], reply.guildsMemberCounts[i]});
  Invalidate();
}

void GuildUnionWidget::UnionDataClear() {
  entries_.clear();
  requestedIds_ = nullptr;
}

void GuildUnionWidget::DoInvalidate() {
  offerNames<SortType>(sortMethod, "unionsorttype");
  // Without a dropdown the value 0 is used, which is SortType::All.
  auto shown = sorted(entries_, SortType(sortMethod ? sortMethod->value() : 0), DataStore::myGuildId());
  setActive(emptyIcon, shown.isEmpty());
  if (!grid) return;
  grid->show<GuildUnionItemWidget>(shown, [](const Entry& entry, GuildUnionItemWidget& row) {
    row.Set(entry.guild, entry.memberCount, entry.guildUnion);
    row.callback = [](GuildListItemWidget& picked) {
      if (GuildWindow::instance) GuildWindow::instance->showGuild(picked.info->Id);
    };
  });
}

// --- GuildUnionWindow

void GuildUnionWindow::plain(Node& node) {
  using namespace PlainParts;
  node.name = "allies";
  for (auto* name : {"Tab_Ally1", "Tab_Ally2", "Tab_Ally3"}) Tab_UnionGuildList.add(addPlain<TabMenu>(node, name));
  Tab_Union = addPlain<TabMenu>(node, "Tab_Offers");
  auto& pages = addFlexibleArea(node, "pages", 380);
  basic = addPage<GuildBasicWidget>(pages, "ally");
  unionList = addPage<GuildUnionWidget>(pages, "requests");
}

void GuildUnionWindow::onWake() {
  WidgetWindow::onWake();
  DataStore::onUnionsChanged.add(*this, [](GuildUnionWindow& self) {
    // Clears the old guild's requests before the redraw, so that they can't appear again in the
    // player's next guild.
    if (self.unionList && !DataStore::myGuildId()) self.unionList->UnionDataClear();
    self.Invalidate();
  });
  DataStore::onUnionEnded.add(
      *this, [](GuildUnionWindow& self, uint64_t byGuildId, auto& ended) { self.PopupUnionDestroy(byGuildId, ended); });
}

void GuildUnionWindow::InitTabs() {
  if (tabs_) return;
  auto tabs = Tab_UnionGuildList;
  tabs.add(Tab_Union);
  // The ally tabs and the offers tab form one group, so selecting one of them replaces the
  // selection of the other kind.
  tabs_ = TabMenuGroup::create(tabs);
  tabs_->OnTabChanged.add(*this, &GuildUnionWindow::showTab);
}

static bool isLeader() {
  return GuildJoinStateSchema::hasJoinedGuild(Session::guildJoinState(), GuildSchema::MemberType::SubMaster);
}

static void showOwnGuild() {
  if (GuildWindow::instance) GuildWindow::instance->showGuild(0);
}

void GuildUnionWindow::Show(bool show) {
  if (show) {
    InitTabs();
    bool hasAllies = !AlliedGuilds::ids().isEmpty();
    // The window would have neither a tab for an ally nor the offers tab, so it isn't opened.
    if (!hasAllies && !isLeader()) return showOwnGuild();
    tabs_->setSelected(hasAllies ? Tab_UnionGuildList.get(0) : Tab_Union);
    // Hides both pages on opening, so that the one from last time doesn't show beside the selected
    // one. An open window keeps its page.
    if (!isActive()) {
      setActive(unionList, false);
      setActive(basic, false);
    }
  }
  WidgetWindow::Show(show);
}

void GuildUnionWindow::DoInvalidate() {
  if (!tabs_ || !DataStore::myGuildId()) return node().setActive(false);
  auto allies = AlliedGuilds::ids();
  setActive(Tab_Union, isLeader());
  if (allies.isEmpty() && !isLeader()) return showOwnGuild();
  for (int i = 0; i < Tab_UnionGuildList.size(); ++i) {
    auto tab = Tab_UnionGuildList[i];
    // The tab at index i belongs to the ally at index i. With two allies the third tab is hidden;
    // a fourth ally has no tab.
    setActive(tab, i < allies.size());
    if (auto ally = guilds_->find(allies.get(i)); ally && tab) tab->setText(ally->guildName);
  }
  guilds_->load(*this, allies);
  // Fills the page again, since its data may have changed or just arrived. A tab that was hidden
  // above is skipped.
  if (auto tab = tabs_->selected(); tab && tab->node().active()) showTab(*tab);
}

void GuildUnionWindow::showTab(TabMenu& tab) {
  auto store = DataStore::instance;
  if (!store) return;
  // Relies on the tabs and the ally ids having the same order. An id of 0 is ignored by showGuild.
  if (&tab != Tab_Union.get()) return showGuild(AlliedGuilds::ids().get(Tab_UnionGuildList.indexOf(tab)));
  setActive(basic, false);
  if (!unionList) return;
  if (!unionList->isActive()) {
    unionList->Show(true);
    if (unionList->sortMethod) SceneHelper::showDropdownOnLayer(*unionList->sortMethod, "UI");
  }
  unionList->Set(store->GetUnionRequestUnionIdList(DataStore::myGuildId()));
}

void GuildUnionWindow::showGuild(uint64_t guildId) {
  if (!guildId || !basic) return;
  if (auto guild = DataStore::instance->getGuild(guildId)) {
    requestedId_ = 0;
    // The request page is hidden once the guild is there, so it stays visible while the guild is
    // being loaded.
    setActive(unionList, false);
    basic->Set(guild);
    if (!basic->isActive()) basic->Show(true);
    return;
  }
  // The same guild isn't requested twice at a time. Choosing another ally replaces the id, and the
  // reply for the first one then no longer redraws the window.
  if (std::exchange(requestedId_, guildId) == guildId) return;
  auto request = make<GuildGetBasicInfo>();
  request->id = guildId;
  NetMsgExtension::Request(
      request, *this,
      [guildId](GuildUnionWindow& self, GuildGetBasicInfo::Result&) {
        // Worked out before the id is reset, since the comparison would fail afterwards. The
        // redraw leads back to showGuild, which now finds the guild.
        bool isAwaited = self.requestedId_ == guildId && !self.isDestroyed() && self.isActive();
        if (self.requestedId_ == guildId) self.requestedId_ = 0;
        if (isAwaited) self.Invalidate();  // DataStore has the guild now
      },
      [guildId](GuildUnionWindow& self, const ReqError&) {
        if (self.requestedId_ == guildId) self.requestedId_ = 0;
      });
}

void GuildUnionWindow::PopupUnionDestroy(uint64_t byGuildId, const Ref<GuildUnionSchema>& ended, Callback<> action) {
  // The message may outlive the window, so the window is checked again when the message is closed.
  // The action runs in either case.
  auto redraw = [self = Live(*this), action] {
    if (self) self->Invalidate();
    if (action) action();
  };
  auto own = DataStore::myGuildId();
  // For own guild 5 and a union from 5 to 8, the other guild is 8. If byGuildId is 8 too, the text
  // says that the union was ended by them, not by us.
  auto other = ended->fromGuildId == own ? ended->toGuildId : ended->fromGuildId;
  auto guild = byGuildId && basic && basic->node().activeInScene() ? guilds_->find(other) : nullptr;
  if (!guild) return redraw();
  auto type = byGuildId == own ? GuildNewsType::Union_Destroy : GuildNewsType::Union_Destroy_Receive;
  MessageWindow::ShowOkMsg(GuildDescTool::buildUnionType(type, guild->guildName), [redraw](MessageWindowResultType) {
    redraw();
    showOwnGuild();
  });
}

}  // namespace Kelvo
