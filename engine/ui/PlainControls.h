#pragma once
#include "engine/scene/Node.h"

namespace engine {

// What a control of a plain template needs to be seen and used; its texts show the node's name.
void addPlainLook(Node& node);

}  // namespace engine
