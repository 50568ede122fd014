#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

namespace TeamDescTool {
inline Text BuildTeamName(const Text& name, bool /*split*/) { return name; }
}  // namespace TeamDescTool

}  // namespace Kelvo
