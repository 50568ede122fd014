#pragma once
#include "engine/assets/Sprite.h"

namespace engine {

// Default sprites for the texts of labels that have no sheet of their own. Set by the game once they are loaded.
inline Ref<SpriteAtlas> textSprites;

}  // namespace engine
