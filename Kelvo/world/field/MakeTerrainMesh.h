#pragma once
#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/world/field/GrassMesh.h"

namespace Kelvo {

// The grass on the ground of a field, where the player wants to see it.
class MakeTerrainMesh : public Component {
 public:
  static constexpr auto frameOrder = FrameOrder::GroundKeepers;  // after the camera
  static inline Live<MakeTerrainMesh> instance;
  static inline bool showsGrass = true;  // as the player chose
  static void OnChangeOption(bool on);

  List<Asset<Material>> GrassMaterials = empty;  // the first one for older files, and the model of the next
  Asset<Material> GrassNewMaterial;
  FIELDS(GrassMaterials, GrassNewMaterial)

  void LoadAsync();
  void Unload();
  void ApplyDistanceReference() { showWhatIsSeen(); }  // the hero is there
  const List<Live<GrassMeshComponent>>& subMeshs() const { return subMeshs_; }

  void onWake() override;
  void onBegin() override { LoadAsync(); }
  void onLateFrame() override { showWhatIsSeen(); }
  void onDestroy() override { Unload(); }

 private:
  Routine DoLoadAsync(bool realtimeWave);
  void add(const MeshGridInfo& grid, const MeshGridInfo::MeshInfo& block, bool realtimeWave);
  void showWhatIsSeen() const;

  Live<Node> grassRoot_;
  List<Live<GrassMeshComponent>> subMeshs_ = empty;
  Handle loading_;
};

}  // namespace Kelvo
