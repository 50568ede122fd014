/*
 * Runs connections against a real acceptor on the loopback address and compares the callbacks they
 * cause with an expected list. The callbacks arrive on the network thread and are recorded in a
 * Diary, while the test thread plays the peer with blocking calls. Tests wait until "closed" is
 * recorded before they compare the lines, since that is the last callback.
 */
#include "engine/net/Connection.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#define ASIO_STANDALONE
#include <asio.hpp>
#include <mutex>
#include <thread>

#include "TovakCoreLib/log/LogLines.h"

namespace engine {
namespace {

using asio::ip::tcp;

// Records all callbacks. Thread-safe.
struct Diary : Connection::Listener {
  void onConnected() override { add("connected"); }
  void onData(ByteView data) override {
    // Written without the lock, so tests read it after waitForEnd(), when no more data can arrive.
    largest = std::max(largest, data.size());
    add("data " + std::string(textOf(data)));
  }
  void onError(const Error& error, int code) override { add("error " + std::to_string(code) + " " + error.message()); }
  void onClosed() override { add("closed"); }

  void add(std::string line) {
    // Called before the line is recorded and without the lock. If it throws, the line is missing
    // from the diary and the exception reaches the connection.
    if (onLine) onLine(line);
    std::lock_guard guard(lock);
    lines.push_back(std::move(line));
  }
  std::vector<std::string> all() {
    std::lock_guard guard(lock);
    return lines;
  }
  void waitForEnd() {
    while (all().empty() || all().back() != "closed") std::this_thread::yield();
  }
  std::mutex lock;
  std::vector<std::string> lines;
  size_t largest = 0;
  std::function<void(const std::string&)> onLine;  // set before connecting
};

// Port 0 lets the system choose a free port, which is then read back. The order of the members
// matters: the connection needs the port, and must be destroyed before the diary that it reports
// to.
struct ConnectionTest : testing::Test {
  asio::io_context io;
  tcp::acceptor acceptor{io, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  int port = acceptor.local_endpoint().port();
  Diary diary;
  Connection connection{"127.0.0.1", port, diary};

  tcp::socket accept() {
    connection.connect();
    // The peer's side can be accepted before the network thread has handled the connection, so the
    // state is awaited as well.
    auto peer = acceptor.accept();
    while (connection.connecting()) std::this_thread::yield();
    return peer;
  }
};

using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(ConnectionTest, SendsAndReceivesUntilThePeerDisconnects) {
  EXPECT_FALSE(connection.connecting());
  connection.send(bytesOf("early "));  // sent as soon as the connection is established
  auto peer = accept();
  connection.send(bytesOf("bird"));
  // Room for "early " and "bird", 6 + 4 bytes. The read below blocks until all ten have arrived,
  // in however many pieces.
  std::string received(10, ' ');
  asio::read(peer, asio::buffer(received));
  EXPECT_EQ(received, "early bird");
  EXPECT_TRUE(connection.connected());

  asio::write(peer, asio::buffer("worm", 4));
  // An orderly end of the stream counts as a normal close, so no error line is expected.
  peer.close();
  diary.waitForEnd();
  EXPECT_THAT(diary.all(), ElementsAre("connected", "data worm", "closed"));
  EXPECT_FALSE(connection.connected());
}

TEST_F(ConnectionTest, DeliversDataInSmallChunks) {
  auto peer = accept();
  asio::write(peer, asio::buffer(std::string(5000, 'x')));
  peer.close();
  diary.waitForEnd();
  EXPECT_LE(diary.largest, 1024u);
}

TEST_F(ConnectionTest, ResetIsReportedAsAnError) {
  auto peer = accept();
  // Lingering for zero seconds makes close() send a reset instead of ending the stream in order.
  peer.set_option(asio::socket_base::linger(true, 0));
  peer.close();
  diary.waitForEnd();
  EXPECT_THAT(diary.all(), ElementsAre("connected", HasSubstr("Connection reset by peer"), "closed"));
}

TEST_F(ConnectionTest, RefusedConnectionIsReportedAsAnError) {
  acceptor.close();
  connection.connect();
  diary.waitForEnd();
  // 111 is the code for a refused connection on Linux. There is no "connected" line, since the
  // connection was never established.
  EXPECT_THAT(diary.all(), ElementsAre(HasSubstr("error 111 127.0.0.1:"), "closed"));
}

TEST_F(ConnectionTest, OnlyOnClosedFollowsClose) {
  auto peer = accept();
  connection.send(bytesOf("bye"));
  // The write was posted to the network thread before the close, so "bye" still goes out. close()
  // also waits for a running callback, so "connected" is recorded first.
  connection.close();
  EXPECT_FALSE(connection.connected());
  std::error_code ignored;
  asio::write(peer, asio::buffer("late", 4), ignored);
  diary.waitForEnd();
  EXPECT_THAT(diary.all(), ElementsAre("connected", "closed"));
  std::string received(3, ' ');
  asio::read(peer, asio::buffer(received));
  EXPECT_EQ(received, "bye");
}

TEST_F(ConnectionTest, FullQueueClosesTheConnection) {
  auto peer = accept();
  Bytes frame;
  // The peer never reads, so the system's buffers fill up and frames begin to queue. 17 of them
  // take 1,020,000 bytes; another would exceed the limit of 1,048,576.
  frame.resize(60'000);
  while (connection.connected()) connection.send(frame);
  diary.waitForEnd();
  EXPECT_THAT(diary.all(), ElementsAre("connected", HasSubstr("error 0 The peer receives too slowly"), "closed"));
}

TEST_F(ConnectionTest, FailingListenerLosesOnlyItsOwnConnection) {
  diary.onLine = [](auto& line) {
    if (line == "data bad") throw Error("broken");
  };
  LogLines log;
  auto peer = accept();
  asio::write(peer, asio::buffer("bad", 3));
  diary.waitForEnd();
  // "data bad" is missing because the callback threw before recording it.
  EXPECT_THAT(diary.all(), ElementsAre("connected", "closed"));
  EXPECT_EQ(log.take().size(), 1u);
}

TEST_F(ConnectionTest, DestroyedConnectionCallsNoListener) {
  Diary second;
  auto other = std::make_unique<Connection>("127.0.0.1", port, second);
  second.onLine = [&](auto& line) {
    // Destroys the connection on the network thread, from within its own callback. That works
    // because the lock held during callbacks is recursive.
    if (line == "data data") other.reset();
  };
  other->connect();
  auto peer = acceptor.accept();
  asio::write(peer, asio::buffer("data", 4));
  char end;
  std::error_code closed;
  peer.read_some(asio::buffer(&end, 1), closed);
  EXPECT_TRUE(closed);

  // After this connection, the network thread has also finished with the first one.
  accept().close();
  diary.waitForEnd();
  // The destructor removes the listener before it closes, so "closed" is not reported. The data
  // line is still recorded, since the diary outlives the connection.
  EXPECT_THAT(second.all(), ElementsAre("connected", "data data"));
}

}  // namespace
}  // namespace engine
