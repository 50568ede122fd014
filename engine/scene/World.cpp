/*
 * Keeps the open scenes and drives their components through each frame. New components wait in
 * fresh_ until runFrames() begins them and merges them into the sorted hook lists. Loads,
 * destructions and unloads are queued as well: changeScenes() opens scenes, while endFrame()
 * destroys nodes and components, sweeps what is finished and completes unloads. Exceptions from
 * hooks run through run() and from scene makers are logged, so the rest of the frame goes on.
 */
#include "engine/scene/World.h"

#include <algorithm>

#include "engine/assets/Archive.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

bool FrameHooks::before(const Component* a, const Component* b) {
  int first = a->type().frameOrder, second = b->type().frameOrder;
  return first != second ? first < second : a->age_ < b->age_;
}

// `sorted` must already be in before() order, since inplace_merge needs two sorted halves.
// runFrames() sorts once, before it splits the components into two lists.
void FrameHooks::add(std::vector<Component*> sorted) {
  auto middle = list_.insert(list_.end(), sorted.begin(), sorted.end());
  std::inplace_merge(list_.begin(), middle, list_.end(), before);
}

void FrameHooks::run(void (Component::*hook)(), std::string_view name) {
  for (auto* component : list_)
    if (component->runsFrameHooks()) World::run(*component, hook, name);
}

void FrameHooks::removeFinished() {
  std::erase_if(list_, [](Component* c) { return c->finished_; });
}

World::World() {
  scenes_.push_back(std::make_unique<Scene>());
  active_ = newRootsScene_ = scenes_.front().get();
}

World& World::get() {
  static auto& world = *new World;  // never destroyed, since nodes may be released during static destruction
  return world;
}

void World::run(Component& component, void (Component::*hook)(), std::string_view name) {
  try {
    (component.*hook)();
  } catch (...) {
    Logger::exception(std::string(component.type().name).append(".").append(name));
  }
}

void World::runFrames() {
  // Taking the list out lets onBegin hooks queue further components without disturbing this loop;
  // those begin in the next call.
  auto fresh = std::exchange(fresh_, {});
  std::sort(fresh.begin(), fresh.end(), FrameHooks::before);
  std::vector<Component*> frames, lateFrames;
  for (auto* component : fresh) {
    component->waitsToBegin_ = false;
    if (!component->runsFrameHooks()) continue;
    component->begun_ = true;
    run(*component, &Component::onBegin, "onBegin");
    if (component->type().hasFrame) frames.push_back(component);
    if (component->type().hasLateFrame) lateFrames.push_back(component);
  }
  // Merging after the loop means that all onBegin hooks of this batch have run before the first
  // onFrame.
  frames_.add(std::move(frames));
  lateFrames_.add(std::move(lateFrames));
  frames_.run(&Component::runFrame, "onFrame");
}

void World::runLateFrames() { lateFrames_.run(&Component::onLateFrame, "onLateFrame"); }

void World::endFrame() {
  for (size_t c = 0, n = 0; c < destroyedComponents_.size() || n < destroyedNodes_.size();) {  // hooks may destroy more
    // Components go first, even those queued while a node is destroyed. The temporary Ref keeps
    // the object alive if a hook makes the vector reallocate.
    if (c < destroyedComponents_.size())
      destroyNow(*Ref(destroyedComponents_[c++]));
    else
      destroyNow(*Ref(destroyedNodes_[n++]));
  }
  destroyedComponents_.clear();
  destroyedNodes_.clear();
  sweep();
  if (unloads_.empty()) return;
  while (Archive::freeUnused()) sweep();
  for (auto& unload : std::exchange(unloads_, {})) unload->done_ = true;
}

void World::sweepLater(Node& node) {
  someFinished_ = true;
  // A node is queued once, but someFinished_ is set before this test, since a queued node may have
  // got another finished component.
  if (std::exchange(node.sweeping_, true)) return;
  sweeping_.push_back(&node);
}

void World::drop(const Node& node) {
  std::lock_guard lock(droppedLock_);
  dropped_.push_back(&node);
}

