/*
 * Shows a guild's main page and sends the requests that start from it. Set() stores the guild and
 * invalidates the page; DoInvalidate() then fills the face, the buttons and the news from the
 * guild and from the player's own join state in Session. The handlers connected in onWake() send
 * requests, and their replies update the shared state first and redraw afterwards. A reply can
 * arrive when the page is gone or shows another guild, so callbacks check for that before they
 * touch it.
 */
#include "Kelvo/screens/guild/GuildBasicWidget.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataStoreHandlers.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/guild/GuildNewsItem.h"
#include "Kelvo/screens/guild/GuildRights.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/guild/members/GuildDonateWidget.h"
#include "Kelvo/screens/guild/unions/GuildUnionRequests.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(GuildAttendanceWidget, GuildBasicWidget)

using SceneHelper::setActive;
using enum GuildSchema::MemberType;
using Action = DataStore::UnionAction;
using UnionType = GuildUnionSchema::UnionType;

// Compares game days, not elapsed time: whoever attends shortly before the day changes can attend
// again shortly after it.
static bool hasAttended(const GuildJoinStateSchema& own) {
  return TimeUtil::getGameDay(TimeUtil::FromUSec(own.attendanceTime)) == TimeUtil::getGameDay();
}

void GuildAttendanceWidget::Set(int count) {
  GUIHelper::setFormat(tmp_count, {count});
  GUIHelper::setFormat(tmp_name, {Session::teamId()});
}

// --- plain template

void GuildBasicWidget::plain(Node& node) {
  using namespace PlainParts;
  node.name = "basic";
  // side is the edge of the guild mark. The name and the rank stand to its right, the avatar below
  // it.
  constexpr float side = 60, avatarHeight = look.icon + look.gap;
  auto& face = addPart(node, "face", {}, {look.column, 308});
  face.add<FitContent>();
  mark = addMark(face, side);
  pin(mark->node(), {0, 1}, {});
  // Adds a left-aligned label to the face. top and height are distances, while left and right are
  // fractions of the width: 0 and 0.5 give the left half.
  auto text = [&](const char* name, float top, float height, float left, float right, float textSize) -> Label& {
    return below(addText(face, name, textSize, TextSide::Left), top, height, {}, {left, right});
  };
  tmp_guildnameWithLevel = text("name", 0, 32, 0, 1, look.normal);
  // text() has used the full width from the left edge, so the label is placed again with an inset
  // that keeps it clear of the mark. The rank below gets the same inset.
  below(*tmp_guildnameWithLevel, 0, 32, {side + look.gap, 0});
  tmp_guildnameWithLevel->colour = look.title;
  shrinkToFit(*tmp_guildnameWithLevel);
  localize(*tmp_guildnameWithLevel, "GuildWindow", "name");
  tmp_memberType = text("rank", 32, 28, 0, 1, look.small);
  below(*tmp_memberType, 32, 28, {side + look.gap, 0});
  masterAvatar = addPlain<AvatarWidget>(face, "master");
  addCrown(masterAvatar);  // the avatar is always the guild master's
  below(masterAvatar->node(), side + 4, avatarHeight);
  // The avatar begins at side + 4 and is avatarHeight high, so 8 leaves a gap of 4 below it. From
  // here on top is the upper edge of the next row.
  float top = side + avatarHeight + 8;
  // Three columns of equal width, each with a caption above its value; column 1 reaches from 1/3
  // to 2/3. The caption takes 20 and the value 24, and the step of 48 after the loop leaves 4
  // free.
  for (auto [label, key, column] :
       {std::tuple(&tmp_members, "members", 0), {&tmp_ranking, "ranking", 1}, {&tmp_skylight, "stones", 2}}) {
    float left = float(column) / 3, right = float(column + 1) / 3;
    auto& caption = text(key, top, 20, left, right, look.small);
    caption.colour = look.faint;
    localize(caption, "GuildWindow", key);
    *label = text((std::string(key) + "Count").c_str(), top + 20, 24, left, right, look.normal);
  }
  top += 48;
  // The three labels lie on the same spot in the left half, and showFace() activates the one that
  // matches the guild's join type. The fields keep the nodes, since that is what gets switched.
  for (auto [part, type] :
       {std::pair(&joinType_open, "open"), {&joinType_needAllow, "needallow"}, {&joinType_inviteOnly, "inviteonly"}}) {
    auto& label = text(type, top, 24, 0, 0.5f, look.small);
    localize(label, "guildjointypes", type);
    *part = label.node();
  }
  joinReqLevel = text("level", top, 24, 0.5f, 1, look.small);
  top += 28;
  // Two gauges side by side, from 0 to 0.49 and from 0.5 to 0.99 of the width, so a narrow gap
  // stays between them.
  for (auto [gauge, label, name, colour, left] :
       {std::tuple(&contributionSlider, &tmp_contribution, "exp", Colour{0.25f, 0.45f, 0.7f, 1}, 0.f),
        {&activePointSlider, &tmp_activePoint, "activity", Colour{0.3f, 0.55f, 0.35f, 1}, 0.5f}}) {
    auto& bar = addGauge(face, name, {}, {}, colour);
    below(bar.node(), top, 26, {}, {left, left + 0.49f});
    auto& back = bar.node().add<Image>();
    back.bare = look.field;
    // The background is decoration and must not take input.
    back.hitTarget = false;
    *gauge = bar;
    *label = addText(bar.node(), "text", {}, {}, look.small);
    (*label)->rect().fill({look.gap, 0});
  }
  addCaption(*tmp_contribution, "GuildWindow", "growth");
  tmp_contribution->node().findBelow("caption")->get<Label>()->colour = look.text;  // readable on the bar
  localize(*tmp_activePoint, "GuildWindow", "activity");
  top += 32;
  tmp_notice = text("notice", top, 44, 0, 1, look.small);
  tmp_notice->setWraps(true);
  newsGrid = addPlainGrid(node, "news", {look.column, 46});
  newsGrid->setEmptyText("GuildWindow", "nonews");
  Btn_Join = addPlain<Button>(node, "Btn_Join");
  Btn_CancelJoin = addPlain<Button>(node, "Btn_TakeRequestBack");
  Btn_Donate = addPlain<Button>(node, "Btn_Donate");
  Btn_Leave = addPlain<Button>(node, "Btn_Leave");
  Tab_unionReqest = addPlain<TabMenu>(node, "Btn_AskForUnion");
  Tab_unionReqest->setText("Offer alliance");
  Btn_unionDestroy = addPlain<Button>(node, "Btn_EndUnion");
  // Shares the row of the rank but is aligned to the right. Its node becomes unionIcon, so the
  // text serves as the sign of an alliance.
  auto& ally = text("ally", 32, 28, 0.55f, 1, look.small);
  ally.side = TextSide::Right;
  localize(ally, "GuildWindow", "ally");
  unionIcon = ally.node();
  donate = addScreen<GuildDonateWidget>(node, "donate");
  // The panel starts closed. Show() and Close() take its active state as the sign that it is open.
  donate->node().setActive(false);
  // These fields stay empty in this layout, so code that uses them must cope with that, as
  // onWake() does for Btn_attendance.
  skipPlainFields(node, {"masterMark", "joinPanel", "Btn_attendance", "attendance"});
}

void GuildBasicWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Join, *this, &GuildBasicWidget::OnJoin);
  GUIHelper::AddButtonHandler(Btn_Leave, *this, &GuildBasicWidget::OnLeave);
  GUIHelper::AddButtonHandler(Btn_CancelJoin, *this, &GuildBasicWidget::OnCancelJoin);
  GUIHelper::AddButtonHandler(Btn_Donate, *this, &GuildBasicWidget::OnDonate);
  if (Btn_attendance) GUIHelper::AddButtonHandler(Btn_attendance, *this, &GuildBasicWidget::OnAttendance);
  GUIHelper::AddButtonHandler(Btn_unionDestroy, *this, &GuildBasicWidget::OnUnionDestroy);
  if (Tab_unionReqest)
    Tab_unionReqest->callback.add(*this, [](GuildBasicWidget& self, TabMenu&) { self.OnUnionRequest(); });
  if (donate) GuildWindow::GuildWidget::coverWindow(*donate);
}

void GuildBasicWidget::Set(const Ref<DataStore::Guild>& shown) {
  guild = shown;
  Invalidate();
}

// An open donation panel is closed in both directions, so the page never comes back with the panel
// still over it. The news returns to the top once the page is shown.
void GuildBasicWidget::Show(bool show) {
  if (donate && donate->isActive()) donate->Show(false);
  WidgetWindow::Show(show);
  if (show && newsGrid) newsGrid->setPos(0);
}

// Returns false when only the donation panel was closed, because the page itself stays open. A
// second call then closes the page.
bool GuildBasicWidget::Close() {
  if (!donate || !donate->isActive()) return WidgetWindow::Close();
  donate->Close();
  return false;
}

