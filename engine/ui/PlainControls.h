#pragma once
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

// Adds the plain look of a control to its node. The captions are derived from the node's name.
void addPlainLook(Node& node);

// For nodes of drawn templates: adds the parts that the component classes create in their plain() functions.
void addPlainParts(Node& node);

Text captionOf(std::string_view name);  // returns "Auto select" for "Btn_AutoSelect"

// Names of buttons for the main action of a window, without prefix and in lower case. The first one in each group is
// highlighted. Set by the game.
inline std::vector<std::string_view> mainActions;

// Space between the edge of a window's panel and its content.
inline constexpr float panelEdge = 12;

}  // namespace engine
