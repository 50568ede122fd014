#pragma once
#include <cstdint>

namespace TovakCoreLib {

// Time as the frame at hand sees it: one value for the whole frame, in seconds. Who runs the frames sets it.
struct FrameTime {
  int64_t frame = 0;
  float delta = 0;          // of game time since the last frame
  float unscaledDelta = 0;  // of real time
  float smoothDelta = 0;    // `delta` without its jitter
  double game = 0;          // game time since the start
  double sinceStart = 0;    // real time, which runs on while the device sleeps
  float timeScale = 1;      // game seconds in a real one, from the next frame on; 0 halts the game
};
inline FrameTime frameTime;

}  // namespace TovakCoreLib
