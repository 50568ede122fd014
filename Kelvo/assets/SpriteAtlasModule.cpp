#include "Kelvo/assets/SpriteAtlasModule.h"

namespace Kelvo {

Routine SpriteAtlasModule::Init() { co_return; }
void SpriteAtlasModule::Release() {}

}  // namespace Kelvo
