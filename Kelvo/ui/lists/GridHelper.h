#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo::GridHelper {

void ClearGrid(Node& grid);  // its children are gone when it returns

}  // namespace Kelvo::GridHelper
