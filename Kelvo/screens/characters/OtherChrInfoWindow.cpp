/*
 * Runs the window about another player, with one page for abilities, one for the profile, and
 * buttons for requests to that player. Set keeps the record in info_, from which teamId and
 * teamName read, then fills the pages and updates the buttons. It relies on the tabs that onWake
 * creates. showPage activates the page of the selected tab, and showButtons works out which
 * requests are possible. The button handlers send a request or open another window, and some of
 * them then close this one; proposing and adopting check the family rules again first.
 */
#include "Kelvo/screens/characters/OtherChrInfoWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/characters/OtherChrInfoDetailPanel.h"
#include "Kelvo/screens/characters/RequestChecks.h"
#include "Kelvo/screens/social/BadUserReportUI.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/family/ProposeRequestWindow.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/screens/social/profile/LicenseWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

RECORDS(OtherChrInfoWindow)

using SceneHelper::setActive;
using Window = OtherChrInfoWindow;

void OtherChrInfoWindow::plain(Node& node) {
  node.name = "PlayerWindow";
  CloseWindowBtn::addPlain(node);
  for (auto [tab, name, caption] :
       {std::tuple(&Tab_Detail, "Tab_Detail", "Abilities"), {&Tab_License, "Tab_License", "Profile"}}) {
    *tab = addPlain<TabMenu>(node, name);
    (*tab)->setText(caption);
  }
  Panel_detail = addPlain<OtherChrInfoDetailPanel>(node, "details");
  Panel_license = addPlain<OtherChrInfoLicensePanel>(node, "profile");
  for (auto [button, name] : {std::pair(&Btn_InviteToParty, "Btn_Invite"),
                              {&Btn_AddFriend, "Btn_Befriend"},
                              {&Btn_Whisper, "Btn_Whisper"},
                              {&Btn_Propose, "Btn_Marry"},
                              {&Btn_Adopt, "Btn_Adopt"},
                              {&Btn_ReportBadUser, "Btn_Report"}})
    *button = addPlain<Button>(node, name);
  // showButtons keeps both of these hidden, so this layout does without them.
  skipPlainFields(node, {"Btn_RecommendGuild", "Btn_Unblock"});
}

void OtherChrInfoWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_InviteToParty, *this, &Window::onInviteToParty);
  GUIHelper::AddButtonHandler(Btn_AddFriend, *this, &Window::onAddFriend);
  GUIHelper::AddButtonHandler(Btn_Whisper, *this, &Window::onWhisper);
  GUIHelper::AddButtonHandler(Btn_Unblock, *this, &Window::onUnblock);
  GUIHelper::AddButtonHandler(Btn_ReportBadUser, *this, &Window::onReportBadUser);
  GUIHelper::AddButtonHandler(Btn_Propose, *this, &Window::onPropose);
  GUIHelper::AddButtonHandler(Btn_Adopt, *this, &Window::onAdopt);
  tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Detail, Tab_License});
  // Selected before the callback is added, so this first choice doesn't reach showPage. Set calls
  // that itself once there is a player to show.
  tabs_->setSelected(Tab_Detail);
  tabs_->OnTabChanged.add(*this, [](Window& self, TabMenu&) { self.showPage(); });
  auto manager = WindowManager::instance();
  auto whole = manager ? manager->node().rect() : nullptr;
  // Takes over the anchors of the window manager's node, so the window stretches within its parent
  // as the manager does.
  if (whole && node().rect()) node().rect()->setAnchors(whole->anchorMin(), whole->anchorMax());
}

// --- setting the player

Live<OtherChrInfoWindow> OtherChrInfoWindow::showing(uint64_t teamId) {
  auto window = WindowManager::getOverlay<OtherChrInfoWindow>(false);
  // A window that is open for a different player counts as not showing, so the caller can't change
  // the wrong player's window by mistake.
  return window && window->isActive() && window->teamId() == teamId ? window : nullptr;
}

// The id is 0 until a player has been set.
uint64_t OtherChrInfoWindow::teamId() const { return info_ ? info_->teamId : 0; }
Text OtherChrInfoWindow::teamName() const { return info_ ? info_->teamName() : Text(); }

void OtherChrInfoWindow::Set(const Ref<DetailTeamInfo>& info) {
  if (FriendList::instance) FriendList::instance->AddRecents(info->teamId, info->teamName());
  info_ = info;
  // The window is reused from player to player, and each one starts on the abilities.
  tabs_->setSelected(Tab_Detail);
  Show(true);
  if (Panel_license) Panel_license->Set(info);
  if (Panel_detail) {
    // Show comes before Set: it puts the panel back on the equipment, and Set then loads the model
    // that closing has cleaned up.
    Panel_detail->Show(true);
    Panel_detail->Set(info);
  }
  // Called directly, so the right page is active even if selecting the tab above changed nothing.
  showPage();
  showButtons();
}

void OtherChrInfoWindow::showPage() {
  setActive(Panel_detail, tabs_->selected() == Tab_Detail);
  setActive(Panel_license, tabs_->selected() == Tab_License);
}

void OtherChrInfoWindow::Show(bool show) {
  // Passes the closing on to the detail panel, which cleans up its model viewer in its own Show.
  if (!show && Panel_detail) Panel_detail->Show(false);
  WidgetWindow::Show(show);
}

static bool hasFamilies() { return !ContentsLockManager::isLocked(ContentLockType::Family, false); }

