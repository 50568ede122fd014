#include "host/Loop.h"

#include <sys/resource.h>
#include <unistd.h>
#define ASIO_STANDALONE
#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <csignal>
#include <list>

#include "engine/net/KeepAlive.h"
#include "TovakCoreLib/log/Logger.h"

namespace host {

using asio::ip::tcp;

static constexpr size_t sendLimit = 4 << 20;  // bytes; a client that reads too slowly is disconnected
static constexpr size_t readLimit = 1 << 18;  // bytes; several frames of maximum length

// Returns false if the rest of the program may soon be unable to open files, and thus to save anything.
static bool hasFilesForClients() {
  constexpr rlim_t reserve = 50;
  rlimit limit{};
  int next = dup(STDERR_FILENO);  // the lowest free number
  if (next >= 0) close(next);
  return next >= 0 && getrlimit(RLIMIT_NOFILE, &limit) == 0 && rlim_t(next) + reserve < limit.rlim_cur;
}

struct Loop::Client : Link, std::enable_shared_from_this<Client> {
  explicit Client(tcp::socket s)
      : socket(std::move(s)), closeTimer(socket.get_executor()), turn(socket.get_executor()) {}

  void read() {
    socket.async_read_some(asio::buffer(chunk), [self = shared_from_this()](auto failure, size_t count) {
      if (failure) return self->end();
      self->unread.insert(self->unread.end(), self->chunk, self->chunk + count);
      self->process();
    });
  }
  // Other clients get their turn after each step. No client gets more than half of the server's time for long, since
  // one that sends requests without a pause would otherwise delay all others.
  void process() {
    using Clock = std::chrono::steady_clock;
    constexpr auto burst = std::chrono::milliseconds(200);
    auto begin = Clock::now();
    auto before = unread.size();
    if (!processUnread()) return;
    auto end = Clock::now();
    nextTurn = std::max(nextTurn, begin - burst) + 2 * (end - begin);
    bool isWaiting = unread.empty() || unread.size() == before;  // for more data
    if (isWaiting && nextTurn <= end) return read();
    turn.expires_at(nextTurn);
    turn.async_wait([self = shared_from_this(), isWaiting](auto) { isWaiting ? self->read() : self->process(); });
  }
  bool processUnread() try {
    if (!peer || closing) return false;
    ByteView rest = unread;
    peer->onBytes(rest);
    unread.erase(unread.begin(), unread.end() - std::ptrdiff_t(rest.size()));
    if (unread.size() > readLimit) throw Error("a frame is too long");
    return peer != nullptr;
  } catch (...) {
    Logger::exception("Disconnected a client after an error");
    end();
    return false;
  }

  void send(ByteView bytes) override {
    if (closing || !peer) return;
    if (waiting.size() + bytes.size() > sendLimit) {
      Logger::warning("Disconnected a client that reads too slowly");
      closing = true;
      return asio::post(socket.get_executor(), [self = shared_from_this()] { self->end(); });
    }
    // Writes after the present callback, which first saves the changes that its messages confirm.
    if (waiting.empty()) asio::post(socket.get_executor(), [self = shared_from_this()] { self->write(); });
    waiting.insert(waiting.end(), bytes.begin(), bytes.end());
  }
  void close() override {
    closing = true;
    asio::post(socket.get_executor(), [self = shared_from_this()] {
      if (self->sending.empty()) return self->end();
      self->closeTimer.expires_after(std::chrono::seconds(2));  // the client may never read the rest
      self->closeTimer.async_wait([self](auto) { self->end(); });
    });
  }
  void write() {
    if (!sending.empty() || waiting.empty()) return;
    sending.swap(waiting);
    asio::async_write(socket, asio::buffer(sending), [self = shared_from_this()](auto failure, size_t) {
      self->sending.clear();
      if (failure || (self->closing && self->waiting.empty())) return self->end();
      self->write();
    });
  }
  void end() {
    std::error_code ignored;
    socket.close(ignored);
    // Clears the member first, since the destructor of the peer may still send messages.
    auto leaving = std::move(peer);
    peer = nullptr;
  }

