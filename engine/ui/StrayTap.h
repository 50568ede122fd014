#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "TovakCoreLib/math/Vector2.h"

// When a tap closes a window, the second tap of a double tap would press what was behind it. The EventSystem doesn't
// count such a stray tap as a click.
namespace engine::StrayTap {

// Longest time between the taps of a double tap, in seconds. Window::run() sets it. It is 0 in tests, which tap faster
// than people.
inline double& pause = resetAtStart(0.0);

// Call this before the handlers of the click, since they may close or destroy the node.
void onClick(Live<Node> node, const Vector2& pos);

// Returns whether a tap at this position would be a stray one: soon after a click there, whose node has disappeared.
bool isLikely(const Vector2& pos);

}  // namespace engine::StrayTap
