/*
 * Renders a coloured body into a small square texture, entirely in software. drawPicture turns the
 * corners, smooths their normals and fits the body or one of its bones into the frame; fill then
 * draws the triangles on an enlarged canvas with a depth for each pixel. The outline is found from
 * these depths. putBelow has to come after it, because it also cuts off whatever sticks out of the
 * plate, and soften finally averages the canvas down to the size of the texture.
 */
#include "Kelvo/devtools/world/Picture.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/view/Colour.h"

namespace Kelvo {
namespace {

constexpr int size = 96, fine = 3, width = size * fine;  // drawn `fine` times larger, for smooth edges
// Margins are shares of the width on each side: 0.09 leaves 82% for the figure, 0.19 leaves 62%.
// The line is 4.5 pixels wide on the canvas, 1.5 in the texture.
constexpr float margin = 0.09f, marginOnDisc = 0.19f, line = 1.5f * fine;
constexpr float nowhere = -std::numeric_limits<float>::max();

// Row 0 is at the bottom. A depth of `nowhere` marks pixels that no triangle has covered.
struct Canvas {
  std::vector<Colour> colours = std::vector<Colour>(width * width, Colour{0, 0, 0, 0});
  std::vector<float> depths = std::vector<float>(width * width, nowhere);
};

float cross(const Vector3& a, const Vector3& b, float x, float y) {
  return (b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x);
}

// Corners are in pixels from the lower left; a greater z is nearer.
void fill(Canvas& canvas, const std::array<Vector3, 3>& at, const std::array<Colour, 3>& colours) {
  // The shares below are divided by this area, so its sign cancels out and triangles of either
  // direction are filled. Very thin ones are skipped, as the division would be unreliable.
  float area = cross(at[0], at[1], at[2].x, at[2].y);
  if (std::abs(area) < 0.001f) return;
  // Limits the loops to the canvas. This is needed when the view is fitted to one bone and the
  // rest of the body extends beyond the frame.
  auto range = [&](float Vector3::* part) {
    auto [low, high] = std::minmax({at[0].*part, at[1].*part, at[2].*part});
    return std::pair(std::max(0, int(low)), std::min(width - 1, int(high)));
  };
  auto [left, right] = range(&Vector3::x);
  auto [low, high] = range(&Vector3::y);
  for (int y = low; y <= high; ++y)
    for (int x = left; x <= right; ++x) {
      auto shareOf = [&](size_t i) {
        return cross(at[(i + 1) % 3], at[(i + 2) % 3], float(x) + 0.5f, float(y) + 0.5f) / area;
      };
      const float share[] = {shareOf(0), shareOf(1), shareOf(2)};
      if (share[0] < 0 || share[1] < 0 || share[2] < 0) continue;
      float depth = share[0] * at[0].z + share[1] * at[1].z + share[2] * at[2].z;
      auto pixel = size_t(y * width + x);
      if (depth <= canvas.depths[pixel]) continue;
      canvas.depths[pixel] = depth;
      auto& colour = canvas.colours[pixel] = {0, 0, 0, 1};
      for (auto part : {&Colour::r, &Colour::g, &Colour::b})
        for (size_t i = 0; i < 3; ++i) colour.*part += share[i] * (colours[i].*part);
    }
}

// Draws a dark line around everything drawn so far.
void outline(Canvas& canvas) {
  std::vector<float> ways(width * width, width);  // distance to the nearest pixel drawn so far
  for (size_t i = 0; i < ways.size(); ++i)
    if (canvas.depths[i] != nowhere) ways[i] = 0;
  auto sweep = [&](int from, int to, int step) {
    for (int y = from; y != to; y += step)
      for (int x = from; x != to; x += step) {
        float way = ways[size_t(y * width + x)];
        if (way == 0) continue;
        auto look = [&](int dx, int dy) {
          int nearX = x + dx * step, nearY = y + dy * step;
          if (std::min(nearX, nearY) >= 0 && std::max(nearX, nearY) < width)
            way = std::min(way, ways[size_t(nearY * width + nearX)] + (dx && dy ? 1.414f : 1));
        };
        // Looks only at neighbours that this sweep has already passed. The first sweep carries
        // distances to the right and up, the second one, mirrored by `step`, to the left and down.
        // Three diagonal steps add up to 4.24, still within the line of 4.5.
        for (auto [dx, dy] : {std::pair(-1, 0), {-1, -1}, {0, -1}, {1, -1}}) look(dx, dy);
        ways[size_t(y * width + x)] = way;
      }
  };
  sweep(0, width, 1);
  sweep(width - 1, -1, -1);
  for (size_t i = 0; i < ways.size(); ++i)
    if (ways[i] > 0 && ways[i] <= line) canvas.colours[i] = {0.13f, 0.1f, 0.14f, 1};
}

// Draws a plate with round corners behind the picture, lighter at the top.
void putBelow(Canvas& canvas, const Colour& plate, float corner) {
  constexpr float half = width / 2.f;
  for (int y = 0; y < width; ++y)
    for (int x = 0; x < width; ++x) {
      // Distance beyond the straight part of a side, which is 0 except near the edges. With a
      // corner of half the width there is no straight part, and the plate becomes a disc.
      auto beyond = [&](int at) { return std::max(0.f, std::abs(float(at) + 0.5f - half) - (half - corner)); };
      float edge = std::hypot(beyond(x), beyond(y));
      auto& colour = canvas.colours[size_t(y * width + x)];
      if (edge > corner) {
        colour.a = 0;
      } else if (colour.a == 0) {
        // Rises from 0.75 at the bottom to almost 1.15 at the top, plus 0.25 on the rim. Values
        // above 1 are cut off in soften.
        float light = 0.75f + 0.4f * float(y) / width + (edge > corner - line ? 0.25f : 0);
        colour = {plate.r * light, plate.g * light, plate.b * light, 1};
      }
    }
}

Ref<Texture> soften(const Canvas& canvas) {
  Bytes bytes;
  // The texture starts with the top row, the canvas with the bottom one.
  for (int row = size - 1; row >= 0; --row)
    for (int column = 0; column < size; ++column) {
      Colour sum{0, 0, 0, 0};
      for (int i = 0; i < fine * fine; ++i) {
        auto& colour = canvas.colours[size_t((row * fine + i / fine) * width + column * fine + i % fine)];
        // Weighted by alpha, so that transparent pixels don't darken the edges: if 3 of 9 pixels
        // are opaque with a red of 1, the result is a red of 255 with an alpha of 85.
        for (auto part : {&Colour::r, &Colour::g, &Colour::b}) sum.*part += colour.*part * colour.a;
        sum.a += colour.a;
      }
      for (auto part : {&Colour::r, &Colour::g, &Colour::b})
        bytes.add(sum.a > 0 ? uint8_t(std::clamp(sum.*part / sum.a * 255, 0.f, 255.f)) : 0);
      bytes.add(uint8_t(sum.a * 255 / (fine * fine)));
    }
  return make<Texture>(size, size, std::move(bytes));
}

}  // namespace

Ref<Texture> drawPicture(const Body& body, const PictureView& sight) {
  auto& corners = body.corners();
  auto& triangles = body.triangles();
  std::vector<Vector3> places, normals(corners.size());
  for (auto& corner : corners) {
    auto place = sight.turned * corner.pos;
    places.emplace_back(-place.x, place.y, place.z);  // mirrored, since the figure faces the viewer
  }
  for (size_t i = 0; i < triangles.size(); i += 3) {
    auto at = [&](size_t corner) { return places[size_t(triangles[i + corner])]; };
    // The order of the factors makes up for the mirroring, which reverses the triangles. The
    // length grows with the area, so large triangles count more at shared corners.
    auto normal = Vector3::Cross(at(2) - at(0), at(1) - at(0)) * 1000;
    for (size_t corner = 0; corner < 3; ++corner) normals[size_t(triangles[i + corner])] += normal;
  }

  Vector3 low(width, width, 0), high(-width, -width, 0);
  for (size_t i = 0; i < corners.size(); ++i)
    if (!sight.bone || corners[i].bone == *sight.bone) {
      low = Vector3::Min(low, places[i]);
      high = Vector3::Max(high, places[i]);
    }
  // The larger extent decides, which keeps the proportions: a figure 2 units high without a disc
  // gets 288 * 0.82 / 2, about 118 canvas pixels per unit. The minimum prevents a division by zero
  // if all corners coincide.
  float scale =
      width * (1 - 2 * (sight.isDisc ? marginOnDisc : margin)) / std::max({high.x - low.x, high.y - low.y, 0.001f});
  auto middle = (low + high) / 2;

  const auto light = Vector3(-0.45f, 0.7f, 0.6f).GetNormalized();
  Canvas canvas;
  for (size_t i = 0; i < triangles.size(); i += 3) {
    std::array<Vector3, 3> at;
    std::array<Colour, 3> colours;
    for (size_t j = 0; j < 3; ++j) {
      auto corner = size_t(triangles[i + j]);
      at[j] = (places[corner] - middle) * scale + Vector3(width / 2.f, width / 2.f, 0);
      // Ranges from 0.62 for surfaces turned away from the light to 1.14 for those that face it.
      float shade = 0.62f + 0.52f * std::max(0.f, Vector3::Dot(normals[corner].GetNormalized(), light));
      auto& colour = corners[corner].colour;
      colours[j] = {colour.r * shade, colour.g * shade, colour.b * shade, 1};
    }
    fill(canvas, at, colours);
  }
  outline(canvas);
  if (sight.plate) putBelow(canvas, *sight.plate, sight.isDisc ? width / 2.f : width / 6.f);
  return soften(canvas);
}

}  // namespace Kelvo
