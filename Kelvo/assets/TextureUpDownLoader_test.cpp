/*
 * Tests the picture loader against a local server whose answer depends on the path, with a clock
 * that the tests move by hand. Callbacks append "yes " or "no " to a text, so that a test can
 * check how many results arrived, in which order, and whether they came before the call returned.
 * The number of requests shows what was served from memory or from files.
 */
#include "Kelvo/assets/TextureUpDownLoader.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <atomic>
#include <thread>

#include "engine/net/TestServer.h"
#include "engine/ui/Image.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/KelvoTest.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/util/Base64.h"

namespace Kelvo {
namespace {

using testing::Contains;
using testing::HasSubstr;

struct PicturesTest : KelvoTest {
  // Sends the stored pictures and the index to the folder of this test.
  PicturesTest() { files::setDataFolder(blankDevice.folder + "/app"); }

  // The path "3" returns a picture that is three pixels wide.
  TestServer::Response answer(const std::string& request) {
    ++requests;
    auto path = TestServer::pathOf(request);
    // Never gives an answer, so the client has to time out.
    if (path == "silent") return {"", false};
    if (path == "broken") return {"HTTP/1.1 500 Broken\r\nContent-Length: 0\r\n\r\n"};
    if (path == "text") return {TestServer::ok("<html>")};
    if (path.starts_with("upload")) {
      uploaded = request;
      // Any other upload path gets a line break after "OK", which must not pass as a confirmation.
      return {TestServer::ok(path == "upload" ? "OK" : "OK\n")};
    }
    return {TestServer::ok(textOf(make<Texture>(std::stoi(path), 1)->toPng()))};
  }
  static TextureUpDownLoader& loader() { return *TextureUpDownLoader::Instance; }
  // Loses the pictures in memory, so that the new module has to rely on the index and the files.
  void restart() {
    ModuleManager::ReleaseModule<TextureUpDownLoader>();
    frame(0);
    module<TextureUpDownLoader>();
  }
  Image& image() { return create("image").add<Image>(); }
  Callback<bool> recordResult() {
    return [this](bool success) { results += success ? "yes " : "no "; };
  }
  std::string takeResults() { return std::exchange(results, {}); }
  // Runs frames until enough results are there. Each result ends with a space, so the spaces are
  // counted. A pace above 0 lets game time pass, which timeouts need.
  std::string wait(float pace = 0, int answers = 1) {
    while (std::ranges::count(results, ' ') < answers) {
      frame(pace);
      std::this_thread::yield();
    }
    return takeResults();
  }
  // Pictures differ in width, which tells them apart; 0 means that none is shown.
  static float width(Image& image) { return image.sprite() ? image.sprite()->shape().width : 0; }
  std::string file(std::string_view name) const { return blankDevice.folder + "/DownTextures/" + std::string(name); }

