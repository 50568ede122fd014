#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// Kind of scene. Scenes other than battles are named like their type; a battle has the name of its map.
ENUM(SceneType, None, Logo, LoginScene, Camp, Battle, LoadingScene, SelectScene, CreateScene);

}  // namespace Kelvo
