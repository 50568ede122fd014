#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/world/field/MeshGridInfo.h"

// Makes the grass files of fields.
namespace Kelvo {

// Finds out where grass grows: where the ground texture is white. It scans the ground in sections, and adds a block to
// `grid` for each of them.
class GrassScan {
 public:
  // Only nodes in this layer are scanned, and only those with this name can have grass.
  Text LayerName = "map", MeshTagFilter = "AddGround";
  Vector2 cellSize{1, 1};                        // clamped to 0.05 .. 10
  int SubCellCountX = 128, SubCellCountY = 128;  // cells per section
  int CellCountX = 1024, CellCountY = 1024;      // cells in total

  explicit GrassScan(const Node& terrain) { grid.startPos = terrain.worldPos(); }
  int GetGridWidth() const;  // number of sections along x, and along z
  int GetGridHeight() const;
  int GetMaxSectionNum() const { return GetGridWidth() * GetGridHeight(); }
  int sectionIndex() const { return section_; }
  Vector2 SectionMoveStep() const { return cellSize * Vector2(float(SubCellCountX), float(SubCellCountY)); }
  Vector3 GetStepOffset() const;  // offset of the current section
  void MoveStep();                // no-op in the last section
  // Scans the current section, ignoring everything above `fromHeight`.
  void CreateMeshInfo(float fromHeight);

  MeshGridInfo grid;

 private:
  int section_ = 0;
};

// Writes the file of a scene, in the current or in the legacy format.
void saveGrass(const MeshGridInfo& grid, const std::string& folder, const Text& scene, bool legacy = false);
// Converts the legacy files of a folder to the current format. Returns their number, or 0 without changing anything if
// one of the files has a newer version.
int migrateGrass(const std::string& folder);

// Part of a mask, seen from above. Points on the edges are inside.
struct Triangle {
  Vector2 v1, v2, v3;
  bool contains(const Vector2& point) const;
};
std::vector<Triangle> TriangulateConvexPolygon(const std::vector<Vector2>& points);
// Returns the triangles of all masks in the loaded scenes. The corners of a mask are its children with a
// SplineControllPoint.
std::vector<Triangle> MakeTraianglesFromMaskPoly();

}  // namespace Kelvo
