/*
 * Builds flat meshes in code for the rings around targets and for the arrow of a path. Each
 * plain() picks a shape and a colour, and addMark() gives the node a renderer with an unlit,
 * transparent material.
 */
#include "Kelvo/battle/scene/GroundMarks.h"

#include <numbers>

#include "engine/view/Renderer.h"

namespace Kelvo {

static void addMark(Node& node, Ref<Mesh> mesh, const Colour& colour) {
  mesh->measure();
  auto& renderer = node.add<MeshRenderer>();
  renderer.mesh = mesh;
  renderer.castsShadows = false;
  auto material = make<Material>("Unlit/Transparent");
  material->set(Material::mainColour, colour);
  renderer.materials.add(material);
}

// Lifts the marks a little, since surfaces at the same height as the ground would flicker.
constexpr float aboveGround = 0.03f;

static void addRing(Node& node, const Colour& colour, float inner = 0.6f, float outer = 0.7f) {
  constexpr int sides = 40;
  auto mesh = make<Mesh>();
  auto& triangles = mesh->parts.add({}).triangles;
  for (int i = 0; i < sides; ++i) {
    float angle = 2 * std::numbers::pi_v<float> * float(i) / sides;
    for (float radius : {inner, outer})
      mesh->vertices.add({std::sin(angle) * radius, aboveGround, std::cos(angle) * radius});
    // Side i owns vertices 2i (inner) and 2i + 1 (outer). The remainder closes the ring: for i =
    // 39, in is 78 and next is 0, as there is no vertex 80.
    int in = 2 * i, next = 2 * ((i + 1) % sides);
    for (int corner : {in, in + 1, next + 1, in, next + 1, next}) triangles.add(corner);
  }
  addMark(node, mesh, colour);
}

void TargetCircleMe::plain(Node& node) { addRing(node, {0.4f, 0.9f, 1, 0.8f}); }
void TargetCircleNpc::plain(Node& node) { addRing(node, {1, 0.9f, 0.4f, 0.8f}); }
void TargetCirclePlayer::plain(Node& node) { addRing(node, {0.4f, 1, 0.5f, 0.8f}); }
void TargetCircleEnemy::plain(Node& node) { addRing(node, {1, 0.4f, 0.3f, 0.8f}); }
// Starts at 0.8, outside the 0.7 where the other rings end, so it doesn't overlap one on the same
// spot.
void TargetCircleMainTarget::plain(Node& node) { addRing(node, {1, 0.85f, 0.1f, 1}, 0.8f, 1); }
void TargetCircleResource::plain(Node& node) { addRing(node, {0.9f, 0.6f, 1, 0.8f}); }

void PathArrow::plain(Node& node) {
  auto mesh = make<Mesh>();
  mesh->vertices = {
      {-0.5f, aboveGround, -0.4f}, {0, aboveGround, 0.6f}, {0.5f, aboveGround, -0.4f}, {0, aboveGround, -0.1f}};
  // Two triangles share the edge from the tip (1) to the notch (3), giving an arrowhead that
  // points along +z.
  mesh->parts.add({.triangles = {0, 1, 3, 3, 1, 2}});
  addMark(node, mesh, {1, 0.85f, 0.2f, 0.85f});
}

}  // namespace Kelvo
