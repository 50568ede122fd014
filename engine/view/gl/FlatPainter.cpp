/*
 * Turns sprites, bands, particles, shadows and the sky into small convex polygons for the shape
 * batch. The paint and shadow methods build corners in world space; add() then clips them to the
 * material's box, projects them with the stored matrix and appends them to the batch. setCamera()
 * must come before these, since they rely on the matrix, position and axes that it stores. The sky
 * instead takes its camera as a parameter and replaces the matrix while it draws.
 */
#include "engine/view/gl/FlatPainter.h"

#include <algorithm>
#include <cmath>

#include "engine/play/Particles.h"
#include "engine/view/Light.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace engine {

namespace {

// Lets shapes without a texture go through the batch like the others.
const Texture& white() {
  static const auto white = make<Texture>(1, 1, Bytes{255, 255, 255, 255});
  return *white;
}

}  // namespace

void FlatPainter::setCamera(const Camera& camera, const Matrix& viewProjection) {
  viewProjection_ = viewProjection;
  auto rot = camera.node().worldRot();
  pos_ = camera.node().worldPos();
  right_ = rot * Vector3::right;
  up_ = rot * Vector3::up;
}

// Cuts off the parts outside of a rectangle.
std::vector<FlatPainter::Corner> FlatPainter::clipped(std::span<const Corner> corners, const Colour& box) {
  std::vector<Corner> kept(corners.begin(), corners.end());
  // The box holds the lowest x and y in r and g, and the highest in b and a. Each round cuts the
  // result of the one before, so a polygon wholly outside ends up empty.
  for (auto [axis, edge, side] : {std::tuple(&Vector3::x, box.r, 1.f),
                                  {&Vector3::y, box.g, 1.f},
                                  {&Vector3::x, box.b, -1.f},
                                  {&Vector3::y, box.a, -1.f}}) {
    auto all = std::exchange(kept, {});
    for (size_t i = 0; i < all.size(); ++i) {
      auto &from = all[i], &to = all[(i + 1) % all.size()];
      // Distances from the edge, positive inside. From x = -1 to x = 3 with a lower edge at 0, a
      // is -1, b is 3 and t is 0.25, which gives x = 0. If a equals b, t is meaningless, but it
      // isn't used, as both ends are on the same side.
      float a = (from.pos.*axis - edge) * side, b = (to.pos.*axis - edge) * side, t = a / (a - b);
      if (a >= 0) kept.push_back(from);
      if ((a >= 0) != (b >= 0))
        kept.push_back({Vector3::Lerp(from.pos, to.pos, t), mix(from.u, to.u, t), mix(from.v, to.v, t),
                        mix(from.colour, to.colour, t)});
    }
  }
  return kept;
}

void FlatPainter::add(const Texture* texture, const MaterialLook& look, std::span<const Corner> corners) {
  // Must outlive the block below, because the span then points into it.
  std::vector<Corner> inside;
  if (look.clip) corners = inside = clipped(corners, *look.clip);
  std::vector<ShapeBatch::Corner> fan;
  for (auto& [pos, u, v, colour] : corners) {
    ShapeBatch::Corner corner{};
    // Multiplies by the matrix, stored column by column, with w = 1. The result isn't divided by
    // its w here.
    for (int i = 0; i < 4; ++i)
      corner.pos[size_t(i)] = viewProjection_[size_t(i)] * pos.x + viewProjection_[size_t(4 + i)] * pos.y +
                              viewProjection_[size_t(8 + i)] * pos.z + viewProjection_[size_t(12 + i)];
    corner.u = u;
    corner.v = v;
    // Only the material's own picture is shifted and scaled; another texture keeps its
    // coordinates. With way[0] = 2, way[2] = 0 and way[4] = 0.5, u = 0.25 becomes 1.
    if (texture && texture == look.picture.texture.get()) {
      auto& way = look.pictureWay;
      corner.u = way[0] * u + way[2] * v + way[4];
      corner.v = way[1] * u + way[3] * v + way[5];
    }
    corner.colour = packed(colour * look.colour);
    corner.grey = look.grey ? 255 : 0;
    fan.push_back(corner);
  }
  batch_.add(gpuCopyOf(texture ? *texture : white()), fan);
}

