/*
 * Builds the meshes that draw a block's grass, and the component that places them. In the newer
 * format a mesh holds one blade and a list of copies, one for each cell with grass. Either
 * shapeBlade() varies the copies here, or the shader does so and the copies carry only positions.
 * The old format yields one connected surface instead. Positions are relative to the block, whose
 * start position GrassMeshComponent gives to its node.
 */
#include "Kelvo/world/field/GrassMesh.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

using MathHelper::Sin;

namespace {

constexpr int segments = 3;                // number of segments in a blade, below its tip
constexpr int corners = 2 * segments + 1;  // left and right corners in turn, then the tip
// Corners 0 to 5 form three quads of two triangles each, and the last triangle closes the tip at
// corner 6.
constexpr int triangles[] = {0, 1, 2, 2, 1, 3, 3, 4, 2, 3, 5, 4, 4, 5, 6};
constexpr float bladeHeight = 0.5f, bladeHeightRandom = 0.3f;
constexpr float bladeWidth = 0.05f, bladeWidthRandom = 0.02f;  // half the width of a blade
constexpr float bladeForward = 0.38f;                          // how far the tip bends forward

// Pseudo-random fraction that is the same for the same input. Subtracting the floor keeps it from
// being negative: -2.25 gives 0.75.
float rand(const Vector3& co) {
  float wide = Sin(co.x * 12.9898f + co.y * 78.233f + co.z * 53.539f) * 43758.547f;
  return wide - std::floor(wide);
}

// Corner 2 gives {0, 1/3}, corner 5 gives {1, 2/3}, and the tip is centred at the top.
constexpr Vector2 uvOf(int corner) {
  if (corner == corners - 1) return {0.5f, 1};
  return {float(corner % 2), float(corner / 2) / segments};
}

// Adds a blade of unit size that bends along x. With realtimeWave all its corners are at the root, since the shader
// shapes it.
void addBlade(Mesh& mesh, bool realtimeWave) {
  mesh.parts[0].triangles = empty;
  for (int corner : triangles) mesh.parts[0].triangles.add(corner);
  mesh.uvs = empty;
  if (!realtimeWave) mesh.normals = empty;
  for (int corner = 0; corner < corners; ++corner) {
    auto uv = uvOf(corner);
    float up = uv.y, over = up * up;
    mesh.uvs.add(uv);
    // The bend grows with the square of the height, while the width shrinks evenly to nothing at
    // the tip. Corner 2 is at a third of the height, so it lies at {1/9, 1/3, 2/3}. As z runs from
    // 1 to -1 at the root, the width is later scaled by half the blade's width.
    mesh.vertices.add(realtimeWave ? Vector3() : Vector3(over, up, (1 - up) * (1 - 2 * uv.x)));
    if (!realtimeWave) mesh.normals.add(Vector3(-1, bladeHeight * over, 0).GetNormalized());
  }
}

Mesh::Copy shapeBlade(const Vector3& pos) {
  float turn = rand(pos);
  // Swapping the coordinates draws a different number from the same position. Heights range from
  // 0.2 to 0.8, and half widths from 0.03 to 0.07.
  float height = bladeHeight + bladeHeightRandom * (2 * rand({pos.z, pos.y, pos.x}) - 1);
  float width = bladeWidth + bladeWidthRandom * (2 * rand({pos.x, pos.z, pos.y}) - 1);
  float bend = bladeForward * rand({pos.y, pos.y, pos.z});
  // The same random number shifts the blade diagonally by up to 1 and turns it by up to a full
  // circle. The scale follows the axes of the unit blade: bend, height, width.
  return {pos + Vector3(turn, 0, turn), turn * 2 * std::numbers::pi_v<float>, {bend, height, width}};
}

}  // namespace

Text GrassMeshCreateUtil::CreateShader(bool realtimeWave) {
  return realtimeWave ? "Grass/VertexWaveGrass" : "Grass/VertexModelGrass";
}

