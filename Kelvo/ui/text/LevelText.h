#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

std::string levelText(int level);  // "Lv.5", in the player's language

}  // namespace Kelvo
