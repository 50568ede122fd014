#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Saves the transforms of a tree of nodes, and restores them for reuse.
class ReusableResource : public Component {
 public:
  struct State : Object {
    virtual void Save() {}
    virtual void Restore() {}
  };
  struct TransformState : State {
    explicit TransformState(Node& node) : target(node) { Save(); }
    void Save() final;
    void Restore() override;
    Live<Node> target;
    Vector3 localPosition;
    Quaternion localRotation;
    Vector3 localScale;
  };

  void SaveInitialState();
  void RestoreInitialState();

 private:
  void save(Node& node);
  List<Ref<State>> states_ = empty;
};

}  // namespace Kelvo