bool GrassMeshCreateUtil::IsNullMesh(const MeshGridInfo::MeshInfo& block) {
  auto& runs = block.grassBuffer;
  // A longer buffer counts as grass even if it starts with NULL_INDEX.
  return runs.empty() || (runs.size() <= 2 && runs[0] == MeshGridInfo::NULL_INDEX);
}

Ref<Mesh> GrassMeshCreateUtil::CreateMesh(const MeshGridInfo::MeshInfo& block, const std::vector<float>& heightTable,
                                          bool realtimeWave) {
  auto mesh = make<Mesh>();
  mesh->parts.add({});
  mesh->copies = empty;
  block.eachCell([&](int column, int row, uint16_t height) {
    Vector3 pos{block.cellSize.x * float(column), MeshGridInfo::GetHeightValue(heightTable, height),
                block.cellSize.y * float(row)};
    mesh->copies.add(realtimeWave ? Mesh::Copy{pos} : shapeBlade(pos));
  });
  // Without copies the mesh stays empty, with no blade at all.
  if (!mesh->copies.isEmpty()) addBlade(*mesh, realtimeWave);
  mesh->measure();
  if (realtimeWave && !mesh->vertices.isEmpty()) {
    constexpr float reach = 1 + bladeForward, maxBladeHeight = 0.5f;  // of the blades that the shader draws
    // The measured bounds cover only the roots here, as the blade has no extent before the shader
    // shapes it. They are widened so that blades at the border aren't culled too early.
    mesh->bounds = Bounds::between(mesh->bounds.min() - Vector3(reach, 0, reach),
                                   mesh->bounds.max() + Vector3(reach, maxBladeHeight, reach));
  }
  return mesh;
}

Ref<Mesh> GrassMeshCreateUtil::CreateSurface(const MeshGridInfo::MeshInfo& block) {
  auto mesh = make<Mesh>();
  auto& cells = block.vertInfoList;
  int width = block.width, count = int(cells.size());
  // Cells without grass keep a vertex too, so that the index of a cell is also that of its vertex.
  mesh->vertices.resize(count);
  mesh->normals = List<Vector3>::filled(count, Vector3::up);
  auto& indices = mesh->parts.add({}).triangles;
  // The list may be shorter than the grid, so cells beyond its end count as bare.
  auto grows = [&](int cell) { return cell < count && cells[size_t(cell)].isUse; };
  for (int i = 0; i < count; ++i) {
    int column = i % width, row = i / width;
    if (!grows(i)) continue;
    mesh->vertices[i] = {block.cellSize.x * float(column), cells[size_t(i)].height, block.cellSize.y * float(row)};
    if (column + 1 >= width || row + 1 >= block.height) continue;
    int across = i + width;
    // A quad needs grass at all four corners. In a grid 4 wide, cell 5 uses the cells 5, 6, 9 and
    // 10.
    if (!grows(i + 1) || !grows(across) || !grows(across + 1)) continue;
    for (int corner : {i, across, i + 1, i + 1, across, across + 1}) indices.add(corner);
  }
  mesh->measure();
  return mesh;
}

void GrassMeshComponent::Init(const Ref<Material>& material, const Ref<Mesh>& mesh,
                              const MeshGridInfo::MeshInfo& block) {
  Vector3 size{block.cellSize.x * float(block.width), 0, block.cellSize.y * float(block.height)};
  // A block without a mesh still gets a flat box of its full size, so that its centre and radius
  // are usable.
  box_ = mesh ? mesh->bounds : Bounds{size / 2, size};
  node().setPos(block.startPos);
  if (!mesh) return;
  auto& renderer = node().add<MeshRenderer>();
  mesh->isOnlyDrawn = true;
  renderer.mesh = mesh;
  if (material) renderer.materials.add(material);
  renderer.castsShadows = renderer.receivesShadows = false;
}

}  // namespace Kelvo
