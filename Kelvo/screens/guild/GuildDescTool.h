#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

namespace GuildDescTool {
inline Text buildMemberType(int /*memberType*/) { return ""; }
}  // namespace GuildDescTool

}  // namespace Kelvo
