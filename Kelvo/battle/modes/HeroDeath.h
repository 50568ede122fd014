#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/tasks/Routine.h"

namespace Kelvo {
class DiePopUp;
}

// What is the same in all modes when the hero dies.
namespace Kelvo::HeroDeath {

void letGo();                        // of his quest, and of the stick
Routine tell(Live<DiePopUp> popUp);  // three seconds after the sound; a question that was open goes

}  // namespace Kelvo::HeroDeath
