#pragma once
#include <memory>
#include <mutex>

#include "engine/scene/Scene.h"

namespace engine {

struct Scene {
  std::string name;
  std::vector<Ref<Node>> roots;
};

// Components with a frame hook, sorted by frameOrder and age.
class FrameHooks {
 public:
  static bool before(const Component* a, const Component* b);
  void add(std::vector<Component*> sorted);
  void run(void (Component::*hook)(), std::string_view name);
  void removeFinished();

 private:
  std::vector<Component*> list_;
};

// Holds all scenes, and runs their part of each frame.
class World {
 public:
  static World& get();

  void changeScenes();
  void runFrames();
  void runLateFrames();
  void endFrame();
  void end();  // destroys everything

  static void run(Component& component, void (Component::*hook)(), std::string_view name);

  void waitToBegin(Component& component) { fresh_.push_back(&component); }
  void destroyLater(Node& node) { destroyedNodes_.push_back(&node); }
  void destroyLater(Component& component) { destroyedComponents_.push_back(&component); }
  void sweepLater(Node& node);
  void drop(const Node& node);  // takes over a node that lost its last reference; thread-safe

  Scene& sceneForNewRoots() { return *newRootsScene_; }  // the active scene, or the one that is being opened
  Scene& kept() { return kept_; }
  const std::vector<std::unique_ptr<Scene>>& scenes() const { return scenes_; }
  const std::string& activeScene() const { return active_->name; }
  bool inFrame = false;
  std::vector<std::string> keptInMemory() const;  // names of destroyed nodes that are still referenced
  Ref<AsyncOp> load(std::string_view name, bool additive);
  Ref<AsyncOp> unloadUnused();
  void keep(Node& root);

  Dict<Text, SceneMaker> makers = empty;  // by lower-case name

 private:
  struct Step : AsyncOp {  // operation that is completed by the next frame
    bool done() const override { return done_; }
    bool done_ = false;
  };
  struct Load : Step {
    std::string name;
    SceneMaker make;
    bool additive = false;
  };
  World();
  void open(const Load& load);
  void sweep();

  std::vector<std::unique_ptr<Scene>> scenes_;
  Scene kept_;
  Scene* active_;
  Scene* newRootsScene_;
  std::vector<Ref<Load>> loads_;
  std::vector<Ref<Step>> unloads_;

  std::vector<Component*> fresh_;
  FrameHooks frames_, lateFrames_;

  std::vector<Ref<Node>> destroyedNodes_;
  std::vector<Ref<Component>> destroyedComponents_;
  std::vector<Ref<Node>> sweeping_;
  bool someFinished_ = false;  // the lists above still contain finished components
  std::mutex droppedLock_;
  std::vector<const Node*> dropped_;
};

}  // namespace engine
