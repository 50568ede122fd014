/*
 * Loads guilds page by page, sorts them locally by the selected tab and shows them as rows. Search
 * and GetNextPage set the page number and go through GetGuildList, whose reply ends in addPage;
 * that drops duplicates and redraws. openRequest_ is the guard they share: it marks the one
 * request whose reply counts, holds back loading by scrolling and keeps the empty text away.
 * Changing the tab only sorts what has been loaded and requests nothing.
 */
#include "Kelvo/screens/guild/GuildListWindow.h"

#include <algorithm>

#include "engine/ui/TextInput.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Global.h"
#include "TovakCoreLib/util/NameOrder.h"

namespace Kelvo {

RECORDS(GuildListItemWidget, GuildListWindow)

using SceneHelper::setActive;

// --- GuildListItemWidget

void GuildListItemWidget::plain(Node& node) {
  using namespace PlainParts;
  // The texts start right of the mark with a gap on both sides of it, and end 212 before the right
  // edge: 72 for the button and 140 for the two figures.
  constexpr float left = look.icon + 2 * look.gap, press = 72, figures = 140, right = press + figures;
  setFixedLayout(node, {look.column, plainHeight}, look.row);
  mark = addMark(node, look.icon);
  pin(mark->node(), {0, 0.5f}, {look.gap, 0});
  auto line = [&](const char* name, int third, float margin) {
    float low = float(2 - third) / 3;
    return addLine(node, name, {0, low}, {1, low + 1.f / 3}, margin, right);
  };
  tmp_guildname = line("name", 0, left);
  tmp_guildname->setSize(look.normal);
  tmp_lv = line("lv", 1, left);
  tmp_lv->colour = look.title;
  tmp_master = line("master", 1, left + 52);
  for (auto& name : {tmp_guildname, tmp_master}) shrinkToFit(*name);
  tmp_joinTypeText = line("rule", 2, left);
  tmp_joinTypeText->colour = look.faint;
  for (auto [label, name, low, category, key] : {std::tuple(&tmp_members, "members", 0.5f, "GuildWindow", "members"),
                                                 {&tmp_point, "activity", 0, "captions", "Activity"}}) {
    *label = addLine(node, name, {1, low}, {1, low + 0.5f}, -right, press + look.gap);
    addCaption(**label, category, key);
  }
  Btn_Open = addTextButton(node, "Btn_Open", {}, {press - look.gap, look.line}, "Look");
  pin(Btn_Open->node(), {1, 0.5f}, {-look.gap / 2, 0});
  skipPlainFields(node, {"masterAvatar", "tmp_ranking"});
}

void GuildListItemWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Open, *this, [](GuildListItemWidget& self) {
    if (self.callback) self.callback(self);
  });
}

void GuildListItemWidget::Set(const Ref<GuildSchema>& guild, int memberCount, bool showRanking) {
  info = guild;
  auto& rules = *Data::table<GameParameters>()->guildParameters;
  // The record holds experience, not a level. The level found here also decides the highest number
  // of members shown below.
  int level = Data::table<LevelTable>()->GetLevel("guild", guild->exp, GradeType::None);
  GUIHelper::setLevel(tmp_lv, level);
  if (tmp_guildname) tmp_guildname->setText(guild->guildName);
  if (tmp_master) tmp_master->setText(guild->masterName);
  if (masterAvatar) masterAvatar->Set(guild->masterId, guild->masterName);
  GUIHelper::setRate(tmp_members, memberCount, rules.GetMaxMemberNum(level));
  setActive(tmp_ranking, showRanking);
  GUIHelper::setInt(tmp_ranking, guild->ranking);
  if (mark) mark->Set(guild->Id, guild->mark);
  // Guilds that only take invited players show no joining rule; the text is still set but stays
  // hidden.
  setActive(tmp_joinTypeText, guild->joinType != GuildSchema::JoinType::InviteOnly);
  if (tmp_joinTypeText) tmp_joinTypeText->setText(GuildDescTool::buildJoinType(guild->joinType));
  float points = float(guild->GetActivePoint(TimeUtil::getGameDay()));
  // Activity is shown as a share of a display maximum and capped. With a maximum of 200, 50 points
  // give 0.25, and 300 points give 1 instead of 1.5.
  GUIHelper::setPercent(tmp_point, std::clamp(points / rules.activepoint_displaymax, 0.f, 1.f), 0, true);
}

// --- GuildListWindow

void GuildListWindow::plain(Node& node) {
  node.name = "list";
  for (auto [tab, name] : {std::pair(&tab_guildlv, "Tab_Level"),
                           {&tab_guildname, "Tab_Name"},
                           {&tab_guildmaster, "Tab_Master"},
                           {&tab_guildmember, "Tab_Members"},
                           {&tab_jointype, "Tab_Rules"},
                           {&tab_activity, "Tab_Activity"}})
    *tab = addPlain<TabMenu>(node, name);
  search = addPlain<TextInput>(node, "Name_of_a_guild");
  grid = addPlainGrid(node, "guilds", {400, GuildListItemWidget::plainHeight});
  grid->setEmptyText("etcmsg", "noguilds");
  Btn_Search = addPlain<Button>(node, "Btn_Search");
  Btn_Create = addPlain<Button>(node, "Btn_FoundAGuild");
}

void GuildListWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Search, *this, &GuildListWindow::Search);
  GUIHelper::AddButtonHandler(Btn_Create, *this, [](GuildListWindow&) {
    if (window()) window()->showCreate();
  });
  if (search) {
    search->limit = TextLength::GuildName;
    search->onChanged.add(*this, [](GuildListWindow& self, const Text&) { GUIHelper::RemoveTagOfInput(*self.search); });
  }
  if (grid)
    grid->SetEmptyChecker([self = Live(*this)] { return self && self->guildList.isEmpty() && !self->openRequest_; });
  if (grid && grid->scroll)
    grid->scroll->onChanged.add(*this, [](GuildListWindow& self, const Vector2& place) {
      // Scrolling can report many places during one pull. Without the test for an open request
      // each would raise curpage_ and replace the request, so pages would be skipped.
      if (place.y < 0 && self.hasMore_ && !self.openRequest_) self.GetNextPage();  // pulled beyond the end
    });
}

void GuildListWindow::Show(bool show) {
  if (show) {
    // The group is made at the first show and kept, so the chosen order survives closing and
    // reopening. Its first tab is selected before the handler is added and causes no refresh.
    if (!tabs_) {
      tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{tab_guildlv, tab_guildname, tab_guildmaster, tab_guildmember,
                                                       tab_jointype, tab_activity});
      tabs_->setSelected(tab_guildlv);
      tabs_->OnTabChanged.add(*this, [](GuildListWindow& self, TabMenu&) { self.Invalidate(); });
    }
    // Has to come before Search, which takes its filter from this field; the window thus opens
    // with the unfiltered list.
    if (search) search->setTextQuietly("");
    Search();
    if (auto tutorials = TutorialMgr::Instance) tutorials->ShowTutorial(node(), TutorialInfoType::Info_21);
  }
  WidgetBase::Show(show);
}

void GuildListWindow::Search() {
  // addPage only appends, so the earlier results have to go before a new search starts at page 0.
  guildList.clear();
  curpage_ = 0;
  GetGuildList();
}

void GuildListWindow::GetNextPage() {
  ++curpage_;
  GetGuildList();
}

// Replaces the open request, so that replies to an earlier search are ignored.
void GuildListWindow::GetGuildList() {
  auto request = openRequest_ = make<GuildGetList>();
  request->filter = search ? search->text() : Text("");
  request->page = curpage_;
  NetMsgExtension::RequestWithLock(
      request, *this,
      [request](GuildListWindow& self, GuildGetList::Result& reply) {
        // Requests are told apart by identity. If search B starts before A is answered,
        // openRequest_ holds B, and A's reply ends here without clearing it.
        if (self.openRequest_ != request) return;
        // Cleared before the page is added, so that the empty checker can already report an empty
        // result when the list is redrawn.
        self.openRequest_ = nullptr;
        if (!self.isDestroyed()) self.addPage(reply.guilds, reply.guildMemberNums);
      },
      [request](GuildListWindow& self, const ReqError&) {
        if (self.openRequest_ != request) return;
        self.openRequest_ = nullptr;
        if (self.curpage_ > 0) --self.curpage_;  // the next attempt requests the same page again
      });
}

void GuildListWindow::addPage(const List<Ref<GuildSchema>>& guilds, const List<int>& memberCounts) {
  // The server's list may shift between two requests, so a guild can turn up on two pages. The
  // entry that came first stays. Counts belong to guilds by index.
  for (int i = 0; i < guilds.size(); ++i)
    if (!guildList.any([&](auto& known) { return known.guild->Id == guilds[i]->Id; }))
      guildList.add({guilds[i], memberCounts.get(i)});
  // Only an empty page ends the loading; a page of nothing but known guilds still counts as a sign
  // of more.
  hasMore_ = !guilds.isEmpty();
  RefreshList();
  // The callback is taken out before it runs, so it is called once and may set a new one itself.
  // After a failed request it stays in place for the next page that arrives.
  if (auto done = std::exchange(onComplete, {})) done();
}

void GuildListWindow::DoInvalidate() {
  // Founding is offered only to a player who has no join state with a guild.
  setActive(Btn_Create, Session::instance && !Session::guildJoinState());
  RefreshList();
}

bool GuildListWindow::comesBefore(const Entry& a, const Entry& b) const {
  auto tab = tabs_ ? tabs_->selected() : nullptr;
  auto &one = *a.guild, &other = *b.guild;
  // Numbers run from high to low, names and joining rules from low to high. The level tab compares
  // experience, so guilds of equal level are still ordered by progress: 500 against 300 gives 300
  // - 500 = -200, and 500 comes first.
  int order = tab == tab_guildlv       ? other.exp - one.exp
              : tab == tab_guildname   ? compareNames(one.guildName, other.guildName)
              : tab == tab_guildmaster ? compareNames(one.masterName, other.masterName)
              : tab == tab_guildmember ? b.memberCount - a.memberCount
              : tab == tab_jointype    ? int(one.joinType) - int(other.joinType)
              : tab == tab_activity    ? other.activePoint - one.activePoint
                                       : 0;
  // Ties go to the smaller Id. As addPage keeps Ids unique, no two entries are equal and the order
  // doesn't depend on how the pages arrived; an entry compared with itself gives false, as sorting
  // requires.
  return order ? order < 0 : one.Id < other.Id;
}

void GuildListWindow::RefreshList() {
  std::ranges::sort(guildList, [this](auto& a, auto& b) { return comesBefore(a, b); });
  if (!grid) return;
  grid->show<GuildListItemWidget>(guildList, [](const Entry& entry, GuildListItemWidget& row) {
    row.Set(entry.guild, entry.memberCount, false);
    // The row passes itself, so the guild is read from its info at the click, and the window is
    // looked up then too.
    row.callback = [](GuildListItemWidget& picked) {
      if (window()) window()->showGuild(picked.info->Id);
    };
  });
}

}  // namespace Kelvo
