/*
 * Downloads from a local server that misbehaves in the way the path names, always in the range
 * from 11 to 20, so the other parts show that they are unaffected. The server records the
 * requested ranges, from which the tests count the attempts. Time is moved by hand, so a stalled
 * download doesn't need a real wait.
 */
#include "Kelvo/assets/FileDownloader.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <mutex>

#include "engine/net/TestServer.h"
#include "engine/platform/Files.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {
namespace {

using testing::UnorderedElementsAre;

// Serves paths such as "good/25": the first 25 letters of the alphabet, in the way that the first part selects.
struct FileDownloaderTest : testing::Test {
  ~FileDownloaderTest() override { files::remove(path); }

  TestServer::Response answer(const std::string& request) {
    auto asked = TestServer::pathOf(request);
    auto content =
        std::string_view("abcdefghijklmnopqrstuvwxyz").substr(0, std::stoi(asked.substr(asked.find('/') + 1)));
    auto way = asked.substr(0, asked.find('/'));
    // The answer to HEAD offers neither ranges nor a length, so the file has to arrive in a single
    // request.
    if (way == "single")
      return {request.starts_with("HEAD") ? TestServer::ok(content.substr(0, 0)) : TestServer::ok(content)};
    if (request.starts_with("HEAD")) return {TestServer::file(request, content)};

    // 13 is the length of "Range: bytes=". The remaining ways offer ranges, so each GET that gets
    // here has this header.
    auto range = request.substr(request.find("Range: bytes=") + 13);
    range = range.substr(0, range.find('\r'));
    std::lock_guard guard(lock);
    ranges.push_back(range);
    if (range == "11-20") {
      // The current request is already in the list, so "flaky" fails twice and succeeds at the
      // third attempt.
      if (way == "broken" || (way == "flaky" && std::ranges::count(ranges, range) < 3))
        return {"HTTP/1.1 500 Broken\r\n\r\n"};
      // Claims success, but sends a different range from the one requested.
      if (way == "wrong")
        return {"HTTP/1.1 206 Partial\r\nContent-Range: bytes 0-4/25\r\nContent-Length: 5\r\n\r\nabcde"};
      // Sends 2 of 10 bytes and keeps the connection open.
      if (way == "stall")
        return {"HTTP/1.1 206 Partial\r\nContent-Range: bytes 11-20/25\r\nContent-Length: 10\r\n\r\nlm", false};
    }
    return {TestServer::file(request, content)};
  }
  std::vector<std::string> asked() {
    std::lock_guard guard(lock);
    // Also empties the list, so the next download is counted from zero.
    return std::exchange(ranges, {});
  }

  std::optional<bool> download(std::string_view from, int64_t expected) {
    auto downloader = make<FileDownloader>();
    highest = 0;
    int64_t received = 0;
    auto progress = downloader->DownloadProgressChanged.listen([&](const DownloadProgressEventArgs& args) {
      received = args.BytesReceived;
      highest = std::max(highest, args.ProgressPercentage());
    });
    auto routine = downloader->Download(server.url(from), path, expected, 10);
    while (routine.step()) {
      // 17 is all that can arrive: 11 bytes of the first part, 4 of the last and the 2 of the
      // stalled one. The jump of 101 seconds exceeds the limit of 100.
      if (from.starts_with("stall") && received == 17) frameTime.sinceStart += 101;  // nothing more will arrive
      std::this_thread::yield();
    }
    return downloader->result();
  }

  std::mutex lock;
  std::vector<std::string> ranges;
  // Declared after the lock and the list, so it is destroyed before them and can't use them
  // afterwards.
  TestServer server{[this](auto& request) { return answer(request); }};
  const std::string path = testing::TempDir() + "download" + std::to_string(getpid());
  float highest = 0;
  LogLines log;
};

TEST_F(FileDownloaderTest, AssemblesTheFileFromItsParts) {
  EXPECT_EQ(download("good/25", 25), true);
  EXPECT_THAT(asked(), UnorderedElementsAre("0-10", "11-20", "21-25"));
  EXPECT_EQ(files::readText(path), "abcdefghijklmnopqrstuvwxy");
  EXPECT_EQ(highest, 100);

  EXPECT_EQ(download("good/21", 0), true);  // the third part would begin after the end
  EXPECT_THAT(asked(), UnorderedElementsAre("0-10", "11-20"));
  EXPECT_EQ(files::readText(path), "abcdefghijklmnopqrstu");

  // An empty file has no parts, which counts as success.
  EXPECT_EQ(download("good/0", 0), true);
  EXPECT_EQ(files::size(path), 0);
}

TEST_F(FileDownloaderTest, DownloadsInOnePartIfTheHostHasNoRanges) {
  EXPECT_EQ(download("single/25", 0), true);
  EXPECT_EQ(files::readText(path), "abcdefghijklmnopqrstuvwxy");
}

TEST_F(FileDownloaderTest, TriesEachPartThreeTimes) {
  EXPECT_EQ(download("flaky/25", 25), true);
  EXPECT_EQ(asked().size(), 5u);
  EXPECT_EQ(highest, 100);
  EXPECT_EQ(files::readText(path), "abcdefghijklmnopqrstuvwxy");
  for (auto* bad : {"broken/25", "wrong/25"}) {
    // Three attempts for the bad part and one for each of the others make 5 requests. Progress
    // ends at 15 of 25 bytes, or 60, since failed parts don't count.
    EXPECT_EQ(download(bad, 25), false) << bad;
    EXPECT_EQ(asked().size(), 5u) << bad;
    EXPECT_EQ(highest, 60) << bad;
  }
}

TEST_F(FileDownloaderTest, ThrowsIfTheLengthDiffersOrTheHostIsMissing) {
  try {
    download("good/25", 26);
    FAIL();
  } catch (const Error& error) {
    EXPECT_EQ(error.message(), "ContentLengthIsDifferent exptected:26 but:25");
  }
  EXPECT_FALSE(files::exists(path));
  auto downloader = make<FileDownloader>();
  // Nothing is expected to listen on port 1, so the first request fails and no part is ever
  // started.
  auto routine = downloader->Download("http://127.0.0.1:1/", path, 0, 10);
  EXPECT_THROW(while (routine.step()) std::this_thread::yield(), Error);
}

TEST_F(FileDownloaderTest, GivesUpAStalledPart) { EXPECT_EQ(download("stall/25", 25), false); }

}  // namespace
}  // namespace Kelvo