void FlatPainter::band(std::span<const BandPoint> points, const MaterialLook& look) {
  // A single point has no direction, and the divisions by size - 1 need at least two.
  if (points.size() < 2) return;
  std::vector<Vector3> sides(points.size());
  for (size_t i = 0; i < points.size(); ++i) {
    // Runs from the previous point to the next, or uses the only neighbour at an end. Adjoining
    // pieces share the resulting sides, so the joints have no gaps.
    auto way = points[std::min(i + 1, points.size() - 1)].pos - points[i ? i - 1 : 0].pos;
    // At right angles to both the band and the line to the camera, so that the band faces the
    // viewer.
    sides[i] = Vector3::Cross(way, pos_ - points[i].pos).GetNormalized() * (points[i].width / 2);
  }
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    auto &a = points[i], &b = points[i + 1];
    float u = float(i) / float(points.size() - 1), u2 = float(i + 1) / float(points.size() - 1);
    add(look.picture.texture.get(), look,
        std::array<Corner, 4>{{{a.pos + sides[i], u, 0, a.colour},
                               {b.pos + sides[i + 1], u2, 0, b.colour},
                               {b.pos - sides[i + 1], u2, 1, b.colour},
                               {a.pos - sides[i], u, 1, a.colour}}});
  }
}

// The casts choose the overload for the concrete type; passing on the plain renderer would call
// this method again. Other renderers draw nothing.
void FlatPainter::paint(const Renderer& renderer, const MaterialLook& look) {
  if (auto* sprite = dynamic_cast<const SpriteRenderer*>(&renderer)) paint(*sprite, look);
  if (auto* line = dynamic_cast<const LineRenderer*>(&renderer)) band(pointsOf(*line), look);
  if (auto* trail = dynamic_cast<const TrailRenderer*>(&renderer)) band(pointsOf(*trail), look);
  if (auto* particles = dynamic_cast<const ParticleRenderer*>(&renderer)) paint(*particles, look);
}

void FlatPainter::paint(const SpriteRenderer& renderer, const MaterialLook& look) {
  if (!renderer.sprite || !renderer.sprite->texture()) return;
  auto& node = renderer.node();
  auto& texture = *renderer.sprite->texture();
  auto& shape = renderer.sprite->shape();
  auto box = renderer.localBounds();
  auto low = box.min(), high = box.max();
  // The shape is measured in pixels. At x = 64 with a width of 32 in a texture of 256, u is 0.25
  // and u2 is 0.375.
  float u = shape.x / float(texture.width()), v = shape.y / float(texture.height());
  float u2 = u + shape.width / float(texture.width()), v2 = v + shape.height / float(texture.height());
  add(&texture, look,
      std::array<Corner, 4>{{{node.toWorld({low.x, high.y, 0}), u, v, renderer.colour},
                             {node.toWorld({high.x, high.y, 0}), u2, v, renderer.colour},
                             {node.toWorld({high.x, low.y, 0}), u2, v2, renderer.colour},
                             {node.toWorld({low.x, low.y, 0}), u, v2, renderer.colour}}});
}

std::vector<FlatPainter::BandPoint> FlatPainter::pointsOf(const LineRenderer& line) {
  std::vector<BandPoint> points;
  for (int i = 0; i < line.points.size(); ++i) {
    float at = line.points.size() > 1 ? float(i) / float(line.points.size() - 1) : 0;
    points.push_back({line.inWorld ? line.points[i] : line.node().toWorld(line.points[i]),
                      mix(line.startWidth, line.endWidth, at), line.colours.at(at)});
  }
  return points;
}

std::vector<FlatPainter::BandPoint> FlatPainter::pointsOf(const TrailRenderer& trail) {
  std::vector<BandPoint> points;
  size_t count = trail.points().size();
  for (size_t i = 0; i < count; ++i) {  // starts at the node
    float at = count > 1 ? float(i) / float(count - 1) : 0;
    // Reads the points backwards, so that the start width and the first colour belong to the
    // node's end.
    points.push_back(
        {trail.points()[count - 1 - i].pos, mix(trail.startWidth, trail.endWidth, at), trail.colours.at(at)});
  }
  return points;
}

