#pragma once
#include <gtest/gtest.h>
#include <poll.h>
#define ASIO_STANDALONE
#include <asio.hpp>
#include <chrono>
#include <deque>
#include <filesystem>
#include <thread>

#include "host/Host.h"
#include "host/World.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

// A client that only implements the protocol. Its calls block until the expected message arrives, and throw after the
// timeout.
class PlainClient {
 public:
  explicit PlainClient(const std::string& address) {
    auto colon = address.rfind(':');
    socket_.connect({asio::ip::make_address(address.substr(0, colon)), uint16_t(std::stoi(address.substr(colon + 1)))});
  }

  int authKey = 0;
  std::chrono::milliseconds timeout = std::chrono::minutes(1);

  void send(NetMsgBase& request) {
    request.authKey = authKey;
    request.packetIdx = ++lastIndex_;
    sendBytes(SerializerHelper::encode(request, &shield_));
  }
  void sendBytes(ByteView bytes) { asio::write(socket_, asio::buffer(bytes.data(), bytes.size())); }

  // Returns the next message of type T. Earlier messages are kept in `others`.
  template <class T>
  Ref<T> next() {
    auto end = Clock::now() + timeout;
    while (hasMessage(end)) {
      auto message = take();
      if (message && message->typeCode() == T::Code) return message.as<T>();
      if (auto error = message.as<ServerError>()) throw Error("the server refuses: " + error->msg.str());
      others.push_back(message);
    }
    throw Error(std::string(typeName<T>()) + " hasn't arrived");
  }
  // Throws if the server refuses the request.
  template <class Request>
  auto ask(Request request) {
    send(request);
    return next<typename Request::Result>();
  }
  // Throws if the server has closed the connection.
  Ref<Record> read() {
    if (!hasMessage(Clock::now() + timeout)) throw Error("no message has arrived");
    return take();
  }
  Ref<Record> open(const Bytes& frame, TypeSet set) {
    ByteView rest = frame;
    return SerializerHelper::decode(set, rest, &shield_);
  }

  // Like next(), but also finds a message that arrived earlier.
  template <class T>
  Ref<T> received() {
    for (auto& message : others)
      if (auto found = message.as<T>()) return found;
    return next<T>();
  }

  std::deque<Ref<Record>> others;

 private:
  using Clock = std::chrono::steady_clock;

  // Waits until a message has arrived completely. Returns false if that takes too long.
  bool hasMessage(Clock::time_point end) {
    while (!checkLength(unread_)) {
      auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
      pollfd arrival{socket_.native_handle(), POLLIN, 0};
      if (left <= 0 || poll(&arrival, 1, int(left)) == 0) return false;
      uint8_t chunk[4096];
      auto count = socket_.read_some(asio::buffer(chunk));
      unread_.insert(unread_.end(), chunk, chunk + count);
    }
    return true;
  }
  Ref<Record> take() {
    ByteView rest = unread_;
    auto message = SerializerHelper::decode(TypeSet::Messages, rest, &shield_);
    unread_.erase(unread_.begin(), unread_.end() - std::ptrdiff_t(rest.size()));
    return message;
  }

  asio::io_context io_;
  asio::ip::tcp::socket socket_{io_};
  ClientPacketShield shield_{Data::shield()};
  std::vector<uint8_t> unread_;
  int lastIndex_ = -1;
};

inline std::string loginAddressOf(const Host& server) { return "127.0.0.1:" + std::to_string(server.loginPort); }

// Returns a client that has signed in and can select a character.
inline std::unique_ptr<PlainClient> signIn(const Host& server, uint64_t userNid) {
  PlainClient login(loginAddressOf(server));
  Auth auth;
  auth.userNid = userNid;
  auth.packetver = SerializerHelper::version;
  auto admitted = login.ask(auth);
  EXPECT_EQ(admitted->result, "");
  auto client = std::make_unique<PlainClient>(login.ask(SelectGameServer())->gameServerAddr.str());
  AuthToGameServer come;
  come.userNid = userNid;
  come.otp = admitted->otp;
  client->authKey = client->ask(come)->authKey.reveal();
  EXPECT_NE(client->authKey, 0);
  return client;
}

