#pragma once
#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/base/Enum.h"
#include "TovakCoreLib/base/Fields.h"

namespace engine {
using namespace TovakCoreLib;
}
