#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

namespace engine {

// Registers a scene by its name, which ignores case; `make` creates its nodes. Scene files of open archives don't need
// this: "assets/data/map/Town.scene" is also found as "town".
using SceneMaker = std::function<void()>;
void addScene(std::string_view name, SceneMaker make);

// Opens a scene at the start of the next frame. Unless `additive` is true, it replaces the open scenes and destroys
// their nodes, except those of keepAcrossScenes(). Returns null if there is no such scene.
Ref<AsyncOp> loadScene(std::string_view name, bool additive = false);
// Like loadScene(), but opens the scene immediately if no frame is running. Returns false if there is no such scene.
bool loadSceneNow(std::string_view name, bool additive = false);
const std::string& activeScene();  // name of the scene last opened without `additive`

// Returns the roots of all open scenes in loading order, including inactive ones, but not those of keepAcrossScenes().
std::vector<Node*> sceneRoots();
// Moves a root node out of its scene, so that it survives scene changes.
void keepAcrossScenes(Node& root);

// These search only active nodes, including those of keepAcrossScenes().
std::vector<Node*> activeRoots();
template <class T>
std::vector<Live<T>> findAll() {
  std::vector<Live<T>> all;
  for (auto* root : activeRoots()) {
    auto found = root->getBelow<T>(false);
    all.insert(all.end(), found.begin(), found.end());
  }
  return all;
}
template <class T>
Live<T> find() {
  auto all = findAll<T>();
  return all.empty() ? nullptr : all.front();
}
// Finds "Button" by name, or "Canvas/Window/Button" by its full path from the root.
Live<Node> findNode(std::string_view nameOrPath);

// Frees unreferenced assets at the end of the frame, after the nodes destroyed in it have been released.
Ref<AsyncOp> unloadUnused();

}  // namespace engine
