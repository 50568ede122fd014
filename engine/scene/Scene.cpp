/*
 * Opens scenes and searches their nodes through the one World, which holds the scene makers, the
 * open scenes and the kept nodes. The searches build on each other: sceneRoots() lists the roots
 * of open scenes, activeRoots() adds the kept ones and drops those inactive or destroyed, and
 * findNode() walks these trees depth first up to the first match.
 */
#include "engine/scene/Scene.h"

#include "engine/scene/World.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

namespace {

void addRoots(const Scene& scene, std::vector<Node*>& all) {
  for (auto& root : scene.roots) all.push_back(root.get());
}

// Compares the path from its end while climbing to the root. For "Canvas/Button", it strips
// "Button", then "/", then "Canvas", and matches if no parent is left. A rest of "/" is a leading
// slash, which is allowed.
bool hasPath(const Node* node, std::string_view path) {
  while (node) {
    if (!path.ends_with(node->name)) return false;
    path.remove_suffix(node->name.size());
    node = node->parent().get();
    if (path.empty() || path == "/") return !node;
    if (!path.ends_with('/')) return false;
    path.remove_suffix(1);
  }
  return false;
}

}  // namespace

void addScene(std::string_view name, SceneMaker make) { World::get().makers.set(lower(name), std::move(make)); }

Ref<AsyncOp> loadScene(std::string_view name, bool additive) { return World::get().load(name, additive); }

bool loadSceneNow(std::string_view name, bool additive) {
  auto& world = World::get();
  if (!world.load(name, additive)) return false;
  if (!world.inFrame) world.changeScenes();
  return true;
}

const std::string& activeScene() { return World::get().activeScene(); }

std::vector<Node*> sceneRoots() {
  std::vector<Node*> all;
  for (auto& scene : World::get().scenes()) addRoots(*scene, all);
  return all;
}

std::vector<Node*> activeRoots() {
  auto all = sceneRoots();
  addRoots(World::get().kept(), all);
  std::erase_if(all, [](Node* root) { return !root->activeInScene() || !root->isAlive(); });
  return all;
}

Live<Node> findNode(std::string_view nameOrPath) {
  bool isPath = nameOrPath.find('/') != nameOrPath.npos;
  Live<Node> found;
  auto matches = [&](const Node& node) {
    // eachBelow() also visits destroyed nodes, so they are sorted out here.
    if (!node.isAlive() || !(isPath ? hasPath(&node, nameOrPath) : node.name == nameOrPath)) return false;
    found = const_cast<Node&>(node);
    return true;
  };
  for (auto* root : activeRoots())
    if (root->eachBelow(false, matches)) break;
  return found;
}

void keepAcrossScenes(Node& root) {
  if (root.parent()) return Logger::warning(root.name + " isn't kept across scenes, since it is no root node");
  World::get().keep(root);
}

Ref<AsyncOp> unloadUnused() { return World::get().unloadUnused(); }

}  // namespace engine
