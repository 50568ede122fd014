/*
 * Runs the sign-in steps through the real LoginModule against a scripted server, and compares what
 * a registered handler is told with the expected sequence. Watcher turns the callbacks into
 * strings, LoginTest registers default replies and starts the steps, and AccountTest adds an HTTP
 * service that stands for the platform's accounts. A test usually changes a reply, calls
 * Process(), lets frames pass until "idle" arrives, and then looks at the events, the stored step
 * results or the requests that the server received. Results set by SetStep() replace earlier steps
 * where a test starts in the middle.
 */
#include "Kelvo/login/LoginModule.h"

#include <gmock/gmock.h>

#include "engine/net/TestServer.h"
#include "engine/Settings.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/login/FishingGame.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/login/LogInWindow.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "KelvoBattleLib/tables/presentation/HelpTables.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Writes each callback down as a string, so that a test can compare a whole run at once, for
// example "busy", "timeout", "idle". Returning true from OnProcessError() tells the module that
// the error has been shown.
struct Watcher : Component, LoginModule::IHandler {
  void OnProcessStateChanged(bool processing) override { events.push_back(processing ? "busy" : "idle"); }
  bool OnProcessError(ILoginProcess::LoginErrorType, const Text& err, const Text& errArg) override {
    events.push_back(err.str());
    detail = errArg.str();
    return true;
  }
  void OnProcessStatus(const Text& message) override { status.push_back(message.str()); }
  // Status messages have a list of their own, since they would otherwise break the exact
  // comparisons of `events`.
  std::vector<std::string> events, status;
  std::string detail;  // of the last error
};

// The same server is used as login server and game server.
struct LoginTest : ServerTest {
  static constexpr uint64_t me = 7;
  static constexpr int authKey = 987654321;
  // Must equal the text that LogInToGameServer::OnReply() compares with, since only that refusal
  // makes the step ask again instead of failing.
  static constexpr auto duplicate = "eWRAP_QUERY_RESULT_FAIL_USER_DUPLICATE_LOGIN";

  // Registers replies with which the steps succeed up to the list of characters. SelectTeam gets
  // none here, so a run started by enter() stops at that step until the test pushes a reply, cuts
  // the connection or lets the time run out.
  LoginTest() {
    tables.put(make<GameParameters>());
    KelvoVersion::setDataHash("hash");
    create("cover").add<LogInWindow>();  // as on the first screen, since errors would otherwise load that
    VersionCheckModule::testGame = true;
    module<VersionCheckModule>().testLoginServer = address;
    login.RegisterEventHandler(watcher);
    server.on<Auth>([](auto& request) {
      auto reply = make<Auth::Result>();
      reply->result = "";
      reply->userNid = request.userNid;
      reply->otp = authKey;
      return reply;
    });
    setQueuePlace(0);
    server.on<AuthToGameServer>([](auto&) { return accepted(); });
    server.on<GetTeamList>([](auto&) { return make<GetTeamList::Result>(); });
  }
  // A place other than 0 comes without an address, which keeps the step waiting and reports the
  // place; 0 comes with this server's own address and completes the selection.
  void setQueuePlace(int place) {
    server.on<SelectGameServer>([place, addr = address](auto&) {
      auto reply = make<SelectGameServer::Result>();
      reply->waitingOrder = place;
      reply->gameServerAddr = place ? "" : addr;
      return reply;
    });
  }
  // LogInToGameServer takes a key of zero as a refusal, so an accepting reply has to carry another
  // value.
  static Ref<AuthToGameServer::Result> accepted() {
    auto reply = make<AuthToGameServer::Result>();
    reply->authKey = authKey;
    return reply;
  }
  template <class M>
  void ignoreRequests() {
    // Leaves the step waiting for its reply. A test ends this by registering a new handler for the
    // same message.
    server.on<M>([](auto&) { return nullptr; });
  }

