#pragma once
#include "engine/scene/Node.h"

namespace engine {

// What a control of a plain template needs to be seen and used: its texts show the node's name. The component is none
// for a node that is only named by a field. False for a class whose field list tells what it needs.
bool addPlainLook(Node& node, Component* component);

}  // namespace engine
