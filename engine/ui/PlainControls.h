#pragma once
#include "engine/scene/Node.h"

namespace engine {

// Look of a control in a plain template; its texts show what the node's name says.
void addPlainLook(Node& node);

// For a node of a drawn template: the parts that its classes add by their `plain`.
void addPlainParts(Node& node);

Text captionOf(std::string_view name);  // "Auto select" of "Btn_AutoSelect"

// Between the edge of a window's panel and what stands in it.
inline constexpr float panelEdge = 12;

}  // namespace engine
