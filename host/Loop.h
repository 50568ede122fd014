#pragma once
#include <functional>
#include <future>
#include <memory>
#include <string>

#include "host/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace host {

// The server's end of a connection.
class Link {
 public:
  virtual ~Link() = default;
  // Never blocks. The data leaves after the present callback, so that changes can be saved first.
  virtual void send(ByteView bytes) = 0;
  virtual void close() = 0;  // pending data is still sent
};

// Handles the data received on a link, and is destroyed with it.
struct Peer {
  virtual ~Peer() = default;
  // Receives all unread data, and removes the part that it has processed. Receives the rest again after other clients
  // have had their turn. If it throws, the client is disconnected.
  virtual void onBytes(ByteView& unread) = 0;
};

// The event loop of the server, with its ports and timers. Everything runs on one thread.
class Loop {
 public:
  Loop();
  ~Loop();

  using PeerFactory = std::function<std::unique_ptr<Peer>(Link&)>;
  int listen(const std::string& address, int port, PeerFactory createPeer);  // returns the port; 0 uses any free one
  void every(double seconds, std::function<void()> action);
  void after(double seconds, std::function<void()> action);  // runs the action once
  void post(std::function<void()> action);                   // thread-safe; runs the actions in the order of the calls
  // Runs the action on the loop's thread, and returns its result. Called by other threads.
  template <class F>
  std::invoke_result_t<F> call(F action) {
    auto task = std::make_shared<std::packaged_task<std::invoke_result_t<F>()>>(std::move(action));
    auto result = task->get_future();
    post([task] { (*task)(); });
    return result.get();
  }
  // Advances the clock for tests. Returns when everything that is due by then has run once. Called by other threads.
  void skip(double seconds);
  void run();  // returns after a call of stop(), which is thread-safe
  void stop();
  void stopOnSignals();  // on SIGINT and SIGTERM

 private:
  struct Port;
  struct Client;
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace host
