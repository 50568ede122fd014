/*
 * Turns simple shapes into one triangle mesh. Each shape stores its corners through `add`, which
 * attaches the current colour and bone and returns the index, and then appends indices to one
 * triangle list. Flat shapes go through `quad` and `triangle`, which create new corners, while
 * `solid` and `ring` share corners between neighbouring sides. A caller sets colour and bone, adds
 * shapes and calls `file` last.
 */
#include "Kelvo/devtools/world/Body.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/view/Mesh.h"

namespace Kelvo {

constexpr float circle = 2 * std::numbers::pi_v<float>;

// Mixes the arguments into 32 bits and keeps the upper 24, which a float holds exactly, so the
// result can be 0 but stays below 1. Unsigned arithmetic lets negative coordinates wrap around in
// a defined way.
float chance(int x, int z, int salt) {
  uint32_t sum = uint32_t(x) * 0x9E3779B1u ^ uint32_t(z) * 0x85EBCA77u ^ uint32_t(salt) * 0xC2B2AE3Du;
  sum = (sum ^ sum >> 15) * 0x2C1B3C6Du;
  sum = (sum ^ sum >> 12) * 0x297A2D39u;
  return float((sum ^ sum >> 15) >> 8) / float(1 << 24);
}

int Body::add(const Vector3& pos) {
  corners_.push_back({pos, colour, bone});
  return int(corners_.size()) - 1;
}

void Body::triangle(const Vector3& a, const Vector3& b, const Vector3& c) {
  for (auto& corner : {a, b, c}) triangles_.push_back(add(corner));
}

void Body::quad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d) {
  int first = add(a);
  for (auto& corner : {b, c, d}) add(corner);
  for (int corner : {0, 1, 2, 0, 2, 3}) triangles_.push_back(first + corner);
}

void Body::box(const Vector3& low, const Vector3& high) { box({(low + high) / 2, high - low, {}}, 1); }

void Body::box(const Place& place, float top) {
  auto at = [&](float x, float y, float z) {
    // `top` narrows the upper end along x and z alike: with size.x 2 and top 0.5, the lower
    // corners are at x = -1 and 1, the upper ones at -0.5 and 0.5.
    float width = y > 0 ? top : 1;
    return place.at + place.turned * Vector3::Scale({x * width / 2, y / 2, z * width / 2}, place.size);
  };
  auto a = at(-1, -1, -1), b = at(1, -1, -1), c = at(1, -1, 1), d = at(-1, -1, 1);
  auto e = at(-1, 1, -1), f = at(1, 1, -1), g = at(1, 1, 1), h = at(-1, 1, 1);
  quad(a, e, f, b);
  quad(b, f, g, c);
  quad(c, g, h, d);
  quad(d, h, e, a);
  quad(e, h, g, f);
  quad(a, b, c, d);
}

void Body::addRevolved(const Vector3& foot, const std::vector<Ring>& rings, int sides, float ragged, int salt) {
  auto at = [&](size_t ring, int side) {
    // Wraps the last side to the first, so that both get the same random values and the seam
    // closes.
    side %= sides;
    float angle = (float(side) + chance(int(foot.x * 9), int(foot.z * 9), salt)) / float(sides) * circle;
    // With ragged 0.2, the radius varies by a factor from 0.9 to 1.1 and the height by half as
    // much, from 0.95 to 1.05.
    float rough = 1 + ragged * (chance(int(foot.x * 7) + side, int(foot.z * 7) + int(ring), salt + 1) - 0.5f);
    return foot + Vector3(std::cos(angle) * rings[ring].radius * rough, rings[ring].height * (1 + (rough - 1) / 2),
                          std::sin(angle) * rings[ring].radius * rough);
  };
  // Neither end gets a cap. A last ring with radius 0 closes the top in a single point without
  // roughness, where all sides meet.
  for (size_t ring = 1; ring < rings.size(); ++ring)
    for (int side = 0; side < sides; ++side)
      if (rings[ring].radius == 0)
        triangle(at(ring - 1, side), foot + Vector3(0, rings[ring].height, 0), at(ring - 1, side + 1));
      else
        quad(at(ring - 1, side), at(ring, side), at(ring, side + 1), at(ring - 1, side + 1));
}

