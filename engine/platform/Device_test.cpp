#include "engine/platform/Device.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/platform/Files.h"
#include "engine/platform/TestDevice.h"
#include "engine/platform/Threads.h"

namespace engine {
namespace {

TEST(Device, DesktopProvidesItsProperties) {
  auto& desktop = device();
  for (auto& fact : {desktop.model(), desktop.system(), desktop.processor(), desktop.locale(), desktop.timeZone()})
    EXPECT_FALSE(fact.isEmpty());
  EXPECT_GT(desktop.memoryMb(), 100);
  EXPECT_GE(desktop.battery(), 0);
  EXPECT_LE(desktop.battery(), 1);

  Text id = desktop.id().reveal();
  EXPECT_EQ(id, desktop.id().reveal());
  application().id = "another";
  EXPECT_NE(id, desktop.id().reveal());
  application() = {};

  desktop.setClipboard("copied");
  EXPECT_EQ(desktop.clipboard(), "copied");
}

TEST(Device, LocaleFollowsTheEnvironment) {
  const std::pair<const char*, const char*> cases[] = {
      {"ko_KR.UTF-8", "ko-KR"}, {"pt_BR@euro", "pt-BR"}, {"th", "th"}, {"C.UTF-8", "en-US"}};
  std::string old = getenv("LC_ALL") ? getenv("LC_ALL") : "";
  for (auto [set, expected] : cases) {
    setenv("LC_ALL", set, 1);
    EXPECT_EQ(device().locale(), expected);
  }
  old.empty() ? unsetenv("LC_ALL") : setenv("LC_ALL", old.c_str(), 1);
}

TEST(Services, DesktopGalleryIsAFolder) {
  std::string folder = testing::TempDir() + "engine_gallery" + std::to_string(getpid());
  files::remove(folder);
  files::setDataFolder(folder);

  List<Text> picked = empty;
  auto keep = [&](Text path) { picked.add(path); };
  EXPECT_EQ(services().pictures->pick(PictureSource::Gallery, "Select", keep), Permission::Granted);
  files::write(folder + "/gallery/me.png", "picture");
  services().pictures->pick(PictureSource::Gallery, "Select", keep);
  EXPECT_EQ(services().pictures->pick(PictureSource::Camera, "Select", keep), Permission::Denied);
  EXPECT_TRUE(picked.isEmpty());  // replies arrive in the next frame
  runPosted();
  EXPECT_EQ(picked, (List<Text>{Text(), Text(folder + "/gallery/me.png")}));

  files::setDataFolder("");
  files::remove(folder);
}

TEST(Services, TestPlatformReplacesTheServices) {
  TestPlatform platform;
  auto task = services().push->subscribe("newsA");
  EXPECT_FALSE(task->done());
  platform.push->requests.first().task->end(true);
  EXPECT_TRUE(task->succeeded());

  auto page = services().webPage();
  List<Text> messages = empty;
  auto listening = page->onMessage.listen([&](Text message, Text from) { messages.add(from + " " + message); });
  page->open("https://news.example");
  TestWebPage::shown->onMessage.raise("app://close", "https://news.example/today");
  EXPECT_EQ(messages, List<Text>{"https://news.example/today app://close"});
  page = nullptr;
  EXPECT_FALSE(TestWebPage::shown);
}

}  // namespace
}  // namespace engine
