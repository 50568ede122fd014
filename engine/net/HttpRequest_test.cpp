/*
 * Tests requests against a TestServer on this machine and against local files. The path of an
 * address selects a prepared response in answer(); the fixture owns the server and an emptied
 * folder, and its helpers start a request and wait until it is done. The tests then compare data,
 * status, error and the files on disk, above all for transfers that fail, stop halfway or return
 * another range than requested.
 */
#include "engine/net/HttpRequest.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

#include "engine/net/TestServer.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

// Returns a different valid or faulty response for each path; "/echo" returns the request.
TestServer::Response answer(const std::string& request) {
  auto path = TestServer::pathOf(request);
  if (path == "echo") return {TestServer::ok(request)};
  if (path == "empty") return {TestServer::ok("")};
  if (path == "file") return {TestServer::file(request, "0123456789")};
  if (path == "norange") return {TestServer::ok("0123456789")};
  // Whatever range is requested, this announces and sends bytes 0 to 4, so a request for 5-9 gets
  // a consistent response for the wrong place.
  if (path == "wrong") return {"HTTP/1.1 206 Partial\r\nContent-Range: bytes 0-4/10\r\nContent-Length: 5\r\n\r\n01234"};
  // Three bytes arrive where the range announces five. Without a Content-Length, only the closed
  // connection ends the body, so the shortfall shows only against the range.
  if (path == "short") return {"HTTP/1.1 206 Partial\r\nContent-Range: bytes 5-9/10\r\n\r\n567"};
  if (path == "nowhere") return {"HTTP/1.1 300 Choose\r\nContent-Length: 4\r\n\r\noops"};
  // Both promise ten bytes and send five; "cut" then closes the connection, while "stall" leaves
  // it open.
  if (path == "cut" || path == "stall") return {"HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n01234", path == "cut"};
  if (path == "moved") return {"HTTP/1.1 302 Found\r\nLocation: /file\r\nContent-Length: 0\r\n\r\n"};
  if (path == "local") return {"HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n"};
  return {"HTTP/1.1 500 Broken\r\nContent-Length: 4\r\n\r\noops"};
}

struct HttpTest : testing::Test {
  TestServer server{answer};
  std::string folder = testing::TempDir() + "engine_http" + std::to_string(getpid()) + "/";
  void SetUp() override {
    files::remove(folder);
    files::makeFolder(folder);
  }
  void TearDown() override { files::remove(folder); }

  static void run(HttpRequest& request) {
    // Waits without a limit, so a path that never completes, such as "stall", must not be used
    // here.
    request.start();
    while (!request.done()) std::this_thread::yield();
  }
  Ref<HttpRequest> get(std::string_view path, const Text& saveTo = {}) {
    auto request = make<HttpRequest>(server.url(path));
    request->saveTo = saveTo;
    run(*request);
    return request;
  }
};

TEST_F(HttpTest, ReturnsResponsesAndErrors) {
  struct Case {
    const char *path, *data, *error;
    int status;
  };
  // MatchesRegex compares the whole text, so an empty pattern demands an empty error. "cut" keeps
  // its status 200 and the five bytes received, and only the error reveals the failure.
  for (auto& [path, data, error, status] : std::initializer_list<Case>{
           {"file", "0123456789", "", 200},
           {"moved", "0123456789", "", 200},
           {"empty", "", "", 200},
           {"broken", "oops", "HTTP/1.1 500 Broken", 500},
           {"cut", "01234", ".* 5 bytes .*", 200},  // the wording depends on the version of libcurl
       }) {
    auto request = get(path);
    EXPECT_EQ(textOf(request->data()), data) << path;
    EXPECT_THAT(request->error().str(), testing::MatchesRegex(error)) << path;
    EXPECT_EQ(request->status(), status) << path;
  }
  EXPECT_FALSE(get("local")->error().isEmpty());  // a server must not redirect to local files

  HttpRequest nowhere("http://127.0.0.1:1/");
  run(nowhere);
  EXPECT_EQ(nowhere.status(), 0);
  EXPECT_FALSE(nowhere.error().isEmpty());
}

TEST_F(HttpTest, SavesOnlyCompleteResponses) {
  Text path = folder + "file";
  EXPECT_EQ(get("file", path)->data().size(), 0);
  EXPECT_EQ(files::readText(path), "0123456789");
  // The complete file from above must survive each failure, and the folder listing shows that no
  // temporary file stays behind.
  for (auto bad : {"cut", "broken", "nowhere"}) {
    EXPECT_FALSE(get(bad, path)->error().isEmpty());
    EXPECT_EQ(files::readText(path), "0123456789") << bad;
    EXPECT_EQ(files::list(folder), List<Text>{"file"}) << bad;
  }
  EXPECT_EQ(get("empty", path)->error(), "");
  EXPECT_EQ(files::size(path), 0);
  EXPECT_EQ(get("file", folder + "new/deep/file")->error(), "");
  EXPECT_EQ(files::readText(folder + "new/deep/file"), "0123456789");
  EXPECT_FALSE(get("file", path + "/file")->error().isEmpty());  // the parent is a file, not a folder
}

