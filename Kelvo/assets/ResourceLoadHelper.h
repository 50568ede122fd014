#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo::ResourceLoadHelper {

// A new copy of a template, also before there is an asset loader. None when it is missing.
Live<Node> LoadByPath(const Text& path, bool logError, Live<Node> parent);

}  // namespace Kelvo::ResourceLoadHelper
