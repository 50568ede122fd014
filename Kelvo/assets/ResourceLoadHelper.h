#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/assets/IAssetBundleManager.h"
#include "KelvoBattleLib/tables/AssetPath.h"

// Loads without a cache, also before there is an asset loader.
namespace Kelvo::ResourceLoadHelper {

Live<IAssetBundleManager> bundleMgr();  // none until the archives are known

// From the archive that the path names, or else from what comes with the program. None when it is missing.
template <class T>
Ref<T> LoadAsset(const AssetPath& path) {
  if (auto archives = bundleMgr())
    if (auto found = archives->LoadAsset<T>(path.bundle(), path.path())) return found;
  return loadAsset<T>(path.path());
}

// A new copy of a template, which stands below `parent` as it stands in the template.
Live<Node> LoadByPath(const ResourcePath& path, bool logError, Live<Node> parent);
Live<Node> LoadByPath(const Text& path, bool logError, Live<Node> parent);

}  // namespace Kelvo::ResourceLoadHelper