  // Without an address of a platform service, the step derives the user id from this account id
  // and goes on to the login server, so one call covers both steps.
  static Ref<LoginProcess::LogInToPlatformServer> guest(bool reconnecting = false) {
    auto step = make<LoginProcess::LogInToPlatformServer>(reconnecting);
    step->accountType = int(AccountType::Guest);
    step->accountId = Text("device");
    return step;
  }
  // LogInToGameServer reads user() without a check. A test that lets the selection succeed
  // therefore needs a User result first, either from a guest's sign-in or from SetStep().
  void enter() {
    login.Process({make<LoginProcess::SelectGameServer>(1, [this](int place) { places.push_back(place); }),
                   make<LoginProcess::LogInToGameServer>(), make<LoginProcess::GetTeamList>(),
                   make<LoginProcess::SelectTeam>(me)});
  }
  // Waits until the module is idle, and returns the events until then.
  std::vector<std::string> story() {
    // Taking the events out of the watcher matters as much as returning them: the next call would
    // otherwise find the old "idle" and end at once.
    EXPECT_TRUE(wait([&] { return !watcher.events.empty() && watcher.events.back() == "idle"; }, 20));
    return std::exchange(watcher.events, {});
  }
  // Waits until the server has received the request M before it cuts the connection, so that the
  // loss falls into the step that is meant and not into an earlier one.
  template <class M>
  void loses(const char* error) {
    ASSERT_TRUE(sent<M>()) << typeName<M>();
    server.cut();
    EXPECT_THAT(story(), ElementsAre("busy", error, "idle")) << typeName<M>();
  }

  const std::string address = "127.0.0.1:" + std::to_string(server.port);
  WithTables tables;
  LoginModule& login = module<LoginModule>();
  Watcher& watcher = create("watcher").add<Watcher>();
  std::vector<int> places;
};

// Goes through the steps in their order and changes only the reply at which the run is to stop. A
// loss during Auth is expected as "timeout", one in the later steps as "disconnected".
TEST_F(LoginTest, ReportsALostConnectionAtEveryStep) {
  ignoreRequests<Auth>();
  login.Process({guest()});
  loses<Auth>("timeout");

  setQueuePlace(3);
  enter();
  // A reported place proves that the first answer has arrived, so the connection is lost while the
  // player stands in line and not while the request is still open.
  EXPECT_TRUE(wait([&] { return !places.empty(); }));
  loses<SelectGameServer>("disconnected");

  setQueuePlace(0);
  // No Auth has succeeded in this test, so the result that LogInToGameServer reads has to be
  // supplied.
  login.SetStep(make<LoginStep::User>());
  ignoreRequests<AuthToGameServer>();
  enter();
  loses<AuthToGameServer>("disconnected");
  server.on<AuthToGameServer>([](auto&) { return accepted(); });
  ignoreRequests<GetTeamList>();
  enter();
  loses<GetTeamList>("disconnected");
  server.on<GetTeamList>([](auto&) { return make<GetTeamList::Result>(); });
  enter();
  loses<SelectTeam>("disconnected");
  // The client has received the key in accepted() by now, because GetTeamList and SelectTeam are
  // requested only after that step. It must not have been logged on the way.
  EXPECT_THAT(log.take(), Not(Contains(HasSubstr(std::to_string(authKey)))));
}

// Frames of one second each show where the limit lies: nothing may happen within 28 of them, and
// the error must have come after 32.
TEST_F(LoginTest, GivesUpASilentServerAtEveryStep) {
  auto timesOut = [&](const auto& message) {
    using M = std::decay_t<decltype(message)>;
    ASSERT_TRUE(sent<M>()) << typeName<M>();
    // Drops the "busy" from the start, so that the list stays empty until the module gives up.
    watcher.events.clear();
    for (int i = 0; i < 28; ++i) frame(1);
    EXPECT_TRUE(watcher.events.empty()) << typeName<M>();
    for (int i = 0; i < 4; ++i) frame(1);
    EXPECT_THAT(watcher.events, ElementsAre("timeout", "idle")) << typeName<M>();
    // Giving up must also close both connections; the next step would otherwise start with a
    // connection to the server that was just abandoned.
    EXPECT_TRUE(wait([&] { return !login.loginClient->IsConnected(false) && !login.gameClient->IsConnected(false); }));
  };
  ignoreRequests<Auth>();
  login.Process({guest()});
  timesOut(Auth());
  ignoreRequests<SelectGameServer>();
  enter();
  timesOut(SelectGameServer());
  setQueuePlace(0);
  login.SetStep(make<LoginStep::User>());
  enter();
  timesOut(SelectTeam());
}

