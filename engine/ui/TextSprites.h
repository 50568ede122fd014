#pragma once
#include "engine/assets/Sprite.h"

namespace engine {

// The pictures in texts of labels that have no sheet of their own. The game names it once it is loaded.
inline Ref<SpriteAtlas> textSprites;

}  // namespace engine
