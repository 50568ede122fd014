/*
 * Tests the event loop with real connections to this machine. The loop runs on a thread of its own
 * while the test acts as the client, so what both sides use is atomic or touched by one of them
 * only. Port 0 lets the system choose a free port. Each such test stops the loop and joins the
 * thread before its variables go away, since the peers refer to them.
 */
#include "host/Loop.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>
#define ASIO_STANDALONE
#include <asio.hpp>
#include <atomic>
#include <csignal>
#include <functional>
#include <thread>

#include "TovakCoreLib/log/LogLines.h"

namespace host {
namespace {

// The loop creates one peer for each client that it accepts, so counting constructions counts
// accepted clients.
struct CountedPeer : Peer {
  explicit CountedPeer(std::atomic<int>& count) { ++count; }
  void onBytes(ByteView&) override {}
};

// Reduces the number of files that this process may open to those that are open now.
struct NoMoreFiles {
  // dup() returns the lowest free number, and the limit is the first number that is not allowed.
  // If 0 to 9 are open, it returns 10, and a limit of 10 leaves no number to open.
  NoMoreFiles() {
    getrlimit(RLIMIT_NOFILE, &before);
    int next = dup(0);
    close(next);
    rlimit now{rlim_t(next), before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &now);
  }
  ~NoMoreFiles() { setrlimit(RLIMIT_NOFILE, &before); }
  rlimit before;
};

// Gives up after 5000 pauses of a millisecond, so at least 5 seconds. That must stay longer than
// the second that the loop waits before it accepts again.
bool wait(const std::function<bool()>& isSo) {
  for (int i = 0; i < 5000; ++i) {
    if (isSo()) return true;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return false;
}

// Needs a millisecond for each byte.
struct SlowPeer : Peer {
  explicit SlowPeer(std::atomic<int>& count) : handled(count) {}
  void onBytes(ByteView& unread) override {
    if (unread.empty()) return;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // Takes one byte and leaves the rest, so the loop calls again after other clients had their
    // turn.
    unread = unread.subspan(1);
    ++handled;
  }
  std::atomic<int>& handled;
};

TEST(Loop, FloodOfOneClientDelaysNobody) {
  constexpr int flood = 3000;
  std::atomic<int> handled[2] = {0, 0};
  int accepted = 0;
  Loop loop;
  // Clients get their counter in the order in which they are accepted. The test therefore waits
  // for the first one before it connects the second.
  int port = loop.listen("127.0.0.1", 0, [&](Link&) { return std::make_unique<SlowPeer>(handled[accepted++]); });
  std::thread thread([&] { loop.run(); });
  asio::io_context io;
  auto send = [&](int count) {
    asio::ip::tcp::socket client(io, asio::ip::tcp::v4());
    client.connect({asio::ip::make_address("127.0.0.1"), uint16_t(port)});
    asio::write(client, asio::buffer(std::string(size_t(count), 'x')));
    return client;
  };
  auto hostile = send(flood);
  EXPECT_TRUE(wait([&] { return handled[0] > 0; }));
  auto other = send(1);
  EXPECT_TRUE(wait([&] { return handled[1] == 1; }));
  // The flood needs 3000 steps of a millisecond. The single byte must be handled before half of
  // them are done, not after all.
  EXPECT_LT(handled[0], flood / 2);
  loop.stop();
  thread.join();
}

// Replies before it has finished, as a request handler does before its changes are saved.
struct HastyPeer : Peer {
  HastyPeer(Link& l, std::atomic<bool>& f) : link(l), isFinished(f) {}
  void onBytes(ByteView& unread) override {
    link.send(unread);
    unread = {};
    // Long enough for a reply that leaves too early to reach the client while isFinished is still
    // false.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    isFinished = true;
  }
  Link& link;
  std::atomic<bool>& isFinished;
};

TEST(Loop, MessagesLeaveWhenTheCallbackHasFinished) {
  std::atomic<bool> isFinished = false;
  Loop loop;
  int port = loop.listen("127.0.0.1", 0, [&](Link& link) { return std::make_unique<HastyPeer>(link, isFinished); });
  std::thread thread([&] { loop.run(); });
  asio::io_context io;
  asio::ip::tcp::socket client(io, asio::ip::tcp::v4());
  client.connect({asio::ip::make_address("127.0.0.1"), uint16_t(port)});
  char text = 'x';
  asio::write(client, asio::buffer(&text, 1));
  asio::read(client, asio::buffer(&text, 1));
  EXPECT_TRUE(isFinished);
  loop.stop();
  thread.join();
}

#if !__has_feature(address_sanitizer)  // the sanitizers need to open files themselves
TEST(LoopDeathTest, SecondSignalDoesNotInterruptTheEnd) {
  // Runs in a child process of the death test, so a signal that isn't handled ends only the child.
  auto end = [] {
    {
      Loop loop;
      loop.stopOnSignals();
      raise(SIGTERM);
      loop.run();
    }
    // The loop and its signal set are gone here. Without the handler that stopOnSignals() keeps
    // for the whole process, this signal would end it before exit(0).
    raise(SIGTERM);
    exit(0);
  };
  EXPECT_EXIT(end(), testing::ExitedWithCode(0), "");
}

TEST(Loop, AcceptsClientsLaterIfTooManyFilesAreOpen) {
  LogLines log;
  std::atomic<int> accepted = 0;
  Loop loop;
  int port = loop.listen("127.0.0.1", 0, [&](Link&) { return std::make_unique<CountedPeer>(accepted); });
  std::thread thread([&] { loop.run(); });
  asio::io_context io;
  // Opened before the limit is lowered, since the client needs a file of its own.
  asio::ip::tcp::socket client(io, asio::ip::tcp::v4());
  {
    NoMoreFiles noMoreFiles;
    client.connect({asio::ip::make_address("127.0.0.1"), uint16_t(port)});
    EXPECT_TRUE(wait([&] { return log.take().size() == 1; }));
    // Much shorter than the second until the next attempt, so another line in the log would mean
    // that the loop doesn't pause.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_TRUE(log.take().empty()) << "the loop must not try again and again";
  }
  // The limit is restored by now. The client has waited in the system's queue and is accepted by
  // the next attempt without connecting again.
  EXPECT_TRUE(wait([&] { return accepted == 1; }));
  loop.stop();
  thread.join();
}
#endif

}  // namespace
}  // namespace host