// Two rounds of failure and success show that neither outcome leaves something behind that changes
// the next attempt.
TEST_F(LoginTest, ReportsAnUnreachableServerEachTime) {
  auto& servers = *VersionCheckModule::Instance;
  for (int i = 0; i < 2; ++i) {
    servers.testLoginServer = "127.0.0.1:1";
    login.Process({guest()});
    EXPECT_THAT(story(), ElementsAre("busy", "socketexception.111", "idle"));
    frame();  // processes the end of that attempt
    servers.testLoginServer = address;
    login.Process({guest()});
    EXPECT_THAT(story(), ElementsAre("busy", "idle"));
    // Ends the connection of the successful attempt, so that the next round has to connect again
    // and can meet the unreachable address.
    login.CloseConnections();
    wait([&] { return !login.loginClient->IsConnected(false); });
  }
}

// Cancels at four moments: before the request is sent, while standing in line, with a connection
// that breaks before the confirmation, and after the selection is complete.
TEST_F(LoginTest, AllowsAnotherSelectionAfterLeavingTheWaitingLine) {
  server.on<CancelSelectGameServer>([](auto&) { return make<CancelSelectGameServer::Result>(); });
  bool left = false;
  auto cancel = [&] {
    left = false;
    login.CancelServerSelectProcess([&] {
      // SelectGameServer ignores an address as long as IsCancelLoginProcess() is true, so the
      // cancelling has to be ended before another selection can succeed.
      login.ClearCancelProcess();
      left = true;
    });
  };
  setQueuePlace(3);
  enter();
  cancel();  // before a request has been sent
  EXPECT_TRUE(wait([&] { return left; }));
  enter();
  EXPECT_TRUE(wait([&] { return !places.empty(); }));
  cancel();
  EXPECT_TRUE(wait([&] { return left; }));

  ignoreRequests<CancelSelectGameServer>();
  enter();
  // The list still holds places from the previous line, with which the following wait would end
  // immediately.
  places.clear();
  EXPECT_TRUE(wait([&] { return !places.empty(); }));
  cancel();
  // The events of the earlier runs are still in the list, while loses() expects exactly one start,
  // one error and one end. This leaves the list as it is just after a start.
  watcher.events = {"busy"};
  loses<CancelSelectGameServer>("disconnected");
  // The callback stands for the server's confirmation. A lost connection confirms nothing, so it
  // must be reported as an error only.
  EXPECT_FALSE(left);

  setQueuePlace(0);
  login.SetStep(make<LoginStep::User>());
  enter();
  EXPECT_TRUE(sent<GetTeamList>());
  // GetTeamList is requested after the server has been selected, so nothing is left to cancel. The
  // request for SelectTeam shows that the run goes on undisturbed.
  cancel();  // too late
  EXPECT_TRUE(sent<SelectTeam>());
  EXPECT_FALSE(login.IsCancelLoginProcess());
}

// Lets 60 seconds pass, about twice the limit that GivesUpASilentServerAtEveryStep finds, with no
// other messages than answers to pings. Those alone must keep the step from timing out.
TEST_F(LoginTest, KeepsThePlaceInAWaitingLineThatStandsStill) {
  server.on<Ping>([](auto&) { return make<Ping::Result>(); });  // all that the server sends then
  setQueuePlace(3);
  enter();
  EXPECT_TRUE(wait([&] { return !places.empty(); }));
  int answers = 0;
  auto counting = login.loginClient->packets<Ping::Result>().listen([&](auto&) { ++answers; });
  for (int seconds = 0; seconds < 60; seconds += 10) {
    for (int i = 0; i < 10; ++i) frame(1);
    // Taking the count back to zero demands a new answer in every stretch of ten seconds; a single
    // early one would not do.
    ASSERT_TRUE(wait([&] { return std::exchange(answers, 0) > 0; }));
  }
  EXPECT_THAT(watcher.events, ElementsAre("busy"));
}

