#include "Kelvo/net/Network.h"

#include <algorithm>
#include <fstream>
#include <mutex>

#include "engine/net/Connection.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// The server also sends messages while the game is paused in the background. If more are waiting, they are dropped and
// the connection is closed, since they would fill the memory within some hours. The player then signs in again.
static constexpr size_t maxWaiting = 50'000;

static void logPacket(const std::string& line) {
  std::ofstream("packetlogs.txt", std::ios::app) << toText(localNow()) << '\t' << line << '\n';
}

// One connection and the data received on it.
struct Network::Wire final : engine::Connection::Listener {
  Wire(const Text& host, int port) : connection(host, port, *this) {}

  void onConnected() override {
    std::lock_guard guard(lock);
    hasConnected = true;
  }
  void onClosed() override {
    std::lock_guard guard(lock);
    hasClosed = true;
  }
  void onError(const Error& failure, int code) override {
    Logger::warning(failure.message());
    std::lock_guard guard(lock);
    error = code ? "socketexception." + std::to_string(code) : failure.message();
  }

  void onData(ByteView data) override {
    buffer.insert(buffer.end(), data.begin(), data.end());
    ByteView rest = buffer;
    try {
      while (checkLength(rest)) {
        int code = getPtIdx(rest);
        enqueue(code, read(rest));
      }
    } catch (const LostFrameError& failure) {
      onError(failure, 0);
      return connection.close();
    }
    if (dropsWaiting()) {
      onError(Error("Closed the connection, since the game has been paused for too long"), 0);
      return connection.close();
    }
    if (PacketLog && rest.size() >= frameHeaderSize)
      logPacket(format("waiting\t{0}\t{1}\t{2}", getPtIdx(rest), getLength(rest), rest.size()));
    buffer.erase(buffer.begin(), buffer.end() - std::ptrdiff_t(rest.size()));
  }
  // Skips a frame that can't be decoded. After an invalid length, the next frame can't be found, so the connection is
  // closed.
  Ref<Record> read(ByteView& rest) try {
    return SerializerHelper::decode(TypeSet::Messages, rest, &shield);
  } catch (const LostFrameError&) {
    throw;
  } catch (...) {
    Logger::exception("A message can't be read");
    return nullptr;
  }
  void enqueue(int code, const Ref<Record>& record) {
    auto message = record.as<NetMsgResult>();
    if (record && !message) return Logger::error("The server sent a client message");
    std::lock_guard guard(lock);
    received.emplace_back(code, message);
    if (PacketLog && message)
      logPacket("recv\t" + std::string(findType(TypeSet::Messages, message->typeCode())->name) + '\t' +
                JsonSerialize::serializeToJson(*message));
  }

  bool dropsWaiting() {
    std::lock_guard guard(lock);
    if (received.size() <= maxWaiting) return false;
    received = {};
    return true;
  }

  ClientPacketShield shield{Data::shield()};
  std::vector<uint8_t> buffer;                              // only for the network thread
  std::mutex lock;                                          // protects the four members below
  std::vector<std::pair<int, Ref<NetMsgResult>>> received;  // type codes and messages; null if it can't be decoded
  bool hasConnected = false, hasClosed = false;
  Text error;
  bool isReplaced = false;        // only for the main thread
  engine::Connection connection;  // destroyed first
};

Network::Network() = default;
Network::~Network() = default;

void Network::Connect(const Text& host, int port) {
  Disconnect();
  for (auto& old : std::exchange(ending_, {})) old->isReplaced = true;
  Logger::log(format("================== {0}:{1}", host, port));
  wire_ = std::make_shared<Wire>(host, port);
  wire_->connection.connect();
}

void Network::Disconnect() {
  if (!wire_) return;
  wire_->connection.close();
  ending_.push_back(std::exchange(wire_, nullptr));
}

bool Network::connected() const { return wire_ && wire_->connection.connected(); }
bool Network::isConnecting() const { return wire_ && wire_->connection.connecting(); }

// A failed attempt sets its error before OnDisconnected() is called.
Text Network::error() const {
  if (!wire_) return error_;
  std::lock_guard guard(wire_->lock);
  return wire_->error.isAbsent() ? error_ : wire_->error;
}

bool Network::Send(NetMsgBase& message) {
  if (!wire_) throw Error("not connected");
  auto frame = SerializerHelper::encode(message, &wire_->shield);
  if (frame.empty()) return false;
  wire_->connection.send(frame);
  return true;
}

ClientPacketShield& Network::packetShield() {
  if (wire_) return wire_->shield;
  if (!idleShield_) idleShield_ = std::make_unique<ClientPacketShield>(Data::shield());
  return *idleShield_;
}

void Network::dispatch(Listener& listener) {
  for (auto& wire : std::vector(ending_)) deliver(*wire, listener);
  if (auto current = wire_) deliver(*current, listener);
}

void Network::deliver(Wire& wire, Listener& listener) {
  std::vector<std::pair<int, Ref<NetMsgResult>>> messages;
  bool connected, closed;
  {
    std::lock_guard guard(wire.lock);
    messages.swap(wire.received);
    connected = std::exchange(wire.hasConnected, false);
    closed = std::exchange(wire.hasClosed, false);
    if (!wire.error.isAbsent()) error_ = std::exchange(wire.error, {});
  }
  if (connected && !wire.isReplaced) listener.OnConnected(*this);
  for (auto& [code, message] : messages) {
    if (wire.isReplaced) return;
    try {
      message ? listener.OnMsg(*this, message) : listener.OnUnreadable(*this, code);
    } catch (...) {
      Logger::exception(format("When handling a message of type {0}", code));
    }
  }
  if (!closed || wire.isReplaced) return;
  std::erase_if(ending_, [&](auto& one) { return one.get() == &wire; });
  if (wire_.get() == &wire) wire_ = nullptr;
  listener.OnDisconnected(*this);
}

}  // namespace Kelvo
