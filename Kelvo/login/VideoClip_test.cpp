/*
 * Checks that a video from a file or an archive appears once it is prepared, and not before. The
 * fixture stores a real video for one race and builds a clip with its two child nodes.
 */
#include "Kelvo/login/VideoClip.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/play/VideoPlayer.h"
#include "engine/ui/Image.h"
#include "Kelvo/assets/TestArchives.h"
#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

struct VideoClipTest : KelvoTest {
  VideoClipTest() {
    files::write(blankDevice.folder + "/customassetbundles/video/Crusader.mp4", video);
    auto& node = create("clip");
    node.add<VideoPlayer>();
    clip = node.add<VideoClip>();
    clip->movieClip = create("movie", &node).add<RawImage>();
    clip->standBy = create("stand-by", &node);
    clip->StandBy(true);
  }
  bool plays() const {
    // Exactly one of the two nodes may be visible, whenever a test looks.
    EXPECT_NE(clip->standBy->active(), clip->movieClip->node().active());
    return clip->movieClip->node().active() && clip->movieClip->texture;
  }
  // Returns false if the video doesn't play within five seconds of game time.
  bool waitUntilItPlays() {
    for (int i = 0; i < 100 && !plays(); ++i) {
      // 100 frames of 0.05 seconds make the five seconds. The pause gives the player real time to
      // prepare the video.
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      frame(0.05f);
    }
    return plays();
  }
  const Bytes video = files::read("engine/play/Video_test.mp4");
  Live<VideoClip> clip;
};

TEST_F(VideoClipTest, StandsByUntilTheVideoOfTheRaceIsReady) {
  // Saint has no file, so the second call has to replace a request that can't succeed.
  for (auto* race : {"Saint", "Crusader"}) {  // a player who changes their mind
    clip->Play(RaceType(race));
    frame(0.01f);
    EXPECT_FALSE(plays());
  }
  EXPECT_TRUE(waitUntilItPlays());
  // The video of Crusader is still playing here and has to disappear.
  clip->Play(RaceType("Saint"));  // has no video
  EXPECT_FALSE(waitUntilItPlays());
}

TEST_F(VideoClipTest, PlaysAVideoOfAnArchive) {
  clip->LoadFromAssetBundle("video/Crusader.mp4");
  EXPECT_THAT(log.take(), testing::Contains("E AssetBundle Manger is NULL!"));
  TestArchives::with(pack({{"assets/data/video/Crusader.mp4", textOf(video)}}));
  clip->LoadFromAssetBundle("video/Crusader.mp4");
  EXPECT_TRUE(waitUntilItPlays());
}

}  // namespace
}  // namespace Kelvo
