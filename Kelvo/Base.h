#pragma once
#include "engine/Base.h"
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {
using namespace engine;
using namespace KelvoBattleLib;
}  // namespace Kelvo
