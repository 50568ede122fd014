#pragma once
#include "engine/assets/Texture.h"
#include "engine/scene/Component.h"

namespace engine {

// Plays a video again and again, without its sound. It must be an MP4 file with H.264 video of at most 1920 x 1080
// pixels.
class VideoPlayer : public Component {
 public:
  static constexpr int frameOrder = -1000;  // runs early, so that other components show the current picture

  // Replaces the video, and loads the new one in the background. `file` is its content, if that is already in memory.
  // If it can't be played, the log says why, and isPrepared() remains false.
  void prepare(const Text& path, Bytes file = {});
  bool isPrepared() const { return bool(picture_); }
  // The current picture, for a RawImage. This is the first one until play() is called, and null until isPrepared().
  const Ref<Texture>& picture() const { return picture_; }
  void play() { plays_ = true; }

  void onFrame() override;

 private:
  class Stream;
  Ref<Stream> stream_;
  Ref<Texture> picture_;
  double time_ = 0;
  bool plays_ = false;
};

}  // namespace engine
