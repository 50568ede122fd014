#pragma once
#include <gtest/gtest.h>
#define ASIO_STANDALONE
#include <asio.hpp>
#include <chrono>
#include <deque>
#include <filesystem>
#include <thread>

#include "host/Host.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/Data.h"

namespace host {

// A client that only implements the protocol. Its calls block until the expected message arrives.
class PlainClient {
 public:
  explicit PlainClient(const std::string& address) {
    auto colon = address.rfind(':');
    socket_.connect({asio::ip::make_address(address.substr(0, colon)), uint16_t(std::stoi(address.substr(colon + 1)))});
  }

  int authKey = 0;

  void send(NetMsgBase& request) {
    request.authKey = authKey;
    request.packetIdx = ++lastIndex_;
    sendBytes(SerializerHelper::encode(request, &shield_));
  }
  void sendBytes(ByteView bytes) { asio::write(socket_, asio::buffer(bytes.data(), bytes.size())); }

  // Returns the next message of type T. Earlier messages are kept in `others`.
  template <class T>
  Ref<T> next() {
    while (true) {
      auto message = read();
      if (message && message->typeCode() == T::Code) return message.as<T>();
      if (auto error = message.as<ServerError>()) throw Error("the server refuses: " + error->msg.str());
      others.push_back(message);
    }
  }
  template <class Request>
  auto ask(Request request) {
    send(request);
    return next<typename Request::Result>();
  }
  // Throws if the server has closed the connection.
  Ref<Record> read() {
    while (!checkLength(unread_)) {
      uint8_t chunk[4096];
      auto count = socket_.read_some(asio::buffer(chunk));
      unread_.insert(unread_.end(), chunk, chunk + count);
    }
    ByteView rest = unread_;
    auto message = SerializerHelper::decode(TypeSet::Messages, rest, &shield_);
    unread_.erase(unread_.begin(), unread_.end() - std::ptrdiff_t(rest.size()));
    return message;
  }
  Ref<Record> open(const Bytes& frame, TypeSet set) {
    ByteView rest = frame;
    return SerializerHelper::decode(set, rest, &shield_);
  }

  std::deque<Ref<Record>> others;

 private:
  asio::io_context io_;
  asio::ip::tcp::socket socket_{io_};
  ClientPacketShield shield_{Data::shield()};
  std::vector<uint8_t> unread_;
  int lastIndex_ = -1;
};

}  // namespace host
