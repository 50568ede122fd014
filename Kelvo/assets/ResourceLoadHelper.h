#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/assets/IAssetBundleManager.h"
#include "KelvoBattleLib/tables/AssetPath.h"

// Loads assets without a cache, and even before the AssetLoader exists.
namespace Kelvo::ResourceLoadHelper {

Live<IAssetBundleManager> bundleMgr();  // null until the archives are available

// Loads an asset from the archive that the path names, or else from the files that come with the program. Returns null
// if it is missing.
template <class T>
Ref<T> LoadAsset(const AssetPath& path) {
  if (auto archives = bundleMgr())
    if (auto found = archives->LoadAsset<T>(path.bundle(), path.path())) return found;
  return loadAsset<T>(path.path());
}

// A screen without a parent is invisible without a canvas. If a drawn screen has none, this adds one like that of the
// plain screen.
void addCanvas(Node& screen, const Text& path);

// Creates a copy of a template as a child of `parent`, with the position that it has in the template.
Live<Node> LoadByPath(const ResourcePath& path, bool logError, Live<Node> parent);
Live<Node> LoadByPath(const Text& path, bool logError, Live<Node> parent);

}  // namespace Kelvo::ResourceLoadHelper
