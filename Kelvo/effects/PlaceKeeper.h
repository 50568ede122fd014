#pragma once
#include <vector>

#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Base of modules that correct nodes each frame, after everything has moved. A node is dropped once it is inactive, and
// all nodes are dropped at the end of a stage.
template <class Self, class Value>
class PlaceKeeper : public Module<Self> {
 public:
  static constexpr auto frameOrder = FrameOrder::GroundKeepers;

  static void add(Node& node, const Value& value) {
    if (Self::Instance) Self::Instance->elements_.push_back({node, value});
  }
  // Required because the pool may reuse a node in the same frame in which it was returned.
  static void remove(Node& node) {
    if (Self::Instance) std::erase_if(Self::Instance->elements_, [&](auto& one) { return one.node == Live(node); });
  }

  Routine Init() override { co_return; }
  void OnBattleStageRelease(SceneType, Ptr<const FieldData>) override { elements_.clear(); }
  void onLateFrame() override {
    std::erase_if(elements_, [](auto& one) {
      if (!one.node || !one.node->activeInScene()) return true;
      Self::put(*one.node, one.value);
      return false;
    });
  }

 private:
  struct Element {
    Live<Node> node;
    Value value;
  };
  std::vector<Element> elements_;
};

}  // namespace Kelvo
