#pragma once
#include <algorithm>
#include <atomic>
#include <chrono>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "host/Loop.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/net/GameClient.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {

// A server whose replies are set by a test. It runs on a thread of its own.
class ScriptedServer {
 public:
  ScriptedServer() {
    Data::setShield(loadShieldSettings("data/shields.json"));
    port = loop_.listen("127.0.0.1", 0, [this](host::Link& link) { return std::make_unique<Client>(*this, link); });
    thread_ = std::thread([this] { loop_.run(); });
  }
  ~ScriptedServer() {
    loop_.stop();
    thread_.join();
  }

  int port = 0;
  std::atomic<int> links = 0;  // total number of connections so far
  // Sets the reply to requests of class M. Others aren't answered.
  template <class M, class F>
  void on(F makeReply) {
    std::lock_guard lock(guard_);
    rules_[M::Code] = [makeReply](const NetMsgBase& request) -> Ref<NetMsgResult> {
      return makeReply(static_cast<const M&>(request));
    };
  }
  // Sends a message to the latest client, or to the first one that connects. `send` runs on the server's thread and may
  // change or split the frame.
  using Sending = std::function<void(host::Link& link, ByteView frame)>;
  static void whole(host::Link& link, ByteView frame) { link.send(frame); }
  void push(Ref<NetMsgResult> message, Sending send = whole) {
    withClient([=](Client& client) { send(client.link, SerializerHelper::encode(*message, &client.shield)); });
  }
  void cut() {
    withClient([](Client& client) { client.link.close(); });
  }
  // Encodes a record that another message contains.
  Bytes seal(Record& record) {
    std::promise<Bytes> sealed;
    withClient([&](Client& client) {
      auto frame = SerializerHelper::encode(record, &client.shield);
      sealed.set_value(Bytes(frame.begin(), frame.end()));
    });
    return sealed.get_future().get();
  }
  // Returns the messages of class M received since the last call.
  template <class M>
  std::vector<Ref<M>> take() {
    std::lock_guard lock(guard_);
    std::vector<Ref<M>> found;
    std::erase_if(requests_, [&](auto& request) {
      auto match = request.template as<M>();
      if (match) found.push_back(match);
      return bool(match);
    });
    return found;
  }

 private:
  struct Client : host::Peer, INetMsgSession {
    Client(ScriptedServer& s, host::Link& l) : server(s), link(l), shield(Data::shield(), *this) {
      server.client_ = this;
      ++server.links;
      s.loop_.post([&s] { s.runPending(); });  // the client may be gone by then
    }
    ~Client() override {
      if (server.client_ == this) server.client_ = nullptr;
    }
    void send(Record& message) { link.send(SerializerHelper::encode(message, &shield)); }
    void onBytes(ByteView& unread) override {
      while (checkLength(unread)) {
        auto record = SerializerHelper::decode(TypeSet::Messages, unread, &shield);
        auto request = record.as<NetMsgBase>();
        if (!request) throw Error("no request");
        std::lock_guard lock(server.guard_);
        server.requests_.push_back(request);
        auto rule = server.rules_.find(request->typeCode());
        auto reply = rule == server.rules_.end() ? nullptr : rule->second(*request);
        if (auto response = reply.as<NetMsgResponse>()) response->reqPacketIdx = request->packetIdx;
        if (reply) send(*reply);
      }
    }
    void Send(const Ref<NetMsgResult>& message) override { send(*message); }
    uint64_t id() const override { return 1; }
    uint32_t sessionIdx() const override { return 1; }
    bool isAuthd() const override { return true; }
    void Close() override { link.close(); }
    void AddToSection(uint64_t, int, int) override {}
    void LeaveSection(uint64_t, int, int) override {}

    ScriptedServer& server;
    host::Link& link;
    ServerPacketShield shield;
  };

  // Runs the action on the server's thread, which owns the connections.
  void withClient(std::function<void(Client&)> action) {
    loop_.post([this, action] {
      pending_.push_back(action);
      runPending();
    });
  }
  void runPending() {
    while (client_ && !pending_.empty()) {
      auto action = std::move(pending_.front());
      pending_.pop_front();
      action(*client_);
    }
  }
  std::deque<std::function<void(Client&)>> pending_;
  Client* client_ = nullptr;

  std::mutex guard_;  // protects the two members below
  std::map<int, std::function<Ref<NetMsgResult>(const NetMsgBase&)>> rules_;
  std::deque<Ref<NetMsgBase>> requests_;

  host::Loop loop_;
  std::thread thread_;
};

// Fixture with a client that is connected to a ScriptedServer.
struct ServerTest : KelvoTest {
  ServerTest() : client(GameClient::CreateTestGameClient()) { connect(); }
  void connect() {
    int before = server.links;  // the server must have accepted this connection, or it would send to the previous one
    client.Connect(false, "127.0.0.1:" + std::to_string(server.port));
    EXPECT_TRUE(wait([&] { return client.IsConnected(false) && server.links > before; }));
  }
  // Runs frames in real time, as needed for the network, until `isSo` returns true; returns false on timeout. The game
  // runs late if the machine is too slow, or its time limits would expire.
  bool wait(const std::function<bool()>& isSo, float seconds = 180) {
    constexpr float longest = 0.1f;
    auto last = std::chrono::steady_clock::now();
    for (auto end = last + std::chrono::duration<float>(seconds); last < end;) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      auto now = std::chrono::steady_clock::now();
      engine.step(std::min(std::chrono::duration<float>(now - std::exchange(last, now)).count(), longest));
      if (isSo()) return true;
    }
    return false;
  }
  // Waits for the next request of class M. Returns null if there is none.
  template <class M>
  Ref<M> sent() {
    std::vector<Ref<M>> found;
    wait([&] {
      for (auto& one : server.take<M>()) found.push_back(one);
      return !found.empty();
    });
    return found.empty() ? nullptr : found.front();
  }

  ScriptedServer server;
  GameClient& client;
};

}  // namespace Kelvo