// A server on free ports with the small world. Its accounts have a temporary folder.
class LocalServer : public testing::Test {
 protected:
  static void SetUpTestSuite() { loadWorld("build/world", "data/shields.json"); }
  static void TearDownTestSuite() { Data::use(nullptr); }

  LocalServer() {
    std::filesystem::remove_all(options.folder);  // a killed process with the same id may have left it
    Bots::thinkingTime = 0.01;
    start();
  }
  ~LocalServer() override {
    stop();
    TimeUtil::GetTickProvider()->ClearTestTick();  // some tests advance the clock by days
    std::filesystem::remove_all(options.folder);
  }
  void start() {
    host = std::make_unique<Host>(options);
    thread = std::thread([this] { host->loop.run(); });
  }
  void stop() {
    host->loop.stop();
    thread.join();
    host.reset();
  }
  void restart() {
    stop();
    start();
  }
  // Advances all clocks of the server in steps, after each of which it runs what is due.
  void pass(double seconds, double step = 0.05) {
    for (; seconds > 0; seconds -= step) {
      host->loop.post([=] { TimeUtil::GetTickProvider()->AddTestTick(TimeUtil::SecondsToTicks(float(step))); });
      host->loop.skip(step);
    }
  }
  // Begins a new game day, so that none begins while the test advances the clock by minutes.
  void skipToNextDay() const {
    host->loop.call([] {
      auto seconds = TimeUtil::getNextGameDayUsec() - TimeUtil::GetCurrentUSec();
      TimeUtil::GetTickProvider()->AddTestTick(seconds * ticksPerSecond);
    });
  }
  std::unique_ptr<PlainClient> guest(uint64_t userNid) const { return signIn(*host, userNid); }
  static Ref<SimpleTeamInfo> create(PlainClient& client, const char* name, bool skipTutorial = true) {
    CreateTeam wish;
    wish.teamname = name;
    wish.raceType = RaceType("Crusader");
    wish.skipTutorial = skipTutorial;
    auto made = client.ask(wish);
    EXPECT_EQ(made->error, CreateTeam::Error::None);
    return made->teamlist.last();
  }
  // Selects the character and returns its records, which arrive in pieces.
  static Ref<TeamInfo> play(PlainClient& client, uint64_t teamId) {
    SelectTeam choice;
    choice.teamId = teamId;
    client.ask(choice);
    std::vector<uint8_t> state;
    for (auto& message : client.others)
      if (message->typeCode() == SelectTeam::ResultTeamInfo::Code) {
        auto& piece = message.as<SelectTeam::ResultTeamInfo>()->buf;
        state.insert(state.end(), piece.begin(), piece.end());
      }
    auto team = make<TeamInfo>();
    fromBytes(state, *team);
    return team;
  }

  // Returns when the server has noticed that the client is gone.
  void disconnect(std::unique_ptr<PlainClient>& client, uint64_t teamId) {
    client.reset();
    while (host->loop.call([&] { return host->findTeam(teamId) != nullptr; })) continue;
  }

  // Returns the id of the new guild.
  static uint64_t foundGuild(PlainClient& master, const Text& name) {
    GuildCreate wish;
    wish.name = name;
    return master.ask(wish)->guildJoinState->guildId;
  }
  static void joinGuild(PlainClient& member, uint64_t guildId) {
    GuildRequestJoin request;
    request.guildId = guildId;
    member.ask(request);
  }

  static List<Ref<MailSchema>> latestMails(PlainClient& client) {
    Mail_GetList page;
    page.startTime = std::numeric_limits<uint32_t>::max();
    return client.ask(page)->mails;
  }

  // Moves the player to any field, without conditions or costs.
  void lead(PlainClient& client, uint64_t teamId, const Text& field) {
    host->loop.post([=, this] { host->findTeam(teamId)->enterField(field); });
    while (client.next<BattleStateNotifyToClient::Result>()->fieldId != field) {
    }
    client.ask(EnterBattleState());
  }

  HostOptions options{
      .loginPort = 0, .gamePort = 0, .folder = testing::TempDir() + "accounts" + std::to_string(getpid())};
  std::unique_ptr<Host> host;
  std::thread thread;
};

}  // namespace host
