#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Brings the atlas of a sprite when the engine asks for it.
class SpriteAtlasModule : public Module<SpriteAtlasModule> {
 public:
  Routine Init() override;
  void Release() override;
};

}  // namespace Kelvo
