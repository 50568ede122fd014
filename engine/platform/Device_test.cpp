/*
 * Checks the desktop's device properties and services, then the test doubles that can replace
 * them. Picker replies travel through the queue of posted work, so a test has to call runPosted()
 * until they arrive. The tests change process-wide state such as environment variables,
 * application() and the data folder, and put it back before they end.
 */
#include "engine/platform/Device.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <optional>
#include <thread>

#include "engine/platform/Files.h"
#include "engine/platform/TestDevice.h"
#include "engine/platform/Threads.h"

namespace engine {
namespace {

// Changes an environment variable, or removes it, until the end of the scope.
struct Environment {
  Environment(const char* name, const char* value) : name(name) {
    // Copied into a string, because changing the variable can invalidate the pointer from
    // getenv(). An absent variable stays distinct from an empty one, so the destructor removes it
    // again.
    if (auto* old = getenv(name)) before = old;
    set(value);
  }
  ~Environment() { set(before ? before->c_str() : nullptr); }
  void set(const char* value) const { value ? setenv(name, value, 1) : unsetenv(name); }
  const char* name;
  std::optional<std::string> before;
};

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
  // The encoding after "." and the modifier after "@" are dropped, and "_" becomes "-". "C" names
  // no language, so en-US is expected.
  const std::pair<const char*, const char*> cases[] = {
      {"ko_KR.UTF-8", "ko-KR"}, {"pt_BR@euro", "pt-BR"}, {"th", "th"}, {"C.UTF-8", "en-US"}};
  for (auto [set, expected] : cases) {
    Environment locale("LC_ALL", set);
    EXPECT_EQ(device().locale(), expected);
  }
}

TEST(Services, DesktopOpensItsFileDialogOrReadsAFolder) {
  std::string folder = testing::TempDir() + "engine_gallery" + std::to_string(getpid());
  files::remove(folder);
  files::setDataFolder(folder);
  // Found first in PATH, this script replaces the real dialog. The path that it prints becomes the
  // reply.
  files::write(folder + "/zenity", "#!/bin/sh\n[ \"$1\" = --file-selection ] && echo \"/photos/my cat.png\"\n");
  std::filesystem::permissions(folder + "/zenity", std::filesystem::perms::owner_all);
  Environment path("PATH", (folder + ":" + getenv("PATH")).c_str());
  List<Text> picked = empty;
  auto pick = [&](PictureSource source) {
    return services().pictures->pick(source, "Select", [&](Text path) { picked.add(path); });
  };
  auto wait = [&](int replies) {
    // Only runPosted() adds replies, so the count must still be too low here. The loop gives up
    // after 500 rounds of 10 ms, about 5 seconds.
    EXPECT_TRUE(picked.size() < replies) << "replies must arrive in a later frame";
    for (int i = 0; i < 500 && picked.size() < replies; ++i) {
      runPosted();
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  };
  EXPECT_EQ(pick(PictureSource::Camera), Permission::Denied);
  {
    Environment display("DISPLAY", ":9");
    EXPECT_EQ(pick(PictureSource::Gallery), Permission::Granted);
    wait(1);
  }
  // Without a display, pick() lists the gallery folder during the call. The first pick therefore
  // replies with an absent path, and the second, made after the picture is written, with its path.
  Environment noDisplay("DISPLAY", nullptr), noWayland("WAYLAND_DISPLAY", nullptr);
  pick(PictureSource::Gallery);
  files::write(folder + "/gallery/me.png", "picture");
  pick(PictureSource::Gallery);
  wait(3);
  EXPECT_EQ(picked, (List<Text>{"/photos/my cat.png", Text(), Text(folder + "/gallery/me.png")}));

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
  // Releases the last Ref, so the page's destructor resets `shown`.
  page = nullptr;
  EXPECT_FALSE(TestWebPage::shown);
}

}  // namespace
}  // namespace engine
