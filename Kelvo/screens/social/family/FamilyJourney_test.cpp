/*
 * Plays a whole family life against a test server: the player proposes to Bea and marries her,
 * they adopt the bot Odo and part with him again, and the marriage ends in divorce. The player
 * acts through the real windows, while Bea is driven by messages. Each step builds on the state
 * that the one before has left, so the test waits for the client to catch up before it goes on.
 */
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/family/FamilyLeaveWindow.h"
#include "Kelvo/screens/social/family/ProposeRequestWindow.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"

namespace Kelvo {
namespace {

struct FamilyJourney : PlayTest {
  FamilyJourney() : PlayTest({.fullBags = true}) {}
  static FamilyList& list() { return *Session::familyList(); }
  // The yes button stays disabled until all three lines are ticked, so it is pressed last.
  void tickAll(const char* question) {
    for (auto* line : {"line1", "line2", "line3"}) press(std::string(question) + "/" + line);
    press(std::string(question) + "/Btn_Yes");
  }
  void openPeople(UserListTab tab) { MainUI::chatWindow()->Show(0, ChatWindow::MenuCategory::UserList, tab); }
};

TEST_F(FamilyJourney, MarriesAdoptsAChildAndDivorces) {
  enter();
  TestPlayer bea(*server, "Bea");
  auto odo = server->bots.find("Odo")->id();
  // Read before the proposal, so that the check after the wedding can expect exactly 10'000 less.
  auto gold = Session::getTeamInfo()->getPoint(RewardType::Gold);
  auto window = WindowManager::open<ProposeRequestWindow>();
  window->Set(bea.id, "Bea");
  // A tap lands on whatever is on top at that place, so this waits until the first cell exists and
  // nothing covers it.
  ASSERT_TRUE(wait([&] {
    auto& cells = window->grid->Objs();
    auto hit = cells.empty() ? nullptr : nodeAt(screenPlace(*cells[0]));
    return hit && hit->isBelow(*cells[0]);
  }));
  tap(*window->grid->Objs()[0]);
  press("Btn_Propose");
  tickAll("ProposalWindow");
  press("complete/Btn_Ok");
  auto proposal = bea.client->next<FamilyAddRequestNotify>()->request;
  EXPECT_EQ(proposal->memberType, FamilyMemberType::MOTHER);
  FamilyProposeAnswer yes;
  yes.proposerId = proposal->char_nid;
  yes.accepted = true;
  EXPECT_TRUE(bea.client->ask(yes)->isApproved);
  ASSERT_TRUE(wait([&] { return list().isMarried(bea.id) && MessageWindow::isMessageWindowActive(); })) << lastLines();
  EXPECT_EQ(Session::getTeamInfo()->getPoint(RewardType::Gold), gold - 10'000);
  EXPECT_TRUE(list().IsHeadOfFamily(Session::teamId()));
  MessageWindow::CloseWnd();

  // The wish comes from Bea, so the player is the one who has to agree as her spouse.
  FamilyAdoptRequestToSpouse wish;
  wish.targetId = odo;
  bea.client->ask(wish);
  ASSERT_TRUE(wait([] { return list().ChildRequest().size() == 1; })) << lastLines();
  openPeople(UserListTab::Child);
  press("Btn_spouse_accept");
  ASSERT_TRUE(wait([&] { return list().IsMyChild(odo); })) << lastLines();

  openPeople(UserListTab::Family);
  press("Btn_delete_child_request");
  // The button for taking the request back shows that the request has been registered; Bea agrees
  // only after that.
  ASSERT_TRUE(wait([] { return bool(seen("Btn_delete_child_cancel")); })) << lastLines();
  FamilyDeleteChildAnswerToSpouse agree;
  agree.targetId = odo;
  agree.accepted = true;
  bea.send(agree);
  ASSERT_TRUE(wait([&] { return !list().IsFamily(odo); })) << lastLines();
  MainUI::chatWindow()->Hide();

  MainUI::heroControlWidget()->moveToNpc(*WorldProxy::instance->findNpc("registrar"));
  press("Btn_Divorce");
  tickAll("DivorceWindow");
  EXPECT_TRUE(wait([] { return !list().MyFamilyId(); })) << lastLines();
  EXPECT_TRUE(bea.client->next<FamilyDestroyedNotify>()->isDivorce);
}

}  // namespace
}  // namespace Kelvo