  std::atomic<int> requests = 0;
  std::string results, uploaded;
  FixedClock clock;
  // Declared last and so destroyed first: its handler uses the members above.
  TestServer server{[this](auto& request) { return answer(request); }};
};

TEST_F(PicturesTest, AreDownloadedOnceAndDeletedAfterSevenDays) {
  module<TextureUpDownLoader>();
  auto& shown = image();
  loader().LoadNoticeData(shown, 5, server.url("3"), recordResult());
  EXPECT_FALSE(shown.node().active());
  EXPECT_EQ(wait(), "yes ");
  EXPECT_TRUE(shown.node().active());
  EXPECT_EQ(width(shown), 3);
  EXPECT_EQ(shown.sprite()->shape().pivotX, 0);
  loader().LoadNoticeData(shown, 5, server.url("3"), recordResult());
  // Already there without waiting, since the picture is in memory.
  EXPECT_EQ(takeResults(), "yes ");

  // Exactly at the limit, the file must survive the restart.
  clock.pass(TextureUpDownLoader::OldFileOffsetSec);
  restart();
  auto& again = image();
  loader().LoadNoticeData(again, 5, server.url("3"), recordResult());
  EXPECT_EQ(takeResults(), "yes ");
  EXPECT_EQ(width(again), 3);
  // The restart and the repeated requests were served without the server.
  EXPECT_EQ(requests, 1);

  // A new URL under the same key must replace the stored picture.
  loader().LoadNoticeData(again, 5, server.url("4"), recordResult());
  EXPECT_EQ(wait(), "yes ");
  EXPECT_EQ(width(again), 4);
  // One second past the limit. The file stays until the index is read again.
  clock.pass(TextureUpDownLoader::OldFileOffsetSec + 1);
  EXPECT_TRUE(files::exists(file("ND_5.tmp")));
  restart();
  EXPECT_FALSE(files::exists(file("ND_5.tmp")));
}

TEST_F(PicturesTest, OnlyTheFirstImageReceivesADownload) {
  module<TextureUpDownLoader>();
  auto &first = image(), &second = image(), &cell = image();
  loader().LoadEventData(first, 1, server.url("3"), recordResult());
  loader().LoadEventData(second, 1, server.url("3"), recordResult());
  // Only one result comes: the callback of the second request was dropped.
  EXPECT_EQ(wait(), "yes ");
  EXPECT_EQ(width(first), 3);
  EXPECT_FALSE(second.node().active());

  loader().LoadEventData(cell, 2, server.url("2"), recordResult());
  // This picture is in memory and appears at once. The download for entry 2 still ends with "yes
  // ", but must not overwrite the cell.
  loader().LoadEventData(cell, 1, server.url("3"), nullptr);  // the cell now shows another entry
  EXPECT_EQ(wait(), "yes ");
  EXPECT_EQ(width(cell), 3);

  auto& closed = image();
  loader().LoadEventData(closed, 4, server.url("4"), recordResult());
  destroy(closed.node());
  // The download belongs to the destroyed image, so this one takes its place, while the first
  // callback still reports the result.
  loader().LoadEventData(second, 4, server.url("4"), nullptr);
  EXPECT_EQ(wait(), "yes ");
  EXPECT_EQ(width(second), 4) << "must load although the first cell was destroyed";
}

TEST_F(PicturesTest, RetriesEachDownloadThreeTimes) {
  module<TextureUpDownLoader>();
  auto &one = image(), &other = image();
  loader().LoadEventData(one, 1, server.url("broken"), recordResult());
  loader().LoadEventData(other, 2, server.url("broken"), recordResult());
  EXPECT_EQ(wait(0, 2), "no no ");
  // Two downloads with one request and three repetitions each.
  EXPECT_EQ(requests, 8);
  // After a failure the image is shown again, but empty.
  EXPECT_TRUE(one.node().active());
  EXPECT_FALSE(one.sprite());

  loader().LoadEventData(one, 3, server.url("silent"), recordResult());
  // Frames have to advance the time here, or the silent request wouldn't time out.
  EXPECT_EQ(wait(1), "no ");
}

TEST_F(PicturesTest, StoresNoInvalidPicture) {
  module<TextureUpDownLoader>();
  auto& shown = image();
  loader().LoadEventData(shown, 1, server.url("3"), recordResult());
  wait();
  loader().LoadEventData(shown, 1, server.url("text"), recordResult());
  // The server answers properly, but with text that can't be decoded.
  EXPECT_EQ(wait(), "no ");
  EXPECT_FALSE(shown.sprite());
  EXPECT_FALSE(files::exists(file("ED_1.tmp")));  // the picture of the old URL is deleted, too
  loader().LoadEventData(shown, 1, "", recordResult());
  // An empty URL fails before the call returns.
  EXPECT_EQ(takeResults(), "no ");

  loader().LoadEventData(shown, 1, server.url("3"), recordResult());
  wait();
  // The index still lists this file under the right URL, so the loader tries it first. That
  // attempt fails and clears the URL, and the second request downloads the picture again.
  files::write(file("ED_1.tmp"), "damaged");
  restart();
  loader().LoadEventData(shown, 1, server.url("3"), recordResult());
  EXPECT_EQ(takeResults(), "no ");
  loader().LoadEventData(shown, 1, server.url("3"), recordResult());
  EXPECT_EQ(wait(), "yes ");
}

TEST_F(PicturesTest, SkipsDamagedEntriesOfTheIndex) {
  auto entry = [&](std::string_view url, std::string_view rest) { return toBase64(bytesOf(url)) + std::string(rest); };
  // Chosen because its Base64 form contains a slash, which the next line makes sure of.
  std::string address = "http://a/ab?c";
  ASSERT_THAT(toBase64(bytesOf(address)), HasSubstr("/"));
  // In order: invalid Base64, missing fields, an unknown type, a time that isn't a number, an
  // empty entry, and a valid one whose type is in lower case. Only the last may be used.
  files::write(file("TDindexfile.txt"), "%%/GuildMark/GM_1/1577836800;x;" + entry("x", "/Nothing/GM_2/1577836800") +
                                            ";" + entry("x", "/GuildMark/GM_3/soon") + ";;" +
                                            entry(address, "/eventdata/ED_4/1577836800"));
  files::write(file("ED_4.tmp"), make<Texture>(6, 1)->toPng());
  module<TextureUpDownLoader>();
  auto& shown = image();
  loader().LoadEventData(shown, 4, address, recordResult());
  // Comes at once, so the picture was read from the file that the index names.
  EXPECT_EQ(takeResults(), "yes ");
  EXPECT_EQ(width(shown), 6);
}

TEST_F(PicturesTest, LoadsPhotosFromTheConfiguredRegion) {
  auto editions = make<KelvoBuildSetting>();
  auto setting = editions->settings.add(make<KelvoBuildSetting::Setting>());
  setting->photoRegion = make<AwsRegion>();
  // A folder takes the place of the web address, so the photos are read from local files.
  setting->photoRegion->cloudFrontBaseUrl = blankDevice.folder + "/photos";
  KelvoBuildSetting::setInstance(editions);
  // The last one is wider than the 1024 pixels allowed for players' pictures.
  for (auto& [photo, width] : {std::pair("/photos/76", 4), {"/photos/77", 5}, {"/photos/78", 2000}})
    files::write(blankDevice.folder + photo, make<Texture>(width, 1)->toPng());
  auto recordPicture = [&](const Ref<Texture>& picture) { results += picture ? "yes " : "no "; };
  module<TextureUpDownLoader>();
  auto &photo = image(), &mark = image();
  // Team 0 has no photo: nothing is loaded and no callback runs. The next call returns false only
  // because its photo isn't there yet.
  EXPECT_FALSE(loader().LoadUserLicense(photo, 0, 77, recordResult()));
  EXPECT_FALSE(loader().LoadUserLicense(photo, 9, 77, recordResult()));
  EXPECT_TRUE(photo.node().active());
  loader().LoadGuildMark(mark, 0, 77);
  EXPECT_TRUE(mark.node().active());
  EXPECT_EQ(wait(), "yes ");
  EXPECT_EQ(width(photo), 5);
  // The keys "GM_9" and "UL_9" must not be mixed up.
  loader().LoadGuildMark(mark, 9, 76, recordPicture);  // of a guild with the same number
  EXPECT_FALSE(mark.node().active());
  EXPECT_EQ(wait(), "yes ");
  EXPECT_EQ(width(mark), 4);
  // Returns true this time, as the photo is in memory.
  EXPECT_TRUE(loader().LoadUserLicense(photo, 9, 77, recordResult()));
  EXPECT_EQ(width(photo), 5);

  // Discards the "yes " of the request above.
  takeResults();
  loader().LoadUserLicense(photo, 10, 78, recordResult());
  loader().LoadGuildMark(mark, 10, 78, recordPicture);
  EXPECT_EQ(wait(0, 2), "no no ") << "pictures of cheating players could fill the memory";
  // The setting is global and would otherwise reach later tests.
  KelvoBuildSetting::setInstance(nullptr);
}

TEST_F(PicturesTest, UploadSucceedsOnlyIfTheServerConfirmsIt) {
  // Any component will do; it only runs the routine.
  auto& host = create("host").add<Image>();
  for (auto* path : {"upload", "upload2", "broken", "silent"}) {
    auto upload = host.start(TextureUpDownLoader::UploadBuf(server.url(path), {1, 2, 3}, 77, recordResult()));
    while (!upload->done()) {
      frame(path == std::string("silent") ? 1 : 0);
      std::this_thread::yield();
    }
    EXPECT_TRUE(upload->done());
    // Failed uploads leave the results empty, since the callback runs only on success.
    EXPECT_EQ(takeResults(), path == std::string("upload") ? "yes " : "") << path;
  }
  EXPECT_THAT(uploaded, HasSubstr("name=\"file\"; filename=\"77\""));
  EXPECT_THAT(uploaded, HasSubstr("image/png"));
  EXPECT_THAT(log.take(), Contains("Photo upload failed url:" + server.url("silent").str() + " filesize:3"));
}

}  // namespace
}  // namespace Kelvo