void Body::solid(const std::vector<std::pair<float, float>>& rings, int sides, const Place& place) {
  auto put = [&](float x, float y, float z) {
    return add(place.at + place.turned * Vector3::Scale({x, y, z}, place.size));
  };
  int before = -1;  // index of the first corner in the previous ring
  for (size_t ring = 0; ring < rings.size(); ++ring) {
    auto [width, height] = rings[ring];
    // A ring of width 0 has a single corner, so two of them must not follow each other: the
    // triangles between them would use corners that aren't there.
    bool isPoint = width == 0;
    int first = -1;
    for (int side = 0; side < (isPoint ? 1 : sides); ++side) {
      float angle = float(side) / float(sides) * circle;
      int corner = put(std::cos(angle) * width / 2, height, std::sin(angle) * width / 2);
      if (first < 0) first = corner;
    }
    bool wasPoint = ring > 0 && rings[ring - 1].first == 0;
    for (int side = 0; ring > 0 && side < sides; ++side) {
      int next = (side + 1) % sides;
      if (wasPoint)
        triangles_.insert(triangles_.end(), {before, first + side, first + next});
      else if (isPoint)
        triangles_.insert(triangles_.end(), {before + side, first, before + next});
      else
        triangles_.insert(triangles_.end(),
                          {before + side, first + side, before + next, before + next, first + side, first + next});
    }
    before = first;
  }
}

void Body::ball(const Place& place) {
  constexpr int steps = 7;
  std::vector<std::pair<float, float>> rings;
  for (int i = 0; i <= steps; ++i) {
    float angle = (float(i) / steps - 0.5f) * circle / 2;
    // The ends are set to exactly 0, since a rounded cosine may miss it and `solid` would then
    // build a tiny ring instead of a point.
    rings.emplace_back(i == 0 || i == steps ? 0 : std::cos(angle), std::sin(angle) / 2);
  }
  solid(rings, 10, place);
}

void Body::tube(const Place& place, float top) {
  // The ends are slightly rounded, except for a pointed one.
  std::vector<std::pair<float, float>> rings{{0, -0.5f}, {0.8f, -0.5f}, {1, -0.42f}};
  if (top > 0) rings.insert(rings.end(), {{top, 0.42f}, {top * 0.8f, 0.5f}});
  rings.emplace_back(0, 0.5f);
  solid(rings, 10, place);
}

void Body::ring(const Place& place) {
  constexpr int sides = 18, steps = 8;
  float band = place.size.y / 2;
  int first = int(corners_.size());
  for (int side = 0; side < sides; ++side)
    for (int step = 0; step < steps; ++step) {
      float around = float(side) / sides * circle, across = float(step) / steps * circle;
      // The outer edge is at size / 2 and the inner one at size / 2 - size.y: with size.x 2 and
      // size.y 0.2, the radius runs from 0.8 to 1.
      auto at = [&](float size) { return size / 2 - band + band * std::cos(across); };
      add(place.at + place.turned * Vector3(at(place.size.x) * std::cos(around), band * std::sin(across),
                                            at(place.size.z) * std::sin(around)));
    }
  for (int side = 0; side < sides; ++side)
    for (int step = 0; step < steps; ++step) {
      auto corner = [&](int i, int j) { return first + (side + i) % sides * steps + (step + j) % steps; };
      for (int at : {corner(0, 0), corner(0, 1), corner(1, 0), corner(1, 0), corner(0, 1), corner(1, 1)})
        triangles_.push_back(at);
    }
}

float Body::lowestHeight() const {
  float low = 0;
  // Starts with the first corner instead of 0, so that a body above the ground returns its real
  // lowest height; an empty one returns 0.
  for (auto& corner : corners_) low = &corner == &corners_[0] ? corner.pos.y : std::min(low, corner.pos.y);
  return low;
}

std::string Body::file(const std::vector<Bone>& bones) const {
  Mesh mesh;
  mesh.colours = empty;
  for (auto& corner : corners_) {
    mesh.vertices.add(corner.pos);
    mesh.colours.add(corner.colour);
    if (!bones.empty()) mesh.skin.add({.bone0 = corner.bone});
  }
  for (auto& bone : bones) mesh.bones.add({bone.name, bone.pos, bone.rot});
  mesh.parts.add({{triangles_.begin(), triangles_.end()}});
  return bytesOfMesh(mesh);
}

}  // namespace Kelvo
