/*
 * Turns a template into a node on the screen: finds the asset in the archives or the program's
 * files, copies it below the parent, and adds a canvas where one is needed. Failures end as null,
 * and are logged only if the caller wants that.
 */
#include "Kelvo/assets/ResourceLoadHelper.h"

#include "engine/scene/CopyFields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Pointer.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Live<IAssetBundleManager> ResourceLoadHelper::bundleMgr() {
  return AssetBundleModule::Instance ? AssetBundleModule::Instance->GetBundleMgr() : nullptr;
}

void ResourceLoadHelper::addCanvas(Node& screen, const Text& path) {
  // A screen below a parent is left alone, and so is one that already has a canvas anywhere in its
  // tree.
  if (screen.parent() || !screen.getBelow<Canvas>(true).empty()) return;
  auto plain = plainTemplate(path);
  if (!plain) return;
  // Pairs each canvas or raycaster of the plain screen with a new part of the same type, then
  // copies the fields of all pairs together.
  Copies copies;
  for (auto* part : plain->components())
    if (dynamic_cast<Canvas*>(part) || dynamic_cast<Raycaster*>(part)) copies.add(*part, screen.add(part->type()));
  copyFields(copies);
}

Live<Node> ResourceLoadHelper::LoadByPath(const ResourcePath& path, bool logError, Live<Node> parent) {
  auto original = LoadAsset<Node>(path);
  if (!original) {
    if (logError) Logger::log("LoadUI failed: " + path.path());
    return nullptr;
  }
  // An error while copying or adding the canvas is turned into null here, so callers need to check
  // only the result.
  try {
    auto& made = copy(*original, parent.get());
    addCanvas(made, path.path());
    return made;
  } catch (const Error&) {
    if (logError) Logger::exception(path.path());
    return nullptr;
  }
}

Live<Node> ResourceLoadHelper::LoadByPath(const Text& path, bool logError, Live<Node> parent) {
  return LoadByPath(ResourcePath(path), logError, parent);
}

}  // namespace Kelvo
