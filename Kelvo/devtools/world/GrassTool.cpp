/*
 * Finds the cells of a terrain where grass grows, writes them to files, converts legacy files and
 * splits masks into triangles. A scan goes section by section: CreateMeshInfo appends a block for
 * the current section, and the caller then moves on with MoveStep, since scanning doesn't advance
 * by itself. The blocks of a scan share the height table of their grid.
 */
#include "Kelvo/devtools/world/GrassTool.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/assets/Zip.h"
#include "engine/platform/Files.h"
#include "engine/scene/Scene.h"
#include "engine/view/Renderer.h"
#include "Kelvo/world/field/FieldSettings.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// --- sections

static int sections(int cells, int ofOne) { return ofOne > 0 ? int(std::lround(float(cells) / float(ofOne))) : 0; }
// Rounds to the nearest number of sections: 1000 cells in sections of 128 give 8, and so do 1050,
// whose last 26 cells belong to no section. A section size of 0 or less gives 0.
int GrassScan::GetGridWidth() const { return sections(CellCountX, SubCellCountX); }
int GrassScan::GetGridHeight() const { return sections(CellCountY, SubCellCountY); }

// Sections are numbered along x first: with 2 columns, section 3 is in column 1 of row 1. The
// minimum of one column avoids a division by zero.
Vector3 GrassScan::GetStepOffset() const {
  auto step = SectionMoveStep();
  int columns = std::max(GetGridWidth(), 1);
  return {step.x * float(section_ % columns), 0, step.y * float(section_ / columns)};
}

// Callers have to count the sections, because scanning again after the last step adds another
// block for the same place.
void GrassScan::MoveStep() {
  if (section_ + 1 < GetMaxSectionNum()) ++section_;
}

// --- the ground

namespace {

struct Hit {
  float height = -std::numeric_limits<float>::infinity();
  bool bearsGrass = false;
};

// The ground texture is white where grass grows.
bool isWhite(const Material& material, const Vector2& uv) {
  auto picture = material.get<Material::Picture>(Material::mainPicture);
  if (!picture.texture) return false;
  int width = picture.texture->width(), height = picture.texture->height();
  // A share of 1 would give an index one past the end, so it is limited to the last texel. Places
  // beyond the texture use its edge and don't wrap around.
  auto texel = [](float share, int size) { return std::clamp(int(std::lround(share * float(size))), 0, size - 1); };
  int x = texel(uv.x * picture.scale.x, width), y = height - 1 - texel(uv.y * picture.scale.y, height);
  auto* pixel = picture.texture->pixels().data() + 4 * (y * width + x);
  return pixel[0] == 255 && pixel[1] == 255 && pixel[2] == 255;
}

// Twice the signed area of the triangle; its sign tells on which side of the line through b and c
// the point a lies.
float across(const Vector2& a, const Vector2& b, const Vector2& c) {
  return (a.x - c.x) * (b.y - c.y) - (b.x - c.x) * (a.y - c.y);
}

}  // namespace

// Looks at the triangles from above, in units of cells, and keeps the highest surface up to
// `fromHeight` for each cell. Surfaces that can't have grass take part too, so they hide the
// ground below them. At equal heights, the first surface found stays.
void GrassScan::CreateMeshInfo(float fromHeight) {
  int width = SubCellCountX, height = SubCellCountY;
  if (width <= 0 || height <= 0) return Logger::log("NumGrass is 0");
  // Must happen before the offset is taken, which depends on the cell size. The clamped size also
  // applies to later sections.
  cellSize = {std::clamp(cellSize.x, 0.05f, 10.f), std::clamp(cellSize.y, 0.05f, 10.f)};
  auto start = grid.startPos + GetStepOffset();
  std::vector<Hit> hits(size_t(width) * size_t(height));

  // Updates the cells that each triangle covers.
  auto scan = [&](const MeshRenderer& ground, const Material* material, const List<int32_t>& triangles, bool isGrass) {
    auto& mesh = *ground.mesh;
    for (int i = 0; i + 2 < triangles.size(); i += 3) {
      Vector3 corners[3];
      Vector2 places[3];  // in cells
      for (int k = 0; k < 3; ++k) {
        corners[k] = ground.node().toWorld(mesh.vertices[triangles[i + k]]);
        places[k] = Vector2(corners[k].x - start.x, corners[k].z - start.z) / cellSize;
      }
      // Negative for triangles that face up: (0, 0), (0, 4), (4, 4) give -16. Skipping 0 as well
      // prevents a division by zero below.
      float area = across(places[0], places[1], places[2]);
      if (area >= 0) continue;  // faces down
      auto low = Vector2::Min(Vector2::Min(places[0], places[1]), places[2]),
           high = Vector2::Max(Vector2::Max(places[0], places[1]), places[2]);
      // Cells are sampled at whole coordinates, not at their centres: a range from 0.5 to 3.5
      // covers 1 to 3.
      int right = int(std::min(high.x, float(width - 1))), top = int(std::min(high.y, float(height - 1)));
      for (int row = int(std::ceil(std::max(low.y, 0.f))); row <= top; ++row)
        for (int column = int(std::ceil(std::max(low.x, 0.f))); column <= right; ++column) {
          Vector2 at{float(column), float(row)};
          // Shares of the three corners, which add up to 1 and give the height and the texture
          // position. In the triangle above, the point (1, 2) has the shares 0.5, 0.25 and 0.25.
          float a = across(at, places[1], places[2]) / area, b = across(at, places[2], places[0]) / area, c = 1 - a - b;
          // As the remainder, c collects the rounding errors, so it gets some tolerance. Otherwise
          // cells on an edge between two triangles could be missed.
          if (a < 0 || b < 0 || c < -1e-5f) continue;
          float y = corners[0].y * a + corners[1].y * b + corners[2].y * c;
          auto& hit = hits[size_t(row * width + column)];
          if (y > fromHeight || y <= hit.height) continue;
          auto uv = [&](int k) { return mesh.uvs.get(triangles[i + k]); };
          hit = {y, isGrass && material && isWhite(*material, uv(0) * a + uv(1) * b + uv(2) * c)};
        }
    }
  };
  int layer = layerNamed(LayerName);
  for (auto* renderer : Renderer::all()) {
    auto* ground = dynamic_cast<MeshRenderer*>(renderer);
    if (!ground || !ground->mesh || !ground->isActiveAndEnabled() || ground->node().layer != layer) continue;
    for (int part = 0; part < ground->mesh->parts.size(); ++part)
      scan(*ground, ground->materials.get(part).get(), ground->mesh->parts[part].triangles,
           ground->node().name == MeshTagFilter);
  }

  // One entry per cell, row by row, even without grass, since the position in the list is all that
  // tells the cell. Heights are relative to the terrain.
  std::vector<MeshGridInfo::VertInfo> cells;
  for (auto& hit : hits)
    cells.push_back(hit.bearsGrass ? MeshGridInfo::VertInfo{true, hit.height - start.y} : MeshGridInfo::VertInfo{});
  grid.blocks.push_back({.startPos = GetStepOffset(),
                         .width = width,
                         .height = height,
                         .cellSize = cellSize,
                         .grassBuffer = MeshGridInfo::toRuns(cells, grid.heightTable)});
}

