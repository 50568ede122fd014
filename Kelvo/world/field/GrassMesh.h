#pragma once
#include "engine/view/Renderer.h"
#include "Kelvo/world/field/MeshGridInfo.h"

namespace Kelvo {

// Creates the grass of a block, with a blade for each cell. The shape of a blade depends only on its position, so that
// a field always looks the same.
namespace GrassMeshCreateUtil {

// With realtimeWave, the shader itself shapes the blades and makes them sway, if the graphics card supports it.
Text CreateShader(bool realtimeWave);
bool IsNullMesh(const MeshGridInfo::MeshInfo& block);  // whether the block has no grass
Ref<Mesh> CreateMesh(const MeshGridInfo::MeshInfo& block, const std::vector<float>& heightTable, bool realtimeWave);
// For the old file format: a single surface through all cells.
Ref<Mesh> CreateSurface(const MeshGridInfo::MeshInfo& block);

}  // namespace GrassMeshCreateUtil

// The grass of a block. It is active while a camera sees it.
class GrassMeshComponent : public Component {
 public:
  void Init(const Ref<Material>& material, const Ref<Mesh>& mesh, const MeshGridInfo::MeshInfo& block);
  // Bounding sphere of the block.
  float GetMeshRadius() const { return box_.size.magnitude() / 2; }
  Vector3 GetCenterPos() const { return node().worldPos() + box_.centre; }

 private:
  Bounds box_;
};

// Marks fields with grass, and has no other function.
class GrassMeshCreator : public Component {};

}  // namespace Kelvo
