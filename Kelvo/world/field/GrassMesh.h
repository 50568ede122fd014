#pragma once
#include "engine/view/Renderer.h"
#include "Kelvo/world/field/MeshGridInfo.h"

namespace Kelvo {

// Builds the grass of one block: a blade for each cell. Its shape comes from its place alone, so that a field looks the
// same each time.
namespace GrassMeshCreateUtil {

// On graphics cards that can do it, the shader shapes the blades and lets them sway.
Text CreateShader(bool realtimeWave);
bool IsNullMesh(const MeshGridInfo::MeshInfo& block);  // nothing grows there
Ref<Mesh> CreateMesh(const MeshGridInfo::MeshInfo& block, const std::vector<float>& heightTable, bool realtimeWave);
Ref<Mesh> CreateSurface(const MeshGridInfo::MeshInfo& block);  // of an older file: one sheet through its cells

}  // namespace GrassMeshCreateUtil

// The grass of a block, which is there while the camera sees it.
class GrassMeshComponent : public Component {
 public:
  void Init(const Ref<Material>& material, const Ref<Mesh>& mesh, const MeshGridInfo::MeshInfo& block);
  // A ball around all of it.
  float GetMeshRadius() const { return box_.size.magnitude() / 2; }
  Vector3 GetCenterPos() const { return node().worldPos() + box_.centre; }

 private:
  Bounds box_;
};

// A mark on fields with grass; it does nothing.
class GrassMeshCreator : public Component {};

}  // namespace Kelvo
