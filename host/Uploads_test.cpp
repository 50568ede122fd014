/*
 * Sends real HTTP requests to a loop that runs in a second thread. Three ports store into the same
 * folder but have different limits, so each refusal can be provoked separately.
 */
#include "host/Uploads.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "engine/net/HttpRequest.h"
#include "engine/platform/Files.h"
#include "host/Loop.h"
#include "TovakCoreLib/base/Format.h"

namespace host {

using engine::HttpBody, engine::HttpRequest;

TEST(Uploads, StoresPhotosAndReports) {
  auto folder = testing::TempDir() + "uploads" + std::to_string(getpid());
  Loop loop;
  int port = acceptUploads(loop, "127.0.0.1", 0, folder);
  int busyPort = acceptUploads(loop, "127.0.0.1", 0, folder, {.memory = 100'000});
  int fullPort = acceptUploads(loop, "127.0.0.1", 0, folder, {.freeDisk = uint64_t(1) << 60});
  std::thread thread([&] { loop.run(); });
  // Uses `port` by reference, so assigning to it below directs later requests to another port.
  auto post = [&](const char* path, const HttpBody& body) {
    auto request = make<HttpRequest>(format("http://127.0.0.1:{0}/{1}", port, path), "POST");
    request->body = body;
    request->start();
    while (!request->done()) std::this_thread::yield();
    return request->status();
  };
  Bytes picture;
  picture.resize(300'000);
  auto photo = [&](const char* id) { return HttpBody::multipart({{"file", picture, id, "image/png"}}); };
  EXPECT_EQ(post("api/image", photo("123")), 200);
  EXPECT_EQ(engine::files::read(folder + "/photos/123").size(), picture.size());
  EXPECT_EQ(post("api/image", photo("123")), 404) << "nobody may replace a photo";
  EXPECT_EQ(post("api/image", photo("../123")), 404);
  EXPECT_EQ(post("errorreport/upload", HttpBody::multipart({{"desc", picture}, {"screenshot.jpg", picture}})), 200);
  // One report with two parts becomes two files.
  EXPECT_EQ(engine::files::list(folder + "/reports", true).size(), 2);
  EXPECT_EQ(post("other", photo("124")), 404);

  port = busyPort;
  // 300,000 bytes exceed the limit of 100,000. If refused uploads left their bytes in the count,
  // the smaller photo below might find no room.
  for (int i = 0; i < 2; ++i) EXPECT_NE(post("api/image", photo("124")), 200);
  picture.resize(50'000);
  EXPECT_EQ(post("api/image", photo("124")), 200) << "refused uploads must not count";
  // This port demands 2^60 free bytes, more than the disk has.
  port = fullPort;
  EXPECT_EQ(post("api/image", photo("125")), 404);
  // Photos 123 and 124; the refused ones left no file.
  EXPECT_EQ(engine::files::list(folder + "/photos").size(), 2);
  // run() has to end before the thread can be joined.
  loop.stop();
  thread.join();
  std::filesystem::remove_all(folder);
}

}  // namespace host
