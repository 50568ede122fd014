#pragma once
#include <cstdint>

namespace TovakCoreLib {

// The time of the current frame, in seconds. All values stay the same during a frame, and are set by the main loop.
struct FrameTime {
  int64_t frame = 0;
  float delta = 0;          // game time since the last frame
  float unscaledDelta = 0;  // real time since the last frame
  float smoothDelta = 0;    // smoothed `delta`
  double game = 0;          // game time since the start
  double sinceStart = 0;    // real time since the start; includes the time that the device sleeps
  float timeScale = 1;      // game seconds per real second, from the next frame on; 0 pauses the game
};
inline FrameTime frameTime;

}  // namespace TovakCoreLib
