#pragma once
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

// A server that does what a test says. It runs on a thread of its own.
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
  std::atomic<int> links = 0;  // all that ever came
  // Answers each request of the class M; without a rule there is no answer.
  template <class M, class F>
  void on(F makeReply) {
    std::lock_guard lock(guard_);
    rules_[M::Code] = [makeReply](const NetMsgBase& request) -> Ref<NetMsgResult> {
      return makeReply(static_cast<const M&>(request));
    };
  }
  // To the client that came last, or to the first one that comes. `send` may do with the bytes as it likes; it runs on
  // the server's thread.
  using Sending = std::function<void(host::Link& link, ByteView frame)>;
  static void whole(host::Link& link, ByteView frame) { link.send(frame); }
  void push(Ref<NetMsgResult> message, Sending send = whole) {
    tell([=](Client& client) { send(client.link, SerializerHelper::encode(*message, &client.shield)); });
  }
  void cut() {
    tell([](Client& client) { client.link.close(); });
  }
  // As it travels within another message.
  Bytes seal(Record& record) {
    std::promise<Bytes> sealed;
    tell([&](Client& client) {
      auto frame = SerializerHelper::encode(record, &client.shield);
      sealed.set_value(Bytes(frame.begin(), frame.end()));
    });
    return sealed.get_future().get();
  }
  // Messages of that class that came since the last call.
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
      s.loop_.post([&s] { s.tellWaiting(); });  // this one may be gone by then
    }
    ~Client() override {
      if (server.client_ == this) server.client_ = nullptr;
    }
    void send(Record& message) { link.send(SerializerHelper::encode(message, &shield)); }
    void onBytes(ByteView& unread) override {
      while (unread.size() >= frameHeaderSize && checkLength(unread)) {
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

  // Links belong to the server's thread.
  void tell(std::function<void(Client&)> action) {
    loop_.post([this, action] {
      untold_.push_back(action);
      tellWaiting();
    });
  }
  void tellWaiting() {
    while (client_ && !untold_.empty()) {
      auto action = std::move(untold_.front());
      untold_.pop_front();
      action(*client_);
    }
  }
  std::deque<std::function<void(Client&)>> untold_;
  Client* client_ = nullptr;

  std::mutex guard_;  // of what follows
  std::map<int, std::function<Ref<NetMsgResult>(const NetMsgBase&)>> rules_;
  std::deque<Ref<NetMsgBase>> requests_;

  host::Loop loop_;
  std::thread thread_;
};

// The client, connected to such a server.
struct ServerTest : KelvoTest {
  ServerTest() : client(GameClient::CreateTestGameClient()) { connect(); }
  void connect() {
    int before = server.links;  // a server that only knows the last link would send into that
    client.Connect(false, "127.0.0.1:" + std::to_string(server.port));
    EXPECT_TRUE(wait([&] { return client.IsConnected(false) && server.links > before; }));
  }
  // Runs frames until it is so, at the pace of the clock, as what comes over the network does.
  bool wait(const std::function<bool()>& isSo, float seconds = 5) {
    auto last = std::chrono::steady_clock::now();
    for (auto end = last + std::chrono::duration<float>(seconds); last < end;) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      auto now = std::chrono::steady_clock::now();
      engine.step(std::chrono::duration<float>(now - std::exchange(last, now)).count());
      if (isSo()) return true;
    }
    return false;
  }
  // The next request of that class.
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
