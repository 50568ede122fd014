#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace engine {
class RawImage;
class VideoPlayer;
}  // namespace engine

namespace Kelvo {

class Video : public Component {};  // only marks a node of a scene

// Plays the video of a race. Another node stands by until the video is ready, and remains if there is none.
class VideoClip : public Component {
 public:
  Live<VideoPlayer> videoPlayer;  // null for the one of this node
  Live<RawImage> movieClip;
  Live<Node> standBy;
  Text assetBundle = "video", filePathFormat = "video/{0}.mp4";
  FIELDS(videoPlayer, movieClip, standBy, assetBundle, filePathFormat)

  void Play(RaceType raceType);
  void StandBy(bool on);
  // Both play a video as soon as it is ready: a downloaded file, or one in the archive `assetBundle`.
  void LoadFromLocalFile(const Text& filePath);
  void LoadFromAssetBundle(const Text& filePath);
  void onWake() override;
  void onFrame() override;

 private:
  static constexpr float checkTime = 0.5f;  // between checks whether the video is ready
  void load(const Text& path, Bytes file = {});

  Text loading_;  // path of the video; absent if none is being loaded
  float untilCheck_ = 0;
};

}  // namespace Kelvo