// --- content

static const GuildParameters& rules() { return *Data::table<GameParameters>()->guildParameters; }
// The limit grows out of the guild's level. The member display, the join button and OnJoin() share
// this function so that they agree.
static int maxMembers(const DataStore::Guild& guild) { return rules().GetMaxMemberNum(guild.Level()); }

// showFace() and showButtons() read guild->info without a check and rely on this one. A guild
// without its info leaves the page as it was.
void GuildBasicWidget::DoInvalidate() {
  if (!guild || !guild->info) return;
  showFace();
  showButtons();
  if (!newsGrid) return;
  // Reverses the news so that the last one added comes first: three entries are taken in the order
  // 2, 1, 0. With no news the loop does not run and the grid shows its empty text.
  List<Ref<GuildNewsSchema>> newest = empty;
  for (int i = guild->news.size(); i-- > 0;) newest.add(guild->news[i]);
  newsGrid->show<GuildNewsItem>(newest);
}

void GuildBasicWidget::showFace() {
  auto& face = *guild->info;
  GUIHelper::setFormat(tmp_guildnameWithLevel, {face.guildName, guild->Level()});
  GUIHelper::setRate(tmp_members, guild->getMemberCount(), maxMembers(*guild));
  if (tmp_notice)
    tmp_notice->setText(face.notice.isEmpty() ? LocalStringMgr::getString("guild", "defaultnotice")
                                              : TextLinkHandlerHelper::onlyLinks(face.notice));
  GUIHelper::setInt(tmp_ranking, face.ranking, false);
  GUIHelper::setInt(tmp_skylight, face.skylight);
  if (mark) mark->Set(face.Id, face.mark);
  using enum GuildSchema::JoinType;
  setActive(joinType_open, face.joinType == Open);
  setActive(joinType_needAllow, face.joinType == NeedAllow);
  setActive(joinType_inviteOnly, face.joinType == InviteOnly);
  // A guild without a required level may store 0, which is shown as level 1.
  GUIHelper::setFormat(joinReqLevel, "guild", "joinreqlevel", std::max(1, face.joinReqLevel));

  auto own = Session::guildJoinState();
  // Waiting as the lowest accepted rank includes a player whose application is still open. own can
  // be null for a player without a guild, so the lines below test isOwn before they read it.
  bool isOwn = GuildJoinStateSchema::hasJoinedGuild(own, Waiting, face.Id);
  // Visible on other guilds' pages, and on the own one just for the master.
  setActive(masterMark, !isOwn || own->isMember(Master));
  setActive(tmp_memberType, isOwn);
  if (isOwn && tmp_memberType) tmp_memberType->setText(GuildDescTool::buildMemberType(own->memberType));
  if (masterAvatar) masterAvatar->Set(face.masterId, face.masterName);

  GUIHelper::SetExp("guild", GradeType::None, face.exp, tmp_contribution, contributionSlider);
  // The points depend on the current game day. With a display maximum of 200, 50 points give a
  // share of 0.25 and the number 25, while 300 points are cut to 1 and 100.
  float points = float(face.GetActivePoint(TimeUtil::getGameDay()));
  float share = std::clamp(points / rules().activepoint_displaymax, 0.f, 1.f);
  GUIHelper::setFormat(tmp_activePoint, {toInt(share * 100)});
  GUIHelper::setValue(activePointSlider, share);
}

// GuildRights decides which buttons are visible; the checkers further down decide whether the
// visible join button can be used.
void GuildBasicWidget::showButtons() {
  auto& face = *guild->info;
  auto own = Session::guildJoinState();
  auto seen = GuildRights::buttons(own, face.Id, findUnion(),
                                   ContentsLockManager::isLocked(ContentLockType::GuildUnion, false));
  // The panel contains both join buttons, so it must be active as soon as one of them is.
  setActive(joinPanel, seen.join || seen.cancelJoin);
  setActive(Btn_Join, seen.join);
  setActive(Btn_CancelJoin, seen.cancelJoin);
  setActive(Btn_Leave, seen.leave);
  setActive(Btn_Donate, seen.donate);
  setActive(Btn_attendance, false);  // attendance is automatic
  setActive(Tab_unionReqest, seen.askUnion);
  // Reflects a pending request. OnUnionRequest() reads this state to tell cancelling from asking.
  if (Tab_unionReqest) Tab_unionReqest->setSelected(seen.unionRequested);
  setActive(Btn_unionDestroy, seen.endUnion);
  setActive(unionIcon, seen.isAlly);
  auto team = Session::getTeamInfo();
  // Each condition brings the message that explains its refusal. Any join state blocks the button,
  // even an application to another guild.
  GUIHelper::SetInteractable(
      Btn_Join,
      {make<ButtonChecker>(!own, Toast::Key("joinguild.alreadyjoined")),
       make<ButtonChecker>(guild->getMemberCount() < maxMembers(*guild), Toast::Key("joinguild.full")),
       make<ButtonChecker>(face.joinType != GuildSchema::JoinType::InviteOnly, Toast::Key("joinguild.privateguild")),
       make<ButtonChecker>(team && team->level() >= face.joinReqLevel, Toast::Key("joinguild.levelrestrict"))});
  if (own) GUIHelper::SetInteractable(Btn_attendance, !hasAttended(*own), Toast::Key("guild.alreadyattended"));
}

