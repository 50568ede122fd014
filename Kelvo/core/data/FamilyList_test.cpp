/*
 * Tests FamilyList, its message handlers and the choice of notices. Most tests send messages
 * through the DataStore, as the server would, and then compare the list's contents or the text
 * collected in story. The fixture signs in player 7, and load() gives that player a marriage and a
 * parent family. Tests that count stored notices replace the recording Notices with a real
 * IngamePushManager.
 */
#include "Kelvo/core/data/FamilyList.h"

#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/data/FamilyNotices.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"

namespace Kelvo {
namespace {

using enum FamilyMemberType;
using enum FamilyState;
using Type = IngamePushManager::PushType;

// A family's id is the member id of its head, so 8 also stands for the player's marriage and 20
// for the parent family.
constexpr uint64_t player = 7, spouse = 8, mother = 20, father = 21;

// Collects the text of notices and listener calls in order, so that one comparison also reveals
// missing, extra or repeated ones.
std::string story;

// Writes notices to story instead of storing them. A request appears as type, recipient id and
// name, such as "Propose_Requested(7,Bea) ", with a trailing space that expected texts must
// include.
struct Notices : IngamePushManager {
  void Push(PushType type, Ref<Record>) override { story += std::string(toText(type)) + " "; }
  void PushFamilyRequest(PushType type, const Ref<FamilySchema>& request, const Text& teamName) override {
    story += format("{0}({1},{2}) ", type, request->family_nid, teamName);
  }
  Routine Init() override { co_return; }
};

struct FamilyTest : KelvoTest {
  FamilyTest() {
    // The string is global and would otherwise carry text over from the previous test.
    story = "";
    signIn(player);
    DataStore::init();
    IngamePushManager::Instance = create("notices").add<Notices>();
  }
  static FamilyList& list() { return *Session::familyList(); }
  // Makes a new object on each call, since the list changes its families in place. All members
  // start offline, which lets a test see an update of online.
  static Ref<Family> family(uint64_t id, std::initializer_list<std::pair<uint64_t, FamilyMemberType>> members) {
    auto made = make<Family>();
    made->familyId = id;
    for (auto& [member, type] : members) made->AddMember(make<FamilyMemberInfo>(member, type, ACCEPTED, false));
    return made;
  }
  // from becomes char_nid, the asking side, and to becomes family_nid, the side being asked.
  static Ref<FamilySchema> request(uint64_t from, uint64_t to, FamilyMemberType type, FamilyState state) {
    return make<FamilySchema>(from, to, state, type, 0, 0);
  }
  // Makes a character's name available to withName. Without it, a notice that names the character
  // does not appear in story.
  static void know(uint64_t id, const char* name) {
    auto avatar = make<AvatarGuildSchema>();
    avatar->teamId = id;
    avatar->teamName = name;
    AvatarManager::UpdateAvatar(avatar);
  }
  template <class T, class F>
  static void receive(F fill) {
    auto message = make<T>();
    fill(*message);
    // Going through OnMsg also tests that the handler is registered for this message type.
    DataStore::instance->OnMsg(message);
  }
  // The player is married with two children, and is also a child in another family.
  static void load() {
    receive<FamilyInfoLoadNotify>([](auto& load) {
      load.myMarriageFamily = family(spouse, {{spouse, MOTHER}, {player, FATHER}, {11, CHILD}, {12, CHILD}});
      load.parentFamily = family(mother, {{mother, MOTHER}, {father, FATHER}, {player, CHILD}, {22, CHILD}});
    });
  }
  static std::string ids(const FamilyList::Members& members) {
    return join(members.convertAll(&FamilyMemberInfo::memberId), " ");
  }
};

TEST_F(FamilyTest, FindsMembersAndTheirRelations) {
  load();
  // Player 7 belongs to both families but is missing here, and the marriage comes before the
  // parent family.
  EXPECT_EQ(ids(list().Families()), "8 11 12 20 21 22");
  EXPECT_TRUE(DataStore::instance->IsFamily(22));
  EXPECT_FALSE(DataStore::instance->IsFamily(23));
  EXPECT_TRUE(list().isMarried(player));
  // The player is married and yet a child, because IsChild also looks at the parent family.
  EXPECT_TRUE(list().IsChild(player));
  EXPECT_FALSE(list().IsMyChild(22));
  EXPECT_TRUE(list().IsHeadOfFamily(spouse));
  using Relation = FamilyRelationType;
  struct Case {
    uint64_t member, self;
    Relation relation;
  };
  // The player appears both as a parent and as a child, which checks that the role is taken from
  // the right family.
  for (auto [member, self, relation] : {Case{player, player, Relation::NONE},
                                        {spouse, player, Relation::SPOUSE},
                                        {11, player, Relation::CHILD},
                                        {mother, player, Relation::PARENT},
                                        {22, player, Relation::SIBLING},
                                        {player, 11, Relation::PARENT},
                                        {12, 11, Relation::SIBLING}})
    EXPECT_EQ(list().GetRelationType(member, self), relation) << member << " of " << self;
  EXPECT_EQ(list().FindMemberByRelation(Relation::CHILD, 1, player)->memberId, 12u);
  // The player's marriage holds no PARENT for the player, so the count starts in the parent
  // family: 20 is index 0 and 21 is index 1. Index 2 is past the end and gives null.
  EXPECT_EQ(list().FindMemberByRelation(Relation::PARENT, 1, player)->memberId, father);
  EXPECT_FALSE(list().FindMemberByRelation(Relation::PARENT, 2, player));

  // Two children are below the limit and the third, added next, reaches it.
  EXPECT_FALSE(list().IsAdoptCountMax());
  receive<FamilyListAddNotify>([](auto& add) {
    add.familyId = spouse;
    add.member = make<FamilyMemberInfo>(13, CHILD, ACCEPTED, false);
  });
  EXPECT_TRUE(list().IsAdoptCountMax());
  // Sends online as true and returns what the list holds afterwards, so false means that the
  // update was ignored.
  auto update = [](uint64_t id, FamilyMemberType type) {
    receive<FamilyMemberUpdateNotify>([&](auto& update) {
      update.familyId = spouse;
      update.memberInfo = make<FamilyMemberInfo>(id, type, ACCEPTED, true);
    });
    return list().FindMember(id)->online;
  };
  EXPECT_TRUE(update(11, CHILD));
  EXPECT_FALSE(update(spouse, MOTHER)) << "only updates of children must be applied";
  receive<FamilyListRemoveNotify>([](auto& gone) {
    gone.familyId = spouse;
    gone.memberId = 11;
  });
  // Child 13 from the earlier message has joined the marriage's members, and 11 is gone.
  EXPECT_EQ(ids(list().Families()), "8 12 13 20 21 22");
}

// Writes the ids followed by a semicolon, so that a call with an empty list is visible too.
struct Listener : Component {
  void onFamily(FamilyList& list) { story += FamilyTest::ids(list.Families()) + ";"; }
};

TEST_F(FamilyTest, KeepsListenersAfterAReconnect) {
  auto& listener = create("listener").add<Listener>();
  FamilyList::Subscribe(listener, &Listener::onFamily);
  EXPECT_EQ(story, ";") << "a new subscriber must be called immediately";
  load();
  // Signing in again stands for the reconnect: the new session starts with an empty list, and the
  // listener must still hear of its changes without subscribing again.
  signIn(player);
  receive<FamilyCreatedNotify>(
      [](auto& created) { created.family = family(player, {{player, FATHER}, {spouse, MOTHER}}); });
  // The last entry is just 8, because the new session has no parent family and the player is left
  // out.
  EXPECT_EQ(story, ";8 11 12 20 21 22;8;");
  FamilyList::Unsubscribe(listener, &Listener::onFamily);
  // This load would add another entry if the listener were still registered.
  load();
  EXPECT_EQ(story, ";8 11 12 20 21 22;8;");
}

TEST_F(FamilyTest, TracksProposalsAndAdoptionRequests) {
  load();
  // The references are taken once and used throughout, which also checks that the lists are
  // updated in place.
  auto& proposals = list().ProposeRequest();
  auto& adoptions = list().ChildRequest();
  auto ask = [](const Ref<FamilySchema>& request) {
    receive<FamilyAddRequestNotify>([&](auto& add) { add.request = request; });
  };
  ask(request(30, player, FATHER, REQUESTED));
  // Has the same two ids as the request before and differs in memberType, so the replacement can
  // be seen.
  ask(request(30, player, MOTHER, REQUESTED));
  EXPECT_EQ(proposals.size(), 1);
  EXPECT_EQ(proposals.first()->memberType, MOTHER) << "the later request must replace the earlier one";
  EXPECT_TRUE(list().IsGetPropose(player));
  EXPECT_TRUE(list().IsSendPropose(30));
  EXPECT_FALSE(list().IsSendPropose(player));

  ask(request(spouse, 31, CHILD, ADOPTREQUEST_HEAD));
  ask(request(33, 34, CHILD, ADOPTREQUEST_HEAD));  // in another family
  ask(request(33, player, CHILD, REQUESTED));
  // Requests stay in order of arrival. The one from 33 to 34 is left out, as it is still between
  // the spouses of another family.
  EXPECT_EQ(adoptions.convertAll(&FamilySchema::family_nid), (List<uint64_t>{31, player}));
  // The state differs from that of the stored request, which shows that removal goes by the ids
  // alone.
  receive<FamilyDeleteRequestNotify>([](auto& gone) { gone.family = request(spouse, 31, CHILD, REFUSED); });
  EXPECT_EQ(adoptions.size(), 1);

  story = "";
  auto answer = [](FamilyProposeNotify::MessageType type) {
    receive<FamilyProposeNotify>([&](auto& answer) {
      answer.messageType = type;
      answer.name = "Bea";
    });
    // Returns the text and clears it, so that each answer is judged by its own notices.
    return std::exchange(story, "");
  };
  EXPECT_EQ(answer(FamilyProposeNotify::MessageType::Timeout), "");
  // 7 is the player's own id, which the handler fills in; the name comes from the message.
  EXPECT_EQ(answer(FamilyProposeNotify::MessageType::Refuse), "Propose_Refuse(7,Bea) ");
  // A refusal keeps the proposal from 30, and the acceptance below removes it. IsSendPropose reads
  // the stored requests, so it shows this at once.
  EXPECT_TRUE(list().IsSendPropose(30));
  EXPECT_EQ(answer(FamilyProposeNotify::MessageType::Accept), "Propose_Accepted(7,Bea) ");
  EXPECT_FALSE(list().IsSendPropose(30));
  // Accepting a proposal must not touch adoption requests.
  EXPECT_EQ(adoptions.size(), 1);
}

TEST_F(FamilyTest, NoticesNameTheOtherCharacter) {
  load();
  know(30, "Bea");
  know(31, "Cid");
  // With the player's name known, the empty result for the player's own adoption below must come
  // from the choice of notice and not from a missing name. Character 32 is left unknown on
  // purpose, so its notice does not appear.
  know(player, "Ann");
  for (auto& [asked, notice] : {std::pair(request(30, player, FATHER, REQUESTED), "Propose_Requested(7,Bea) "),
                                {request(player, 31, FATHER, REQUESTED), "Propose_RequestSent(31,Cid) "},
                                {request(spouse, 31, CHILD, ADOPTREQUEST_SPOUSE), "Adopt_Spouse_Requested(31,Cid) "},
                                {request(spouse, 32, CHILD, ADOPTREQUEST_SPOUSE), ""},
                                {request(30, player, CHILD, REQUESTED), ""}}) {
    receive<FamilyAddRequestNotify>([&](auto& add) { add.request = asked; });
    EXPECT_EQ(std::exchange(story, ""), notice);
  }
  // A parent would get Adopt_Child_Refuse here, but the player is the one who was to be adopted.
  receive<FamilyDeleteRequestNotify>([](auto& gone) { gone.family = request(30, player, CHILD, REFUSED); });
  EXPECT_EQ(story, "") << "the player has refused";
}

TEST_F(FamilyTest, RequestsOfBlockedPlayersCauseNoNotice) {
  // Count() needs stored notices, so the recording subclass is replaced.
  auto& notices = create("stored").add<IngamePushManager>();
  IngamePushManager::Instance = notices;
  auto team = Session::getTeamInfo();
  team->blockUserInfo = make<BlockUserInfo>();
  team->blockUserInfo->Add(30, "Bea");
  // The team is set again so that the session takes up the changed block list.
  Session::instance->setTeamInfo(team, nullptr, nullptr, empty, empty);
  // Each sender makes a proposal and a friend request. Both count for Cid, which gives 2, and
  // neither for the blocked Bea.
  for (auto [id, name, count] : {std::tuple(30, "Bea", 0), {31, "Cid", 2}}) {
    know(id, name);
    receive<FamilyAddRequestNotify>([=](auto& add) { add.request = request(id, player, FATHER, REQUESTED); });
    receive<FriendListAddNotify>([=](auto& add) {
      add.friendInfo = make<FriendInfo>();
      add.friendInfo->id = id;
      add.friendInfo->type = FriendType::Requested;
    });
    EXPECT_EQ(notices.Count(), count) << name;
  }
}

TEST_F(FamilyTest, AnswerRemovesTheNoticeOfAProposal) {
  auto& notices = create("stored").add<IngamePushManager>();
  IngamePushManager::Instance = notices;
  // Both outcomes must remove the notice. Since the count returns to 0 each time, the second round
  // starts from an empty store.
  for (auto [suitor, name, answer] : {std::tuple(30, "Bea", REFUSED), {31, "Cid", ACCEPTED}}) {
    know(suitor, name);
    receive<FamilyAddRequestNotify>([=](auto& add) { add.request = request(suitor, player, FATHER, REQUESTED); });
    EXPECT_EQ(notices.Count(), 1) << name;
    receive<FamilyDeleteRequestNotify>([=](auto& gone) { gone.family = request(suitor, player, FATHER, answer); });
    EXPECT_EQ(notices.Count(), 0) << name;
  }
}

// Calls the choosing functions directly, so neither names nor a loaded family are needed, and
// isParent is passed in as a plain value.
TEST_F(FamilyTest, ChoosesTheNoticeOfARequest) {
  struct Case {
    Ref<FamilySchema> request;
    FamilyNotices::Notice forParents, forOthers;
  };
  // Proposals give the same notice to parents and others, while adoption requests give one to
  // parents only. DELETE_REQUESTED belongs to ended requests and gives none here.
  for (auto& [request, forParents, forOthers] :
       {Case{request(30, player, FATHER, REQUESTED), Type::Propose_Requested, Type::Propose_Requested},
        {request(player, 30, FATHER, REQUESTED), Type::Propose_RequestSent, Type::Propose_RequestSent},
        {request(spouse, 31, CHILD, ADOPTREQUEST_SPOUSE), Type::Adopt_Spouse_Requested, {}},
        {request(spouse, 31, CHILD, REQUESTED), Type::Adopt_Spouse_Accepted, {}},
        {request(spouse, 31, CHILD, DELETE_REQUESTED), {}, {}}}) {
    EXPECT_EQ(FamilyNotices::ofRequest(*request, player, true), forParents) << toText(request->state);
    EXPECT_EQ(FamilyNotices::ofRequest(*request, player, false), forOthers) << toText(request->state);
  }
  // An ended proposal has no notice in this function, a refused adoption has one for parents, and
  // a withdrawn one has the same for both.
  for (auto& [request, forParents, forOthers] :
       {Case{request(30, player, FATHER, REFUSED), {}, {}},
        {request(spouse, 31, CHILD, REFUSED), Type::Adopt_Child_Refuse, {}},
        {request(spouse, 31, CHILD, DELETE_REQUESTED), Type::Adopt_Child_Request_Refuse,
         Type::Adopt_Child_Request_Refuse}}) {
    EXPECT_EQ(FamilyNotices::ofEndedRequest(*request, true), forParents) << toText(request->state);
    EXPECT_EQ(FamilyNotices::ofEndedRequest(*request, false), forOthers) << toText(request->state);
  }
}

TEST_F(FamilyTest, ChoosesTheNoticeOfAnEndedFamily) {
  // Family 8 is the player's marriage, where the requestor decides. For family 20, divorce is
  // considered first and the requestor only without it.
  for (auto [familyId, divorce, requestor, notice] : {std::tuple(spouse, true, player, "Family_Destroy "),
                                                      {spouse, true, spouse, "Family_MyMarriageFamily_Broken "},
                                                      {mother, true, player, "Family_ParentFamily_Divorced "},
                                                      {mother, false, player, "Family_Leave "},
                                                      {mother, false, mother, "Family_ParentFamily_Expelled "}}) {
    // Each case destroys a family, so both are loaded afresh.
    load();
    receive<FamilyDestroyedNotify>([&](auto& end) {
      end.familyId = familyId;
      end.isDivorce = divorce;
      end.requestorId = requestor;
    });
    EXPECT_EQ(std::exchange(story, ""), notice);
    EXPECT_FALSE(list().FindFamily(familyId));
  }
}

}  // namespace
}  // namespace Kelvo
