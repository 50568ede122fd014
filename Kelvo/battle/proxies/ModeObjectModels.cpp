/*
 * Sizes and colours the models of mode objects, and builds plain versions of them from code. Each
 * plain() describes its shape as quads, partly by way of ring(), and addQuads() turns these into a
 * mesh on a child node. The shapes have fixed base sizes, on which SetRadius() and setSize() rely
 * when they scale them.
 */
#include "Kelvo/battle/proxies/ModeObjectModels.h"

#include <array>
#include <numbers>
#include <vector>

#include "engine/view/Renderer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StormProxyEffect)

void StormProxyEffect::SetRadius(float radius) {
  // The scale is relative to the base radius of 1.75, so a radius of 7 gives a scale of 4.
  if (effScalePivot) effScalePivot->setScale(Vector3::one * (radius / EffectScaleRate));
}

// The plain area measures 1 by 1, so its scale equals the wanted size. The height stays as built.
void AreaModel::setSize(const Vector2& size) { node().setScale({size.x, 1, size.y}); }

void AreaModel::setColour(const Colour& colour) {
  for (auto* part : node().children()) {
    auto renderer = part->get<MeshRenderer>();
    if (!renderer) continue;
    auto& material = *renderer->ownMaterial();
    // Walls and floor differ in opacity, 0.5 and 0.25, so only red, green and blue are replaced.
    float opacity = material.get<Colour>(Material::mainColour).a;
    material.set(Material::mainColour, Colour(colour.r, colour.g, colour.b, opacity));
  }
}

// --- plain templates

// Adds quads that are visible from both sides.
using Quad = std::array<Vector3, 4>;
static void addQuads(Node& node, const std::vector<Quad>& quads, const Colour& colour) {
  auto mesh = make<Mesh>();
  auto& triangles = mesh->parts.add({}).triangles;
  for (auto& quad : quads) {
    int first = mesh->vertices.size();
    for (auto& corner : quad) mesh->vertices.add(corner);
    // Two triangles make up the quad, and the same two in reverse order form its back. For a
    // second quad, first is 4 and the first triangle is 4, 5, 6.
    for (int corner : {0, 1, 2, 0, 2, 3, 2, 1, 0, 3, 2, 0}) triangles.add(first + corner);
  }
  mesh->measure();
  auto& renderer = create("shape", &node).add<MeshRenderer>();
  renderer.mesh = mesh;
  renderer.castsShadows = false;
  auto material = make<Material>("Unlit/Transparent");
  material->set(Material::mainColour, colour);
  material->owner = renderer;  // so that ownMaterial() gives each copy of the template its own
  renderer.materials.add(material);
}

// Returns quads between two circles. `place` returns the point of the first or second circle at an angle.
template <class Place>
static std::vector<Quad> ring(Place place) {
  constexpr int sides = 48;
  std::vector<Quad> quads;
  auto at = [](int i) { return 2 * std::numbers::pi_v<float> * float(i) / sides; };
  // Neighbouring quads share an edge, and the last one ends at the full circle, where the first
  // began. Each of the 48 spans 7.5 degrees.
  for (int i = 0; i < sides; ++i)
    quads.push_back({place(at(i), false), place(at(i), true), place(at(i + 1), true), place(at(i + 1), false)});
  return quads;
}

// Keeps flat shapes out of the plane of the ground, where both would flicker at equal depth.
constexpr float aboveGround = 0.03f;

void StormProxyEffect::plain(Node& node) {
  auto& pivot = create("pivot", &node);
  node.get<StormProxyEffect>()->effScalePivot = pivot;
  constexpr float width = 0.06f, height = 0.12f;
  auto on = [](float angle, float radius, float y) {
    return Vector3{std::sin(angle) * radius, y, std::cos(angle) * radius};
  };
  // The inner edge lies exactly at the base radius, so after scaling it marks the storm's radius.
  // The band scales along: at a radius of 7 it is 0.24 wide instead of 0.06.
  addQuads(pivot, ring([&](float a, bool out) { return on(a, EffectScaleRate + (out ? width : 0), aboveGround); }),
           {0.9f, 0.3f, 1, 0.9f});
  addQuads(pivot, ring([&](float a, bool up) { return on(a, EffectScaleRate, up ? height : 0); }),
           {0.7f, 0.3f, 1, 0.35f});
}

static void addArea(Node& node, const Colour& colour, float groundHeight) {
  constexpr float half = 0.5f, height = 0.6f;
  const Vector3 corners[] = {{-half, 0, -half}, {-half, 0, half}, {half, 0, half}, {half, 0, -half}};
  std::vector<Quad> walls;
  for (int i = 0; i < 4; ++i) {
    // The corners go round the square, so each wall joins one to the next, and the remainder leads
    // from the last back to the first.
    auto &a = corners[i], &b = corners[(i + 1) % 4];
    walls.push_back({a, a + Vector3::up * height, b + Vector3::up * height, b});
  }
  addQuads(node, walls, {colour.r, colour.g, colour.b, 0.5f});
  auto lift = Vector3::up * groundHeight;
  addQuads(node, {{corners[0] + lift, corners[1] + lift, corners[2] + lift, corners[3] + lift}},
           {colour.r, colour.g, colour.b, 0.25f});
}
// Goals are above start areas, which may be in the same place.
void GoalAreaModel::plain(Node& node) { addArea(node, {0.3f, 0.9f, 0.5f}, 2 * aboveGround); }
void LockAreaModel::plain(Node& node) { addArea(node, {1, 0.5f, 0.3f}, aboveGround); }

void ChaosGateModel::plain(Node& node) {
  constexpr float outer = 1.4f, inner = 1.15f;
  // The centre is raised by the outer radius, so the upright ring touches the ground: at half a
  // turn, y is 1.4 - 1.4 = 0.
  auto on = [](float angle, float radius) {
    return Vector3{std::sin(angle) * radius, outer + std::cos(angle) * radius, 0};
  };
  addQuads(node, ring([&](float a, bool out) { return on(a, out ? outer : inner); }), {0.75f, 0.4f, 1, 1});
  // A radius of 0 shrinks the first circle to the centre, which turns the ring into a filled disc.
  addQuads(node, ring([&](float a, bool out) { return on(a, out ? inner : 0); }), {0.35f, 0.1f, 0.6f, 0.6f});
}

void FlagModel::plain(Node& node) {
  constexpr float half = 0.05f, height = 3;
  // The pole is two crossed strips, so it doesn't vanish when one of them is seen edge-on.
  addQuads(node,
           {{Vector3{-half, 0, 0}, {-half, height, 0}, {half, height, 0}, {half, 0, 0}},
            {Vector3{0, 0, -half}, {0, height, -half}, {0, height, half}, {0, 0, half}}},
           {0.55f, 0.4f, 0.25f, 1});
  // The second and third corners coincide, so the quad becomes a triangle. The cloth runs down the
  // pole from 3 to 2.1, with its tip at 2.55.
  addQuads(node, {{Vector3{0, height, 0}, {1.3f, height - 0.45f, 0}, {1.3f, height - 0.45f, 0}, {0, height - 0.9f, 0}}},
           {0.9f, 0.25f, 0.25f, 1});
}

}  // namespace Kelvo
