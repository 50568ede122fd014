#pragma once
#include "TovakCoreLib/base/Enum.h"

namespace Kelvo {

// Order of components within a frame, in onFrame as in onLateFrame:
//   static constexpr auto frameOrder = FrameOrder::Messages;
// What counts is that the ones before are done: the simulation has heard what came over the network, and what hangs
// over a head follows a camera that has moved already.
ENUM(FrameOrder, Messages = -3, Simulation = -2, MainScreen = -1, Others = 0, Pets, CarriedFlags, Camera, GroundKeepers,
     OverheadDisplays, LiftedParts);

}  // namespace Kelvo
