#pragma once
#include <functional>
#include <memory>
#include <string>

#include "host/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace host {

// The server's end of a connection.
class Link {
 public:
  virtual ~Link() = default;
  virtual void send(ByteView bytes) = 0;  // never waits
  virtual void close() = 0;               // what was sent still leaves
};

// Protocol that is spoken on a link; it ends with the link.
struct Peer {
  virtual ~Peer() = default;
  // All that hasn't been read yet. Takes off what it reads; one that throws is disconnected.
  virtual void onBytes(ByteView& unread) = 0;
};

// The one thread of the server: its ports and its clock.
class Loop {
 public:
  Loop();
  ~Loop();

  using Greet = std::function<std::unique_ptr<Peer>(Link&)>;
  int listen(const std::string& address, int port, Greet greet);  // answers the port; 0 takes any free one
  void every(double seconds, std::function<void()> action);
  void after(double seconds, std::function<void()> action);  // once
  void post(std::function<void()> action);                   // from any thread: soon, in the order of the calls
  // For tests, from any thread: as if that time had passed. All that is due by then comes before `done`, once.
  void skip(double seconds, std::function<void()> done);
  void run();  // until somebody calls stop, from any thread
  void stop();
  void stopOnSignals();  // when the user or the system wants it

 private:
  struct Port;
  struct Client;
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace host
