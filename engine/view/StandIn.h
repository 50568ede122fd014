#pragma once
#include "engine/view/Renderer.h"

namespace engine {

// Stand-in for missing art: a capsule whose nose shows where it looks, a box, an arrow.
ENUM(StandIn, Unit, Object, Projectile);

// Of one unit's height, or length, standing on its node's place and looking forwards. The same for all that ask.
const Ref<Mesh>& standInMesh(StandIn kind);

// Puts one onto the node, in a material of its own.
MeshRenderer& addStandIn(Node& node, StandIn kind, const Colour& colour);

// Ground from heights on a grid, row by row from its lower left corner, which is the place of the node. It throws no
// shadow and takes those of others.
Ref<Mesh> groundMesh(const List<float>& heights, int columns, float cell);
// Chequered, a field for each cell, so that one sees how fast one walks.
Ref<Material> groundMaterial(const Colour& colour);

}  // namespace engine