// --- attendance

// Sets the attendance time before the reply arrives, so that no second request is sent. An error restores it.
template <class Send>
static void attend(Send send) {
  // The join state must exist; both callers check that. They pass the way of sending, so the
  // bookkeeping here stays the same for both.
  auto own = Session::guildJoinState();
  auto before = std::exchange(own->attendanceTime, uint32_t(TimeUtil::GetCurrentUSec()));
  Callback<GuildAttendance::Result&> onReply = [](auto&) { Toast::ShowMsg(Toast::Key("guild.todayattended")); };
  // Captures the state object itself and the old time, so the error restores the object that was
  // changed above.
  Callback<const ReqError&> onError = [own, before](auto&) { own->attendanceTime = before; };
  send(make<GuildAttendance>(), onReply, onError);
}

// Runs without the player's action, so it sends without the lock and returns silently if there is
// nothing to do. An applicant does not count as a member here.
void GuildBasicWidget::AttendToGuild() {
  auto own = Session::guildJoinState();
  if (!GuildJoinStateSchema::hasJoinedGuild(own, Member) || hasAttended(*own)) return;
  attend([](auto request, auto onReply, auto onError) { NetMsgExtension::Request(request, onReply, onError); });
}

void GuildBasicWidget::OnAttendance() {
  if (Session::guildJoinState())
    attend(
        [](auto request, auto onReply, auto onError) { NetMsgExtension::RequestWithLock(request, onReply, onError); });
}

// --- joining and leaving

void GuildBasicWidget::Join(uint64_t guildId, Callback<> onReply) {
  // Static and independent of a page, so other screens can join a guild too. The session gets the
  // new state before onReply runs, so whatever the callback redraws already sees it.
  auto request = make<GuildRequestJoin>();
  request->guildId = guildId;
  Callback<GuildRequestJoin::Result&> joined = [onReply](GuildRequestJoin::Result& reply) {
    auto& own = reply.guildJoinState;
    Session::instance->setGuildJoinState(own);
    // An application that waits for approval ends up below this rank; then the hero, the name
    // plates and the avatar stay unchanged, but onReply still runs.
    if (GuildJoinStateSchema::hasJoinedGuild(own, Member)) {
      // There is no hero to update when no world is loaded. If there is one, its guild fields are
      // set before the name plates are redrawn.
      if (auto hero = WorldProxy::instance ? WorldProxy::instance->heroInfo() : nullptr) {
        hero->guildId = own->guildId;
        hero->guildMark = own->mark;
        hero->guildName = own->guildName;
      }
      DataStoreHandlers::redrawNamePlates(own->guildId);
      AvatarManager::UpdateAvatar(Session::getAvatarGuild());
    }
    onReply();
  };
  NetMsgExtension::RequestWithLock(request, joined);
}

void GuildBasicWidget::OnJoin() {
  if (!guild) return;
  // Checked again on the tap, since the member count can change after the button was last drawn.
  if (guild->getMemberCount() >= maxMembers(*guild)) return Toast::ShowMsg(Toast::Key("joinguild.guildisfull"));
  // Holds the page as Live, because it can be destroyed before the reply arrives. The window is
  // refreshed either way.
  Join(guild->Id(), [self = Live(*this)] {
    GuildWindow::Refresh(false);
    if (self) self->Invalidate();
  });
}

