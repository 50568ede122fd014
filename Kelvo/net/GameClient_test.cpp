/*
 * Runs a game client against a scripted server and compares what its callers are told with an
 * expected text. Request callbacks, the push handler and the filter `ear` append words and numbers
 * to one string, `story`, so that one comparison covers content, order and unwanted calls. In a
 * typical test, ask() sends numbered requests, asked() takes them from the server, answerTo() or
 * news() builds the messages to push, and receives() waits for the text, compares it and clears
 * it. A function passed to server.push() gets the encoded frame and decides which bytes are sent
 * instead. The tests at the end cover the helpers of NetMsgExtension in the same way.
 */
#include "Kelvo/net/GameClient.h"

#include <gmock/gmock.h>

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Writes connection events to the story by itself, but ignores messages until a test sets `onMsg`.
// Tests that expect "connected " or "disconnected " must therefore first add it as a filter.
struct Ear : engine::Living, IReceiveFilter {
  explicit Ear(std::string& s) : story(s) {}
  void OnConnected(GameClient&, Network&) override { story += "connected "; }
  void OnDisconnected(GameClient&, Network&) override { story += "disconnected "; }
  void OnMsg(const Ref<NetMsgResult>& message) override {
    if (onMsg) onMsg(message);
  }
  std::string& story;
  std::function<void(const Ref<NetMsgResult>&)> onMsg;
};

struct GameClientTest : ServerTest {
  GameClientTest() { Engine::get().onPause.raise(true); }  // keeps a lost connection from opening a window

  // Sends a request. Its reply or error is appended to `story`.
  void ask(int number, int timeout = 0) {
    // `count` identifies the request in the story: answerTo() copies it into the reply, so request
    // 3 appears as "3 " when answered and as "TimeOut3 " when it times out.
    auto request = make<TimeSync>();
    request->count = number;
    NetMsgExtension::Request(
        request, Callback<TimeSync::Result&>([this](auto& reply) { story += std::to_string(reply.count) + " "; }),
        ErrorCallback([=, this](const ReqError& error) {
          story += std::string(toText(error.errType)) + std::to_string(number) + " ";
        }),
        timeout);
  }
  // Collects over several polls, as the requests needn't arrive together. The number must match
  // exactly: if more than `count` arrive in one poll, the condition can't become true again.
  // Requests returned here are taken from the server, so the next call sees only later ones.
  std::vector<Ref<TimeSync>> asked(size_t count) {
    std::vector<Ref<TimeSync>> found;
    EXPECT_TRUE(wait([&] {
      for (auto& one : server.take<TimeSync>()) found.push_back(one);
      return found.size() == count;
    }));
    return found;
  }
  // The client finds the waiting request by `reqPacketIdx`; `count` only tells the test which one
  // it was.
  static Ref<TimeSync::Result> answerTo(const TimeSync& request) {
    auto reply = make<TimeSync::Result>();
    reply->reqPacketIdx = request.packetIdx;
    reply->count = request.count;
    return reply;
  }
  // A push carries no request number. Tests also send one last as a marker: once its number is in
  // the story, the messages sent before it have been handled.
  static Ref<AreaStartedNotify> news(int number) {
    auto push = make<AreaStartedNotify>();
    push->area = number;
    return push;
  }
  // Waits for the length and not for the text, so that a wrong story fails in the comparison
  // without a long wait. Text that arrives later is left for the next call. An empty `expected`
  // doesn't wait at all.
  bool receives(const std::string& expected) {
    bool received = wait([&] { return story.size() >= expected.size(); });
    EXPECT_EQ(story, expected);
    story.clear();
    return received;
  }

  // Declared before `ear` and `onNews`, which write to it, so that it is destroyed after them.
  std::string story;
  FixedClock clock;
  Ear ear{story};
  Subscription onNews = client.packets<AreaStartedNotify>().listen(
      [this](AreaStartedNotify& push) { story += std::to_string(push.area) + " "; });
};

