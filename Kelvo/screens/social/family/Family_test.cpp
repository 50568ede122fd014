/*
 * Tests the family screens from the player's side: rows of lists, the tree, proposals, their
 * answers, and leaving a family. The fixtures build on BagTest and register five other players, so
 * that screens can show them without asking the server. A test sets up families and requests in
 * the player's FamilyList or passes a message to DataStore, then taps buttons and looks at the
 * request that was sent or at what is visible. Taps and messages often need a frame or an
 * immediate redraw before their effect can be checked.
 */
#include "engine/ui/Dropdown.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/screens/social/family/FamilyLeaveWindow.h"
#include "Kelvo/screens/social/family/FamilyTree.h"
#include "Kelvo/screens/social/family/FamilyUserListItem.h"
#include "Kelvo/screens/social/family/FamilyWindow.h"
#include "Kelvo/screens/social/family/ProposeRequestWindow.h"
#include "Kelvo/screens/social/family/ProposeResponseWidget.h"
#include "Kelvo/screens/social/UserListWidget.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"

namespace Kelvo {
namespace {

using enum FamilyMemberType;
using enum FamilyState;
using Row = FamilyUserListItem;

// A family has the id of its head in these tests: the parents' family is 20, and the player's
// marriage is 7 or 8, depending on who heads it. The player called other belongs to neither.
constexpr uint64_t player = 7, spouse = 8, child = 9, other = 10, mother = 20, father = 21;

struct FamilyScreens : BagTest {
  FamilyScreens() {
    team->cash = make<CashSchema>();
    team->team->teamName = "Ann";
    DataStore::init();
    for (auto [id, name] :
         {std::pair(spouse, "Ben"), {child, "Cid"}, {other, "Dora"}, {mother, "Eve"}, {father, "Fred"}})
      know(id, name);
  }
  // Registers a player as if the server had already sent the data, since a row stays empty until
  // then.
  static void know(uint64_t id, const char* name) {
    auto avatar = make<AvatarGuildSchema>();
    avatar->teamId = id;
    avatar->teamName = name;
    AvatarManager::UpdateAvatar(avatar);
  }
  static FamilyList& list() { return *Session::familyList(); }
  // All members start as ACCEPTED. A test that needs another state changes it on the member it
  // gets from FindMember.
  static Ref<Family> family(uint64_t id, std::initializer_list<std::pair<uint64_t, FamilyMemberType>> members) {
    auto made = make<Family>();
    made->familyId = id;
    made->weddingRingType = int(typeOf("Wedding_Ring01"));
    for (auto& [member, type] : members) made->AddMember(make<FamilyMemberInfo>(member, type, ACCEPTED, false));
    return made;
  }
  // Gives the player both families, the marriage first and then the one in which the player is the
  // child, and passes no requests. With spouse as the head, the marriage has the id 8 and the
  // player takes the other side in questions about children.
  static void marry(uint64_t head = player) {
    list().SetFamily(family(head, {{player, MOTHER}, {spouse, FATHER}, {child, CHILD}}),
                     family(mother, {{father, FATHER}, {mother, MOTHER}, {player, CHILD}}), empty);
  }
  // The sender's partner goes into spouseId: father if mother asks, otherwise spouse. The time is
  // the current one, so a test that needs an old request has to move it back.
  static Ref<FamilySchema> request(uint64_t from, uint64_t to, FamilyMemberType type, FamilyState state) {
    auto made = make<FamilySchema>(from, to, state, type, int(typeOf("Wedding_Ring02")), TimeUtil::GetCurrentUSec());
    made->spouseId = from == mother ? father : spouse;
    return made;
  }
  // Gives the part after '#' in lower case, so "x#Role" becomes "role". Without a '#', find
  // returns npos, and npos + 1 wraps to 0, so a text such as "---" is kept whole. Missing or
  // hidden labels give an empty string.
  static std::string keyOf(const Live<Label>& label) {  // the texts aren't loaded, so labels show their keys
    auto text = label && label->node().activeInScene() ? label->text().str() : "";
    return lower(text.substr(text.find('#') + 1));
  }
  static bool canPress(Live<Button> button) { return button->node().get<ButtonHandler>()->interactable(); }
};

// --- rows

struct FamilyRows : FamilyScreens {
  // Returns the names of the visible parts, then the role and the status.
  std::string seen() const {
    // The children of the button layout come before those of the row itself, so "recieved" and
    // "parents" follow the layout's buttons in the expected strings. Each name ends with a space,
    // and a row without visible parts therefore starts with "|".
    std::string parts;
    for (auto* root : {&row.btnLayout->node(), &row.node()})
      for (auto* part : root->children())
        if (part->active() && (part->name.starts_with("Btn_") || part->name == "recieved" || part->name == "parents"))
          parts += part->name + " ";
    return parts + "| " + keyOf(row.Txt_roleValue) + " | " + keyOf(row.Txt_status);
  }
  // The tests use a copy on the canvas, because keyOf ignores labels outside the scene. They work
  // only if the fields of the copy lead to its own parts and not to those of the template.
  Row& row = *copy(addPlain<Row>(*make<Node>(""), "row").node(), &canvas.node()).get<Row>();
};

// The type in a proposal is the role of the one who asks, so a player who is asked by a MOTHER
// sees "father". The end of an adoption state tells which partner has asked: with
// ADOPTREQUEST_HEAD the head waits and the spouse answers, with ADOPTREQUEST_SPOUSE it's the other
// way round. The last request neither comes from the couple nor goes to the player, so its row
// stays empty.
TEST_F(FamilyRows, ShowButtonsByStateOfTheRequest) {
  const struct {
    Ref<FamilySchema> request;
    bool isHead;
    std::string seen;
  } requests[] = {
      {request(player, other, MOTHER, REQUESTED), true, "Btn_proposering | mother | status.propose.waiting"},
      {request(other, player, MOTHER, REQUESTED), true,
       "Btn_proposering Btn_propose Btn_proposeCancel recieved | father | status.propose.received"},
      {request(mother, player, CHILD, REQUESTED), true,
       "Btn_child_accept Btn_child_reject parents recieved |  | status.adopt.child.received"},
      {request(player, other, CHILD, ADOPTREQUEST_HEAD), true, "Btn_spouse_reject |  | status.adopt.spouse.waiting"},
      {request(spouse, other, CHILD, ADOPTREQUEST_HEAD), false,
       "Btn_spouse_accept Btn_spouse_reject02 recieved |  | status.adopt.spouse.received"},
      {request(player, other, CHILD, ADOPTREQUEST_SPOUSE), true,
       "Btn_spouse_accept Btn_spouse_reject02 recieved |  | status.adopt.spouse.received"},
      {request(spouse, other, CHILD, ADOPTREQUEST_SPOUSE), false, "Btn_spouse_reject |  | status.adopt.spouse.waiting"},
      {request(player, other, CHILD, REQUESTED), true, "Btn_spouse_accepted |  | status.adopt.child.waiting"},
      {request(spouse, other, CHILD, REQUESTED), false, "Btn_spouse_accepted |  | status.adopt.child.waiting"},
      {request(other, child, CHILD, REQUESTED), true, "|  | "},
  };
  for (auto& [request, isHead, seen] : requests) {
    marry(isHead ? player : spouse);
    row.Set(request);
    // The expected text of the case hides the method of the same name, hence this->.
    EXPECT_EQ(this->seen(), seen) << toText(request->state) << (isHead ? " by the head" : "");
    EXPECT_EQ(row.Txt_remain->node().active(), request->IsPropose());
  }

  const struct {
    uint64_t member;
    FamilyState state;
    bool isHead;
    std::string seen;
  } members[] = {
      {spouse, ACCEPTED, true, "| spouse | "},
      {father, ACCEPTED, true, "| parent | "},
      {child, ACCEPTED, true, "Btn_delete_child_request | child | "},
      {child, DELETE_REFUSED, true, "Btn_delete_child_request | child | "},
      {child, DELETE_CHILD_REQUEST_HEAD, true, "Btn_delete_child_cancel | child | status.deletechild.waiting"},
      {child, DELETE_CHILD_REQUEST_HEAD, false,
       "Btn_delete_child_agree Btn_delete_child_refuse | child | status.deletechild.received"},
      {child, DELETE_CHILD_REQUEST_SPOUSE, true,
       "Btn_delete_child_agree Btn_delete_child_refuse | child | status.deletechild.received"},
      {child, DELETE_CHILD_REQUEST_SPOUSE, false, "Btn_delete_child_cancel | child | status.deletechild.waiting"},
  };
  for (auto& [id, state, isHead, seen] : members) {
    marry(isHead ? player : spouse);
    // marry() has just built new members, so the member must be looked up after it, and a state
    // set in one case can't reach the next.
    auto member = list().FindMember(id);
    member->state = state;
    row.Set(member);
    EXPECT_EQ(this->seen(), seen) << id << ' ' << toText(state) << (isHead ? " by the head" : "");
  }
}

// The request comes from mother and has father as its spouseId, so the sender belongs in the first
// avatar and the partner in the second.
TEST_F(FamilyRows, ShowTheHeadOfTheFamilyFirst) {
  row.Set(request(mother, player, CHILD, REQUESTED));
  EXPECT_EQ(row.parentsAdoptInfo.avatar01->tmp_name->text().view().find("Eve") != std::string_view::npos, true);
  EXPECT_EQ(row.parentsAdoptInfo.avatar02->reqTeamId(), father);
}

TEST_F(FamilyRows, IgnoreALateReplyForAnotherPlayer) {
  // The fixture doesn't register this id, so the row has to ask the server and is still waiting
  // when it gets the next request.
  constexpr uint64_t late = 99;
  AvatarManager::OnLogIn();
  server.on<GetAvatarGuild>([](auto& asked) {
    auto reply = make<GetAvatarGuild::Result>();
    reply->teamId = asked.teamId;
    reply->avatar = make<AvatarGuildSchema>();
    reply->avatar->teamId = asked.teamId;
    reply->avatar->teamName = "Late";
    reply->avatar->level = 5;
    return reply;
  });
  row.Set(request(late, player, MOTHER, REQUESTED));
  EXPECT_EQ(seen(), "|  | ") << "must be empty until the player's data has arrived";
  row.Set(request(player, other, FATHER, REQUESTED));
  // The level shows that the reply has really arrived. Without this wait, the last check could
  // pass simply because it ran too early.
  ASSERT_TRUE(wait([] { return AvatarManager::GetLevel(late) == 5; }));
  EXPECT_EQ(seen(), "Btn_proposering | father | status.propose.waiting");
}

// Ben gets a guild first, since otherwise the mark might be hidden just for lack of one. The
// redraw comes after Set, so it isn't enough to hide the mark once while the row is filled.
TEST_F(FamilyRows, HideTheMarkOfTheGuild) {
  marry();
  auto ben = make<AvatarGuildSchema>();
  ben->teamId = spouse;
  ben->guildId = 3;
  AvatarManager::UpdateAvatar(ben);
  auto mark = row.avatar->guildMark;
  row.Set(list().FindMember(spouse));
  AvatarManager::SetOnline(spouse, true);  // redraws the avatar
  EXPECT_FALSE(mark->node().active());
}

TEST_F(FamilyRows, ButtonsSendRequests) {
  marry();
  row.Set(request(other, player, FATHER, REQUESTED));
  // Requests in both directions are open, so the row must pick the right one: the refusal has to
  // name 10 as the proposer, not the player's 7.
  list().AddRequest(request(player, other, MOTHER, REQUESTED));  // both players have proposed
  list().AddRequest(request(other, player, FATHER, REQUESTED));
  tap(*row.Btn_proposeCancel);
  auto refusal = sent<FamilyProposeAnswer>();
  EXPECT_TRUE(refusal && refusal->proposerId == other && !refusal->accepted);

  row.Set(request(mother, player, CHILD, REQUESTED));
  tap(*row.Btn_child_reject);
  EXPECT_EQ(sent<FamilyAdoptAnswerToParent>()->familyId, mother);

  row.Set(request(player, other, CHILD, ADOPTREQUEST_SPOUSE));
  // Both buttons send the same message and differ only in accepted. The target is the player to be
  // adopted, not the spouse who reads the answer.
  for (auto& [button, accepted] : {std::pair(row.Btn_spouse_accept, true), {row.Btn_spouse_reject02, false}}) {
    tap(*button);
    auto answer = sent<FamilyAdoptAnswerToSpouse>();
    EXPECT_TRUE(answer && answer->targetId == other && answer->accepted == accepted);
  }
  auto member = list().FindMember(child);
  row.Set(member);
  tap(*row.Btn_delete_child_request);
  EXPECT_EQ(sent<FamilyDeleteChildRequestToSpouse>()->targetId, child);
  // The player is the head here, so a request by the spouse is one the player has to answer. The
  // row must be set again to show the buttons for the new state.
  member->state = DELETE_CHILD_REQUEST_SPOUSE;
  row.Set(member);
  for (auto& [button, accepted] : {std::pair(row.Btn_delete_child_agree, true), {row.Btn_delete_child_refuse, false}}) {
    tap(*button);
    auto answer = sent<FamilyDeleteChildAnswerToSpouse>();
    EXPECT_TRUE(answer && answer->targetId == child && answer->accepted == accepted);
  }
}

// --- the tree

TEST_F(FamilyScreens, TreeShowsTheFamilyMembers) {
  auto& window = *WindowManager::open<FamilyWindow>();
  auto& tree = *window.basic->panel;
  // Gives one word for each place in the tree, in the order of the icons: the player's name, or
  // the text of an empty place. It redraws at once, so no frame is needed after a change.
  auto names = [&] {
    window.InvalidateNow();
    std::string text;
    for (auto& icon : tree.icons)
      text += icon->avatar->node().active() ? icon->tmp_name->text().str() + " " : keyOf(icon->buffTextValue) + " ";
    return text;
  };
  // The player has the fifth of nine places even without a family, and keeps it after the marriage
  // below.
  EXPECT_EQ(names(), "--- --- --- --- Ann --- --- --- --- ");
  EXPECT_FALSE(tree.weddingRing1->node().active());
  EXPECT_EQ(tree.ringBuffValue->text(), "---");
  marry();
  EXPECT_EQ(names(), "Fred Eve --- --- Ann Ben Cid --- --- ") << "the player's parents must be the first two";
  EXPECT_TRUE(tree.weddingRing1->node().active());
  EXPECT_NE(tree.ringBuffValue->text(), "---");

  tap(window.Tab_Farm->node());
  EXPECT_TRUE(toast().ends_with("contents.locked.develop"));
  EXPECT_TRUE(window.Tab_Basic->selected());
}

// --- proposals

struct Proposals : FamilyScreens {
  Proposals() {
    team->team->gold = 20'000;
    // The second wedding ring is added before the first, yet the tests find Wedding_Ring01 in cell
    // 0 and Wedding_Ring02 in cell 1. The cells therefore don't follow the order in which the
    // rings were added.
    for (auto* ring : {"Wedding_Ring02", "Wedding_Ring01", "Ring_01"}) addStack(ring);
    window = WindowManager::open<ProposeRequestWindow>();
    window->Set(other, "Dora");
    frame();
  }
  void choose(int cell) {
    tap(*window->grid->Objs()[cell]);
    frame();
  }
  void tick(int line) { tap(window->confirmProposeWidget->lines[line]->node()); }
  Live<ProposeRequestWindow> window;
};

TEST_F(Proposals, NeedOneRingAndThreeTicks) {
  EXPECT_EQ(window->count(), 5) << "must count the rows of two rings each";
  EXPECT_FALSE(canPress(window->sellBtn));
  choose(1);
  EXPECT_EQ(window->GetSelectedRing()->type(), typeOf("Wedding_Ring02"));
  choose(0);
  EXPECT_EQ(window->GetSelectedRing()->type(), typeOf("Wedding_Ring01"))
      << "the new selection must replace the previous one";
  EXPECT_EQ(window->sellWidget->count(), 1);

  // The value 1 stands for FATHER, as the check of the sent proposal shows.
  window->dropdownRole->setValue(1);
  tap(window->sellBtn->node());
  frame();
  auto yes = window->confirmProposeWidget->btn_apply;
  // The button must be blocked with zero, one and two ticks. Only after the third does the tap
  // below the loop send the proposal.
  for (int line = 0; line < 3; ++line) {
    EXPECT_FALSE(canPress(yes)) << line << " lines";
    tick(line);
    frame();
  }
  server.on<FamilyProposeRequest>([](auto&) { return make<FamilyRequestResult>(); });
  tap(yes->node());
  auto proposal = sent<FamilyProposeRequest>();
  ASSERT_TRUE(proposal);
  EXPECT_EQ(proposal->targetId, other);
  EXPECT_EQ(proposal->ringType, int(typeOf("Wedding_Ring01")));
  EXPECT_EQ(proposal->memberType, FATHER);
  // The ring leaves the bag only some time after the tap, so the windows are checked once it's
  // gone.
  ASSERT_TRUE(wait([&] { return team->inventory->countMaterial(typeOf("Wedding_Ring01")) == 0; }));
  EXPECT_FALSE(window->isActive());
  EXPECT_TRUE(ProposeResponseWidget::GetMessageWindow()->completeProposeWidget.root->active());
}

TEST_F(Proposals, NeedEnoughGold) {
  choose(0);
  // The gold drops after the ring was chosen, so the price must be checked when the button is
  // pressed. 9,999 is too little, while the fixture's 20,000 is enough in the test above.
  team->team->gold = 9'999;
  tap(window->sellBtn->node());
  EXPECT_TRUE(toast().ends_with("insufficientgold"));
  EXPECT_FALSE(window->confirmProposeWidget->isActive());
  // Tapping the chosen ring in the sell widget takes it back, which must clear both the selection
  // and the value shown for it.
  tap(window->sellWidget->grid->Objs()[0]->get<ItemIconWidget>()->node());
  frame();
  EXPECT_FALSE(window->GetSelectedRing());
  EXPECT_EQ(window->txt_spouse_buff_val->text(), "---");
}

struct Answers : FamilyScreens {
  using Type = ProposeResponseWidget::WindowType;
  std::string said;
  // The callback writes to this fixture, so a window must not call it after the test has ended.
  // The answers add up in said, in the order of the taps.
  ProposeResponseWidget& show(Type type, uint64_t from) {
    auto window = ProposeResponseWidget::Show(type, "Dora", from, [this](bool yes) { said += yes ? "yes " : "no "; });
    frame();
    return *window;
  }
};

TEST_F(Answers, SendAnswersOnlyForOpenRequests) {
  list().AddRequest(request(other, player, FATHER, REQUESTED));
  tap(show(Type::Arrived, other).btn_accept->node());
  auto answer = sent<FamilyProposeAnswer>();
  EXPECT_TRUE(answer && answer->proposerId == other && answer->accepted);
  EXPECT_EQ(said, "yes ");
  // Without an open request there is nothing to answer, but the callback must still run and the
  // window must still close.
  list().DeleteRequest(other, player);
  tap(show(Type::Arrived, other).btn_reject->node());
  EXPECT_EQ(said, "yes no ");
  EXPECT_FALSE(ProposeResponseWidget::GetMessageWindow()->isActive());

  marry();
  list().AddRequest(request(spouse, player, FATHER, REQUESTED));
  auto& again = show(Type::Arrived, spouse);
  tap(again.btn_accept->node());
  EXPECT_TRUE(again.isActive()) << "must stay open, since both are already married";

  auto adoption = request(mother, player, CHILD, REQUESTED);
  // An adoption request moved back by eight days' worth of Const_SecPerDay must still be answered
  // when the button is tapped.
  adoption->last_update_time -= 8 * TimeUtil::Const_SecPerDay;
  list().AddRequest(adoption);
  auto& parents = show(Type::ArrivedAdopt, mother);
  EXPECT_EQ(engine::findAll<ProposeResponseWidget>().size(), 1u);
  // This icon takes the partner from the request's spouseId, which is father here, whatever the
  // icon's name suggests.
  EXPECT_EQ(parents.arrivedFamilyAdoptWidget.motherIcon->reqTeamId(), father);
  tap(parents.arrivedFamilyAdoptWidget.btn_accept->node());
  EXPECT_EQ(sent<FamilyAdoptAnswerToParent>()->familyId, mother);
  // The first answer was already taken by sent(), so this covers everything after it: neither the
  // refusal of the deleted request nor the acceptance by a married player may have sent another.
  EXPECT_TRUE(server.take<FamilyProposeAnswer>().empty());
  ProposeResponseWidget::CloseWnd();
}

TEST_F(Answers, NewProposalDoesntReplaceTheOpenOne) {
  list().AddRequest(request(other, player, FATHER, REQUESTED));
  auto accept = show(Type::Arrived, other).btn_accept;
  auto push = make<FamilyAddRequestNotify>();
  push->request = request(mother, player, FATHER, REQUESTED);
  DataStore::instance->OnMsg(push);
  frame();
  // The button is a Live reference, so it would be empty if the second proposal had rebuilt the
  // window. The tap must then still answer the first proposer.
  ASSERT_TRUE(accept);
  tap(accept->node());
  EXPECT_EQ(sent<FamilyProposeAnswer>()->proposerId, other);

  auto& late = show(Type::Arrived, mother);
  auto ended = make<FamilyDeleteRequestNotify>();
  ended->family = push->request;  // she has married somebody else
  DataStore::instance->OnMsg(ended);
  EXPECT_FALSE(late.isActive()) << "must close when the proposal has ended";
  auto& own = show(Type::Completed, player);
  DataStore::instance->OnMsg(ended);
  EXPECT_TRUE(own.isActive()) << "must stay open if another proposal has ended";
  // The window was shown for the player's id 7. The notice before came from 20 and had to be
  // ignored, while this one comes from 7 and carries an answer.
  ended->family = request(player, other, FATHER, REFUSED);
  DataStore::instance->OnMsg(ended);
  EXPECT_FALSE(own.isActive()) << "must close when the player's own proposal is answered";
  ProposeResponseWidget::CloseWnd();
}

// The notice stays hidden until Set starts it. It's still there after 2.9 and gone after 3.1 in
// total, so the test doesn't depend on the exact frame.
TEST_F(Answers, NoticeClosesAutomatically) {
  auto notice = show(Type::Completed, player).noticeWidget;
  EXPECT_FALSE(notice->isActive());
  notice->Set("Dora", true);
  frame(2.9f);
  EXPECT_TRUE(notice->isActive());
  frame(0.2f);
  EXPECT_FALSE(notice->isActive());
  ProposeResponseWidget::CloseWnd();
}

TEST_F(Answers, OptionBlocksOnlyAutomaticPopUps) {
  team->options->allowProposePopup = false;
  auto push = make<FamilyAddRequestNotify>();
  push->request = request(other, player, FATHER, REQUESTED);
  DataStore::instance->OnMsg(push);
  EXPECT_FALSE(ProposeResponseWidget::GetMessageWindow());
  // This fixture has no row of its own, so one is copied to the canvas as in FamilyRows. Its
  // button opens the window although the option is off, because the player asked for it.
  auto& row = *copy(addPlain<Row>(*make<Node>(""), "row").node(), &canvas.node()).get<Row>();
  row.Set(push->request);
  tap(*row.Btn_propose);
  ASSERT_TRUE(ProposeResponseWidget::GetMessageWindow());
  team->options->allowProposePopup = true;
  // The window must be closed before the same message is passed again, or the next check would
  // find the old one.
  ProposeResponseWidget::CloseWnd();
  DataStore::instance->OnMsg(push);
  EXPECT_TRUE(ProposeResponseWidget::GetMessageWindow());
  ProposeResponseWidget::CloseWnd();
}

TEST_F(Answers, ProposalPopsUpOverAWindowWithoutTakingItsTaps) {
  MainUI::instance = create("main").add<MainUI>();  // not open, as if a window covered it
  auto push = make<FamilyAddRequestNotify>();
  push->request = request(other, player, FATHER, REQUESTED);
  DataStore::instance->OnMsg(push);
  auto popUp = ProposeResponseWidget::GetMessageWindow();
  ASSERT_TRUE(popUp);
  frame();
  // This tap comes right after the window popped up and may have been meant for what was there
  // before, so it must not send an answer. The same button works after another 1.1.
  tap(popUp->btn_accept->node());
  EXPECT_TRUE(server.take<FamilyProposeAnswer>().empty());
  frame(1.1f);
  tap(popUp->btn_accept->node());
  EXPECT_TRUE(sent<FamilyProposeAnswer>());
  ProposeResponseWidget::CloseWnd();
}

TEST_F(FamilyScreens, ListsHideWhatBlockedPlayersAsk) {
  team->blockUserInfo = make<BlockUserInfo>();
  // The list of blocked players has to be in the team before this call, since it's read back from
  // the session below.
  Session::instance->setTeamInfo(team, nullptr, nullptr, empty, empty);
  list().SetFamily(family(player, {{player, MOTHER}, {spouse, FATHER}}), Family::Empty(),
                   {request(other, player, MOTHER, REQUESTED), request(mother, player, CHILD, REQUESTED),
                    request(player, child, CHILD, ADOPTREQUEST_SPOUSE)});
  auto counts = [] { return std::pair(UserLists::count(UserListTab::Propose), UserLists::count(UserListTab::Child)); };
  EXPECT_EQ(counts(), std::pair(1, 2));
  auto& blocked = *Session::blockUserInfo();
  blocked.Add(other, "Dora");
  // The adoption request comes from mother, who isn't blocked, but father is its spouseId. One
  // blocked parent is enough to hide it, so the second count falls from 2 to 1.
  blocked.Add(father, "Fred");
  EXPECT_EQ(counts(), std::pair(0, 1));
  // The request that remains is the couple's own, for a child they want to adopt. Blocking the
  // spouse must not hide it.
  blocked.Add(spouse, "Ben");
  EXPECT_EQ(counts(), std::pair(0, 1)) << "the player must answer as a parent";
}

// --- leaving

TEST_F(FamilyScreens, QuestionClosesIfTheSpouseDivorcesFirst) {
  auto& window = *WindowManager::open<FamilyLeaveWindow>();
  marry(spouse);
  window.OpenWidget(FamilyLeaveWindow::FamilyLeaveType::Divorce);
  ASSERT_TRUE(window.divorcePopupWidget->isActive());
  // Destroy takes the id of the family, which is 8 because the spouse heads it. The redraw has to
  // notice that the marriage in question no longer exists.
  Session::familyList()->Destroy(spouse);
  window.InvalidateNow();
  EXPECT_FALSE(window.divorcePopupWidget->isActive());
}

TEST_F(FamilyScreens, LeavingNeedsAllTicksAndThePrice) {
  using enum FamilyLeaveWindow::FamilyLeaveType;
  auto& window = *WindowManager::open<FamilyLeaveWindow>();
  // The player has no family yet, so both ways of leaving must be refused with their own message.
  for (auto& [type, refusal] : {std::pair(Divorce, "not.married"), {FamilyLeave, "not.child"}}) {
    window.OpenWidget(type);
    EXPECT_TRUE(toast().ends_with(refusal));
  }
  // With the spouse as the head, the two families have the ids 8 and 20, neither of them the
  // player's own, so a request with the wrong id would be noticed.
  marry(spouse);
  for (auto& [type, popup, familyId] :
       {std::tuple(Divorce, window.divorcePopupWidget, spouse), {FamilyLeave, window.familyLeavePopupWidget, mother}}) {
    // The window closes after the first round, so it has to be shown again for the second.
    window.Show(true);
    team->cash->cash_free = 99;
    window.OpenWidget(type);
    for (auto& line : popup->lines) {
      EXPECT_FALSE(popup->AllChecked());
      tap(line->node());
    }
    frame();
    // All lines are ticked by now, so only the price can still block the button: 99 is too little
    // for a divorce, and 100 is enough.
    EXPECT_EQ(canPress(popup->btn_apply), type == FamilyLeave) << "99 crystals are enough for a child alone";
    team->cash->cash_free = 100;
    window.InvalidateNow();
    tap(popup->btn_apply->node());
    tap(popup->btn_apply->node());
    auto leave = sent<FamilyLeaveRequest>();
    ASSERT_TRUE(leave);
    EXPECT_EQ(leave->familyId, familyId);
    EXPECT_EQ(leave->isDivorce, type == Divorce);
    auto reply = make<FamilyLeaveRequest::Result>();
    // The reply carries the index of the request's packet, which ties it to that request. The
    // window stays open until it arrives, so the second tap above happens while the first request
    // is still pending.
    reply->reqPacketIdx = leave->packetIdx;
    server.push(reply);
    ASSERT_TRUE(wait([&] { return !window.isActive(); }));
    EXPECT_TRUE(server.take<FamilyLeaveRequest>().empty()) << "two presses must send a single request";
  }
}

}  // namespace
}  // namespace Kelvo