  tcp::socket socket;
  asio::steady_timer closeTimer, turn;
  std::chrono::steady_clock::time_point nextTurn;
  std::unique_ptr<Peer> peer;
  uint8_t chunk[4096];
  std::vector<uint8_t> unread, waiting, sending;
  bool closing = false;
};

struct Loop::Port {
  Port(asio::io_context& io, const tcp::endpoint& endpoint, PeerFactory g)
      : acceptor(io, endpoint), retry(io), createPeer(std::move(g)) {
    next();
  }
  void next() {
    if (!hasFilesForClients()) return retryLater(asio::error::no_descriptors);
    acceptor.async_accept([this](std::error_code failure, tcp::socket socket) {
      if (failure == asio::error::operation_aborted) return;
      if (failure) return retryLater(failure);
      std::error_code ignored;
      socket.set_option(tcp::no_delay(true), ignored);
      constexpr int idle = 15, timeout = 30;  // otherwise, heroes of lost clients would remain for many minutes
      engine::enableKeepAlive(socket.native_handle(), idle, timeout);
      auto client = std::make_shared<Client>(std::move(socket));
      client->peer = createPeer(*client);
      clients.push_back(client);
      std::erase_if(clients, [](auto& one) { return one.expired(); });
      client->read();
      next();
    });
  }
  // The client remains in the system's queue, so another attempt would fail at once while too many files are open.
  void retryLater(std::error_code failure) {
    Logger::warning("Can't accept a client: " + failure.message());
    retry.expires_after(std::chrono::seconds(1));
    retry.async_wait([this](std::error_code cancelled) {
      if (!cancelled) next();
    });
  }
  tcp::acceptor acceptor;
  asio::steady_timer retry;
  PeerFactory createPeer;
  std::list<std::weak_ptr<Client>> clients;
};

namespace {

// The steady clock, plus the time that tests have skipped.
struct LoopClock {
  using duration = std::chrono::steady_clock::duration;
  using rep = duration::rep;
  using period = duration::period;
  using time_point = std::chrono::time_point<LoopClock>;
  static time_point now() { return time_point(std::chrono::steady_clock::now().time_since_epoch() + skipped.load()); }
  static inline std::atomic<duration> skipped = duration::zero();
};
using Timer = asio::basic_waitable_timer<LoopClock>;

}  // namespace

static void guarded(const std::function<void()>& action) {
  try {
    action();
  } catch (...) {
    Logger::exception("In a callback of the server");
  }
}

struct Loop::State {
  void tick(std::shared_ptr<Timer> timer, std::chrono::microseconds pause, std::function<void()> action) {
    timer->expires_at(std::max(timer->expiry() + pause, LoopClock::now()));
    timer->async_wait([=, this](std::error_code failure) {
      if (failure) return;
      guarded(action);
      tick(timer, pause, action);
    });
  }
  asio::io_context io;
  asio::signal_set signals{io};
  std::list<Port> ports;
};

Loop::Loop() : state_(std::make_unique<State>()) {}

// Disconnects the remaining clients while everything that they use still exists.
Loop::~Loop() {
  for (auto& port : state_->ports)
    for (auto& client : port.clients)
      if (auto open = client.lock()) open->end();
}

int Loop::listen(const std::string& address, int port, PeerFactory createPeer) {
  try {
    auto& made = state_->ports.emplace_back(state_->io, tcp::endpoint(asio::ip::make_address(address), uint16_t(port)),
                                            std::move(createPeer));
    return made.acceptor.local_endpoint().port();
  } catch (const std::system_error& failure) {
    throw Error("can't listen on " + address + ":" + std::to_string(port) + ": " + failure.code().message());
  }
}

void Loop::every(double seconds, std::function<void()> action) {
  auto timer = std::make_shared<Timer>(state_->io, LoopClock::now());
  state_->tick(timer, std::chrono::microseconds(int64_t(seconds * 1e6)), std::move(action));
}

void Loop::after(double seconds, std::function<void()> action) {
  auto pause = std::chrono::microseconds(int64_t(seconds * 1e6));
  auto timer = std::make_shared<Timer>(state_->io, pause);
  timer->async_wait([timer, action = std::move(action)](std::error_code failure) {
    if (!failure) guarded(action);
  });
}

void Loop::post(std::function<void()> action) {
  asio::post(state_->io, [action = std::move(action)] { guarded(action); });
}

void Loop::skip(double seconds) {
  auto done = std::make_shared<std::promise<void>>();  // set_value() may return after this function
  post([=, this] {
    LoopClock::skipped = LoopClock::skipped.load() + std::chrono::microseconds(int64_t(seconds * 1e6));
    // Due at once, which makes asio check all timers.
    auto first = std::make_shared<Timer>(state_->io, LoopClock::time_point());
    first->async_wait([=, this](auto) { post([done] { done->set_value(); }); });
  });
  done->get_future().wait();
}

void Loop::run() { state_->io.run(); }
void Loop::stop() { state_->io.stop(); }

void Loop::stopOnSignals() {
  // Ignores further signals even when the loop is gone, so that the server can finish.
  static asio::io_context unused;
  static asio::signal_set ignored(unused, SIGINT, SIGTERM);
  state_->signals.add(SIGINT);
  state_->signals.add(SIGTERM);
  state_->signals.async_wait([this](std::error_code failure, int) {
    if (!failure) stop();
  });
}

}  // namespace host
