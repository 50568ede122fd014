#pragma once

namespace Kelvo {

// The grass on the ground of fields.
struct MakeTerrainMesh {
  static inline bool showsGrass = true;
  static void OnChangeOption(bool on) { showsGrass = on; }
};

}  // namespace Kelvo
