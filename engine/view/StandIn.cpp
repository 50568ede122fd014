#include "engine/view/StandIn.h"

#include <cmath>
#include <numbers>
#include <vector>

namespace engine {

namespace {

// Adds a solid of revolution around the vertical axis, given by its rings from bottom to top.
struct Ring {
  float radius, y;
};
void turnRings(Mesh& mesh, const std::vector<Ring>& rings) {
  constexpr int sides = 28;
  auto& triangles = mesh.parts[0].triangles;
  int first = mesh.vertices.size(), row = 0;
  for (auto& ring : rings) {
    for (int i = 0; i < sides; ++i) {
      float angle = float(i) / sides * 2 * std::numbers::pi_v<float>;
      mesh.vertices.add({std::cos(angle) * ring.radius, ring.y, std::sin(angle) * ring.radius});
    }
    if (row++ == 0) continue;
    for (int i = 0; i < sides; ++i) {
      int a = first + (row - 2) * sides + i, b = first + (row - 2) * sides + (i + 1) % sides;
      for (int corner : {a, a + sides, b, b, a + sides, b + sides}) triangles.add(corner);
    }
  }
}

// Adds separate vertices for each side, so that the edges are sharp.
void addBox(Mesh& mesh, const Vector3& low, const Vector3& high) {
  auto centre = (low + high) / 2, half = (high - low) / 2;
  for (auto& [across, up] : {std::pair(Vector3::right, Vector3::up),
                             {Vector3::left, Vector3::up},
                             {Vector3::forward, Vector3::up},
                             {Vector3::back, Vector3::up},
                             {Vector3::right, Vector3::forward},
                             {Vector3::right, Vector3::back}}) {
    auto out = Vector3::Cross(across, up) * -1.f;
    int first = mesh.vertices.size();
    for (auto& [x, y] : {std::pair(-1.f, -1.f), {-1.f, 1.f}, {1.f, 1.f}, {1.f, -1.f}})
      mesh.vertices.add(centre + Vector3::Scale(out + across * x + up * y, half));
    for (int corner : {0, 1, 2, 0, 2, 3}) mesh.parts[0].triangles.add(first + corner);
  }
}

Ref<Mesh> build(StandIn kind) {
  auto mesh = make<Mesh>();
  mesh->name = toText(kind);
  mesh->parts.add({});
  if (kind == StandIn::Unit) {
    constexpr float radius = 0.22f;
    std::vector<Ring> rings;
    for (int i = 0; i <= 16; ++i) {  // two hemispheres
      float angle = (float(i) / 16 - 0.5f) * std::numbers::pi_v<float>;
      rings.push_back({std::cos(angle) * radius, (i < 8 ? radius : 1 - radius) + std::sin(angle) * radius});
      if (i == 8) rings.insert(rings.end() - 1, {radius, radius});
    }
    turnRings(*mesh, rings);
    addBox(*mesh, {-0.05f, 0.7f, 0.15f}, {0.05f, 0.8f, 0.34f});
  } else if (kind == StandIn::Object) {
    addBox(*mesh, {-0.5f, 0, -0.5f}, {0.5f, 1, 0.5f});
  } else {
    turnRings(*mesh, {{0, -0.5f}, {0.03f, -0.5f}, {0.03f, 0.2f}, {0.1f, 0.2f}, {0, 0.5f}});
    for (auto& vertex : mesh->vertices) vertex = {vertex.x, -vertex.z, vertex.y};  // points forwards
  }
  mesh->measure();
  return mesh;
}

}  // namespace

const Ref<Mesh>& standInMesh(StandIn kind) {
  static const Ref<Mesh> meshes[] = {build(StandIn::Unit), build(StandIn::Object), build(StandIn::Projectile)};
  return meshes[int(kind)];
}

MeshRenderer& addStandIn(Node& node, StandIn kind, const Colour& colour) {
  auto& renderer = node.add<MeshRenderer>();
  renderer.mesh = standInMesh(kind);
  auto material = make<Material>("Simple");
  material->set(Material::mainColour, colour);
  renderer.materials.add(material);
  return renderer;
}

}  // namespace engine
