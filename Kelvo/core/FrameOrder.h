#pragma once
#include "TovakCoreLib/base/Enum.h"

namespace Kelvo {

// Order in which components are updated within a frame, in both onFrame and onLateFrame:
//   static constexpr auto frameOrder = FrameOrder::Messages;
// For example, the simulation runs after the network messages were handled, and displays above heads are placed after
// the camera has moved.
ENUM(FrameOrder, Messages = -3, Simulation = -2, MainScreen = -1, Others = 0, Pets, CarriedFlags, Camera, GroundKeepers,
     OverheadDisplays, LiftedParts);

}  // namespace Kelvo