// An empty toast means that there is no objection and enables the button. Otherwise the button is
// disabled, with the toast as the reason.
static void refuse(Live<Button> button, const Text& toast) {
  GUIHelper::SetInteractable(button, toast.isEmpty(), Toast::Key(toast));
}

void OtherChrInfoWindow::showButtons() {
  bool isOther = teamId() != Session::teamId(), isBlocked = BlockedUsers::isBlocked(teamId());
  // Without a friend list nobody is known, so everyone counts as a stranger.
  bool isStranger = !FriendList::instance || FriendList::instance->isUnknown(teamId());
  setActive(Btn_RecommendGuild, false);
  setActive(Btn_Unblock, false);
  // Adding needs a stranger, whispering does not: for a known player who isn't blocked, just
  // whispering stays on. A blocked player, or the user's own team, turns both off.
  GUIHelper::SetInteractable(Btn_AddFriend, isStranger && !isBlocked && isOther);
  GUIHelper::SetInteractable(Btn_Whisper, isOther && !isBlocked);
  refuse(Btn_InviteToParty, RequestChecks::invitationRefusal(teamId()));
  GUIHelper::SetInteractable(Btn_ReportBadUser, !BadUserReportUI::IsMyUserInfo(teamName(), teamId()));
  setActive(Btn_Propose, hasFamilies());
  setActive(Btn_Adopt, hasFamilies());
  // Both family buttons are hidden by now if families are locked, so there are no refusals to work
  // out.
  if (!hasFamilies()) return;
  refuse(Btn_Propose, RequestChecks::proposalRefusal(*info_));
  refuse(Btn_Adopt, RequestChecks::adoptionRefusal(*info_));
}

void OtherChrInfoWindow::OnRemovedPropose() { GUIHelper::SetInteractable(Btn_Propose, true); }
void OtherChrInfoWindow::OnRemovedFriend() { GUIHelper::SetInteractable(Btn_AddFriend, true); }

// --- requests to the player

void OtherChrInfoWindow::onInviteToParty() {
  auto request = make<PartyInvite>();
  request->targetId = teamId();
  // The window stays open after an invitation, unlike after a friend request.
  NetMsgExtension::Request(request);
}

void OtherChrInfoWindow::onAddFriend() {
  FriendList::request(teamId());
  Close();
}

void OtherChrInfoWindow::onWhisper() {
  auto ui = MainUI::instance;
  // The main window comes first, if it isn't open yet, and then the chat turns to this player.
  if (ui && !ui->isMainWndOpened()) WindowManager::open<MainMenuWindow>(true);
  if (auto chat = MainUI::chatWindow()) chat->Show(teamId(), ChatWindow::MenuCategory::Chat);
  Close();
}

void OtherChrInfoWindow::onUnblock() {
  // The answer may arrive when the window is gone or has moved on to another player. Comparing the
  // captured record with info_ makes sure that only the same player's pages and buttons are set up
  // again.
  BlockedUsers::unblock(teamId(), [self = Live(*this), info = info_] {
    if (self && self->info_ == info) self->Set(info);
  });
}

// Ignores clicks while a report form is open, but only for some time: the form may get lost together with its
// callbacks.
void OtherChrInfoWindow::onReportBadUser() {
  constexpr double timeout = 30;
  // A form opened at 100 blocks further clicks before 130, unless onEnd resets the time earlier.
  // At 130 the difference is no longer below the timeout, and a new form may open.
  if (reporting_ && frameTime.sinceStart - *reporting_ < timeout) return;
  reporting_ = frameTime.sinceStart;
  // Passed for both callbacks of the form, so either one allows the next report. The form may
  // outlast the window, hence the check.
  auto onEnd = [self = Live(*this)] {
    if (self) self->reporting_.reset();
  };
  start(BadUserReportUI::Show(teamName(), teamId(), onEnd, onEnd));
}

// Checks again, since families may have changed since the window opened.
void OtherChrInfoWindow::onPropose() {
  Logger::log("Click onPropose");
  auto& family = *Session::familyList();
  if (family.IsFamily(teamId())) return Logger::log("Already family");
  if (family.isMarried(Session::teamId())) return Logger::log("My Character married");
  if (auto window = WindowManager::open<ProposeRequestWindow>()) window->Set(teamId(), teamName());
  Close();
}

// Takes just the id, because it runs after the question is answered, when the window has already
// been told to close.
static void adopt(uint64_t teamId) {
  auto request = make<FamilyAdoptRequestToSpouse>();
  request->targetId = teamId;
  // The answer may change the family, so the open windows and the chat are refreshed.
  NetMsgExtension::Request(request, [](FamilyRequestResult&) {
    Logger::log("FamilyListProposeRequest.Result adopt");
    WindowManager::Invalidate();
    MainUI::InvalidateChatWindow();
  });
}

void OtherChrInfoWindow::onAdopt() {
  Logger::log("Click onAdopt");
  auto& family = *Session::familyList();
  if (family.IsFamily(teamId())) return Logger::log("Already family");
  // The reverse of onPropose: there a marriage stops the request, and here it is required.
  if (!family.isMarried(Session::teamId())) return Logger::log("Not married");
  if (family.IsAdoptCountMax()) return Logger::log("Exceed adopt count");
  // The id is copied now, since info_ may hold another player by the time the question is
  // answered.
  MessageWindow::ask("adopt.try", {teamName()}, [id = teamId()] { adopt(id); });
  Close();
}

}  // namespace Kelvo
