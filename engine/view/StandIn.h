#pragma once
#include "engine/view/Renderer.h"

namespace engine {

// Placeholder for missing art: a capsule whose nose shows its direction, a box, or an arrow.
ENUM(StandIn, Unit, Object, Projectile);

// Returns a shared mesh of one unit's height or length, which is placed at its node's position and faces forwards.
const Ref<Mesh>& standInMesh(StandIn kind);

// Adds a placeholder to the node, with its own material.
MeshRenderer& addStandIn(Node& node, StandIn kind, const Colour& colour);

}  // namespace engine
