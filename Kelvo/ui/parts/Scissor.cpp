/*
 * Clips a part to the screen in each late frame and makes it the camera's viewport.
 */
#include "Kelvo/ui/parts/Scissor.h"

#include <algorithm>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(Scissor)

void Scissor::SetScissorRect(Camera& camera, Box part) {
  auto cut = [](float& start, float& length) {
    // A start of -0.25 with length 1 becomes 0 with length 0.75.
    if (start < 0) length += std::exchange(start, 0.0f);
    length = std::min(1 - start, length);
  };
  cut(part.x, part.width);
  cut(part.y, part.height);
  camera.viewport = part;
  camera.cropsFullScreen = true;
}

void Scissor::onLateFrame() {
  if (auto camera = node().get<Camera>()) SetScissorRect(*camera, scissorRect);
}

}  // namespace Kelvo
