#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo::GridHelper {

void ClearGrid(Node& grid);                // its children are gone when it returns
void show(Live<Component> grid, bool on);  // with the view that it scrolls in

}  // namespace Kelvo::GridHelper