TEST_F(LoginTest, ReportsAServerThatRefusesThePlayer) {
  server.on<SelectGameServer>([](auto&) {
    auto reply = make<SelectGameServer::Result>();
    // The step looks at the error first, so this ends it although the reply has no address, which
    // would otherwise mean waiting.
    reply->error = "full";
    return reply;
  });
  enter();
  EXPECT_THAT(story(), ElementsAre("busy", "full", "idle"));
}

// With one refusal the second request is accepted, so `asked` is 2. With 100 refusals there is one
// first request and five repetitions, which makes 2 + 6 = 8, and then the refusal itself is
// reported.
TEST_F(LoginTest, TriesSixTimesIfTheAccountIsStillOnline) {
  login.SetStep(make<LoginStep::User>());
  // The step runs alone here, so the address that selecting a server would have left behind is set
  // by hand.
  login.SetStep(make<LoginStep::SelectedGameServer>(address));
  int refusals = 1;
  std::atomic<int> asked = 0;
  server.on<AuthToGameServer>([&](auto&) {
    if (++asked > refusals) return accepted();
    auto reply = make<AuthToGameServer::Result>();
    reply->errmsg = duplicate;
    return reply;
  });
  login.Process({make<LoginProcess::LogInToGameServer>()});
  EXPECT_THAT(story(), ElementsAre("busy", "idle"));
  EXPECT_EQ(asked, 2);
  EXPECT_EQ(login.gameServerAuth()->AuthKey.reveal(), authKey);

  refusals = 100;
  login.Process({make<LoginProcess::LogInToGameServer>()});
  EXPECT_THAT(story(), ElementsAre("busy", duplicate, "idle"));
  EXPECT_EQ(asked, 2 + 6);
}

TEST_F(LoginTest, ReadsACharacterOnlyFromCompletePieces) {
  auto team = make<TeamInfo>();
  team->team = make<TeamTable>();
  // SelectTeam compares this id with the one that was chosen, and rejects the state if they
  // differ.
  team->team->Id = me;
  team->team->teamName = "Ann";
  team->inventory = make<Inventory>();
  team->cash = make<CashSchema>();
  team->userPoints = make<UserPointsSchema>();
  auto state = toBytes(*team);
  // The division rounds down, so with 101 bytes the first piece has 50 and the second 51. Together
  // they are always the whole state.
  auto half = state.begin() + long(state.size() / 2);
  Bytes first(state.begin(), half), second(half, state.end());
  login.SetStep(make<LoginStep::SelectedGameServer>(address));

  int fished = 0;
  auto choose = [&](std::vector<Bytes> pieces) {
    login.Process({make<LoginProcess::SelectTeam>(me)});
    // The request is needed for its number: the final reply must name it to reach OnReply(), while
    // the pieces carry none and arrive through OnMsg().
    auto request = sent<SelectTeam>();
    fished = request->fishingPoint;
    for (auto& buf : pieces) {
      auto piece = make<SelectTeam::ResultTeamInfo>();
      piece->buf = buf;
      server.push(piece);
    }
    auto reply = make<SelectTeam::Result>();
    reply->reqPacketIdx = request->packetIdx;
    server.push(reply);
    return story();
  };
  // Nothing, a half and swapped halves give no proper state. The last two lists begin with a
  // complete state and have a half too much, so the check for remaining bytes has to reject them.
  for (auto& pieces : {std::vector<Bytes>{}, {first}, {second, first}, {first, second, second}, {first, second, first}})
    EXPECT_THAT(choose(pieces), ElementsAre("busy", "UnknownError", "idle"));
  EXPECT_FALSE(login.selectedTeamInfo());
  // Set only now, because each reply to SelectTeam sets the gold to 0, even if the state can't be
  // read afterwards.
  FishingGame::accumgold = 40;
  EXPECT_THAT(choose({first, second}), ElementsAre("busy", "idle"));
  EXPECT_EQ(fished, 40);
  EXPECT_EQ(FishingGame::accumgold, 0) << "the next character must not get the gold again";
  EXPECT_EQ(login.selectedTeamInfo()->teamInfo->team->teamName, "Ann");
}

