#pragma once
#include <memory>

#include "engine/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace engine {

// TCP connection to one endpoint, which runs on a separate thread.
class Connection {
 public:
  // Callbacks of a connection, which run on its thread, one at a time. They must not wait for the main thread, which
  // may be waiting in close(). If one throws, the connection is closed.
  struct Listener {
    virtual ~Listener() = default;
    virtual void onConnected() = 0;
    virtual void onData(ByteView data) = 0;                  // up to 1,024 bytes
    virtual void onError(const Error& error, int code) = 0;  // with the system's error code, or 0
    virtual void onClosed() = 0;                             // called once, as the last callback
  };

  // `host` is an address, or a name whose first address is used.
  Connection(const Text& host, int port, Listener& listener);
  // Closes the connection. No callback runs after it has returned.
  ~Connection();
  Connection(const Connection&) = delete;
  Connection& operator=(const Connection&) = delete;

  void connect();  // can only be called once
  void close();    // only onClosed() is called after this
  bool connected() const;
  bool connecting() const;

  // Never blocks. If the peer receives data too slowly, the connection is closed when a megabyte is waiting to be sent.
  void send(ByteView data);

 private:
  class Session;
  std::shared_ptr<Session> session_;
};

}  // namespace engine