void World::sweep() {
  {
    // The mutex isn't recursive, so nothing in this block may reach drop(). The block ends before
    // destructors run below.
    std::lock_guard lock(droppedLock_);
    for (auto* node : std::exchange(dropped_, {})) sweepLater(const_cast<Node&>(*node));
  }
  if (sweeping_.empty()) return;
  // These lists hold plain pointers, so finished components must leave them before the nodes are
  // swept.
  if (std::exchange(someFinished_, false)) {
    std::erase_if(fresh_, [](Component* c) { return c->finished_; });
    frames_.removeFinished();
    lateFrames_.removeFinished();
  }
  auto nodes = std::exchange(sweeping_, {});  // destructors may queue more nodes
  // Nodes whose sweep() returns false are queued again and tried in the next sweep.
  std::erase_if(nodes, [](const Ref<Node>& node) { return node->sweep(); });
  sweeping_.insert(sweeping_.end(), nodes.begin(), nodes.end());
}

std::vector<std::string> World::keptInMemory() const {
  std::vector<std::string> names;
  for (auto& node : sweeping_)
    if (node->dying_) names.push_back(node->name);
  return names;
}

void World::end() {
  // Also destroys what onDestroy hooks create, with a limit in case they never stop.
  for (int round = 0; round < 10; ++round) {
    // Opening an empty scene destroys the roots of all open ones; kept roots need the loop below.
    open({});
    for (auto& root : std::vector(kept_.roots)) destroyNow(*root);
    endFrame();
    loads_.clear();
    if (newRootsScene_->roots.empty() && kept_.roots.empty()) break;
  }
  makers.clear();
}

namespace {

// Finds a scene file by its full name, or by its file name without extension.
SceneMaker findScene(std::string_view name) {
  auto archives = Archive::opened();
  archives.add(&Archive::builtIn());
  for (auto& archive : archives) {
    for (auto& file : archive->scenes()) {
      // For "levels/Intro.scene" both the full name and "intro" match. Without a slash, npos + 1
      // is 0, which keeps the whole name.
      auto last = file.view().substr(file.view().rfind('/') + 1);
      if (!equalsIgnoreCase(file, name) && !equalsIgnoreCase(last.substr(0, last.rfind('.')), name)) continue;
      if (auto scene = archive->load<Node>(file)) return [scene] { copyRoots(*scene); };
    }
  }
  return nullptr;
}

}  // namespace

Ref<AsyncOp> World::load(std::string_view name, bool additive) {
  auto* known = makers.find(lower(name));
  auto make = known ? *known : findScene(name);
  if (!make) {
    Logger::error("There is no scene " + std::string(name));
    return nullptr;
  }
  auto load = TovakCoreLib::make<Load>();
  load->name = name;
  load->make = std::move(make);
  load->additive = additive;
  loads_.push_back(load);
  return load;
}

void World::changeScenes() {
  // Loads requested while a scene opens wait for the next call.
  for (auto& load : std::exchange(loads_, {})) {
    open(*load);
    load->done_ = true;
  }
}

void World::open(const Load& load) {
  std::vector<std::unique_ptr<Scene>> old;
  if (!load.additive) old.swap(scenes_);
  auto* scene = scenes_.emplace_back(std::make_unique<Scene>()).get();
  scene->name = load.name;
  if (!load.additive) active_ = newRootsScene_ = scene;  // nodes created by onDestroy hooks belong to the new scene
  for (auto& closed : old)
    while (!closed->roots.empty()) {
      Ref<Node> root = closed->roots.front();
      destroyNow(*root);
      root->detach();  // a root that is already being destroyed is still attached, if its own hook opened this scene
    }

  // During an additive load only the maker's new roots go here; active_ stays as it was and takes
  // over again afterwards, even if the maker throws.
  newRootsScene_ = scene;
  try {
    if (load.make) load.make();
  } catch (...) {
    Logger::exception("In scene " + load.name);
  }
  newRootsScene_ = active_;
}

void World::keep(Node& root) {
  root.checkMovable();
  // Without this reference, detaching could release the node before it is attached to kept_.
  Ref<Node> self = &root;
  root.detach();
  root.attach(nullptr, &kept_);
}

Ref<AsyncOp> World::unloadUnused() { return unloads_.emplace_back(make<Step>()); }

}  // namespace engine
