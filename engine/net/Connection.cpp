#include "engine/net/Connection.h"

#define ASIO_STANDALONE
#include <asio.hpp>
#include <atomic>
#include <mutex>
#include <thread>

#include "engine/net/KeepAlive.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {
namespace {

using asio::ip::tcp;

constexpr size_t queueLimit = 1 << 20;

asio::io_context& network() {
  struct Network {
    asio::io_context io;
    asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(io);
    std::thread thread{[this] { io.run(); }};
  };
  static Network& network = *new Network;  // never destroyed, since connections may outlive static objects
  return network.io;
}

}  // namespace

// Kept alive until its last operation on the network thread has ended.
class Connection::Session : public std::enable_shared_from_this<Session> {
 public:
  enum State { New, Connecting, Connected, Closed };

  Session(const Text& host, int port, Listener& listener) : host_(host), port_(port), listener_(&listener) {}

  void connect() {
    if (state != New) return;
    state = Connecting;
    resolver_.async_resolve(host_.str(), std::to_string(port_),
                            [self = shared_from_this()](std::error_code failure, const auto& found) {
                              if (failure) return self->fail(failure);
                              self->connectTo(found.begin()->endpoint());
                            });
  }

  void close() {
    std::lock_guard guard(reporting_);
    if (state == Closed) return;
    state = Closed;
    asio::post(network(), [self = shared_from_this()] {
      std::error_code ignored;
      self->resolver_.cancel();
      self->socket_.close(ignored);
      self->report([](Listener& listener) { listener.onClosed(); });
    });
  }

  void removeListener() {
    std::lock_guard guard(reporting_);
    listener_ = nullptr;
  }

  void send(ByteView data) {
    std::unique_lock guard(sending_);
    if (state == Closed) return;
    if (queue_.size() + data.size() > queueLimit) {
      guard.unlock();
      return asio::post(network(), [self = shared_from_this()] {
        self->fail("The peer receives too slowly: the send queue is full");
      });
    }
    bool waits = queue_.empty();
    queue_.insert(queue_.end(), data.begin(), data.end());
    if (waits) asio::post(network(), [self = shared_from_this()] { self->write(); });
  }

  std::atomic<State> state = New;

 private:
  // Calls the listener unless the connection is closed: after that, only onClosed() may follow. Returns whether the
  // connection is still open.
  template <class Call>
  bool reportOpen(Call call) {
    std::lock_guard guard(reporting_);
    if (state == Closed) return false;
    report(call);
    return state != Closed;
  }
  // A listener that throws can't process the data that follows, so its connection is closed. Other connections share
  // this thread and continue.
  template <class Call>
  void report(Call call) {
    std::lock_guard guard(reporting_);
    try {
      if (listener_) call(*listener_);
    } catch (...) {
      Logger::exception("In a callback of the connection to " + host_.str());
      close();
    }
  }

  void fail(const std::string& why, int code = 0) {
    reportOpen([&](Listener& listener) { listener.onError(Error(why), code); });
    close();
  }
  void fail(std::error_code failure) {
    if (failure == asio::error::eof) return close();
    fail(host_.str() + ":" + std::to_string(port_) + ": " + failure.message(), failure.value());
  }

  void connectTo(const tcp::endpoint& endpoint) {
    if (state == Closed) return;
    socket_.async_connect(endpoint, [self = shared_from_this()](std::error_code failure) {
      if (failure) return self->fail(failure);
      std::error_code ignored;
      self->socket_.set_option(tcp::no_delay(true), ignored);
      // What the player does until the timeout is lost, but a short gap in the reception shouldn't force a reconnect.
      constexpr int idle = 10, timeout = 15;
      enableKeepAlive(self->socket_.native_handle(), idle, timeout);
      bool open = self->reportOpen([&](Listener& listener) {
        self->state = Connected;
        listener.onConnected();
      });
      self->established_ = true;
      self->write();
      if (open) self->read();
    });
  }

  void read() {
    socket_.async_read_some(asio::buffer(chunk_), [self = shared_from_this()](std::error_code failure, size_t count) {
      if (failure) return self->fail(failure);
      if (self->reportOpen([&](Listener& listener) { listener.onData({self->chunk_, count}); })) self->read();
    });
  }

  void write() {
    if (!established_ || !writing_.empty()) return;
    {
      std::lock_guard guard(sending_);
      writing_.swap(queue_);
    }
    if (writing_.empty()) return;
    asio::async_write(socket_, asio::buffer(writing_), [self = shared_from_this()](std::error_code failure, size_t) {
      self->writing_.clear();
      if (failure) return self->fail(failure);
      self->write();
    });
  }

  const Text host_;
  const int port_;
  tcp::resolver resolver_{network()};
  tcp::socket socket_{network()};
  uint8_t chunk_[1024];
  // Lets write() continue after close(), so that earlier data is still written if the system accepts it at once.
  bool established_ = false;

  // Locked during each callback of the listener, which may close or destroy the connection.
  std::recursive_mutex reporting_;
  Listener* listener_;

  std::mutex sending_;
  std::vector<uint8_t> queue_;    // to be sent
  std::vector<uint8_t> writing_;  // being sent; only used by the network thread
};

Connection::Connection(const Text& host, int port, Listener& listener)
    : session_(std::make_shared<Session>(host, port, listener)) {}

Connection::~Connection() {
  session_->removeListener();
  session_->close();
}

void Connection::connect() { session_->connect(); }
void Connection::close() { session_->close(); }
bool Connection::connected() const { return session_->state == Session::Connected; }
bool Connection::connecting() const { return session_->state == Session::Connecting; }
void Connection::send(ByteView data) { session_->send(data); }

}  // namespace engine
