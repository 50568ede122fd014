#include "Kelvo/assets/ResourceLoadHelper.h"

#include "engine/scene/Template.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Live<Node> ResourceLoadHelper::LoadByPath(const Text& path, bool logError, Live<Node> parent) {
  if (auto original = loadTemplate(path)) return copy(*original, parent.get());
  if (logError) Logger::error("LoadUI failed: " + path);
  return nullptr;
}

}  // namespace Kelvo
