#pragma once
#include "engine/scene/Live.h"

namespace Kelvo {

// The grass on the ground of fields.
class MakeTerrainMesh : public engine::Living {
 public:
  static inline engine::Live<MakeTerrainMesh> instance;
  static inline bool showsGrass = true;
  static void OnChangeOption(bool on) { showsGrass = on; }
  virtual void ApplyDistanceReference() = 0;  // what is far from the hero isn't drawn
};

}  // namespace Kelvo
