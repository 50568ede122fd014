#pragma once
#include <memory>

#include "engine/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace engine {

// A TCP connection to one endpoint. It works and reports on a thread of its own.
class Connection {
 public:
  // Callbacks of a connection, on its own thread, one at a time. They must not wait for the main thread, which may be
  // waiting in close(). One that throws closes the connection.
  struct Listener {
    virtual ~Listener() = default;
    virtual void onConnected() = 0;
    virtual void onData(ByteView data) = 0;                  // up to 1,024 bytes
    virtual void onError(const Error& error, int code) = 0;  // the system's code, or 0
    virtual void onClosed() = 0;                             // once, and the last call
  };

  // The host is an address or a name, whose first address counts.
  Connection(const Text& host, int port, Listener& listener);
  // Closes; when it returns, nothing is reported any more.
  ~Connection();
  Connection(const Connection&) = delete;
  Connection& operator=(const Connection&) = delete;

  void connect();  // once
  void close();    // all that still comes is onClosed
  bool connected() const;
  bool connecting() const;

  // Never waits. Who doesn't take the bytes fast enough is disconnected when a megabyte has piled up.
  void send(ByteView data);

 private:
  class Session;
  std::shared_ptr<Session> session_;
};

}  // namespace engine
