#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/world/field/MeshGridInfo.h"

// Makes the grass files of fields.
namespace Kelvo {

// Finds out where grass can grow on a ground: where its picture is white. It goes over the ground in sections, and each
// becomes a block.
class GrassScan {
 public:
  // Only nodes of that layer count, and of these only the ones with that name bear grass.
  Text LayerName = "map", MeshTagFilter = "AddGround";
  Vector2 cellSize{1, 1};                        // kept between 0.05 and 10
  int SubCellCountX = 128, SubCellCountY = 128;  // cells of a section
  int CellCountX = 1024, CellCountY = 1024;      // of all

  explicit GrassScan(const Node& terrain) { grid.startPos = terrain.worldPos(); }
  int GetGridWidth() const;  // sections along x, and along z
  int GetGridHeight() const;
  int GetMaxSectionNum() const { return GetGridWidth() * GetGridHeight(); }
  int sectionIndex() const { return section_; }
  Vector2 SectionMoveStep() const { return cellSize * Vector2(float(SubCellCountX), float(SubCellCountY)); }
  Vector3 GetStepOffset() const;  // of the section at hand
  void MoveStep();                // the last one stays
  // Looks at the ground from that height downwards, above the section at hand.
  void CreateMeshInfo(float fromHeight);

  MeshGridInfo grid;

 private:
  int section_ = 0;
};

// Writes the file of a scene, in the form of today or in the older one.
void saveGrass(const MeshGridInfo& grid, const std::string& folder, const Text& scene, bool legacy = false);
// Brings the older files of a folder into the form of today. How many there were; none while one is of a later version.
int migrateGrass(const std::string& folder);

// Masks, seen from above. Edges belong to them.
struct Triangle {
  Vector2 v1, v2, v3;
  bool contains(const Vector2& point) const;
};
std::vector<Triangle> TriangulateConvexPolygon(const std::vector<Vector2>& points);
// Of all masks in the open scenes. Nodes with a SplineControllPoint are the corners of the one above them.
std::vector<Triangle> MakeTraianglesFromMaskPoly();

}  // namespace Kelvo
