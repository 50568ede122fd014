#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

namespace engine {

// Scenes by name, in any case. Each function creates the scene's nodes. The scene files of open archives need none:
// "assets/data/map/Town.scene" is also found as "town".
using SceneMaker = std::function<void()>;
void addScene(std::string_view name, SceneMaker make);

// Opens a scene, beside the open ones or in their place. It takes effect between two frames; then every node goes that
// isn't kept. None when there is no such scene.
Ref<AsyncOp> loadScene(std::string_view name, bool additive = false);
// The same without waiting for the next frame, when none is running. False when there is no such scene.
bool loadSceneNow(std::string_view name, bool additive = false);
const std::string& activeScene();  // the one opened last in place of others

// Roots of all open scenes in the order of loading, inactive ones too. Kept nodes aren't among them.
std::vector<Node*> sceneRoots();
// Takes a root out of its scene, so that no scene change destroys it.
void keepAcrossScenes(Node& root);

// Among the active nodes, kept ones included.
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
Live<Node> findNode(std::string_view nameOrPath);  // "Button", or "Canvas/Window/Button" from the root on

// Frees the assets that nothing refers to, once the objects destroyed in this frame are gone.
Ref<AsyncOp> unloadUnused();

}  // namespace engine
