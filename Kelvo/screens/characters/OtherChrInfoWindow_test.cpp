/*
 * Tests what the signed-in player may ask of another player, first through the bare refusal checks
 * and then through the buttons of the window about that player. The fixture sets up a session, a
 * friend list and one root for all windows, and each test then arranges the family, party or
 * friends it needs before it calls show(). The expectations rely on the signed-in team having id
 * 7. Button tests click through the handler and look at the message that was sent, so they cover
 * the way from the shown player to the request's target id.
 */
#include "Kelvo/screens/characters/OtherChrInfoWindow.h"

#include "engine/assets/Texture.h"
#include "engine/ui/Control.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/screens/characters/RequestChecks.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/social/BadUserReportUI.h"
#include "Kelvo/screens/social/family/ProposeRequestWindow.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/party/PartyTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/model/people/Family.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"

namespace Kelvo {
namespace {

using enum FamilyMemberType;

// The id 20 serves twice, as the mother's team and as the id of the family in which the player is
// a child. The names are only roles: a test has to set up the matching family or party itself.
struct OtherPlayers : BagTest {
  static constexpr uint64_t player = 7, spouse = 8, child = 9, other = 10, mother = 20;

  OtherPlayers() {
    team->team->teamName = "Ann";
    team->team->raceType = "Crusader";
    team->skillInfo = make<SkillInfo>();
    team->collection = make<CollectionInfo>();
    team->blockUserInfo = make<BlockUserInfo>();
    Session::instance->setTeamInfo(team, nullptr, nullptr, empty, empty);
    DataStore::init();
    FriendList::set(make<FriendList>(List<FriendList::Friend>(empty)));
    // Overlays share the ordinary root here, so that show() can open its window with getOverlay().
    auto manager = WindowManager::instance();
    manager->overlayRoot = manager->root;
  }
  static FamilyList& list() { return *Session::familyList(); }
  // All members count as accepted. Pending requests are not part of a family and go to SetFamily()
  // as a separate list.
  static Ref<Family> family(uint64_t id, std::initializer_list<std::pair<uint64_t, FamilyMemberType>> members) {
    auto made = make<Family>();
    made->familyId = id;
    for (auto& [member, type] : members)
      made->AddMember(make<FamilyMemberInfo>(member, type, FamilyState::ACCEPTED, false));
    return made;
  }
  // The default status is that of a free player: no wedding ring, and open to both kinds of
  // request. The record gets its own status object, so several calls can share one constant.
  static Ref<DetailTeamInfo> about(uint64_t id, const DetailTeamInfo::AvataFamilyStatus& status = {0, true, true}) {
    auto made = make<DetailTeamInfo>();
    made->teamId = id;
    made->monsterInfo = make<MonsterInfo>();
    made->monsterInfo->teamId = id;
    made->monsterInfo->teamName = id == player ? "Ann" : "Dora";
    made->monsterInfo->raceType = RaceType("Saint");
    made->monsterInfo->level = 3;
    made->license = make<LicenseInfo>();
    made->avataFamilyStatus = make<DetailTeamInfo::AvataFamilyStatus>(status);
    return made;
  }
  // Each call passes new info to the window, so the buttons are judged again by the relations as
  // they are at that moment. Change the family or party before this call, not after it.
  static OtherChrInfoWindow& show(uint64_t id) {
    auto window = WindowManager::getOverlay<OtherChrInfoWindow>(true);
    window->Set(about(id));
    return *window;
  }
  static bool canPress(const Live<Button>& button) { return button->node().get<ButtonHandler>()->interactable(); }
};

// Most rows break several rules at once, which pins down the order of the checks and not just
// their presence. For example, a married player asking a taken stranger gets "married" for the
// proposal, although "targetmarried" would apply too, and "targethaveparents" for the adoption.
TEST_F(OtherPlayers, ReportsTheFirstReasonAgainstARequest) {
  const DetailTeamInfo::AvataFamilyStatus free{0, true, true}, closed{0, false, false}, taken{5, false, false};
  const struct {
    uint64_t who;
    bool isMarried;
    uint64_t proposer, proposedTo;
    DetailTeamInfo::AvataFamilyStatus status;
    // The endings of the expected toast keys; an empty one means that the request is allowed.
    const char *proposal, *adoption;
  } cases[] = {
      {player, true, 0, 0, taken, "tome", "tome"},
      {child, true, 0, 0, taken, "tochild", "tochild"},
      {other, false, player, other, taken, "sent", "nomarried"},
      {other, false, other, player, taken, "proposed", "proposed"},
      {spouse, true, 0, 0, taken, "tospouse", "tospouse"},
      {other, true, 0, 0, taken, "married", "targethaveparents"},
      {other, false, 0, 0, taken, "targetmarried", "nomarried"},
      {mother, false, 0, 0, closed, "targetfamily", "nomarried"},
      {mother, true, 0, 0, closed, "married", "targetfamily"},
      {other, false, 0, 0, closed, "requestavailable", "nomarried"},
      {other, false, 0, 0, free, "", "nomarried"},
      {other, true, 0, 0, free, "married", ""},
  };
  for (auto& [who, isMarried, proposer, proposedTo, status, proposal, adoption] : cases) {
    SCOPED_TRACE(format("{0} {1} {2}", who, proposal, adoption));
    FamilyList::Requests requests = empty;
    // A proposer of 0 stands for no open request. From 7 to 10 the answer is "sent", from 10 to 7
    // it is "proposed".
    if (proposer) requests.add(make<FamilySchema>(proposer, proposedTo, FamilyState::REQUESTED, MOTHER, 1, 0));
    auto own = isMarried ? family(player, {{player, MOTHER}, {spouse, FATHER}, {child, CHILD}}) : Family::Empty();
    // The second family, in which the player is the child, stays the same in all rows. That is why
    // the mother is refused as family even while the player has no family of their own.
    list().SetFamily(own, family(mother, {{mother, MOTHER}, {player, CHILD}}), requests);
    auto info = about(who, status);
    // Without this case an allowed request would be compared with a bare "cant.propose." instead
    // of an empty text.
    auto key = [](const char* kind, const char* what) { return *what ? std::string(kind) + what : ""; };
    EXPECT_EQ(RequestChecks::proposalRefusal(*info).str(), key("cant.propose.", proposal));
    EXPECT_EQ(RequestChecks::adoptionRefusal(*info).str(), key("cant.adopt.", adoption));
  }
}

// The first id given to partyOf() is the leader: with 7 and 8 the player may invite 10, with 8 and
// 7 the same invitation is refused. The spouse, already a member, is refused for that reason even
// though the player leads.
TEST_F(OtherPlayers, OnlyPartyLeadersCanInvite) {
  EXPECT_EQ(RequestChecks::invitationRefusal(player), "partyinvite.me");
  EXPECT_EQ(RequestChecks::invitationRefusal(other), "partyinvite.masteronly") << "must be refused without a party";
  partyOf({player, spouse});
  EXPECT_EQ(RequestChecks::invitationRefusal(spouse), "partyinvite.partymember");
  EXPECT_TRUE(RequestChecks::invitationRefusal(other).isEmpty());
  partyOf({spouse, player});
  EXPECT_EQ(RequestChecks::invitationRefusal(other), "partyinvite.masteronly");
}

// The spouse is a friend, the child is blocked and the other player is a stranger. A blocked
// player can still be reported, but neither whispered to nor added, and nothing is possible with
// oneself.
TEST_F(OtherPlayers, ButtonsDependOnTheRelation) {
  auto friendOf = make<FriendInfo>();
  friendOf->id = spouse;
  friendOf->type = FriendType::Friend;
  FriendList::instance->Add(friendOf);
  Session::blockUserInfo()->Add(child, "Cid");
  const struct {
    uint64_t who;
    bool add, whisper, report;
  } cases[] = {{player, false, false, false},
               {spouse, false, true, true},
               {child, false, false, true},
               {other, true, true, true}};
  for (auto& [who, add, whisper, report] : cases) {
    SCOPED_TRACE(who);
    auto& window = show(who);
    EXPECT_EQ(canPress(window.Btn_AddFriend), add);
    EXPECT_EQ(canPress(window.Btn_Whisper), whisper);
    EXPECT_EQ(canPress(window.Btn_ReportBadUser), report);
  }
  auto& window = show(spouse);
  // This call alone has to bring the button back, without another Set().
  window.OnRemovedFriend();
  EXPECT_TRUE(canPress(window.Btn_AddFriend));
}

TEST_F(OtherPlayers, RequestsGoToTheShownPlayer) {
  auto press = [this](const Live<Button>& button) {
    frame(0.6f);  // requests to a friend block input for half a second
    button->node().get<ButtonHandler>()->onClick();
    frame();
  };
  // The player leads this party and the other one is not in it, so the invitation is not refused.
  partyOf({player, spouse});
  press(show(other).Btn_InviteToParty);
  EXPECT_EQ(sent<PartyInvite>()->targetId, other);
  press(show(other).Btn_AddFriend);
  EXPECT_EQ(sent<FriendListAddRequest>()->friendId, other);

  // Adoption needs a spouse, and after the confirmation the request goes to that spouse first,
  // with the future child as its target.
  list().SetFamily(family(player, {{player, MOTHER}, {spouse, FATHER}}), Family::Empty(), empty);
  press(show(other).Btn_Adopt);
  press(MessageWindow::GetMessageWindow()->Btn_Yes);
  EXPECT_EQ(sent<FamilyAdoptRequestToSpouse>()->targetId, other);

  // The marriage has to go again, or the proposal would be refused with "cant.propose.married".
  // Gold and a ring are in the bag before the proposal window opens, because the test picks an
  // entry of its grid.
  list().SetFamily(Family::Empty(), Family::Empty(), empty);
  team->team->gold = 20'000;
  addStack("Wedding_Ring02");
  press(show(other).Btn_Propose);
  auto& proposal = *WindowManager::get<ProposeRequestWindow>(false);
  tap(*proposal.grid->Objs()[0]);
  press(proposal.sellBtn);
  for (auto& line : proposal.confirmProposeWidget->lines) tap(line->node());
  press(proposal.confirmProposeWidget->btn_apply);
  EXPECT_EQ(sent<FamilyProposeRequest>()->targetId, other);
}

// Both players are children of one family, so the proposal is refused at first. The notice arrives
// through the server queue, and the open window must react to it by itself, which is why the test
// waits instead of calling Set() again.
TEST_F(OtherPlayers, PlayerWhoLeftTheFamilyCanBeProposedTo) {
  list().SetFamily(Family::Empty(), family(mother, {{mother, MOTHER}, {player, CHILD}, {other, CHILD}}), empty);
  auto& window = show(other);
  EXPECT_FALSE(canPress(window.Btn_Propose));
  auto news = make<FamilyListRemoveNotify>();
  news->familyId = mother;
  news->memberId = other;
  server.push(news);
  EXPECT_TRUE(wait([&] { return canPress(window.Btn_Propose); }));
}

// While a form is open, a second click adds none. After 31 more seconds a click opens another one
// beside it, and once both are cancelled the next click works at once, so one form is left.
TEST_F(OtherPlayers, OpensOneReportAtATime) {
  module<ErrorReportModule>();
  setScreenCapture([] { return make<Texture>(8, 8); });
  auto& window = show(other);
  auto forms = [] { return findAll<BadUserReportUI>().size(); };
  auto report = [&](size_t expected) {
    window.Btn_ReportBadUser->node().get<ButtonHandler>()->onClick();
    wait([&] { return forms() == expected; });
    // If no new form is expected, the wait above ends immediately. These frames give an unwanted
    // form time to appear before the count is checked.
    for (int i = 0; i < 5; ++i) frame();
    EXPECT_EQ(forms(), expected);
  };
  report(1);
  report(1);
  frameTime.sinceStart += 31;
  report(2);
  for (auto& form : findAll<BadUserReportUI>()) form->btnCancel->node().get<ButtonHandler>()->onClick();
  report(1);
  setScreenCapture(nullptr);
}

}  // namespace
}  // namespace Kelvo