TEST_F(GameClientTest, MatchesRepliesToRequestsInAnyOrder) {
  for (int i = 1; i <= 3; ++i) ask(i);
  auto requests = asked(3);
  auto other = make<GetTeamList::Result>();
  other->reqPacketIdx = requests[1]->packetIdx;
  server.push(other);  // same number, but a reply to another type of request
  // Sends replies to requests 3, 1, 2 and then 1 again. The second reply to request 1 finds
  // nothing waiting and leaves no trace, which the closing 9 proves.
  for (int i : {2, 0, 1, 0}) server.push(answerTo(*requests[i]));
  server.push(news(9));
  receives("3 1 2 9 ");
}

TEST_F(GameClientTest, RequestsTimeOutOnlyWithATimeLimit) {
  ask(1, 2000);
  ask(2);
  asked(2);
  // Exactly 2 seconds, the limit of 2000 ms, is not yet too late. Only the further 0.01 seconds
  // let request 1 fail.
  clock.pass(2);
  frame();
  EXPECT_EQ(story, "");
  clock.pass(0.01);
  frame();
  EXPECT_EQ(story, "TimeOut1 ");
  clock.pass(100'000);
  frame();
  EXPECT_EQ(story, "TimeOut1 ");
  // Without a limit, request 2 outlasts 100,000 seconds, but a lost connection ends it too, with
  // the same error type. The story wasn't cleared before, so it still starts with "TimeOut1 ".
  server.cut();
  receives("TimeOut1 TimeOut2 ");
}

TEST_F(GameClientTest, SplitFramesArriveCompletelyOrNotAtAll) {
  // Shared, because the functions below copy their captures but must work on the same bytes: the
  // first stores the second half of a frame, the other sends it later.
  auto rest = std::make_shared<std::vector<uint8_t>>();
  auto firstHalf = [=](host::Link& link, ByteView frame) {
    link.send(frame.first(frame.size() / 2));
    rest->assign(frame.begin() + frame.size() / 2, frame.end());
  };
  server.push(news(1));
  server.push(news(2), firstHalf);
  receives("1 ");
  server.push(news(3), [=](host::Link& link, ByteView frame) {
    // The end of push 2 and the whole of push 3 go out as single bytes, so the client has to find
    // the border between the frames itself.
    rest->insert(rest->end(), frame.begin(), frame.end());
    for (auto& byte : *rest) link.send({&byte, 1});
  });
  receives("2 3 ");

  client.addReceiveFilter(ear);
  server.push(news(4));
  // The second half of push 5 is never sent. If the client kept the first half after the cut, it
  // would take the start of push 6 for the missing bytes.
  server.push(news(5), firstHalf);
  server.cut();
  receives("4 disconnected ");
  connect();
  server.push(news(6));
  receives("connected 6 ");
}

TEST_F(GameClientTest, ReceivesTenThousandPushesInOrder) {
  std::string expected;
  for (int i = 0; i < 10'000; ++i) {
    server.push(news(i));
    expected += std::to_string(i) + " ";
  }
  receives(expected);
}

TEST_F(GameClientTest, DisconnectsWhenTooManyMessagesWaitForAPausedGame) {
  frame();  // the fixture's connection may not have reported OnConnected() yet
  client.addReceiveFilter(ear);
  // One push becomes 60,000 copies of its frame. As no frame of the game runs in the loop below,
  // they pile up in the client.
  server.push(news(1), [](host::Link& link, ByteView frame) {
    for (int i = 0; i < 60'000; ++i) link.send(frame);
  });
  for (int i = 0; i < 1000 && client.IsConnected(false); ++i)  // without a frame
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  // No "1 " comes before this, so the messages that were waiting are discarded and not delivered
  // late.
  receives("disconnected ");
}

TEST_F(GameClientTest, RequestsThatCannotBeSentFail) {
  auto sendRequest = [this](const Ref<CreateTeam>& request) {
    NetMsgExtension::Request(request, nullptr, ErrorCallback([this](const ReqError& error) {
                               story += std::string(toText(error.errType)) + " ";
                             }));
  };
  auto endless = make<CreateTeam>();
  endless->teamname = std::string(100'000, 'x');
  sendRequest(endless);
  // There is no wait before this check: the error callback must run inside Request() itself.
  EXPECT_EQ(story, "Exception ");
  story.clear();

  ask(1);
  ask(2);
  auto requests = asked(2);
  // Changes the last byte but not the length, so the client can still find the next frame. Request
  // 1 has no time limit and would wait on if the unreadable reply didn't make it fail.
  server.push(answerTo(*requests[0]), [](host::Link& link, ByteView frame) {
    std::vector<uint8_t> broken(frame.begin(), frame.end());
    broken.back() ^= 0x55;
    link.send(broken);
  });
  server.push(answerTo(*requests[1]));
  receives("Exception1 2 ");
}

// A request repeated by the error callback is sent over the new connection.
TEST_F(GameClientTest, RepeatsARequestAfterALostConnection) {
  auto again = [this](const ReqError&) { ask(2); };
  NetMsgExtension::Request(make<TimeSync>(), nullptr, ErrorCallback(again));
  asked(1);
  connect();
  // The first request was already taken by asked(1) above, so this is the one that the error
  // callback sent.
  server.push(answerTo(*asked(1)[0]));
  receives("2 ");
}

TEST_F(GameClientTest, MethodAddedTwiceIsCalledOnce) {
  struct Listener : Component {
    int received = 0;
    void onNews(AreaStartedNotify&) { ++received; }
  };
  auto& listener = create("listener").add<Listener>();
  for (int i = 0; i < 2; ++i) client.packets<AreaStartedNotify>().add(listener, &Listener::onNews);
  // The handler of the fixture gets the same push, so "1 " shows that it has arrived before the
  // calls are counted.
  server.push(news(1));
  receives("1 ");
  EXPECT_EQ(listener.received, 1);
}

// A frame that can't be decoded is skipped. After an invalid length, the next frame can't be found.
TEST_F(GameClientTest, SkipsUnreadableFramesAndDisconnectsAfterInvalidLengths) {
  // Ignores the encoded frame and sends the given bytes in its place, so push 1 never reaches the
  // client.
  auto sends = [](std::vector<uint8_t> bytes) { return [=](host::Link& link, ByteView) { link.send(bytes); }; };
  // The length 12 counts the whole frame, header included, and matches the 12 bytes sent. The
  // client can thus skip them and read push 2.
  server.push(news(1), sends({12, 0, 77, 0, 1, 2, 3, 4, 5, 6, 7, 8}));
  server.push(news(2));
  receives("2 ");
  client.addReceiveFilter(ear);
  // Lengths 0 to 3 are shorter than the 4 bytes of the header itself. The valid frame sent after
  // them must not be read, so "3 " is missing from the story.
  for (uint8_t length = 0; length < 4; ++length) {
    server.push(news(3), [=](host::Link& link, ByteView frame) {
      link.send(std::array<uint8_t, 4>{length, 0, 77, 0});
      link.send(frame);
    });
    receives("disconnected ");
    EXPECT_THAT(client.GetLastError(false).str(), HasSubstr("len error"));
    connect();
    receives("connected ");
  }
}

TEST_F(GameClientTest, OldConnectionsDoNotAffectTheNext) {
  frame();  // the fixture's connection may not have reported OnConnected() yet
  client.addReceiveFilter(ear);
  client.Disconnect(DisconnectType::Graceful);
  receives("disconnected ");
  connect();
  receives("connected ");

  ask(1);
  asked(1);
  client.Disconnect(DisconnectType::Graceful);  // drops the request
  ask(2);                                       // would be sent before the sign-in
  connect();
  // Request 1 leaves no trace, because Disconnect() drops it without a callback. Request 2 was
  // made without a connection and fails when the next one is opened, before the filters hear of
  // it.
  receives("TimeOut2 connected ");

  ask(3);
  asked(1);
  // Connects again while still connected. The request on the old connection fails, but the filters
  // get no "disconnected ", only the news of the new connection.
  connect();
  receives("TimeOut3 connected ");
}

TEST_F(GameClientTest, RequestsGoToTheGlobalServerWhileItIsConnected) {
  frame();  // the fixture's connection may not have reported OnConnected() yet
  client.addReceiveFilter(ear);
  ScriptedServer global;
  auto enter = [&] {
    client.Connect(true, "127.0.0.1:" + std::to_string(global.port));
    receives("connected ");
    ask(1);
    EXPECT_TRUE(wait([&] { return !global.take<TimeSync>().empty(); }));
  };
  enter();
  global.cut();
  // Filters learn of the lost connection before its requests fail. Afterwards request 2 reaches
  // the game server, whose connection was open all the time.
  receives("disconnected TimeOut1 ");
  ask(2);
  asked(1);

  client.SetDisconnectingGlobalServer(true);  // the player leaves
  enter();
  global.cut();
  EXPECT_TRUE(wait([&] { return !client.IsConnected(true); }));
  frame();
  // Request 1 was still waiting on the global server. When the end is expected, neither the filter
  // nor the error callback is called.
  EXPECT_EQ(story, "");
}

TEST_F(GameClientTest, SignInRestartsTheNumberingOfRequests) {
  // These two advance the counter, so that the 0 below can only come from the restart.
  ask(1);
  ask(2);
  asked(2);
  client.setAuthKey(77);
  ask(3);
  auto request = asked(1)[0];
  EXPECT_EQ(request->packetIdx, 0);
  EXPECT_EQ(request->authKey.reveal(), 77);
}

TEST_F(GameClientTest, CallsFiltersThenHandlersThenTheRequest) {
  Ear leaving(story), added(story);
  added.onMsg = [&](auto&) { story += "added "; };
  // Changes the list of filters while it is being called, and then throws. The filters after it
  // must still be called, including the one it has just added.
  leaving.onMsg = [&](auto&) {
    story += "leaving ";
    client.removeReceiveFilter(leaving);
    client.addReceiveFilter(added);
    throw Error("a filter fails");
  };
  ear.onMsg = [&](auto&) { story += "ear "; };
  // Declared before the handler that ends it, but assigned after it, so that it is next in line
  // when it is ended. "gone " must then not appear.
  Subscription second;
  auto first = client.packets<TimeSync::Result>().listen([&](auto&) {
    story += "handler ";
    second.end();
    throw Error("a handler fails");
  });
  second = client.packets<TimeSync::Result>().listen([&](auto&) { story += "gone "; });
  auto third = client.packets<TimeSync::Result>().listen([&](auto&) { story += "last "; });

  ask(1);
  auto request = asked(1)[0];
  client.addReceiveFilter(leaving);
  client.addReceiveFilter(ear);
  // Adding a filter twice has no effect: "ear " appears once.
  client.addReceiveFilter(ear);
  server.push(answerTo(*request));
  receives("leaving ear added handler last 1 ");
}

TEST_F(GameClientTest, ServerErrorsFailTheirRequest) {
  withTexts({{"errormsgs", "notenoughgold", "You are poor"}});
  // Discards what the setup has logged, so that the first case sees only its own lines.
  log.take();
  // Stays unanswered through all the cases and gets its reply at the end, which shows that an
  // error fails only the request whose number it carries.
  ask(1);
  auto requests = asked(1);
  // The flag tells whether the error is logged with the tag searched for below. The request fails
  // in the same way in either case. "notenoughgold" has a text from withTexts() above, and
  // "contentlocked." is reported here with an empty or unknown rest.
  const std::pair<const char*, bool> cases[] = {
      {"not_in_battlestate", false}, {"notenoughgold", false},        {"unheard_of", true},
      {"contentlocked.", true},      {"contentlocked.Nothing", true}, {"contentlocked.None.Nothing", true}};
  for (auto [text, isReported] : cases) {
    ask(2);
    auto error = make<ServerError>();
    error->msg = text;
    error->dump = "secret";
    error->reqPacketIdx = asked(1)[0]->packetIdx;
    server.push(error);
    receives("ServerError2 ");
    std::string logged;
    for (auto& line : log.take()) logged += line;
    EXPECT_EQ(logged.find("[DONTSEND][ServerError]") != logged.npos, isReported) << text;
  }
  server.push(answerTo(*requests[0]));
  receives("1 ");
}

TEST_F(GameClientTest, PushesUpdateFatigueAndUsedTickets) {
  auto team = signIn();
  team->inventory = make<Inventory>();
  constexpr auto ticket = ItemType(5);
  team->inventory->addMaterial(ticket, 3);
  auto tired = make<FatigueNotify>();
  tired->battleFatigue = 1;
  tired->resrcFatigue = 2;
  tired->battleFatigueSpeed = 3;
  tired->resrcFatigueSpeed = 4;
  server.push(tired);
  auto used = make<DungeonTicketUsedNotify>();
  used->itemType = ticket;
  server.push(used);
  // The ticket was pushed last, so once 3 tickets have become 2, the fatigue values have arrived
  // as well.
  EXPECT_TRUE(wait([&] { return team->inventory->countMaterial(ticket) == 2; }));
  EXPECT_NEAR(team->team->battleFatigue, 1, 0.5);  // it grows with each frame
  EXPECT_NEAR(team->team->resrcFatigue, 2, 0.5);
  EXPECT_EQ(Session::instance->battleFatigueSpeed, 3);
  EXPECT_EQ(Session::instance->resrcFatigueSpeed, 4);
}

// --- helpers

TEST_F(GameClientTest, LocksTheScreenUntilTheReplyIsHandled) {
  // Stands for asynchronous work started by a reply. It ends when the test sets `isDone`.
  struct Work : AsyncOp {
    bool done() const override { return isDone; }
    bool isDone = false;
  };
  // The order must match the array of expected texts below, which is indexed with these values.
  enum { Answered, Works, Fails, Refused, Late };
  for (int end : {Answered, Works, Fails, Refused, Late}) {
    SCOPED_TRACE(end);
    ErrorCallback onError = [this](const ReqError& error) { story += std::string(toText(error.errType)) + " "; };
    auto work = make<Work>();
    auto request = make<TimeSync>();
    if (end == Works)
      NetMsgExtension::RequestWithLock(request, client, [&](auto&, auto&) {
        story += "works ";
        return work;
      });
    else
      NetMsgExtension::RequestWithLock(request, Callback<TimeSync::Result&>([=, this](auto&) {
                                         // An exception in the reply callback releases the lock
                                         // and is passed to the error callback as "Exception ".
                                         if (end == Fails) throw Error("lame");
                                         story += "reply ";
                                       }),
                                       onError, 1000);
    EXPECT_TRUE(CustomRaycaster::IsLocked());
    asked(1);
    if (end == Late) {
      // 2 seconds exceed the limit of 1000 ms given above.
      clock.pass(2);
    } else if (end == Refused) {
      auto error = make<ServerError>();
      error->reqPacketIdx = request->packetIdx;
      server.push(error);
    } else {
      server.push(answerTo(*request));
    }
    receives(std::array{"reply ", "works ", "Exception ", "ServerError ", "TimeOut "}[end]);
    // Only the work returned by the callback keeps the lock after the reply. In the other cases it
    // is already released.
    EXPECT_EQ(CustomRaycaster::IsLocked(), end == Works);
    work->isDone = true;
    frame();
    EXPECT_FALSE(CustomRaycaster::IsLocked());
  }
}

TEST_F(GameClientTest, DoubleTapSpendsCrystalsOnce) {
  auto request = make<TimeSync>();
  NetMsgExtension::RequestWithLock(request, Callback<TimeSync::Result&>([this](auto&) { story += "reply "; }));
  asked(1);
  auto reply = answerTo(*request);
  // A negative change of crystals makes the client hold the lock for another 0.3 seconds, although
  // the callback returns no work.
  reply->points = {make<PointElem>(RewardType::Crystal, -10)};
  server.push(reply);
  receives("reply ");
  EXPECT_TRUE(CustomRaycaster::IsLocked()) << "the second tap may follow the reply";
  auto replied = frameTime.sinceStart;
  EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); }));
  // The lock would expire by itself only after 5 seconds. Less than 1 second shows that it was
  // released by the end of the double tap.
  EXPECT_LT(frameTime.sinceStart, replied + 1);
}