TEST_F(HttpTest, StalledTransferWaitsUntilDisposed) {
  HttpRequest request(server.url("stall"));
  request.saveTo = folder + "file";
  request.start();
  while (request.received() < 5) std::this_thread::yield();
  EXPECT_FALSE(request.done());
  // Five of the ten announced bytes have arrived; 5 / 10 is exactly 0.5 as a float, so comparing
  // for equality works.
  EXPECT_EQ(request.progress(), 0.5f);
  EXPECT_EQ(files::list(folder), List<Text>{"file.part"});
  request.dispose();
  EXPECT_TRUE(request.done());
  EXPECT_FALSE(request.error().isEmpty());
  EXPECT_TRUE(files::list(folder).isEmpty());
}

TEST_F(HttpTest, RangesAreWrittenAtTheirPosition) {
  HttpRequest head(server.url("file"), "HEAD");
  run(head);
  EXPECT_EQ(head.header("Accept-Ranges"), "bytes");
  EXPECT_EQ(head.header("content-length"), "10");

  HttpRequest moved(server.url("moved"), "HEAD");
  run(moved);
  EXPECT_EQ(moved.header("content-length"), "10") << "headers of a redirection must not remain";

  Text path = folder + "file";
  auto part = [&](std::string_view from, int64_t first, int64_t last) {
    auto request = make<HttpRequest>(server.url(from));
    request->saveTo = path;
    request->range = {first, last};
    run(*request);
    return request->error();
  };
  // The file must exist before a range is written. The end comes first: bytes 6 to 9 arrive for
  // 6-10, then 0 to 5 fill the gap before them.
  files::write(path, "");
  EXPECT_EQ(part("file", 6, 10), "");  // the last range may extend beyond the end
  EXPECT_EQ(part("file", 0, 5), "");
  EXPECT_EQ(files::readText(path), "0123456789");
  // A whole file of ten bytes starts at 0 and fits into the eleven requested.
  EXPECT_EQ(part("norange", 0, 10), "");  // the server may also return the whole file

  // Dashes reveal whether one of the next four failing requests has written anything. A response
  // without Content-Range counts as "all", which is refused for 5-9, and for 0-4 because ten bytes
  // exceed five.
  files::write(path, "----------");
  EXPECT_THAT(part("wrong", 5, 9).str(), testing::HasSubstr("range \"bytes 0-4/10\" instead of 5-9"));
  EXPECT_THAT(part("norange", 5, 9).str(), testing::HasSubstr("range \"all\""));
  EXPECT_THAT(part("norange", 0, 4).str(), testing::HasSubstr("more data than requested"));
  EXPECT_FALSE(part("broken", 0, 4).isEmpty());
  EXPECT_EQ(files::readText(path), "----------");
  // This comes after the comparison, so the test leaves open what a short response does to the
  // file.
  EXPECT_THAT(part("short", 5, 9).str(), testing::HasSubstr("less data than"));
}

TEST_F(HttpTest, PostsForms) {
  auto sent = [&](HttpBody body) {
    HttpRequest request(server.url("echo"), "POST");
    request.headers.set("X-Key", "secret");
    request.body = std::move(body);
    run(request);
    return std::string(textOf(request.data()));
  };
  // A space becomes %20 rather than a plus sign, and the three UTF-8 bytes of the last value are
  // escaped one by one.
  std::string form = sent(HttpBody::form({{"a b", "1+1=2"}, {"name", "\xEA\xB0\x80"}}));
  EXPECT_THAT(form, testing::StartsWith("POST /echo"));
  EXPECT_THAT(form, testing::HasSubstr("X-Key: secret\r\n"));
  EXPECT_THAT(form, testing::HasSubstr("Content-Type: application/x-www-form-urlencoded\r\n"));
  EXPECT_THAT(form, testing::EndsWith("\r\n\r\na%20b=1%2B1%3D2&name=%EA%B0%80"));
  EXPECT_THAT(sent({}), testing::HasSubstr("Content-Length: 0\r\n"));

  std::string parts =
      sent(HttpBody::multipart({{"stage", {'d', 'e', 'v'}}, {"file", {1, 2, 3}, "a\"b.png", "image/png"}}));
  // "boundary=" has 9 characters, and the 32 after it are the boundary chosen by the request. "--"
  // precedes it before each part, and also follows it at the end.
  auto at = parts.find("boundary=") + 9;
  std::string line = "--" + parts.substr(at, 32);
  EXPECT_THAT(parts, testing::EndsWith(line +
                                       "\r\nContent-Disposition: form-data; name=\"stage\"\r\nContent-Type: "
                                       "text/plain; charset=utf-8\r\n\r\ndev\r\n" +
                                       line +
                                       "\r\nContent-Disposition: form-data; name=\"file\"; "
                                       "filename=\"a%22b.png\"\r\nContent-Type: image/png\r\n\r\n" +
                                       "\x01\x02\x03\r\n" + line + "--\r\n"));

  // A line break in the value would begin another header, so start() throws instead of reporting
  // through error().
  HttpRequest split(server.url("echo"));
  split.headers.set("X-Name", "a\r\nX-Other: b");
  EXPECT_THROW(split.start(), Error);
}

TEST_F(HttpTest, LoadsLocalFiles) {
  files::write(folder + "a file", "text");
  HttpRequest request("file://" + folder + "a file");
  request.saveTo = folder + "copy";
  run(request);
  EXPECT_EQ(request.error(), "");
  EXPECT_EQ(request.status(), 200);
  EXPECT_EQ(files::readText(folder + "copy"), "text");

  HttpRequest missing("file://" + folder + "none");
  run(missing);
  EXPECT_EQ(missing.status(), 0);
  EXPECT_FALSE(missing.error().isEmpty());
}

}  // namespace
}  // namespace engine