// A reconnect waits for the account service, and fails if that remains unavailable.
TEST_F(LoginTest, ReconnectTriesTheAccountServiceSixTimes) {
  FixedClock clock;
  VersionCheckModule::Instance->testPlatformServer = "http://127.0.0.1:1/";
  // The step uses WebPlatformClient::Instance, so the module must exist before the sign-in starts.
  module<WebPlatformClient>();
  login.Process({guest(true)});
  // The pauses between the attempts follow the fixed clock, so each round waits only briefly in
  // real time and then advances it by a second. The second event is the error, which ends the
  // loop; 200 rounds are the limit.
  for (int second = 0; second < 200 && watcher.events.size() < 2; ++second) {
    wait([&] { return watcher.events.size() > 1; }, 0.05f);
    clock.pass(1);
  }
  EXPECT_EQ(story().size(), 3);
  // The first attempt has no number, and the five repetitions are announced as 1/5 to 5/5, which
  // makes six.
  for (int run = 1; run <= 5; ++run)
    EXPECT_THAT(watcher.status, Contains(format("Try ({0}/5), Reconnecting (0)", run)));
}

// Server 3 has order 1 and server 2 has order 2, while server 1 has no row and comes last. This
// gives 3, 2, 1, although the reply lists them as 1, 2, 3.
TEST_F(LoginTest, SelectsTheLastServerIfItStillExists) {
  tables.put<ServerOrderTable>("3,1\n2,2\n");
  struct Case {
    int last;
    std::vector<int> characters;  // their servers
    int selected;
  };
  // The cases in order: nothing known, so the recommended 3; the server of the last character;
  // that server is gone, so 3; the stored server wins over the characters; a stored server that is
  // gone leads to 3 and not to the character's server 1.
  for (auto& [last, characters, selected] :
       {Case{-1, {}, 3}, {-1, {1, 2}, 2}, {-1, {1, 9}, 3}, {2, {1}, 2}, {9, {1}, 3}}) {
    SCOPED_TRACE(last);
    ClientSaveData::SelectedGameServerIdx.set(last);
    server.on<Auth>([&](auto& request) {
      auto reply = make<Auth::Result>();
      reply->userNid = request.userNid;
      reply->recommendServerIdx = 3;
      for (int idx : {1, 2, 3}) reply->gameServerList.add(make<GameServerStatus>())->idx = idx;
      for (int idx : characters) reply->myCharacters.add(make<MyCharacter>())->serverIdx = idx;
      return reply;
    });
    login.Process({guest()});
    EXPECT_THAT(story(), ElementsAre("busy", "idle"));
    EXPECT_EQ(login.user()->selectedGameServerIdx(), selected);
    EXPECT_EQ(login.user()->gameServerList.convertAll(&GameServerStatus::idx), (List<int>{3, 2, 1}));
  }
}

TEST_F(LoginTest, TellsABannedPlayerTheReasonAndTheEnd) {
  withTexts({{"errormsgs", "loginlockreason.3", "You have cheated."}});
  auto refusal = [&](uint32_t reason, uint32_t end) {
    server.on<Auth>([=](auto&) {
      auto reply = make<Auth::Result>();
      reply->result = "locked";
      reply->loginLockReason = reason;
      reply->loginLockEndDate = end;
      return reply;
    });
    login.Process({guest()});
    // The error stands between "busy" and "idle", hence index 1.
    return story()[1] + ":" + watcher.detail;
  };
  // There is no text for reason 4, so the player sees the server's own result, without a detail.
  EXPECT_EQ(refusal(4, 0), "locked:");
  EXPECT_EQ(refusal(3, 0), "loginLockMsg:You have cheated.");
  // Larger than 2,147,483,647, the greatest signed 32-bit number, so a signed conversion on the
  // way would show up as a wrong year.
  constexpr uint32_t july2040 = 2'225'000'000;
  EXPECT_THAT(refusal(3, july2040), testing::MatchesRegex("loginLockMsg:.*2040.*\nYou have cheated\\."));
}