void FlatPainter::paint(const ParticleRenderer& renderer, const MaterialLook& look) {
  auto particles = renderer.node().get<Particles>();
  if (!particles) return;
  auto* picture = look.picture.texture ? look.picture.texture.get() : &softSpot();
  // Particles that live in the world ignore the scale of the node.
  auto scale = particles->inWorld ? Vector3::one : renderer.node().worldScale();
  for (auto& particle : particles->particles()) {
    auto size = Vector3::Scale(particles->sizeOf(particle), scale) / 2;
    float turn = particle.turn * MathHelper::Deg2Rad, c = std::cos(turn), s = std::sin(turn);
    // Half the width and height of the square along the camera's axes, after the turn. At 90
    // degrees, x points up and y points left.
    auto x = (right_ * c + up_ * s) * size.x, y = (up_ * c - right_ * s) * size.y;
    auto at = particles->posOf(particle);
    auto colour = particles->colourOf(particle);
    add(picture, look,
        std::array<Corner, 4>{{{at - x + y, 0, 0, colour},
                               {at + x + y, 1, 0, colour},
                               {at + x - y, 1, 1, colour},
                               {at - x - y, 0, 1, colour}}});
  }
}

void FlatPainter::shadow(const Bounds& body) {
  constexpr float above = 0.02f;
  auto at = body.centre;
  // Raised a little, so that ground at the body's lowest point doesn't hide the shadow.
  at.y = body.min().y + above;
  // These are distances from the centre, so a body with a size of 2 gets a shadow 3.8 wide.
  float x = body.size.x * 0.95f, z = body.size.z * 0.95f;
  Colour dark{0, 0, 0, 0.55f};
  static const MaterialLook plain(nullptr);
  add(&softSpot(), plain,
      std::array<Corner, 4>{{{at + Vector3(-x, 0, z), 0, 0, dark},
                             {at + Vector3(x, 0, z), 1, 0, dark},
                             {at + Vector3(x, 0, -z), 1, 1, dark},
                             {at + Vector3(-x, 0, -z), 0, 1, dark}}});
}

// Draws a sky that is bright at the horizon and darker further up. In fog, the horizon has the colour of the fog.
void FlatPainter::sky(const Camera& camera) {
  constexpr int bands = 12;
  constexpr Colour top{0.2f, 0.38f, 0.66f}, below{0.32f, 0.36f, 0.4f};
  Colour horizon = environment.fog ? environment.fogColour : Colour{0.7f, 0.8f, 0.88f};
  auto colourAt = [&](float y) {
    // Direction through the middle column of the view. An orthographic camera uses the far plane,
    // since at a depth of 1 the offset within the view would outweigh the depth.
    auto way = camera.viewportToWorld({0.5f, y, camera.orthographic ? camera.farPlane : 1}) - camera.node().worldPos();
    float height = way.GetNormalized().y;
    // The height is the sine of the angle above the horizon. At 0.25 the colour is halfway to the
    // top colour, which is reached at 0.5; downwards, the lower colour is reached at 1/6.
    auto colour =
        height >= 0 ? mix(horizon, top, std::min(1.f, height * 2)) : mix(horizon, below, std::min(1.f, -height * 6));
    colour.a = 1;
    return colour;
  };
  // With the identity matrix, add() passes the corners on as screen positions from -1 to 1. The
  // camera's matrix is put back at the end for the shapes that follow.
  auto viewProjection = std::exchange(viewProjection_, Matrix{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1});
  // The rows of a target go from top to bottom, so its picture is drawn upside down.
  float flip = camera.target ? -1 : 1;
  static const MaterialLook plain(nullptr);
  for (int i = 0; i < bands; ++i) {
    float low = float(i) / bands, high = float(i + 1) / bands;
    auto a = colourAt(low), b = colourAt(high);
    auto at = [&](float x, float y) { return Vector3(x, (y * 2 - 1) * flip, 0); };
    add(nullptr, plain,
        std::array<Corner, 4>{
            {{at(-1, low), 0, 0, a}, {at(-1, high), 0, 0, b}, {at(1, high), 0, 0, b}, {at(1, low), 0, 0, a}}});
  }
  viewProjection_ = viewProjection;
}

}  // namespace engine
