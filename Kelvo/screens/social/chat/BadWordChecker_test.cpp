/*
 * Tests the forbidden words against a local server that can break in two ways: `broken` fails just
 * the list, `away` fails all requests. The test restarts the module several times on the same data
 * folder, so words found after a restart without the server must come from the stored file. The
 * steps build on each other and need their order.
 */
#include "Kelvo/screens/social/chat/BadWordChecker.h"

#include <atomic>
#include <thread>

#include "engine/net/TestServer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"

namespace Kelvo {
namespace {

struct BadWordTest : KelvoTest {
  BadWordTest() {
    files::setDataFolder(blankDevice.folder + "/app");
    auto lists = blankDevice.folder + "/lists";
    // Words after the "//Name" line apply to names only: "toad" is forbidden in chat, while "king"
    // is allowed there but not in a name.
    files::write(lists + "/badworddata.txt", "toad\n//Name\nking\n");
    FileSystemDataProvider::addAssetBundleFolder(BadWordMain::bundlePath, lists);
    auto& versions = create("versions").add<VersionCheckModule>();
    // Set by hand, since the checker finds the server's address through Instance.
    VersionCheckModule::Instance = versions;
    versions.serverstatus = make<ServerStatus>();
    versions.serverstatus->ServerInfo = make<ServerInfoStatus>();
    versions.serverstatus->ServerInfo->BadWordInfoURL = host.url("info");
  }
  // Restarts the module, and waits until `heard` returns true.
  BadWordChecker& start(const std::function<bool(BadWordChecker&)>& heard) {
    // Releasing the old module makes the call below create a new one, which has to load its words
    // again.
    ModuleManager::ReleaseModule<BadWordChecker>();
    frame(0);
    auto& words = module<BadWordChecker>();
    // Frames let the download go on, as Init doesn't wait for it. A condition that is true at once
    // returns before any frame of this loop.
    while (!heard(words)) {
      frame(0);
      std::this_thread::yield();
    }
    return words;
  }
  bool logged(const char* text) {
    for (auto& line : log.take())
      if (line.find(text) != line.npos) return true;
    return false;
  }
  static std::string failure() { return "HTTP/1.1 500 Broken\r\nContent-Length: 5\r\n\r\nthere"; }

  // Atomic because the server's handler uses these while the test reads or changes them.
  std::atomic<int> lists = 0;  // number of requests for the list
  std::atomic<bool> broken = true, away = false;
  TestServer host{[this](const std::string& request) -> TestServer::Response {
    if (away) return {failure()};
    if (TestServer::pathOf(request) == "info")
      return {TestServer::ok(format(R"({"version": "2", "extendurl": "{0}"})", host.url("list")))};
    // Any path other than "info" counts as a request for the list.
    ++lists;
    return {broken ? failure() : TestServer::ok("newt\n")};
  }};
};

TEST_F(BadWordTest, StoresWordsThatTheServerAdds) {
  // The description arrives but the list fails, so the logged warning marks the end of the
  // attempt.
  auto& first = start([&](auto&) { return logged("Can't download the list of bad words"); });
  // Spaces and capitals don't hide a word.
  EXPECT_TRUE(first.checkBadWordChat("a T o a d!"));
  EXPECT_FALSE(first.checkBadWordChat("there")) << "an error page must not be used as a list";
  EXPECT_FALSE(first.checkBadWordChat("king"));
  EXPECT_EQ(first.checkBadWordName("Kingfisher"), "king");
  EXPECT_TRUE(first.checkBadWordName("Ann").isEmpty());
  EXPECT_EQ(first.checkAndConverter("my toad"), "my ****");

  broken = false;
  start([](auto& words) { return words.checkBadWordChat("newt"); });
  // One failed request from the first start and one successful request from the second.
  EXPECT_EQ(lists, 2);
  // The file starts with the length 5, for the four letters of "newt" and the line break.
  EXPECT_EQ(files::readText(blankDevice.folder + "/DownTextures/BadWordsExtend.txt"), "\5newt\n");

  away = true;
  auto offline = [this]() -> BadWordChecker& { return start([](auto&) { return true; }); };
  EXPECT_TRUE(offline().checkBadWordChat("newt")) << "must use the stored list while offline";
  std::string longWord(300, 'x');  // its length takes two bytes
  // Each call of offline() restarts the module, so the next check reads back what this one has
  // stored.
  offline().updateFromServer(longWord, "3");
  EXPECT_TRUE(offline().checkBadWordChat(longWord));
  // The file now holds a length of 0, which must read back as no words instead of an error.
  offline().updateFromServer("", "4");
  EXPECT_FALSE(offline().checkBadWordChat(longWord)) << "an empty list must remove all additional words";
}

}  // namespace
}  // namespace Kelvo