// With a slow server, the lock expires, and the player reopens the window and presses again.
TEST_F(GameClientTest, SendsARepeatedRequestOnce) {
  // `who` tells which press had its callback called, while `number` decides whether two requests
  // have the same content.
  auto press = [this](int number, const char* who) {
    auto request = make<TimeSync>();
    request->count = number;
    NetMsgExtension::RequestWithLock(request, Callback<TimeSync::Result&>([=, this](auto&) { story += who; }));
  };
  press(1, "first ");
  auto request = asked(1)[0];
  // 6 seconds are past the 5 of the lock but below the 30 after which a reply counts as lost. The
  // same request is therefore not sent again and only its callbacks are replaced.
  engine.step(6);
  press(1, "second ");
  press(2, "other ");
  // Only request 2 reaches the server, as its content differs. The reply to the first press then
  // goes to "second ", and "first " is never called.
  EXPECT_EQ(asked(1)[0]->count, 2);
  server.push(answerTo(*request));
  receives("second ");

  // Has the same content as the first request, but that one has been answered, so this is sent as
  // a new one.
  press(1, "answered ");
  asked(1);
  engine.step(31);  // the reply counts as lost
  press(1, "late ");
  server.push(answerTo(*asked(1)[0]));
  receives("late ");
}

TEST_F(GameClientTest, RoutineContinuesHoweverItsRequestEnds) {
  enum { Answered, Pushed, Refused, Lost, Forgotten };
  for (int end : {Answered, Pushed, Refused, Lost, Forgotten}) {
    SCOPED_TRACE(end);
    auto request = make<TimeSync>();
    auto waiting =
        NetMsgExtension::RequestCoroutine(request, Callback<TimeSync::Result&>([this](auto&) { story += "reply "; }));
    asked(1);
    auto error = make<ServerError>();
    // Except for `Refused`, the error carries the number after that of the request and must not
    // end the routine. The push that follows shows that the error has been handled.
    error->reqPacketIdx = request->packetIdx + (end == Refused ? 0 : 1);
    server.push(error);
    server.push(news(1));
    receives("1 ");
    EXPECT_EQ(waiting->done(), end == Refused);
    if (end == Answered) server.push(answerTo(*request));
    if (end == Lost) server.cut();
    if (end == Forgotten) client.Disconnect(DisconnectType::Graceful);
    if (end == Pushed) {
      auto other = answerTo(*request);
      // A reply of the right class with a different number. The routine must neither call its
      // callback nor end, so this round leaves it waiting.
      ++other->reqPacketIdx;
      server.push(other);
      server.push(news(2));
      receives("2 ");
      EXPECT_FALSE(waiting->done());
      continue;
    }
    EXPECT_TRUE(wait([&] { return waiting->done(); }));
    // Only a matching reply calls the callback. The other endings finish the routine silently.
    receives(end == Answered ? "reply " : "");
    // The next round needs a connection. `Forgotten` disconnects too, but it is the last round, so
    // keep it there.
    if (end == Lost) connect();
  }
}

}  // namespace
}  // namespace Kelvo
