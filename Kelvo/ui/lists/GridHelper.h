#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo::GridHelper {

void ClearGrid(Node& grid);  // destroys all children immediately

}  // namespace Kelvo::GridHelper