// DataStore has already removed the player from the guild when the reply arrives here.
void GuildBasicWidget::OnLeave() {
  // The question is remembered so that onDisable() can close it.
  leaveQuestion_ = MessageWindow::ask("guild.confirmleave", *this, [](GuildBasicWidget& self) {
    NetMsgExtension::RequestWithLock(make<GuildLeave>(), self, [](GuildBasicWidget&, GuildLeave::Result& reply) {
      DataStoreHandlers::redrawNamePlates(reply.guildId);
      GuildWindow::Refresh(true);
    });
  });
}

// Closes an open question, since the page also disappears when the player is banned.
void GuildBasicWidget::onDisable() {
  // CloseWnd() names no particular window, so it is called only while this page's own question
  // exists.
  if (leaveQuestion_) MessageWindow::CloseWnd();
}

// DataStore has dropped the guild by then, so showGuild() requests it again, now as another guild.
void GuildBasicWidget::OnCancelJoin() {
  NetMsgExtension::RequestWithLock(make<GuildLeave>(), *this, [](GuildBasicWidget& self, GuildLeave::Result&) {
    // The reply can outlive the page; then nothing may be read from self, including its guild.
    if (self.isDestroyed()) return;
    self.Invalidate();
    GuildWindow::Refresh(false);
    if (auto window = GuildWindow::instance; window && window->isActive()) window->showGuild(self.guild->Id());
  });
}

void GuildBasicWidget::OnDonate() {
  if (donate) donate->Show(true);
}

// --- unions

Ref<GuildUnionSchema> GuildBasicWidget::findUnion() const {
  // A union is stored with a direction, from the guild that asked to the one that was asked. A
  // completed union that the other guild asked for comes first; otherwise the own record is
  // returned in whatever state it is, or null. Callers that need a completed union must check
  // unionType.
  auto store = DataStore::instance;
  if (!store) return nullptr;
  auto own = DataStore::myGuildId();
  auto theirs = store->GetUnion(guild->Id(), own);
  return theirs && theirs->unionType == UnionType::Complete ? theirs : store->GetUnion(own, guild->Id());
}

// Common end of the three union requests. It needs guild->info for the name, and the page may be
// gone when the callback runs.
template <class M>
void GuildBasicWidget::requestUnion(Action action, GuildNewsType answer, const Ref<M>& request) {
  sendUnionRequest(request, action, answer, guild->info->guildName, [self = Live(*this)] {
    if (self) self->Invalidate();
  });
}

void GuildBasicWidget::OnUnionRequest() {
  // Ignores a second tap within the same time unit: after a tap at 100 the end is 101, so another
  // at 100 is dropped and one at 101 passes. The end is set before the checks below, so a refused
  // tap counts too.
  auto now = uint32_t(TimeUtil::GetCurrentUSec());
  if (!guild || !DataStore::instance || now < unionRequestCooltimeEndTime_) return;
  unionRequestCooltimeEndTime_ = now + 1;
  auto own = DataStore::myGuildId();
  auto asked = DataStore::instance->GetUnion(own, guild->Id());
  // A selected tab means that a request is pending, so the tap takes it back. If the record has
  // disappeared meanwhile, there is nothing to cancel.
  if (Tab_unionReqest->selected()) {
    if (!asked) return;
    auto request = make<GuildUnionRequestCancel>();
    request->unionUids = {asked->unionUid};
    requestUnion(Action::Cancel, GuildNewsType::Union_Request_Cancel, request);
  } else if (asked || DataStore::instance->GetUnion(guild->Id(), own)) {
    // A record in either direction, pending or complete, rules out a new request.
    Toast::ShowMsg(Toast::Key("errormsgs", "union.db.state"));
  } else {
    auto request = make<GuildUnionRequest>();
    request->targetGuildId = guild->Id();
    requestUnion(Action::Request, GuildNewsType::Union_Request, request);
  }
}

void GuildBasicWidget::OnUnionDestroy() {
  if (!guild) return;
  // The page can switch to another guild while the question is open. The id from the time of
  // asking is therefore kept and compared, so that a confirmation never ends the union with a
  // different guild. The union is looked up again too, as it may have ended by then.
  MessageWindow::ask("union.uniondestroy", {guild->info->guildName}, *this,
                     [shown = guild->Id()](GuildBasicWidget& self) {
                       if (self.guild->Id() != shown) return;
                       auto found = self.findUnion();
                       if (!found || found->unionType != UnionType::Complete) return;
                       auto request = make<GuildUnionDestroy>();
                       request->unionUid = found->unionUid;
                       self.requestUnion(Action::Destroy, GuildNewsType::Union_Destroy, request);
                     });
}

}  // namespace Kelvo
