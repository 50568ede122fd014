#include <gmock/gmock.h>

#include <algorithm>
#include <thread>

#include "engine/play/VideoPlayer.h"
#include "engine/scene/SceneTest.h"

namespace engine {
namespace {

struct VideoTest : SceneTest {
  // Runs a frame once the background thread had time for its work.
  void step(float seconds) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    frame(seconds);
  }
  bool waitUntilPrepared() {
    for (int i = 0; i < 1000 && !player.isPrepared(); ++i) step(0.01f);
    return player.isPrepared();
  }
  // Returns the letter of the brightest channel.
  char colour() {
    auto& pixels = player.picture()->pixels();
    return "rgb"[std::max_element(pixels.begin(), pixels.begin() + 3) - pixels.begin()];
  }
  const Text path = "engine/play/Video_test.mp4";  // a red, a green and a blue picture, of 0.1 s each
  Node& node = create("player");
  VideoPlayer& player = node.add<VideoPlayer>();
};

TEST_F(VideoTest, RepeatsItsPicturesInGameTime) {
  player.prepare(path);
  ASSERT_TRUE(waitUntilPrepared());
  step(1);
  EXPECT_EQ(colour(), 'r');  // waits for play()
  player.play();
  std::string shown = "r";
  for (int i = 0, since = 0; i < 1000 && shown.size() < 8; ++i, ++since) {
    step(0.05f);
    if (colour() == shown.back()) continue;
    shown += colour();
    EXPECT_GE(std::exchange(since, 0), 1);  // each for two frames
  }
  EXPECT_EQ(shown, "rgbrgbrg");

  auto still = player.picture();
  node.setActive(false);
  step(1);
  node.setActive(true);
  frameTime.timeScale = 0;
  step(1);
  EXPECT_EQ(player.picture(), still);
}

TEST_F(VideoTest, LogsWhyAFileCannotBePlayed) {
  auto whole = files::read(path), cut = whole, other = whole;
  cut.resize(whole.size() - 10);
  auto text = textOf(whole);
  other[int(text.find("avc1", text.find("stsd")))] = 'x';  // the name of the format
  struct {
    const char* path;
    Bytes file;
    const char* reason;
  } cases[] = {{"missing.mp4", {}, "Can't open missing.mp4: No such file or directory"},
               {"cut.mp4", cut, "the file is incomplete"},
               {"other.mp4", other, "the video isn't encoded as H.264"},
               {"text.mp4", {'t', 'e', 'x', 't'}, "Invalid data found when processing input"}};
  for (auto& [name, file, reason] : cases) {
    player.prepare(path);
    player.prepare(name, file);  // the video before it ends
    std::vector<std::string> lines;
    for (int i = 0; i < 1000 && lines.empty(); ++i) {
      step(0.01f);
      lines = log.take();
    }
    EXPECT_THAT(lines, testing::ElementsAre("W The video " + std::string(name) + " can't be played: " + reason));
    for (int i = 0; i < 10; ++i) step(0.1f);
    EXPECT_FALSE(player.isPrepared());
    EXPECT_TRUE(log.take().empty());
  }
  player.prepare(path);
  EXPECT_TRUE(waitUntilPrepared());
}

}  // namespace
}  // namespace engine
