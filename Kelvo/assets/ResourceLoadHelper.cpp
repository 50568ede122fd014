#include "Kelvo/assets/ResourceLoadHelper.h"

#include "Kelvo/assets/AssetBundleModule.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Live<IAssetBundleManager> ResourceLoadHelper::bundleMgr() {
  return AssetBundleModule::Instance ? AssetBundleModule::Instance->GetBundleMgr() : nullptr;
}

Live<Node> ResourceLoadHelper::LoadByPath(const ResourcePath& path, bool logError, Live<Node> parent) {
  auto original = LoadAsset<Node>(path);
  if (!original) {
    if (logError) Logger::log("LoadUI failed: " + path.path());
    return nullptr;
  }
  try {
    return copy(*original, parent.get());
  } catch (const Error&) {
    if (logError) Logger::exception(path.path());
    return nullptr;
  }
}

Live<Node> ResourceLoadHelper::LoadByPath(const Text& path, bool logError, Live<Node> parent) {
  return LoadByPath(ResourcePath(path), logError, parent);
}

}  // namespace Kelvo