TEST_F(LoginTest, GuestKeepsTheKeyOfEarlierVersions) {
  settings().set("PlatformGuestKey", Text("old"));
  // The first call finds the key in the old setting and moves it; the second shows that it can be
  // read from its new place.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(login.getGuestKey().reveal(), "old");
  EXPECT_FALSE(settings().has("PlatformGuestKey")) << "must no longer be stored unencrypted";
  login.removeGuestKey();
  // After the removal a new key is made on the first call and kept from then on. The old one must
  // not come back.
  auto next = login.getGuestKey().reveal();
  EXPECT_EQ(next.length(), 36);
  EXPECT_EQ(login.getGuestKey().reveal(), next);
}

// A service for accounts, whose replies are set by a test.
struct AccountTest : LoginTest {
  AccountTest() {
    VersionCheckModule::Instance->testPlatformServer = service.url("");
    module<WebPlatformClient>();
  }
  // Notes the last part of the path and the guest key, so a request to Check with the key abc
  // becomes "Check(abc) ". The key is read up to the end of the request, so guestKey has to stay
  // the last parameter that LogInToPlatformServer::check() inserts.
  TestServer::Response answer(const std::string& request) {
    auto name = TestServer::pathOf(request);
    name = name.substr(name.rfind('/') + 1);
    auto key = request.find("guestKey=");
    std::lock_guard lock(guard);
    asked += name + (key == request.npos ? " " : "(" + request.substr(key + 9) + ") ");
    return {TestServer::ok(answers[name])};
  }
  // Returns the requests to the service, with the guest key that was sent.
  std::string signIn(AccountType type, std::string_view check, std::string_view precheck = "") {
    // `precheck` answers CheckValid and `check` answers Check. After a success the sign-in goes on
    // to the login server of LoginTest, and story() waits for that, too.
    answers = {{"CheckValid", std::string(precheck)}, {"Check", std::string(check)}};
    auto step = make<LoginProcess::LogInToPlatformServer>(false);
    step->accountType = int(type);
    step->accountId = Text("ann");
    step->guestKey = login.getGuestKey();
    login.Process({step});
    story();
    std::lock_guard lock(guard);
    return std::exchange(asked, {});
  }
  std::mutex guard;
  std::map<std::string, std::string> answers;
  std::string asked;
  // Declared last, so that it is created after the members its handler uses and destroyed before
  // them.
  TestServer service{[this](auto& request) { return answer(request); }};
};

// The order of the calls matters, since each one depends on what the previous one stored. A guest
// sends the key at once. Google is prechecked until Check returns the account that was announced:
// 6 against 5 leaves the precheck required, 5 against 5 ends it. Only an account unknown to the
// precheck gets the key.
TEST_F(AccountTest, OnlyANewAccountTakesOverTheGuestsData) {
  constexpr auto none = R"({"userNid": 0})", five = R"({"userNid": 5})", six = R"({"userNid": 6})";
  auto key = login.getGuestKey().reveal().str();
  EXPECT_EQ(signIn(AccountType::Guest, five), "Check(" + key + ") ");
  EXPECT_EQ(signIn(AccountType::Google, five, six), "CheckValid Check() ");
  EXPECT_EQ(signIn(AccountType::Google, five, five), "CheckValid Check() ") << "the account wasn't the expected one";
  EXPECT_EQ(signIn(AccountType::Google, five, five), "Check() ");
  EXPECT_EQ(login.getGuestKey().reveal(), key);

  settings().set(LoginProcess::LogInToPlatformServer::checkRequired, 1);  // as signing out does
  EXPECT_EQ(signIn(AccountType::Google, five, none), "CheckValid Check(" + key + ") ");
  EXPECT_EQ(signIn(AccountType::Google, five, none), "Check() ");
  EXPECT_NE(login.getGuestKey().reveal(), key) << "the next guest must start with nothing";
}

