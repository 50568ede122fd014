#pragma once
#include <netinet/tcp.h>
#include <sys/socket.h>

namespace engine {

// Makes the system close the connection of a socket if the other side vanishes, for example when a phone loses the
// network: after `timeout` seconds without an acknowledgement. A silent connection is tested after `idle` seconds.
inline void enableKeepAlive(int socket, int idle, int timeout) {
  auto set = [&](int level, int option, int value) { setsockopt(socket, level, option, &value, sizeof value); };
  set(SOL_SOCKET, SO_KEEPALIVE, 1);
  set(IPPROTO_TCP, TCP_KEEPIDLE, idle);
  set(IPPROTO_TCP, TCP_KEEPINTVL, 5);
  set(IPPROTO_TCP, TCP_USER_TIMEOUT, timeout * 1000);
}

}  // namespace engine
