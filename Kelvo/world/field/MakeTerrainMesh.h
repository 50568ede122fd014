#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/world/field/GrassMesh.h"

namespace Kelvo {

// Creates the grass of a field, unless the player has turned it off.
class MakeTerrainMesh : public Component {
 public:
  static constexpr auto frameOrder = FrameOrder::GroundKeepers;  // after the camera has moved
  static inline Live<MakeTerrainMesh> instance;
  static inline bool& showsGrass = resetAtStart(true);  // option set by the player
  static void OnChangeOption(bool on);

  // The first one draws files in the old format, and is copied if GrassNewMaterial is missing.
  List<Asset<Material>> GrassMaterials = empty;
  Asset<Material> GrassNewMaterial;
  FIELDS(GrassMaterials, GrassNewMaterial)

  void LoadAsync();
  void Unload();
  void ApplyDistanceReference() { updateVisibility(); }  // called when the hero has appeared
  const List<Live<GrassMeshComponent>>& subMeshs() const { return subMeshs_; }

  void onWake() override;
  void onBegin() override { LoadAsync(); }
  void onLateFrame() override { updateVisibility(); }
  void onDestroy() override { Unload(); }

 private:
  Routine DoLoadAsync(bool realtimeWave);
  void add(const MeshGridInfo& grid, const MeshGridInfo::MeshInfo& block, bool realtimeWave);
  void updateVisibility() const;

  Live<Node> grassRoot_;
  List<Live<GrassMeshComponent>> subMeshs_ = empty;
  Handle loading_;
};

}  // namespace Kelvo
