#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// Kinds of scenes. A scene has the name of its type, except for battles, which have the name of their map.
ENUM(SceneType, None, Logo, LoginScene, Camp, Battle, LoadingScene, SelectScene, CreateScene);

}  // namespace Kelvo
