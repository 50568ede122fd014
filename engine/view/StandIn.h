#pragma once
#include "engine/view/Renderer.h"

namespace engine {

// Stand-in for missing art: a capsule whose nose shows where it looks, a box, an arrow.
ENUM(StandIn, Unit, Object, Projectile);

// Of one unit's height, or length, standing on its node's place and looking forwards. The same for all that ask.
const Ref<Mesh>& standInMesh(StandIn kind);

// Puts one onto the node, in a material of its own.
MeshRenderer& addStandIn(Node& node, StandIn kind, const Colour& colour);

}  // namespace engine