// --- files

static std::vector<uint8_t> packLegacy(const MeshGridInfo& grid, const Text& scene) {
  ZipWriter archive;
  archive.add(format("bin/{0}.dat", scene), grid.writeLegacy());
  auto bytes = archive.finish();
  return {bytes.begin(), bytes.end()};
}

void saveGrass(const MeshGridInfo& grid, const std::string& folder, const Text& scene, bool legacy) {
  files::write(files::inside(folder, scene + ".zip"), legacy ? packLegacy(grid, scene) : grid.write());
}

// Checks the versions of all files before it writes the first one, so that stopping early leaves
// the folder as it was.
int migrateGrass(const std::string& folder) {
  std::vector<std::pair<std::string, std::string>> old;  // paths and scene names
  for (auto& name : files::list(folder)) {
    if (!lower(name).ends_with(".zip")) continue;
    auto path = files::inside(folder, name);
    auto content = files::read(path);
    if (!MeshGridInfo::isCurrent(content)) {
      old.emplace_back(path, name.str().substr(0, name.str().size() - 4));
    } else if (content.size() < 4 || content[3] != 1) {
      Logger::error("> 파일 버젼이 다릅니다.");
      return 0;
    }
  }
  int done = 0;
  for (auto& [path, scene] : old) try {
      // The file is written only after reading and converting have succeeded. One that can't be
      // read is logged, keeps its content and isn't counted, and the others are still converted.
      auto grid = MeshGridInfo::read(files::read(path), scene);
      grid.convertLegacy();
      files::write(path, grid.write());
      Logger::log("새로운 파일 완성: " + path);
      ++done;
    } catch (...) {
      Logger::exception("In " + path);
    }
  return done;
}

// --- masks

bool Triangle::contains(const Vector2& point) const {
  // Inside, all three signs agree. Both signs are accepted, so the corners may run in either
  // direction.
  float sides[] = {across(point, v1, v2), across(point, v2, v3), across(point, v3, v1)};
  return std::ranges::all_of(sides, [](float side) { return side >= 0; }) ||
         std::ranges::all_of(sides, [](float side) { return side <= 0; });
}

// Makes a fan around the first point: 5 points give the triangles 0 1 2, 0 2 3 and 0 3 4. The
// points must follow the outline of a convex shape; fewer than 3 give no triangles.
std::vector<Triangle> TriangulateConvexPolygon(const std::vector<Vector2>& points) {
  std::vector<Triangle> triangles;
  for (size_t i = 2; i < points.size(); ++i) triangles.push_back({points[0], points[i - 1], points[i]});
  return triangles;
}

std::vector<Triangle> MakeTraianglesFromMaskPoly() {
  Dict<Live<Node>, std::vector<Vector2>> masks = empty;
  // Corners keep the order in which findAll returns them, and the fan relies on this order going
  // around the mask.
  for (auto& corner : findAll<SplineControllPoint>()) {
    auto at = corner->node().worldPos();
    masks.getOrAdd(corner->node().parent()).emplace_back(at.x, at.z);
  }
  std::vector<Triangle> triangles;
  for (auto [mask, corners] : masks)
    std::ranges::copy(TriangulateConvexPolygon(corners), std::back_inserter(triangles));
  return triangles;
}

}  // namespace Kelvo