TEST_F(AccountTest, RefusalNamesTheRemainingTime) {
  // 75 seconds are 75 / 60 = 1 minute and 75 % 60 = 15 seconds, shown below the message as 01:15.
  signIn(AccountType::Guest, R"({"resultCode": 2, "message": "Closed", "remainSec": 75})");
  EXPECT_EQ(watcher.detail, "Closed\n01:15");
}

// For example, the player returns to a game that was paused during a reconnect.
TEST_F(AccountTest, LateReplyDoesNotContinueAnAbandonedSignIn) {
  answers["Check"] = R"({"userNid": 5})";
  login.Process({guest(true)});
  login.Process(empty);
  EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); }));  // the step has received its reply
  // If the reply had continued the sign-in, the step would have started the one for the login
  // server, and a second "busy" would follow.
  EXPECT_THAT(watcher.events, ElementsAre("busy", "idle"));
  EXPECT_FALSE(login.isProcessing());
}

// Three answers are needed before the field is requested. The first request stays unanswered, so
// it must be repeated and must not count. A fourth answer sets the clock again but must not send a
// second EnterBattleState.
TEST_F(LoginTest, EntersAFieldOnceTheClockIsSet) {
  login.SetStep(make<LoginStep::SelectedGameServer>(address));
  FixedClock clock;
  login.Process({make<LoginProcess::EnterBattleState>()});
  EXPECT_TRUE(sent<TimeSync>());
  clock.pass(3);  // its answer is lost
  int answers = 0;
  auto counting = login.gameClient->packets<TimeSync::Result>().listen([&](auto&) { ++answers; });
  for (int i = 0; i < 4; ++i) {
    auto request = i < 3 ? sent<TimeSync>() : make<TimeSync>();  // the last answer is late
    // Checked before each answer is pushed: none may have been sent after zero, one or two
    // answers, and exactly one after the third.
    EXPECT_EQ(server.take<EnterBattleState>().size(), i < 3 ? 0u : 1u);
    auto reply = make<TimeSync::Result>();
    reply->reqPacketIdx = request->packetIdx;
    reply->clienttick = reply->servertick = GameTime::getLocalTick();
    server.push(reply);
    EXPECT_TRUE(wait([&] { return answers == i + 1; }));
    // Messages arrive in the order in which they were sent, so once this marker has come, an
    // EnterBattleState sent before it would have come, too.
    if (i >= 2) login.gameClient->Request(make<GetTeamList>(), 0, {}, {}, 0);  // arrives after any other request
    if (i >= 2) EXPECT_TRUE(sent<GetTeamList>());
  }
  EXPECT_TRUE(server.take<EnterBattleState>().empty());
}

TEST_F(LoginTest, SortsCharactersIfThereAreTooMany) {
  auto list = make<LoginStep::TeamList>();
  auto order = [&](std::initializer_list<std::pair<int, uint32_t>> teams) {
    List<Ref<SimpleTeamInfo>> all = empty;
    for (auto [level, time] : teams) {
      auto team = make<SimpleTeamInfo>();
      team->level = level;
      team->lastLoginTime = time;
      all.add(team);
    }
    list->Set(all);
    std::string levels;
    for (auto& team : list->teamlist) levels += std::to_string(team->level) + " ";
    return levels;
  };
  EXPECT_EQ(order({}), "");
  EXPECT_FALSE(list->lastLoggedInTeam());
  // Four characters keep the order of the server. Two of them share the latest login time 8, and
  // the first of these, level 5, counts as the last one used.
  EXPECT_EQ(order({{1, 0}, {9, 0}, {5, 8}, {7, 8}}), "1 9 5 7 ");
  EXPECT_EQ(list->lastLoggedInTeam()->level, 5);
  // With five, the character used last comes first although three others have a higher level; the
  // rest follow by falling level.
  EXPECT_EQ(order({{1, 0}, {9, 0}, {5, 8}, {7, 3}, {8, 0}}), "5 9 8 7 1 ");
}

}  // namespace
}  // namespace Kelvo
